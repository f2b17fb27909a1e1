namespace Vostrane.Rooms;

/// <summary>Rights of a player in rooms. The server's operator may change them while the player is in a room.</summary>
public sealed class Rights
{
    volatile bool isSilenced;

    /// <summary>
    /// Ids of the keys that the player may use to log in to rooms, as he has one on each of his machines; null if any key is
    /// accepted.
    /// </summary>
    public IReadOnlyCollection<string>? Keys { get; init; }

    /// <summary>Whether the server blocks all of the player's chat messages.</summary>
    public bool IsSilenced
    {
        get => isSilenced;
        set => isSilenced = value;
    }
}
