namespace Vostrane.Game;

/// <summary>The player's meeting with the rivals of a race, which they keep when he starts it again.</summary>
/// <param name="Race">The race's name.</param>
/// <param name="Seed">The seed of the random numbers that make the rivals.</param>
/// <param name="Model">The model of the player's vehicle.</param>
/// <param name="Usual">The pace that the player was expected to drive when they met; 0 if nobody knew it.</param>
/// <param name="Level">The overall level of his vehicle then.</param>
/// <param name="Wins">The number of races that he had won since he lost one.</param>
sealed record Meeting(string Race, int Seed, int Model, float Usual, float Level, int Wins)
{
    /// <summary>How much faster or slower than expected he really drove.</summary>
    public float Form { get; set; } = 1;

    /// <summary>Whether the rivals have found that out.</summary>
    public bool IsKnown { get; set; }

    /// <summary>
    /// Horsepower for each kilogram of the player's truck when they met. On a strip his rivals are strong enough for that one, so that a
    /// better engine beats them the next time.
    /// </summary>
    public float Pull { get; set; }

    /// <summary>How often the player has lost to them.</summary>
    public int Losses { get; set; }

    /// <summary>Whether the player has won, so that others come next time.</summary>
    public bool IsWon { get; set; }
}
