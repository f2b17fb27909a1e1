namespace Vostrane.Game;

/// <summary>How a tyre grips on one kind of ground: friction by slip, from the "magic formula" for tyres.</summary>
public class FrictionPreset : Asset
{
    /// <summary>The magic formula's coefficients: stiffness, shape, peak and curvature.</summary>
    public Vector4 BCDE;

    /// <summary>Slip at which the tyre grips best on this ground. With more slip it slides, and grips less.</summary>
    public float peakSlip = 0.12f;

    /// <summary>
    /// Multiplier for the tyre's sideways grip. The values of <see cref="curve"/> already include it, because only sideways
    /// friction uses that curve.
    /// </summary>
    public float side = 1;
    public Curve curve = Curve.Constant(0);

    public FrictionPreset() { }

    public FrictionPreset(string name, float b, float c, float d, float e, float side = 1)
    {
        Name = name;
        this.side = side;
        BCDE = new Vector4(b, c, d, e);
        UpdateFrictionCurve();
    }

    /// <summary>Sideways acceleration in metres per second squared that a standard tyre can hold.</summary>
    public float SidewaysHold => 1.9f * side * BCDE.Z * 9.81f;

    /// <summary>Rebuilds the curve from the coefficients, with more points where the slip is small.</summary>
    void UpdateFrictionCurve()
    {
        var points = new (float, float)[20];
        float slip = 0;
        for (int i = 0; i < points.Length; i++)
        {
            points[i] = (slip, side * GetFrictionValue(slip, BCDE));
            slip += i < 11 ? 0.02f : 0.1f;
        }
        curve = Curve.Through(points);
        peakSlip = GetPeakSlip();
    }

    float GetPeakSlip()
    {
        float peak = -1;
        float best = 0;
        for (int i = 0; i < 100; i++)
            if (curve.Evaluate(i * 0.01f) is var value && value > best)
                (best, peak) = (value, i * 0.01f);
        return peak;
    }

    static float GetFrictionValue(float slip, Vector4 p)
    {
        float x = p.X * MathF.Abs(slip);
        return p.Z * MathF.Sin(p.Y * MathF.Atan(x - p.W * (x - MathF.Atan(x))));
    }
}
