namespace Vostrane.Game;

/// <summary>A long list that moves by itself until the player takes hold of it.</summary>
public class AutoScroll : Component
{
    ScrollView? scrollRect;

    /// <summary>The part of the list scrolled in a second.</summary>
    float scrollSpeed = 0.05f;
    float smoothTime = 0.1f;
    bool isManuallyScrolling;
    bool isAtBottom;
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
        isManuallyScrolling = isAtBottom = false;
        currentVelocity = 0;
    }

    protected override void OnFrame()
    {
        if (scrollRect == null || isManuallyScrolling || isAtBottom)
            return;
        scrollRect!.Place += Clock.Delta * currentVelocity;
        if (scrollRect.Place >= 1)
        {
            currentVelocity = 0;
            isAtBottom = true;
        }
        float t = MathF.Min(1, smoothTime * Clock.Delta);
        float s = t * t * (3 - 2 * t);
        currentVelocity = scrollSpeed * s + currentVelocity * (1 - s);
    }
}
