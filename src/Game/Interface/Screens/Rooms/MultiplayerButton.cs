namespace Vostrane.Game;

/// <summary>The menu's way to rooms; who is banned can't press it.</summary>
public sealed class MultiplayerButton : Component
{
    public Button? myButton;

    protected override void OnFirstFrame()
    {
        myButton = Get<Button>();
        MultiplayerManager.instance.mpb = this;
        MultiplayerManager.instance.RequestBanStates();
    }
}
