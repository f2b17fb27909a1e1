namespace Vostrane.Game;

/// <summary>Scrolls a long list by itself, from its top to its end, until the player takes hold of it.</summary>
public sealed class AutoScroll : Component
{
    /// <summary>Fraction of the list that scrolls by per second.</summary>
    const float scrollSpeed = 0.05f;

    /// <summary>Seconds in which the list comes up to speed.</summary>
    const float smoothTime = 0.1f;
    ScrollView? scrollRect;
    bool isManuallyScrolling;
    float currentVelocity;

    protected override void OnEnabled()
    {
        if (scrollRect == null)
        {
            scrollRect = GetInChildren<ScrollView>(true);
            if (scrollRect == null)
                return;
            scrollRect!.DragBegan += () => isManuallyScrolling = true;
        }
        scrollRect!.Place = 0;
        isManuallyScrolling = false;
        currentVelocity = 0;
    }

    protected override void OnFrame()
    {
        if (scrollRect == null || isManuallyScrolling || scrollRect!.Place >= 1)
            return;
        scrollRect.Place = MathF.Min(1, scrollRect.Place + Clock.RealDelta * currentVelocity);
        float t = MathF.Min(1, Clock.RealDelta / smoothTime);
        currentVelocity = Maths.Lerp(currentVelocity, scrollSpeed, t * t * (3 - 2 * t));
    }
}
