namespace Vostrane.Game;

/// <summary>Functions for tests: they show each of the boost gauge's scales and move its needle, without a running engine.</summary>
public partial class BoostGaugeManager
{
    public void Testpsi25() => Init(GaugeType.Psi25);

    public void Testpsi50() => Init(GaugeType.Psi50);

    public void Testkpa() => Init(GaugeType.kPa);

    public void RotateZero() => RotateNeedle(0);

    public void RotateMax() => RotateNeedle(currentMaxBoost);

    public void RotateMaxH() => RotateNeedle(currentMaxBoost * 0.5f);

    public void RotateMin() => RotateNeedle(currentMinBoost);

    public void RotateMinH() => RotateNeedle(currentMinBoost * 0.5f);
}
