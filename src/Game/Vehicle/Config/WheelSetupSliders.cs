namespace Vostrane.Game;

/// <summary>Indices of the values in a build's wheel set-ups.</summary>
public static class WheelSetupSliders
{
    /// <summary>The tyre's whole diameter in inches.</summary>
    public const int WheelRadius = 0;

    /// <summary>The rim's whole diameter in inches.</summary>
    public const int RimRadius = 1;

    /// <summary>Width of the wheel in inches.</summary>
    public const int WheelWidth = 2;

    /// <summary>Tyre pressure; 45 is neutral.</summary>
    public const int TirePressure = 3;

    /// <summary>Above 0.99: dual wheels are fitted.</summary>
    public const int Dually = 4;

    /// <summary>Width of the tyre in inches.</summary>
    public const int TireWidth = 5;
}
