namespace Vostrane.Game;

/// <summary>What a tyre model says about its tyre.</summary>
public partial class TireReference : Component
{
    public WheelFrictions myFrictions = new();

    /// <summary>Blocks far apart, which carry mud and hum on the road.</summary>
    public bool mudTire;
    public float blockSpacingMult = 1;
    public float mudTireVolumeMult = 1;
}
