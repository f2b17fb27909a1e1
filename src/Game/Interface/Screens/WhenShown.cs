namespace Vostrane.Game;

/// <summary>Runs an action each time its object is shown, for example to update a text.</summary>
sealed class WhenShown : Component
{
    public Action? Act { get; set; }

    protected override void OnEnabled() => Act?.Invoke();
}
