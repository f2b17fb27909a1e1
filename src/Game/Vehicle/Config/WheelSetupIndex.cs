namespace Vostrane.Game;

/// <summary>The entries of a build's wheel set-ups.</summary>
public static class WheelSetupIndex
{
    /// <summary>Inches.</summary>
    public const int TyreDiameter = 0;

    /// <summary>Inches.</summary>
    public const int RimDiameter = 1;

    /// <summary>Inches.</summary>
    public const int WheelWidth = 2;

    /// <summary>45 is neutral.</summary>
    public const int Pressure = 3;

    /// <summary>Above 0.99: dual wheels are fitted.</summary>
    public const int Dually = 4;

    /// <summary>Inches.</summary>
    public const int TyreWidth = 5;
}
