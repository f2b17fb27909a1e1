using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Obstacle that is solid at first; after a while its collider only senses, and its effect on vehicles that enter
/// begins.
/// </summary>
public sealed class TriggerEnabler : BaseComponent
{
    /// <summary>Seconds of game time.</summary>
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
