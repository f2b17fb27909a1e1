namespace Vostrane.Game;

/// <summary>Runs something each time its screen opens, to bring it up to date.</summary>
sealed class WhenShown : Component
{
    public Action? Act { get; set; }

    protected override void OnEnabled() => Act?.Invoke();
}
