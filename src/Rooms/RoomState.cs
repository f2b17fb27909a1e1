namespace Vostrane.Rooms;

/// <summary>The player's current room, as reported by the server.</summary>
public sealed class RoomState
{
    readonly Dictionary<string, object?> properties;
    readonly List<Player> players;

    RoomState(
        RoomOptions options,
        Dictionary<string, object?> properties,
        IEnumerable<Player> players,
        int master,
        int local
    )
    {
        Options = options;
        this.properties = properties;
        this.players = [.. players];
        MasterNumber = master;
        LocalNumber = local;
    }

    public RoomOptions Options { get; }
    public string Name => Options.Name;
    public IReadOnlyDictionary<string, object?> Properties => properties;

    /// <summary>
    /// The properties that were set when the room was created, such as its level. Unlike the others, they can't be changed
    /// afterwards, so nobody can close the room with them.
    /// </summary>
    public IReadOnlyDictionary<string, object?> LobbyProperties =>
        properties.Where(p => Options.LobbyProperties.Contains(p.Key)).ToDictionary();

    /// <summary>The players, sorted by number.</summary>
    public IReadOnlyList<Player> Players => players;
    public int MasterNumber { get; internal set; }
    public int LocalNumber { get; }
    public bool IsMaster => MasterNumber == LocalNumber;

    public Player? Find(int number) => players.Find(p => p.Number == number);

    internal static RoomState? From(object?[] values, int local) =>
        values
            is [
                _,
                object?[] options,
                Dictionary<string, object?> properties,
                object?[] all,
                int master,
                ..,
            ]
        && RoomOptions.From(options) is { } known
            ? new RoomState(
                known,
                properties,
                all.Select(Player.From).OfType<Player>(),
                master,
                local
            )
            : null;

    internal void Apply(IReadOnlyDictionary<string, object?> changes)
    {
        foreach ((string key, object? value) in changes)
            if (value is null)
                properties.Remove(key);
            else
                properties[key] = value;
    }

    internal void Add(Player player) => players.Add(player);

    internal void Remove(Player player) => players.Remove(player);
}
