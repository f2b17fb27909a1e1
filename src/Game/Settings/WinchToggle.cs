namespace Vostrane.Game;

/// <summary>The switch by which a player lets others pull him with their winches, or not.</summary>
public sealed class WinchToggle : Component
{
    Toggle thisToggle = null!;

    protected override void OnCreated()
    {
        thisToggle = Get<Toggle>()!;
        thisToggle.Changed += Toggle;
    }

    protected override void OnEnabled() =>
        thisToggle.SetSilently(GameStateManager.Instance.otherWinchAllowed);

    /// <summary>Who forbids it is let go at once.</summary>
    void Toggle(bool state)
    {
        GameStateManager.Instance.otherWinchAllowed = state;
        Preferences.SetBool("otherWinchAllowed", state);
        Preferences.Save();
        if (!state)
            UIManager.Instance.Living()?.controlUIManager.Living()?.GetUnWinched();
    }
}
