using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Obstacle that is solid at first. After a while its collider becomes a trigger, so that vehicles pass through it.
/// </summary>
public sealed class TriggerEnabler : BaseComponent
{
    /// <summary>Seconds of game time until the collider becomes a trigger.</summary>
    [LevelValue]
    public int timeToEnable = 2;

    protected override void OnEnabled() => StartRoutine(EnableLater());

    IEnumerator EnableLater()
    {
        yield return Wait.Seconds(timeToEnable);
        if (Get<Collider>() is { } collider)
            collider.IsTrigger = true;
    }
}
