namespace Vostrane.Game;

/// <summary>A wheel's shock absorber.</summary>
[Serializable]
public class Damper
{
    public float bumpRate = 3000;
    public float reboundRate = 3000;

    /// <summary>Shape of the response: 0 follows <see cref="curve"/>, 1 the progressive curve that all vehicles share.</summary>
    public float progressiveness;
    public float force;

    /// <summary>
    /// Strength of the damping, depending on how fast the spring moves. The curve's input is that speed in metres per second
    /// divided by 10; its result is multiplied by bumpRate or reboundRate.
    /// </summary>
    public Curve? curve;

    /// <summary>Damper force in newtons for a compression speed, which is negative while the spring extends.</summary>
    public float CalculateDamperForce(float velocity)
    {
        float a = MathF.Abs(velocity) / 10;
        float own = curve!.Evaluate(a);
        float factor =
            progressiveness > 0
                ? Maths.Lerp(own, SharedCurves.Progressive.Evaluate(a), progressiveness)
                : own;
        return velocity > 0 ? 13 * factor * bumpRate : -13 * factor * reboundRate;
    }
}
