namespace Vostrane.Rooms;

/// <summary>Whether the server keeps an event for players who join later or are disconnected for a moment.</summary>
public enum Caching
{
    None,

    /// <summary>The event is also sent to players who join later, as long as its sender is in the room.</summary>
    Keep,

    /// <summary>Deletes the sender's stored events that have the same code as this event and begin with the same values.</summary>
    Forget,

    /// <summary>The event is soon outdated, so players who are disconnected for a moment never receive it.</summary>
    Momentary,
}
