namespace Vostrane.Game;

/// <summary>Winch data for a level and a vehicle.</summary>
/// <param name="Pull">Newtons at which the motor stalls.</param>
/// <param name="Speed">Metres of rope in a second.</param>
/// <param name="Reach">Metres of rope on the drum.</param>
public readonly record struct WinchSpec(float Pull, float Speed, float Reach)
{
    /// <param name="level">0 to 10.</param>
    /// <param name="mass">Kilograms of the whole stock vehicle.</param>
    /// <param name="speed">The tuning's position, -10 to 10.</param>
    public static WinchSpec Of(int level, float mass, int speed)
    {
        // The first winch pulls a vehicle out of a river or a bog, with half of its weight to spare. The pull grows to
        // three times the weight; the last levels add more speed than pull.
        float missing = (10 - level) / 9f;
        return new(
            mass * 9.81f * (3 - 1.5f * missing * missing),
            0.2f * level * ((speed + 10) * 0.1f) + 0.5f,
            ReachOf(level)
        );
    }

    public static float ReachOf(int level) => 25 + 10 * level;
}
