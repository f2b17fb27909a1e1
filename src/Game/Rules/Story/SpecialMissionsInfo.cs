namespace Vostrane.Game;

/// <summary>Catalogue items that take the player on in a series of special missions, and the stage that each of them opens.</summary>
public static class SpecialMissionsInfo
{
    /// <summary>Name of the account service's catalogue that contains the items of special missions.</summary>
    public const string Catalogue = "MissionItems";

    static readonly (string Name, int Stage)[] items =
    [
        ("Stage1", 0),
        ("Stage2", 3),
        ("Stage4", 5),
        ("Stage6", 7),
        ("FinalUnlock", 10),
        ("UpgradedUnlock", 10),
    ];

    /// <summary>
    /// Ids of the catalogue items that open the missions of a series or complete its vehicle, in the order of the stages.
    /// <c>track</c> is the number of the series.
    /// </summary>
    public static string[] IdsOf(int track) =>
        [.. items.Select(item => $"Special{track}{item.Name}")];

    public static int StageOf(int item) => items[item].Stage;

    /// <summary>Whether a stage is that of a mission which was opened, and not driven yet.</summary>
    public static bool IsOpening(int stage) =>
        stage is > 0 and < GarageManager.ProjectSteps
        && Array.Exists(items, item => item.Stage == stage);
}
