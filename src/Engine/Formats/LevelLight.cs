using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Sun or moon, sky and fog of a level at one time of day. Colours are linear, 1 is a white sheet in full sun.</summary>
public sealed record LevelLight
{
    /// <summary>Where the light comes from, in degrees: 0 is +z, 90 is +x.</summary>
    public float SunHeading { get; init; }

    /// <summary>Degrees above the horizon.</summary>
    public float SunHeight { get; init; }

    public Vector3 Sun { get; init; }
    public Vector3 Zenith { get; init; }
    public Vector3 Horizon { get; init; }

    /// <summary>Light that the ground throws back from below.</summary>
    public Vector3 Ground { get; init; }

    public Vector3 Fog { get; init; }

    /// <summary>Share of light lost on each metre at the fog's base.</summary>
    public float FogDensity { get; init; }

    /// <summary>World height of the fog's base. Above it the fog halves every <see cref="FogFade"/> metres.</summary>
    public float FogBase { get; init; }

    public float FogFade { get; init; }

    /// <summary>Share of the sky under clouds, 0..1.</summary>
    public float Clouds { get; init; }

    /// <summary>Brightness of the stars, 0..1.</summary>
    public float Stars { get; init; }

    /// <summary>What the picture's brightness is multiplied with before tone mapping.</summary>
    public float Exposure { get; init; }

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
