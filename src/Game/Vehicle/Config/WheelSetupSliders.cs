namespace Vostrane.Game;

/// <summary>Indices of the values in a build's wheel set-ups.</summary>
public static class WheelSetupSliders
{
    /// <summary>Index of the tyre's diameter in inches (not of its radius, despite the name).</summary>
    public const int WheelRadius = 0;

    /// <summary>Index of the rim's diameter in inches (not of its radius, despite the name).</summary>
    public const int RimRadius = 1;

    /// <summary>Index of the wheel's width in inches.</summary>
    public const int WheelWidth = 2;

    /// <summary>Index of the tyre pressure, on a scale from 0 (flat) to 45 (normal).</summary>
    public const int TirePressure = 3;

    /// <summary>Index of the value that says whether dual wheels are fitted: 1 if so, otherwise 0.</summary>
    public const int Dually = 4;

    /// <summary>Index of the tyre's width in inches.</summary>
    public const int TireWidth = 5;
}
