using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Basic formulas for float values and vectors, such as blending, rounding and smoothing.</summary>
public static class Maths
{
    public static float Clamp01(float v) =>
        v < 0 ? 0
        : v > 1 ? 1
        : v;

    /// <summary>Blends linearly from a to b; t is limited to 0 to 1.</summary>
    public static float Lerp(float a, float b, float t) => a + (b - a) * Clamp01(t);

    /// <summary>Where a value lies between two others, as a fraction from 0 to 1.</summary>
    public static float InverseLerp(float a, float b, float value) =>
        a == b ? 0 : Clamp01((value - a) / (b - a));

    public static float MoveTowards(float from, float to, float step) =>
        MathF.Abs(to - from) <= step ? to : from + MathF.Sign(to - from) * step;

    public static Vector3 MoveTowards(Vector3 from, Vector3 to, float step)
    {
        Vector3 way = to - from;
        float length = way.Length();
        return length <= step || length == 0 ? to : from + way / length * step;
    }

    /// <summary>
    /// Moves a value smoothly towards a target, like a critically damped spring. The caller stores the speed between calls.
    /// </summary>
    public static float SmoothDamp(
        float current,
        float target,
        ref float speed,
        float time,
        float delta,
        float maxSpeed = float.PositiveInfinity
    )
    {
        if (delta <= 0)
            return current;
        time = MathF.Max(0.0001f, time);
        float omega = 2 / time;
        float x = omega * delta;
        float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
        float change = Math.Clamp(current - target, -maxSpeed * time, maxSpeed * time);
        float goal = current - change;
        float temp = (speed + omega * change) * delta;
        speed = (speed - omega * temp) * decay;
        float result = goal + (change + temp) * decay;
        if (target - current > 0 == result > target)
        {
            result = target;
            speed = (result - target) / delta;
        }
        return result;
    }

    public static Vector3 SmoothDamp(
        Vector3 current,
        Vector3 target,
        ref Vector3 speed,
        float time,
        float delta
    ) =>
        new(
            SmoothDamp(current.X, target.X, ref speed.X, time, delta),
            SmoothDamp(current.Y, target.Y, ref speed.Y, time, delta),
            SmoothDamp(current.Z, target.Z, ref speed.Z, time, delta)
        );

    /// <summary>Rounds to the nearest whole number; halves go to the even one.</summary>
    public static int Round(float v) => (int)MathF.Round(v, MidpointRounding.ToEven);

    public static bool IsFinite(Vector3 v) =>
        float.IsFinite(v.X) && float.IsFinite(v.Y) && float.IsFinite(v.Z);

    public static Vector3 Project(Vector3 v, Vector3 onto) =>
        onto.LengthSquared() < 1e-15f
            ? Vector3.Zero
            : onto * (Vector3.Dot(v, onto) / onto.LengthSquared());

    public static Vector3 ProjectOnPlane(Vector3 v, Vector3 normal) => v - Project(v, normal);

    /// <summary>The vector scaled to length 1, or zero if it has no length.</summary>
    public static Vector3 Normal(Vector3 v) =>
        v.LengthSquared() < 1e-10f ? Vector3.Zero : Vector3.Normalize(v);
}
