namespace Vostrane.Game;

/// <summary>Estimates a wheel's mass from a few known rims and tyres.</summary>
public class WheelMassInterpolator
{
    /// <summary>A known rim: diameter and width in metres, mass in kilograms.</summary>
    public record struct RimDataPoint(float Diameter, float Width, float Mass);

    public record struct TireDataPoint(
        float OuterDiameter,
        float Width,
        float RimDiameter,
        float Mass
    );

    readonly List<RimDataPoint> rimDataPoints =
    [
        new(0.3048f, 0.1016f, 2.7f),
        new(0.635f, 0.3683f, 42),
        new(0.762f, 0.3683f, 60.4f),
    ];
    readonly List<TireDataPoint> tireDataPoints =
    [
        new(0.558f, 0.186f, 0.3048f, 5.2f),
        new(0.965f, 0.843f, 0.635f, 55),
        new(1.6764f, 1.0922f, 0.635f, 343),
    ];

    float InterpolateRimMass(float diameter, float width) =>
        Interpolate(rimDataPoints, p => p.Diameter, p => p.Mass, diameter);

    float InterpolateTireMass(float outerDiameter, float width, float rimDiameter) =>
        Interpolate(tireDataPoints, p => p.OuterDiameter, p => p.Mass, outerDiameter);

    public float EstimateWheelMass(
        float outerDiameter,
        float width,
        float tireWidth,
        float rimDiameter
    ) =>
        InterpolateRimMass(rimDiameter, width)
        + InterpolateTireMass(outerDiameter, tireWidth, rimDiameter);

    static float Interpolate<T>(List<T> points, Func<T, float> key, Func<T, float> mass, float x)
    {
        T[] sorted = [.. points.OrderBy(key)];
        // Below the smallest known size, its mass is used. Above the largest, the line through the last two is continued.
        if (x < key(sorted[0]))
            return mass(sorted[0]);
        T lower = sorted.Last(p => x >= key(p));
        T upper = sorted.FirstOrDefault(p => x < key(p), sorted[1]);
        return mass(lower)
            + (x - key(lower)) / (key(upper) - key(lower)) * (mass(upper) - mass(lower));
    }
}
