namespace Vostrane.Game;

/// <summary>Indices of the values in a build's wheel set-ups.</summary>
public static class WheelSetupSliders
{
    /// <summary>Index of the tyre's diameter in inches (not of its radius, despite the name).</summary>
    public const int WheelRadius = 0;

    /// <summary>Index of the rim's diameter in inches (not of its radius, despite the name).</summary>
    public const int RimRadius = 1;

    /// <summary>Width of the wheel in inches.</summary>
    public const int WheelWidth = 2;

    /// <summary>Index of the tyre pressure. A pressure of 45 is normal, and 0 is flat.</summary>
    public const int TirePressure = 3;

    /// <summary>1 if dual wheels are fitted, otherwise 0.</summary>
    public const int Dually = 4;

    /// <summary>Width of the tyre in inches.</summary>
    public const int TireWidth = 5;
}
