namespace Vostrane.Game;

/// <summary>Runs something when its screen goes, such as letting go of an event.</summary>
sealed class WhenDestroyed : Component
{
    public Action? Act { get; set; }

    protected override void OnDestroyed() => Act?.Invoke();
}
