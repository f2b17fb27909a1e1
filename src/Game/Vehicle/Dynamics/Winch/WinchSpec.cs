namespace Vostrane.Game;

/// <summary>Performance of a winch, for its upgrade level and vehicle.</summary>
/// <param name="Pull">Force in newtons at which the motor stalls.</param>
/// <param name="Speed">Metres of rope wound in per second.</param>
/// <param name="Reach">Length of the rope in metres.</param>
public readonly record struct WinchSpec(float Pull, float Speed, float Reach)
{
    /// <summary>Works out a winch's performance.</summary>
    /// <param name="level">Upgrade level, 0 to 10.</param>
    /// <param name="mass">Mass in kilograms of the whole stock vehicle.</param>
    /// <param name="speed">The player's tuning of the winch speed, -10 to 10.</param>
    public static WinchSpec Of(int level, float mass, int speed)
    {
        // A winch of level 1 pulls with 1.5 times the vehicle's weight, enough to get it out of a river or bog. The pull
        // grows to three times the weight at level 10; the last levels add more speed than pull.
        float missing = (10 - level) / 9f;
        return new(
            mass * 9.81f * (3 - 1.5f * missing * missing),
            0.2f * level * ((speed + 10) * 0.1f) + 0.5f,
            ReachOf(level)
        );
    }

    public static float ReachOf(int level) => 25 + 10 * level;
}
