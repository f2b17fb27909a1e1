namespace Vostrane.Game;

/// <summary>A wheel's shock absorber.</summary>
[Serializable]
public class Damper
{
    public float bumpRate = 3000;
    public float reboundRate = 3000;
    public float slowBump = 1.4f;

    /// <summary>0 follows <see cref="curve"/>, 1 the shared progressive curve.</summary>
    public float progressiveness;
    public float fastBump = 0.6f;
    public float bumpDivisionVelocity = 0.06f;
    public float slowRebound = 1.6f;
    public float fastRebound = 0.6f;
    public float reboundDivisionVelocity = 0.05f;
    public float force;

    /// <summary>Response over a tenth of the speed in metres per second.</summary>
    public Curve? curve;

    /// <summary>Newtons against a compression speed, which is negative while the spring extends.</summary>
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

    /// <summary>A two-slope characteristic: firm at slow speeds, softer at fast ones.</summary>
    public float CalculateBumpForce(float velocity) =>
        velocity < 0 ? 0 : TwoSlopes(velocity, slowBump, fastBump, bumpDivisionVelocity) * bumpRate;

    public float CalculateReboundForce(float velocity) =>
        velocity > 0
            ? 0
            : -TwoSlopes(-velocity, slowRebound, fastRebound, reboundDivisionVelocity)
                * reboundRate;

    static float TwoSlopes(float speed, float slow, float fast, float division) =>
        speed < division ? speed * slow : division * slow + (speed - division) * fast;
}
