namespace Vostrane.Rooms;

/// <summary>
/// A room's options and players, signed by its server. If the server disappears, players bring this record to the next one,
/// and the signature proves that nobody has changed it. If the players bring different records, the one signed last is used
/// (SignedAt, in seconds since 1970). The version number alone couldn't decide this, because an earlier room with the same
/// name may have reached a higher one.
/// </summary>
sealed record RoomRecord(
    RoomOptions Options,
    int Version,
    double SignedAt,
    int LastNumber,
    IReadOnlyList<(Player Player, int Place)> Seats,
    IReadOnlyDictionary<string, object?> LobbyProperties
)
{
    const string Purpose = "Vostrane room record";

    /// <summary>
    /// Greatest number of seats that are read from a record. It is far more than a room has: a player signs the record
    /// himself if he runs a changed server.
    /// </summary>
    const int MostSeats = 4 * RoomOptions.MostPlayers;

    /// <summary>
    /// Greatest number of banned players in a record, and length of a player's id. Each player of the room brings the record
    /// when he returns, and the server reads no request of any length.
    /// </summary>
    public const int MostBanned = 100;
    const int LongestId = 32;

    /// <summary>Id of the server that has signed the record; empty for a new one.</summary>
    public string Signer { get; private init; } = "";

    /// <summary>Ids of players whom the others have removed from the room. They can't return on another server either.</summary>
    public IReadOnlyList<string> Banned { get; init; } = [];

    /// <summary>
    /// Signs the record, and returns it in the form in which it is stored as a property of the room: the server's public key,
    /// the record's content and the signature.
    /// </summary>
    public object?[] Seal(PlayerKey server)
    {
        byte[] content = Packer.Pack(
            Options.ToValues(),
            Version,
            SignedAt,
            LastNumber,
            Seats
                .Select(static s => (object?)new object?[] { s.Player.ToValues(), s.Place })
                .ToArray(),
            LobbyProperties,
            Banned
        );
        return [server.Public, content, server.Sign(Purpose, content)];
    }

    /// <summary>
    /// Reads the signed record of a room, with which a returning player can have it restored on another server. Null if it is
    /// invalid, or if no trusted server has signed it.
    /// </summary>
    /// <param name="isTrusted">Whether the server with this id is trusted.</param>
    public static RoomRecord? Read(object? seal, Func<string, bool> isTrusted)
    {
        if (
            seal is not (object?[] and [byte[] key, byte[] content, byte[] signature])
            || PlayerKey.Identify(Purpose, content, key, signature) is not { } server
            || !isTrusted(server)
            || Packer.Unpack(content, RoomServer.MostValues)
                is not [
                    object?[] options,
                    int version,
                    double signedAt,
                    int lastNumber,
                    object?[] seats,
                    Dictionary<string, object?> lobby,
                    object?[] banned,
                ]
            || RoomOptions.From(options) is not { } known
            || lobby.Keys.Except(known.LobbyProperties).Any()
            || !ServerRoom.FitsLobby(known, lobby)
        )
            return null;
        List<(Player, int)> players = [];
        foreach (object? seat in seats.Take(MostSeats))
            if (
                seat is object?[] and [var values, int place]
                && Player.From(values) is { UserId.Length: <= LongestId } player
            )
            {
                player.Name = PlayerName.CleanUnique(player.Name);
                players.Add((player, place));
            }
        return new RoomRecord(known, version, signedAt, lastNumber, players, lobby)
        {
            Signer = server,
            Banned =
            [
                .. banned
                    .OfType<string>()
                    .Where(static id => id.Length <= LongestId)
                    .Take(MostBanned),
            ],
        };
    }

    public bool Has(int number, string userId) =>
        Seats.Any(s => s.Player.Number == number && s.Player.UserId == userId);
}
