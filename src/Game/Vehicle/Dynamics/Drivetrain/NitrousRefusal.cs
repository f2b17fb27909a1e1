namespace Vostrane.Game;

/// <summary>Reasons why a press of the key for nitrous gives no push. Each has a text that tells the player.</summary>
public enum NitrousRefusal
{
    None,

    /// <summary>The player has no bottle left.</summary>
    Empty,

    /// <summary>The vehicle stands against something.</summary>
    Blocked,
    Braking,

    /// <summary>The start signal hasn't been given yet.</summary>
    Waiting,

    /// <summary>An electric engine burns nothing.</summary>
    Electric,

    /// <summary>The last push isn't over yet.</summary>
    Running,
}
