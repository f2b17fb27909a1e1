namespace Vostrane.Rooms;

/// <summary>Rights of a player in rooms. The server's operator may change them while the player is in a room.</summary>
public sealed class Rights
{
    volatile bool isSilenced;

    /// <summary>Ids of the keys with which the player may log in to rooms; null for any.</summary>
    public IReadOnlyCollection<string>? Keys { get; init; }

    /// <summary>Whether the server blocks all of the player's chat messages.</summary>
    public bool IsSilenced
    {
        get => isSilenced;
        set => isSilenced = value;
    }
}
