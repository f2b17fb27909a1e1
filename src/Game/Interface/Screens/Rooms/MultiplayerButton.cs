namespace Vostrane.Game;

/// <summary>The menu's button to rooms, disabled for banned players.</summary>
sealed class MultiplayerButton : Component
{
    protected override void OnFirstFrame()
    {
        Bans.BansReceived += Refresh;
        MultiplayerManager.instance.Bans.RequestBanStates();
    }

    protected override void OnDestroyed() => Bans.BansReceived -= Refresh;

    void Refresh() => Get<Button>()!.Interactable = !MultiplayerManager.instance.Bans.FullBan;
}
