namespace Vostrane.Game;

public partial class VehicleInfo
{
    // Work of other files, which may not be there.
    partial void SendBuild();

    partial void UseSlotLayer();

    /// <summary>Tells a room about the changed build, if this is the player's own vehicle there.</summary>
    public void SendPresetRefresh() => SendBuild();

    /// <summary>In a room all colliders are on their player's layer.</summary>
    public void SetLayer() => UseSlotLayer();
}
