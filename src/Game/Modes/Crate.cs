namespace Vostrane.Game;

/// <summary>A box with a reward. Who drives into it opens it.</summary>
public partial class Crate : Component
{
    /// <summary>How good its contents are; the last three are for holidays.</summary>
    public enum Rarity
    {
        Common,
        Uncommon,
        Rare,
        Xmas,
        July,
        Halloween,
    }

    /// <summary>Out of reach; it stays shut.</summary>
    public bool inWater;

    // In a room: somebody has opened it, and its number there.
    public bool redeemed;
    public int persistentUid;

    protected override void OnFirstFrame() => WaterDetectorWheel.AddToCrate(this);

    public void Explode() => GameObject.Destroy(Object);

    /// <summary>Opens it for everybody in the room.</summary>
    public void SendExplode() => Get<NetworkView>()?.Call("OnlineExplode", NetworkView.Targets.All);
}
