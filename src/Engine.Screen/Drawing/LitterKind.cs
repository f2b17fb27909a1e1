namespace Vostrane.Engine;

/// <summary>The number of stones, twigs and leaves on a square metre of a kind of ground, from Ground/litter.txt.</summary>
/// <param name="Coarse">How many times larger than usual the stones are.</param>
readonly record struct LitterKind(float Stones, float Twigs, float Leaves, float Coarse)
{
    static readonly Lazy<Dictionary<string, LitterKind>> all = new(Read);

    /// <summary>
    /// Finds the stones, twigs and leaves for a ground texture such as "Ground/gravel". There are none if the file doesn't
    /// list the texture.
    /// </summary>
    public static LitterKind Of(string texture) => all.Value.GetValueOrDefault(texture);

    static Dictionary<string, LitterKind> Read()
    {
        SectionText text = SectionText.Read(
            Path.Combine(Resources.Folder, "Ground", "litter.txt"),
            "Ground/litter.txt"
        );
        Dictionary<string, LitterKind> kinds = [];
        foreach (TextSection section in text.Sections)
        {
            LitterKind kind = new(
                section.Number("stones"),
                section.Number("twigs"),
                section.Number("leaves"),
                section.Number("coarse", 1)
            );
            section.ReportUnknownKeys();
            foreach (string name in section.Name.Split(", "))
                kinds["Ground/" + name] = kind;
        }
        foreach (string problem in text.Problems)
            Log.Warning(problem);
        return kinds;
    }
}
