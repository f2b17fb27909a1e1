using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// The sky, its light, and the air: how a level looks at a time of day. Colours are linear; 1 is a white sheet in full sun.
/// </summary>
public static class Sky
{
    /// <summary>Direction to the sun or moon, used while the scene has no directional <see cref="Light"/>.</summary>
    public static Vector3 ToSun { get; set; } = Vector3.Normalize(new Vector3(0.5f, 0.7f, -0.4f));
    public static Vector3 SunColour { get; set; } = new(1, 0.93f, 0.82f);

    public static Vector3 Zenith { get; set; } = new(0.15f, 0.3f, 0.6f);
    public static Vector3 Horizon { get; set; } = new(0.6f, 0.7f, 0.8f);

    /// <summary>Colour of the light that the ground reflects upwards.</summary>
    public static Vector3 Ground { get; set; } = new(0.2f, 0.18f, 0.15f);

    /// <summary>Factor on the ambient light from sky and ground.</summary>
    public static float AmbientIntensity { get; set; } = 1;

    public static bool FogOn { get; set; } = true;
    public static Vector3 Fog { get; set; } = new(0.6f, 0.7f, 0.8f);

    /// <summary>Fraction of light that fog takes away on each metre, at the fog's base.</summary>
    public static float FogDensity { get; set; } = 0.0008f;

    /// <summary>World height of the fog's base; above it the fog halves every <see cref="FogFade"/> metres.</summary>
    public static float FogBase { get; set; }
    public static float FogFade { get; set; } = 100;

    /// <summary>
    /// Distance in metres at which a second kind of fog begins, such as that under water. It is densest from <see
    /// cref="FogEnd"/> on; if both are 0, there is none. Where both kinds overlap, the denser one is shown.
    /// </summary>
    public static float FogStart { get; set; }
    public static float FogEnd { get; set; }

    /// <summary>Fraction of the sky that is covered by clouds, 0 to 1.</summary>
    public static float Clouds { get; set; } = 0.35f;

    /// <summary>Fraction of the sun's light that clouds keep from the ground.</summary>
    public static float CloudShade { get; set; }

    /// <summary>Brightness of the stars, 0 to 1.</summary>
    public static float Stars { get; set; }

    /// <summary>Brightness of northern lights, 0 to 1.</summary>
    public static float Aurora { get; set; }

    /// <summary>
    /// In levels with floodlights: the brightness of sunlight or moonlight on ground that they don't light, and in haze, as a
    /// fraction of that on ground that they light. 1 in levels without floodlights.
    /// </summary>
    public static float Unlit { get; set; } = 1;

    /// <summary>The brightness of the level's lamps and lit rooms by night, 0 to 1.</summary>
    public static float Lamps { get; set; }

    /// <summary>Colour of the lamps' light on white ground.</summary>
    public static Vector3 LampLight { get; set; } = new LevelLight().Lamps;

    /// <summary>Exposure: factor on the frame's brightness before tone mapping.</summary>
    public static float Exposure { get; set; } = 1.2f;

    /// <summary>Wind speed along x and z, in metres a second.</summary>
    public static Vector2 Wind { get; set; } = new(2.5f, 1.2f);

    /// <summary>Height of the sun in degrees below which lamps are lit by day, too.</summary>
    const float Dusk = 8;

    /// <summary>Sets sky and light to those of a level.</summary>
    public static void Show(LevelLight light)
    {
        (ToSun, SunColour) = (light.ToSun, light.Sun);
        (Zenith, Horizon, Ground) = (light.Zenith, light.Horizon, light.Ground);
        (Fog, FogDensity, FogBase, FogFade) = (
            light.Fog,
            light.FogDensity,
            light.FogBase,
            light.FogFade
        );
        (Aurora, AmbientIntensity) = (light.Aurora, light.Shade);
        (Lamps, LampLight) = (light.Stars > 0 || light.SunHeight < Dusk ? 1 : 0, light.Lamps);
        (Clouds, CloudShade) = (light.Clouds, light.CloudShade);
        (Stars, Exposure, Unlit) = (light.Stars, light.Exposure, light.Unlit);
    }
}
