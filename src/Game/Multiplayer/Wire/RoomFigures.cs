namespace Vostrane.Game;

/// <summary>What players are told of the room they are in. Ping in milliseconds.</summary>
public sealed record RoomFigures(
    string Name,
    int Players,
    int Ping,
    string Region,
    IReadOnlyDictionary<string, object?> Properties
)
{
    /// <summary>Only who knows its name can join.</summary>
    public bool IsPrivate => Properties.GetValueOrDefault("C5") is 1 or true;
}
