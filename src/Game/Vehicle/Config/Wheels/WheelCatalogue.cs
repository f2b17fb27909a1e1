namespace Vostrane.Game;

/// <summary>The tyres and beadlock rings that every vehicle can wear, by number, with their prices.</summary>
public static class WheelCatalogue
{
    static (GameObject[], int[])? tyres;
    static (GameObject[], int[])? beadlocks;

    /// <summary>What they are called; texts are known by these words.</summary>
    public static readonly string[] TyreNames = ReadNames("Tyres");
    public static readonly string[] BeadlockNames = ReadNames("Beadlocks");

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

    /// <summary>The wheels in one piece that a vehicle has for some rims, by rim id. Most vehicles have none.</summary>
    public static GameObject?[] WholeWheels(int model)
    {
        string folder = Path.Combine(Resources.Folder, "Wheels", $"{model}");
        if (!Directory.Exists(folder))
            return [];
        GameObject?[] wheels = new GameObject?[RimInfoContainer.All.rimInfos.Count];
        for (int rim = 0; rim < wheels.Length; rim++)
            if (File.Exists(Path.Combine(folder, $"{rim}.glb")))
                wheels[rim] = ModelTemplates.LoadOrStandIn($"Wheels/{model}/{rim}");
        return wheels;
    }

    static SectionText Catalogue(string folder) =>
        SectionText.Read(
            Path.Combine(Resources.Folder, folder, "catalogue.txt"),
            $"{folder}/catalogue.txt"
        );

    static string[] ReadNames(string folder) =>
        [.. Catalogue(folder).Sections.Select(static s => s.Text("name"))];

    static (GameObject[], int[]) Read(string folder)
    {
        SectionText text = Catalogue(folder);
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
