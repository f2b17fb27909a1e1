namespace Vostrane.Game;

/// <summary>Kinds of consumables that are used while driving; the account keeps the player's stock.</summary>
public static class PremiumConsumable
{
    public enum ConsumableType
    {
        FieldWash,
        Wax,
        HydroCoat,
        Locator,
        LocatorPrecise,
        Nitrous,
        WinchAnchor,
    }

    /// <summary>Name of each kind of consumable in the account's catalogue.</summary>
    public static readonly string[] packageNames =
    [
        "FieldWash",
        "Wax",
        "HydroCoat",
        "Locator",
        "LocatorPrecise",
        "NoS",
        "WinchAnchor",
    ];

    /// <summary>What one piece of each kind is worth in real money. The store uses this to show how much a package saves.</summary>
    public static readonly float[] consumableRealMoneyWorth =
    [
        0.07f,
        0.07f,
        0.1f,
        0.07f,
        0.18f,
        0.08f,
        0.07f,
    ];

    static readonly string[] icons =
    [
        "bucket",
        "tin",
        "shieldDrop",
        "radar",
        "target",
        "nitro",
        "anchor",
    ];

    /// <summary>The index of the kind that has this name in the catalogue, or -1.</summary>
    public static int GetConsumableId(string name) => Array.IndexOf(packageNames, name);

    public static Sprite PictureOf(ConsumableType kind) => Sprite.Icon(icons[(int)kind]);

    public static string NameOf(ConsumableType kind) => Labels.T($"item_{kind}");
}
