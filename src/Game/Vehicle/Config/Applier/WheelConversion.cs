namespace Vostrane.Game;

/// <summary>Converts between tyre sizes as printed on tyres and the units of the physics.</summary>
public static class WheelConversion
{
    const float Inch = 25.4f;

    public static float InchToMm(float inch) => inch * Inch;

    /// <summary>Converts a diameter in inches to a radius in metres.</summary>
    public static float TotalDiamInchToRadM(float inch) => inch * Inch * 0.5f * 0.001f;

    /// <summary>Returns a tyre's diameter in inches, rounded to half an inch, for a radius in millimetres.</summary>
    public static float GetTotalDiamInchClamped(float tireRadMm) =>
        (float)Math.Round((double)(tireRadMm * 4 / Inch)) * 0.5f;

    /// <summary>Converts millimetres to inches, in steps of half an inch.</summary>
    public static float MmToInchClamped(float mm) =>
        (float)Math.Round((double)(mm * 2 / Inch)) * 0.5f;

    /// <summary>The sidewall's height in percent of the width, in steps of 2.5.</summary>
    public static float GetAspectRatio(float rad, float rimRad, float width) =>
        (float)Math.Round((double)((rad - rimRad) / width * 40)) * 2.5f;
}
