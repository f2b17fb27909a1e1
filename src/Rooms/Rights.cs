namespace Vostrane.Rooms;

/// <summary>Rights of a player in rooms. The server's operator may change them while the player is there.</summary>
public sealed class Rights
{
    volatile bool isSilenced;

    /// <summary>Ids of the keys with which the player may introduce himself; null for any.</summary>
    public IReadOnlyCollection<string>? Keys { get; init; }

    /// <summary>The server holds back all that the player says in chat.</summary>
    public bool IsSilenced
    {
        get => isSilenced;
        set => isSilenced = value;
    }
}
