namespace Vostrane.Game;

/// <summary>The tyre friction of each kind of ground, from Ground/friction.txt.</summary>
public static class FrictionPresets
{
    static readonly Dictionary<string, FrictionPreset> presets = Read();

    public static FrictionPreset Default => Get("tarmac");

    public static FrictionPreset Get(string name) =>
        presets.TryGetValue(name, out FrictionPreset? preset) ? preset
        : presets.TryGetValue("tarmac", out preset) ? preset
        : new FrictionPreset("tarmac", 8, 1.6f, 0.5f, 0.9f);

    static Dictionary<string, FrictionPreset> Read()
    {
        string file = Path.Combine(Resources.Folder, "Ground", "friction.txt");
        SectionText text = SectionText.Read(file, "Ground/friction.txt");
        Dictionary<string, FrictionPreset> read = [];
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
