/*
 * Reads the friction presets from a text file once and resolves every surface type to its preset
 * up front, so that a later lookup by surface is only an array access. Names that the file lacks
 * fall back to tarmac, then to built-in numbers.
 */
namespace Vostrane.Game;

/// <summary>The tyre friction of each kind of ground, from Ground/friction.txt.</summary>
public static class FrictionPresets
{
    /// <summary>
    /// Must stay above bySurface: static fields are initialized in textual order, and bySurface
    /// already looks names up here.
    /// </summary>
    static readonly Dictionary<string, FrictionPreset> presets = Read();

    /// <summary>
    /// Indexed by the enum's number, so the values of SurfaceType must run from 0 without gaps or
    /// duplicates.
    /// </summary>
    static readonly FrictionPreset[] bySurface =
    [
        .. Enum.GetValues<CarDynamics.SurfaceType>().Select(static surface => Get(NameOf(surface))),
    ];

    /// <summary>Grip factor by tyre width in metres.</summary>
    public static readonly Curve WidthGrip = Curve.Through(
        (0.12f, 0.9f),
        (0.2f, 0.97f),
        (0.27f, 1),
        (0.35f, 1.04f),
        (0.6f, 1.1f)
    );

    public static FrictionPreset Default => Get("tarmac");

    /// <summary>
    /// Without a "mud" section, for example, mud grips like tarmac, not gravel. Names are
    /// case-sensitive.
    /// </summary>
    static FrictionPreset Get(string name) =>
        presets.TryGetValue(name, out FrictionPreset? preset) ? preset
        : presets.TryGetValue("tarmac", out preset) ? preset
        : new FrictionPreset("tarmac", 8, 1.6f, 0.5f, 0.9f);

    public static FrictionPreset Of(CarDynamics.SurfaceType surface) => bySurface[(int)surface];

    /// <summary>
    /// A surface type added to the enum counts as gravel until it is listed here.
    /// </summary>
    static string NameOf(CarDynamics.SurfaceType surface) =>
        surface switch
        {
            CarDynamics.SurfaceType.track => "tarmac",
            CarDynamics.SurfaceType.grass => "grass",
            CarDynamics.SurfaceType.sand => "sand",
            CarDynamics.SurfaceType.oil or CarDynamics.SurfaceType.ice => "ice",
            CarDynamics.SurfaceType.mud => "mud",
            CarDynamics.SurfaceType.snow => "snow",
            CarDynamics.SurfaceType.stone => "rock",
            _ => "gravel",
        };

    static Dictionary<string, FrictionPreset> Read()
    {
        string file = Path.Combine(Resources.Folder, "Ground", "friction.txt");
        SectionText text = SectionText.Read(file, "Ground/friction.txt");
        Dictionary<string, FrictionPreset> read = [];
        // If two sections share a name, the later one wins.
        foreach (TextSection section in text.Sections)
            read[section.Name] = new FrictionPreset(
                section.Name,
                section.Number("stiffness", 8),
                section.Number("shape", 1.6f),
                section.Number("peak", 0.5f),
                section.Number("curvature", 0.9f),
                section.Number("side", 1)
            );
        text.Problems.ForEach(Log.Error);
        return read;
    }
}
