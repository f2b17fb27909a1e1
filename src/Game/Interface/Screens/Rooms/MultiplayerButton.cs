namespace Vostrane.Game;

/// <summary>The menu's way to rooms; who is banned can't press it.</summary>
sealed class MultiplayerButton : Component
{
    protected override void OnFirstFrame()
    {
        MultiplayerManager.BansReceived += Refresh;
        MultiplayerManager.instance.RequestBanStates();
    }

    protected override void OnDestroyed() => MultiplayerManager.BansReceived -= Refresh;

    void Refresh() => Get<Button>()!.Interactable = !MultiplayerManager.instance.FullBan;
}
