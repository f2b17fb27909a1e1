namespace Vostrane.Game;

/// <summary>Crate in a multiplayer room: it bursts for all players, and its owner's game removes it.</summary>
public partial class Crate
{
    /// <summary>The manager that placed the crate.</summary>
    public CrateManager? crateManager;

    /// <summary>Opens the crate for everybody in the room.</summary>
    public void SendExplode() =>
        Get<NetworkView>()?.Call(Calls.OnlineExplode, NetworkView.Targets.All);

    /// <summary>Whether the crate has burst here. Its owner's game will remove it soon.</summary>
    bool hasBurst;

    [RemoteCall(Calls.OnlineExplode, By = Callers.Anyone, Within = Near)]
    void OnlineExplode()
    {
        // Two players may have hit the crate at the same time, but it bursts only once.
        if (inWater || hasBurst || !MayBeOpenedBy(NetworkView.Caller))
            return;
        hasBurst = true;
        CrateBurst.Play(this);
        TellWhoFound(NetworkView.Caller);
        if (Get<NetworkView>() is not { IsMine: true } view)
        {
            // The master's game removes it at once, unless it had already done so.
            GameObject.Destroy(Object, LongestEmpty);
            return;
        }
        redeemed = true;
        Haptics.HapticFeedback(Haptics.HapticTypes.Success);
        CrateManager.Remove(view);
        crateManager.Living()?.OnOnlineCrateDestroyed();
    }

    /// <summary>
    /// Seconds for which an opened crate stays if the room's master doesn't remove it, and the same for a crate that he removes
    /// although nobody has opened it here: this player can still do so.
    /// </summary>
    const float LongestEmpty = 3;
    const float LongestUnopened = 120;

    /// <summary>Called when the game of the room's master has removed the crate.</summary>
    internal void TakeRemoval()
    {
        IsLeftOver = true;
        GameObject.Destroy(Object, hasBurst || inWater ? 0 : LongestUnopened);
    }

    /// <summary>Whether the room's master has removed the crate, so that a new one can take its place.</summary>
    internal bool IsLeftOver { get; private set; }

    /// <summary>Greatest distance in metres from the crate to the vehicle of a player who opens it.</summary>
    const float Near = 30;

    /// <summary>
    /// Whether a player may open the crate: he has driven here, and isn't muted. Otherwise a changed game could take each new
    /// crate from everybody else.
    /// </summary>
    static bool MayBeOpenedBy(int player) =>
        !NetworkView.IsCalledFromOutside
        || !MultiplayerManager.instance.Blocks.isActorIdBlocked(player)
            && GameObject
                .FindAll<VehicleInfo>()
                .Exists(vehicle =>
                    vehicle.networkView is { } view
                    && view.creator == player
                    && vehicle.smoother is { Way.LeftToDrive: < Near }
                    && vehicle.Presence is not { IsAway: true }
                );

    /// <summary>
    /// Writes in the chat who has found the crate. His own game isn't asked for that, as nobody shall take crates in secret.
    /// </summary>
    static void TellWhoFound(int finder)
    {
        MultiplayerManager room = MultiplayerManager.instance;
        string name = room.FindPlayer(finder)?.Name ?? "";
        room.Chat.Announce(Labels.T("RoomFoundCrate", RoomNames.Bold(name)), "green");
    }
}
