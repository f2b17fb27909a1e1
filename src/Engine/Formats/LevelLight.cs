using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// Sun or moon, sky and fog of a level at one time of day. The default is a fine day. Colours are linear; 1 is the brightness
/// of white paper in full sunlight.
/// </summary>
public sealed record LevelLight
{
    /// <summary>The night's light in levels that don't set their own.</summary>
    public static readonly LevelLight Moonlight = new()
    {
        Sun = new Vector3(0.074f, 0.102f, 0.166f),
        Zenith = new Vector3(0.0022f, 0.0052f, 0.017f),
        Horizon = new Vector3(0.03f, 0.05f, 0.086f),
        Ground = new Vector3(0.006f, 0.009f, 0.014f),
        Fog = new Vector3(0.014f, 0.025f, 0.043f),
        Clouds = 0.3f,
        Stars = 1,
    };

    /// <summary>The sun's compass direction in degrees: 0 is +z, 90 is +x.</summary>
    public float SunHeading { get; init; }

    /// <summary>The sun's height in degrees above the horizon.</summary>
    public float SunHeight { get; init; } = 45;

    public Vector3 Sun { get; init; } = Vector3.One;
    public Vector3 Zenith { get; init; } = new(0.15f, 0.3f, 0.6f);
    public Vector3 Horizon { get; init; } = new(0.6f, 0.7f, 0.8f);

    /// <summary>Colour and brightness of the light that the ground reflects onto objects from below.</summary>
    public Vector3 Ground { get; init; } = new(0.2f);

    public Vector3 Fog { get; init; } = new(0.6f, 0.7f, 0.8f);

    /// <summary>Fraction of light lost on each metre, at the height of the fog's base.</summary>
    public float FogDensity { get; init; }

    /// <summary>
    /// Height in the world at which the fog begins to thin out. Its density halves with every <see cref="FogFade"/> metres
    /// above.
    /// </summary>
    public float FogBase { get; init; }

    public float FogFade { get; init; } = 100;

    /// <summary>Fraction of the sky that clouds cover, 0 to 1.</summary>
    public float Clouds { get; init; }

    /// <summary>Fraction of the sunlight that clouds keep from the land below them, 0 to 1.</summary>
    public float CloudShade { get; init; }

    /// <summary>Brightness of the stars, 0..1.</summary>
    public float Stars { get; init; }

    /// <summary>Brightness of northern lights, 0..1.</summary>
    public float Aurora { get; init; }

    /// <summary>
    /// Brightness of the direct light outside the areas lit by floodlights, as a fraction of its brightness inside them. 1 in
    /// levels without floodlights.
    /// </summary>
    public float Unlit { get; init; } = 1;

    /// <summary>
    /// Colour and brightness of lamps and fires at night. For headlights only the red component is used, as their brightness.
    /// Snowy levels need less, as light is more visible on white ground.
    /// </summary>
    public Vector3 Lamps { get; init; } = new(1, 0.68f, 0.38f);

    /// <summary>Factor for the ambient light from sky and ground, the only light in shadows. Below 1 shadows are darker.</summary>
    public float Shade { get; init; } = 1;

    /// <summary>Exposure: the image's brightness is multiplied by this before tone mapping.</summary>
    public float Exposure { get; init; } = 1;

    /// <summary>Unit vector towards the sun or moon.</summary>
    public Vector3 ToSun
    {
        get
        {
            var (sin, cos) = MathF.SinCos(SunHeight * MathF.PI / 180);
            var (x, z) = MathF.SinCos(SunHeading * MathF.PI / 180);
            return new Vector3(x * cos, sin, z * cos);
        }
    }
}
