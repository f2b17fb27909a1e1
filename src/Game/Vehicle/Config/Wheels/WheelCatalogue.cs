namespace Vostrane.Game;

/// <summary>The tyres and beadlock rings that every vehicle can wear, by number, with their prices.</summary>
public static class WheelCatalogue
{
    static (GameObject[], int[])? tyres;
    static (GameObject[], int[])? beadlocks;

    public static (GameObject[] Models, int[] Prices) Tyres => tyres ??= Read("Tyres");

    public static (GameObject[] Models, int[] Prices) Beadlocks => beadlocks ??= Read("Beadlocks");

    /// <summary>Begins to read the models that the first vehicle will ask for.</summary>
    internal static void ReadAhead()
    {
        foreach (string folder in (ReadOnlySpan<string>)["Tyres", "Beadlocks"])
            if ((folder == "Tyres" ? tyres : beadlocks) is null)
                ModelTemplates.ReadAhead(
                    Directory
                        .EnumerateFiles(Path.Combine(Resources.Folder, folder), "*.glb")
                        .Select(f => $"{folder}/{Path.GetFileNameWithoutExtension(f)}")
                );
    }

    static (GameObject[], int[]) Read(string folder)
    {
        string file = Path.Combine(Resources.Folder, folder, "catalogue.txt");
        SectionText text = SectionText.Read(file, $"{folder}/catalogue.txt");
        List<GameObject> models = [];
        List<int> prices = [];
        foreach (TextSection section in text.Sections)
        {
            models.Add(ModelTemplates.LoadOrStandIn($"{folder}/{section.Name}"));
            prices.Add(section.Integer("price"));
        }
        text.Problems.ForEach(Log.Error);
        return ([.. models], [.. prices]);
    }
}
