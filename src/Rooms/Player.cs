namespace Vostrane.Rooms;

/// <summary>A player in a room. His number is never given to another player in the same room.</summary>
public sealed class Player(int number, string userId, string name)
{
    public int Number { get; } = number;
    public string UserId { get; } = userId;
    public string Name { get; internal set; } = name;

    /// <summary>Whether the player is connected. If he isn't, he may return within a short time.</summary>
    public bool Active { get; internal set; } = true;

    /// <summary>
    /// A negative number for the address from which the player has come, so that games can tell whether several players are
    /// one person or household. Different addresses seldom have the same one.
    /// </summary>
    public int Household { get; internal set; }

    internal object?[] ToValues() => [Number, UserId, Name, Active, Household];

    internal static Player? From(object? values) =>
        values is object?[] and [int number, string userId, string name, bool active, int household]
        && number > 0
            ? new Player(number, userId, name) { Active = active, Household = household }
            : null;
}
