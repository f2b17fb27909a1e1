namespace Vostrane.Game;

/// <summary>Functions for tests: they show each of the tachometer's scales and move its needle, without a running engine.</summary>
public partial class TachometerManager
{
    public void Test3000RPM() => Init(3000);

    public void Test5000RPM() => Init(5000);

    public void Test7000RPM() => Init(7000);

    public void Test8900RPM() => Init(8900);

    public void Test12000RPM() => Init(12000);

    public void Test22000RPM() => Init(22000);

    public void RotateZero() => RotateNeedle(0);

    public void RotateMax() => RotateNeedle(currentMaxRpm);

    public void RotateMaxH() => RotateNeedle(currentMaxRpm * 0.5f);
}
