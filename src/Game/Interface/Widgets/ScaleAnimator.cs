namespace Vostrane.Game;

/// <summary>Lets a button grow and shrink without end, to draw the eye.</summary>
public sealed class ScaleAnimator : Component
{
    const float startScale = 1;

    /// <summary>Growth each second, as a part of what is left.</summary>
    const float animationSpeed = 1;

    public float maxScale = 1.25f;

    /// <summary>Whether the object grows; otherwise it shrinks.</summary>
    bool ping;

    protected override void OnEnabled() => Object.LocalScale = new Vector3(startScale);

    protected override void OnDisabled() => Object.LocalScale = new Vector3(startScale);

    protected override void OnFrame()
    {
        // The object turns back a little before each end, which it would only come ever nearer to.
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
