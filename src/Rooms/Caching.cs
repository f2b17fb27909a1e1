namespace Vostrane.Rooms;

/// <summary>How the server keeps an event for players who join later or are away for a moment.</summary>
public enum Caching
{
    None,

    /// <summary>Players who join later get it too, for as long as its sender is in the room.</summary>
    Keep,

    /// <summary>The sender's kept events of the same code that begin with the same content are forgotten.</summary>
    Forget,

    /// <summary>Worthless a moment later: players who are away for a moment never get it.</summary>
    Momentary,
}
