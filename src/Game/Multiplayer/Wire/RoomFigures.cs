namespace Vostrane.Game;

/// <summary>Facts about the current room that players are shown. Ping in milliseconds.</summary>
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
