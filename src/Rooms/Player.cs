namespace Vostrane.Rooms;

/// <summary>Somebody in a room. His number only ever belongs to him there.</summary>
public sealed class Player(int number, string userId, string name)
{
    public int Number { get; } = number;
    public string UserId { get; } = userId;
    public string Name { get; internal set; } = name;

    /// <summary>Connected; the place of one who isn't is kept for a while.</summary>
    public bool Active { get; internal set; } = true;

    internal object?[] ToValues() => [Number, UserId, Name, Active];

    internal static Player? From(object? values) =>
        values is object?[] and [int number, string userId, string name, bool active] && number > 0
            ? new Player(number, userId, name) { Active = active }
            : null;
}
