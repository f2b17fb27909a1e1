namespace Vostrane.Game;

/// <summary>The tyres and beadlock rings that every vehicle can wear, by number, with their prices.</summary>
public static class WheelCatalogue
{
    /// <summary>Tyre and beadlock names, which are also their text ids.</summary>
    public static readonly string[] TyreNames;
    public static readonly string[] BeadlockNames;

    public static readonly int[] TyrePrices;
    public static readonly int[] BeadlockPrices;

    static WheelCatalogue()
    {
        (TyreNames, TyrePrices) = Read("Tyres");
        (BeadlockNames, BeadlockPrices) = Read("Beadlocks");
    }

    /// <summary>Loads a tyre's model when a wheel needs it: all tyres would take 6 MB.</summary>
    public static GameObject Tyre(int number) => ModelTemplates.LoadOrStandIn(TyrePath(number));

    public static GameObject Beadlock(int number) =>
        ModelTemplates.LoadOrStandIn(BeadlockPath(number));

    static string TyrePath(int number) => $"Tyres/{number}";

    static string BeadlockPath(int number) => $"Beadlocks/{number}";

    /// <summary>
    /// Paths of the tyre and beadlock models that a build's wheels need; none if the vehicle has whole-wheel models.
    /// </summary>
    internal static string[] ModelsOf(VehiclePreset build) =>
        Directory.Exists(WholeWheelsOf(build.modelId))
            ? []
            :
            [
                TyrePath(build.installedTires),
                TyrePath(build.installedRearTires),
                BeadlockPath(build.installedFrontBeadlock),
                BeadlockPath(build.installedRearBeadlock),
            ];

    static string WholeWheelsOf(int model) => Path.Combine(Resources.Folder, "Wheels", $"{model}");

    /// <summary>Whole-wheel models that a vehicle has for some rims, by rim id. Most vehicles have none.</summary>
    public static GameObject?[] WholeWheels(int model)
    {
        string folder = WholeWheelsOf(model);
        if (!Directory.Exists(folder))
            return [];
        GameObject?[] wheels = new GameObject?[RimInfoContainer.All.rimInfos.Count];
        for (int rim = 0; rim < wheels.Length; rim++)
            if (File.Exists(Path.Combine(folder, $"{rim}.glb")))
                wheels[rim] = ModelTemplates.LoadOrStandIn($"Wheels/{model}/{rim}");
        return wheels;
    }

    static (string[] Names, int[] Prices) Read(string folder)
    {
        SectionText text = SectionText.Read(
            Path.Combine(Resources.Folder, folder, "catalogue.txt"),
            $"{folder}/catalogue.txt"
        );
        string[] names = [.. text.Sections.Select(static s => s.Text("name"))];
        int[] prices = [.. text.Sections.Select(static s => s.Integer("price"))];
        text.Problems.ForEach(Log.Error);
        return (names, prices);
    }
}
