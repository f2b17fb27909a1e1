namespace Vostrane.Rooms;

/// <summary>What a player may do in rooms. Whoever runs the server may change it while he is there.</summary>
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
