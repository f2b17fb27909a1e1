namespace Vostrane.Game;

/// <summary>
/// Facts about the current room that are shown to players: its name, number of players, ping in milliseconds, region and
/// other properties.
/// </summary>
public sealed record RoomFigures(
    string Name,
    int Players,
    int Ping,
    string Region,
    IReadOnlyDictionary<string, object?> Properties
)
{
    /// <summary>Whether the room is private, so that only players who know its name can join.</summary>
    public bool IsPrivate => Properties.GetValueOrDefault("C5") is 1 or true;
}
