namespace Vostrane.Game;

/// <summary>The catalogue of rims: a rim's id is its place in it.</summary>
public class RimInfoContainer
{
    public List<RimInfo> rimInfos = [];

    /// <summary>The catalogue from its text, in which each section bears a rim's id. Unused ids have no variants.</summary>
    public static RimInfoContainer All =>
        field ??= Read(
            SectionText.Read(
                Path.Combine(Resources.Folder, "Rims", "catalogue.txt"),
                "Rims/catalogue.txt"
            )
        );

    public static RimInfoContainer Read(SectionText text)
    {
        var container = new RimInfoContainer();
        foreach (TextSection section in text.Sections)
        {
            if (!int.TryParse(section.Name, out int id) || id is < 0 or > 99)
            {
                text.Report(section.Line, "a rim has a number from 0 to 99");
                continue;
            }
            while (container.rimInfos.Count <= id)
                container.rimInfos.Add(new());
            container.rimInfos[id] = new()
            {
                rimName = section.Text("rimName"),
                rimPrice = section.Integer("rimPrice"),
                prefabPaths = section
                    .Text("prefabPaths")
                    .Split(
                        ',',
                        StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries
                    ),
            };
        }
        text.Problems.ForEach(Log.Error);
        return container;
    }

    /// <summary>The model of a rim in one of its variants, or none.</summary>
    public GameObject? LoadRimPrefabById(int rimId, int variantIndex)
    {
        if ((uint)rimId >= (uint)rimInfos.Count)
        {
            Log.Warning($"Rim ID {rimId} out of range.");
            return null;
        }
        string[] paths = rimInfos[rimId].prefabPaths;
        if ((uint)variantIndex < (uint)paths.Length)
            return Resources.Load<GameObject>($"Rims/{paths[variantIndex]}");
        Log.Warning($"Variant index {variantIndex} out of range for rim ID {rimId}.");
        return null;
    }

    /// <summary>The same by the rim's name in any letter case.</summary>
    public GameObject? LoadRimPrefabByName(string rimName, int variantIndex)
    {
        if (
            rimInfos.Find(rim => rim.rimName.Equals(rimName, StringComparison.OrdinalIgnoreCase))
            is not { } rim
        )
        {
            Log.Warning($"Rim '{rimName}' not found.");
            return null;
        }
        if ((uint)variantIndex < (uint)rim.prefabPaths.Length)
            return Resources.Load<GameObject>($"Rims/{rim.prefabPaths[variantIndex]}");
        Log.Warning($"Variant index {variantIndex} out of range for rim '{rimName}'.");
        return null;
    }
}
