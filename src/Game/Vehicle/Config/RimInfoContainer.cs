namespace Vostrane.Game;

/// <summary>The catalogue of rims; a rim's index is its id.</summary>
public class RimInfoContainer
{
    public List<RimInfo> rimInfos = [];

    /// <summary>
    /// The rim catalogue, read from its file, where each section is named by a rim's id. Unused ids have no variants.
    /// </summary>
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
}
