namespace Vostrane.Game;

/// <summary>The menu's way to rooms; who is banned can't press it.</summary>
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
