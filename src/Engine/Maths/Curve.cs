namespace Vostrane.Engine;

/// <summary>
/// A smooth curve that gives a value for each time. It runs through given points, called keys, and is constant before the
/// first and after the last one.
/// </summary>
public sealed class Curve
{
    public struct Key(float time, float value, float inTangent = 0, float outTangent = 0)
    {
        public float Time = time;
        public float Value = value;
        public float InTangent = inTangent;
        public float OutTangent = outTangent;
    }

    public Key[] Keys { get; private set; }

    public Curve(params Key[] keys) => Keys = [.. keys.OrderBy(k => k.Time)];

    /// <summary>A smooth curve through points.</summary>
    public static Curve Through(params (float Time, float Value)[] points)
    {
        Curve curve = new([.. points.Select(p => new Key(p.Time, p.Value))]);
        for (int i = 0; i < curve.Keys.Length; i++)
            curve.Smooth(i);
        return curve;
    }

    public static Curve Linear(float fromTime, float fromValue, float toTime, float toValue)
    {
        float slope = toTime == fromTime ? 0 : (toValue - fromValue) / (toTime - fromTime);
        return new Curve(
            new Key(fromTime, fromValue, slope, slope),
            new Key(toTime, toValue, slope, slope)
        );
    }

    public static Curve Constant(float value) => new(new Key(0, value));

    /// <summary>Sets a key's tangents to the mean slope of the curve's two segments beside it.</summary>
    public void Smooth(int i)
    {
        float left = i > 0 ? Slope(i - 1, i) : 0;
        float right = i < Keys.Length - 1 ? Slope(i, i + 1) : 0;
        float slope =
            i == 0 ? right
            : i == Keys.Length - 1 ? left
            : (left + right) / 2;
        Keys[i].InTangent = Keys[i].OutTangent = slope;

        float Slope(int a, int b) =>
            Keys[b].Time == Keys[a].Time
                ? 0
                : (Keys[b].Value - Keys[a].Value) / (Keys[b].Time - Keys[a].Time);
    }

    public float Evaluate(float time)
    {
        Key[] keys = Keys;
        if (keys.Length == 0)
            return 0;
        if (time <= keys[0].Time)
            return keys[0].Value;
        if (time >= keys[^1].Time)
            return keys[^1].Value;
        int i = 1;
        while (keys[i].Time < time)
            i++;
        ref Key a = ref keys[i - 1];
        ref Key b = ref keys[i];
        float span = b.Time - a.Time;
        float t = (time - a.Time) / span;
        float t2 = t * t;
        float t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * a.Value
            + (t3 - 2 * t2 + t) * span * a.OutTangent
            + (3 * t2 - 2 * t3) * b.Value
            + (t3 - t2) * span * b.InTangent;
    }

    /// <summary>The time at which a curve that only rises reaches a value.</summary>
    public float TimeOf(float value)
    {
        (float low, float high) = (Keys[0].Time, Keys[^1].Time);
        for (int i = 0; i < 24; i++)
        {
            float middle = (low + high) / 2;
            if (Evaluate(middle) < value)
                low = middle;
            else
                high = middle;
        }
        return (low + high) / 2;
    }
}
