namespace Vostrane.Game;

/// <summary>Runs an action when its object is destroyed, for example to stop listening for an event.</summary>
sealed class WhenDestroyed : Component
{
    public Action? Act { get; set; }

    protected override void OnDestroyed() => Act?.Invoke();
}
