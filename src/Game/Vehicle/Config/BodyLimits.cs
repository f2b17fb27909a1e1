namespace Vostrane.Game;

/// <summary>Limits how fast a vehicle's body may turn in the physics simulation.</summary>
public static class BodyLimits
{
    /// <summary>How fast a vehicle's body may turn, in radians per second: 18 up to 500 kg, down to 7 from 2500 kg.</summary>
    public static float GetMaxAngVelo(float mass) => 18 - 11 * Maths.Clamp01((mass - 500) / 2000);
}
