namespace Vostrane.Rooms;

/// <summary>Settings for a new room.</summary>
public sealed record RoomOptions
{
    public const int MostPlayers = 20;

    /// <summary>The number of players for whom a room is made if nobody wants anything else.</summary>
    public const int UsualPlayers = 6;
    const int MostLobbyProperties = 8;

    /// <summary>
    /// Limits for the time in milliseconds that a disconnected player may take to return. Whoever creates a room can't make
    /// it so short that others lose their seats when the server changes.
    /// </summary>
    const int ShortestPlayerTtl = 7000;
    const int LongestTtl = 10_000;

    /// <summary>The room's name. The server chooses one if a player creates a room without a name.</summary>
    public required string Name { get; init; }
    public int MaxPlayers { get; init; } = UsualPlayers;
    public bool Visible { get; init; } = true;

    /// <summary>
    /// Milliseconds for which a disconnected player may return (PlayerTtl), and for which an empty room is kept
    /// (EmptyRoomTtl).
    /// </summary>
    public int PlayerTtl { get; init; } = 7000;
    public int EmptyRoomTtl { get; init; } = 3000;

    /// <summary>Properties that the lobby shows and filters by.</summary>
    public string[] LobbyProperties { get; init; } = [];

    internal object?[] ToValues() =>
        [Name, MaxPlayers, Visible, PlayerTtl, EmptyRoomTtl, LobbyProperties];

    /// <summary>Reads options from an untrusted message; null if they are invalid.</summary>
    internal static RoomOptions? From(object? values) =>
        values
            is object?[]
                and [
                    string name,
                    int players,
                    bool visible,
                    int keep,
                    int keepEmpty,
                    object?[] lobby,
                ]
        && name.Length is > 0 and <= 64
        && lobby.Length <= MostLobbyProperties
            ? new RoomOptions
            {
                Name = name,
                MaxPlayers = Math.Clamp(players, 1, MostPlayers),
                Visible = visible,
                PlayerTtl = Math.Clamp(keep, ShortestPlayerTtl, LongestTtl),
                EmptyRoomTtl = Math.Clamp(keepEmpty, 0, LongestTtl),
                LobbyProperties = [.. lobby.OfType<string>()],
            }
            : null;
}
