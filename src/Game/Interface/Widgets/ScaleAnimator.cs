namespace Vostrane.Game;

/// <summary>Lets a button grow and shrink without end, to draw the eye.</summary>
public sealed class ScaleAnimator : Component
{
    const float startScale = 1;

    /// <summary>Speed of growth: the fraction of the remaining size difference that is covered per second.</summary>
    const float animationSpeed = 1;

    public float maxScale = 1.25f;

    /// <summary>True while the object grows, false while it shrinks.</summary>
    bool ping;

    protected override void OnEnabled() => Object.LocalScale = new Vector3(startScale);

    protected override void OnDisabled() => Object.LocalScale = new Vector3(startScale);

    protected override void OnFrame()
    {
        // Reverses a little before the final size, because the object approaches that ever more slowly and would never reach
        // it.
        float margin = 0.08f * (maxScale - startScale);
        float now = Object.LocalScale.X;
        if (now < startScale + margin)
            ping = true;
        else if (now > maxScale - margin)
            ping = false;
        float goal = ping ? maxScale : startScale;
        Object.LocalScale = new Vector3(
            Maths.Lerp(now, goal, Maths.Clamp01(Clock.Delta * animationSpeed))
        );
    }
}
