namespace Vostrane.Game;

/// <summary>A crate that belongs to a room: it bursts for everybody there, and the room's master takes it away.</summary>
public partial class Crate
{
    /// <summary>The manager that placed the crate.</summary>
    public CrateManager? crateManager;

    /// <summary>Opens the crate for everybody in the room.</summary>
    public void SendExplode() =>
        Get<NetworkView>()?.Call(Calls.OnlineExplode, NetworkView.Targets.All);

    [RemoteCall(Calls.OnlineExplode, By = Callers.Anyone, Within = 30)]
    void OnlineExplode()
    {
        // Two players may have touched the crate at the same time.
        if (inWater || redeemed)
            return;
        CrateBurst.Play(this);
        if (Get<NetworkView>() is not { IsMine: true } view)
            return;
        redeemed = true;
        Haptics.HapticFeedback(Haptics.HapticTypes.Success);
        CrateManager.Remove(view);
        crateManager.Living()?.OnOnlineCrateDestroyed();
    }
}
