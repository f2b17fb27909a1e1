namespace Vostrane.Game;

/// <summary>The boost gauge beside the tachometer: vacuum to the left of zero, pressure to the right.</summary>
public partial class BoostGaugeManager : Component
{
    public enum GaugeType
    {
        Psi25 = 0,
        Psi50 = 1,
        kPa = 2,
    }

    // The highest values on the gauge's three faces: two in psi, one in bar. BoostSpriteMins has the lowest ones.
    int[] BoostSpriteMaxes = [25, 50, 4];
    int[] BoostSpriteMins = [-30, -30, -1];
    float[] minBoostAngles = [Dial.Sweep, Dial.Sweep, Dial.Sweep];
    float[] zeroBoostAngles = [50, 50, 50];
    float[] maxBoostAngles = [-Dial.Sweep, -Dial.Sweep, -Dial.Sweep];

    GameObject NeedleTransform = null!;
    Text Unit = null!;
    int currentMaxBoost = 25;
    int currentMinBoost = -30;
    int selectedSpriteIndex;

    /// <summary>Turns an area of the screen into a boost gauge.</summary>
    public static BoostGaugeManager AddTo(GameObject gauge)
    {
        BoostGaugeManager made = gauge.Add<BoostGaugeManager>();
        gauge.Add<Dial>().Step = 0;
        made.NeedleTransform = TachometerManager.AddNeedle(gauge);
        made.Unit = gauge.AddText("", TextStyle.Caption, Tone.Quiet);
        made.Unit.Area.Pin(0.5f, 0.84f, 80, 22);
        made.Unit.Across = Align.Centre;
        return made;
    }

    public int Init(GaugeType type)
    {
        selectedSpriteIndex = (int)type;
        currentMaxBoost = BoostSpriteMaxes[selectedSpriteIndex];
        currentMinBoost = BoostSpriteMins[selectedSpriteIndex];
        Unit.Content = type == GaugeType.kPa ? "BAR" : "PSI";
        return currentMaxBoost;
    }

    public void RotateNeedle(float boostPressure)
    {
        float p = Math.Clamp(boostPressure, currentMinBoost, currentMaxBoost);
        float zero = zeroBoostAngles[selectedSpriteIndex];
        float angle =
            p < 0
                ? zero
                    + Maths.Clamp01(p / currentMinBoost)
                        * (minBoostAngles[selectedSpriteIndex] - zero)
                : zero
                    + Maths.Clamp01(p / currentMaxBoost)
                        * (maxBoostAngles[selectedSpriteIndex] - zero);
        NeedleTransform.LocalRotation = Angles.ToRotation(0, 0, angle);
    }
}
