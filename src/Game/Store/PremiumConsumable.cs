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

    /// <summary>What the account calls each kind.</summary>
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

    /// <summary>The kind of that name, or -1.</summary>
    public static int GetConsumableId(string name) => Array.IndexOf(packageNames, name);
}
