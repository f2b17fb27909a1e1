namespace Vostrane.Game;

/// <summary>The kinds of things that are used up while driving; the account holds them.</summary>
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

    // Tables by kind of consumable:

    /// <summary>The account's name for each kind.</summary>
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

    /// <summary>The worth of a piece of each kind in real money, for comparing offers.</summary>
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

    /// <summary>The colour of each kind's picture and figures.</summary>
    public static readonly Color[] colors =
    [
        Color.Parse("00ff7b"),
        Color.Parse("00ff7b"),
        Color.Parse("ffd900"),
        Color.Parse("ffd900"),
        Color.Parse("af4eff"),
        Color.Parse("00ffff"),
        Color.Parse("00ff7b"),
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

    /// <summary>The kind of that name, or -1.</summary>
    public static int GetConsumableId(string name) => Array.IndexOf(packageNames, name);

    public static Sprite PictureOf(ConsumableType kind) => Sprite.Icon(icons[(int)kind]);

    public static string NameOf(ConsumableType kind) => Labels.T($"item_{kind}");
}
