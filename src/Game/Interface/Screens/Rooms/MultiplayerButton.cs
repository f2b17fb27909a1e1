namespace Vostrane.Game;

/// <summary>The menu button that leads to the online rooms; disabled for banned players.</summary>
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
