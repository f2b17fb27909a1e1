namespace Vostrane.Game;

public partial class VehicleInfo
{
    // Work of other files, which may not be there.
    partial void PaintTree(GameObject part);

    partial void RefreshRenderers();

    partial void WritePlate();

    partial void SendBuild();

    partial void UseSlotLayer();

    /// <summary>Gives a new part the build's colours and the vehicle's shared materials.</summary>
    public void RepaintChildren(GameObject part) => PaintTree(part);

    /// <summary>Dirt and reflections on what was added.</summary>
    public void RefreshChildrenRenderers() => RefreshRenderers();

    public void SetPlate() => WritePlate();

    /// <summary>Tells a room about the changed build, if this is the player's own vehicle there.</summary>
    public void SendPresetRefresh() => SendBuild();

    /// <summary>In a room all colliders are on their player's layer.</summary>
    public void SetLayer() => UseSlotLayer();
}
