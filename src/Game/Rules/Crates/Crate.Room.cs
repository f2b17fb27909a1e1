namespace Vostrane.Game;

/// <summary>Crate in a multiplayer room: it bursts for all players, and its owner's game removes it.</summary>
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
        // Two players may have hit the crate at the same time, but it bursts only once.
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
