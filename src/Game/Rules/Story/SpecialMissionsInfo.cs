namespace Vostrane.Game;

/// <summary>Catalogue items that take the player on in a series of special missions, and the stage that each of them opens.</summary>
public static class SpecialMissionsInfo
{
    /// <summary>Name of the account's catalogue that contains these items.</summary>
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

    /// <summary>The items of a series of special missions, in the order of their stages.</summary>
    public static string[] IdsOf(int track) =>
        [.. items.Select(item => $"Special{track}{item.Name}")];

    public static int StageOf(int item) => items[item].Stage;
}
