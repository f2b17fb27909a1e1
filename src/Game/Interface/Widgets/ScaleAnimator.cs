namespace Vostrane.Game;

/// <summary>An object that grows and shrinks to draw the eye.</summary>
public class ScaleAnimator : Component
{
    float startScale = 1;
    float maxScale = 1.25f;
    float animationSpeed = 1;
    Vector3 StartScaleV;
    Vector3 MaxScaleV;
    bool ping;
    bool pong;

    protected override void OnEnabled()
    {
        (StartScaleV, MaxScaleV) = (new Vector3(startScale), new Vector3(maxScale));
        Object.LocalScale = StartScaleV;
    }

    protected override void OnDisabled() => Object.LocalScale = StartScaleV;

    protected override void OnFrame()
    {
        float now = Object.LocalScale.X;
        if (now < startScale * 1.02f)
            (ping, pong) = (true, false);
        else if (now > maxScale * 0.98f)
            (ping, pong) = (false, true);
        if (ping || pong)
            Object.LocalScale = Vector3.Lerp(
                Object.LocalScale,
                ping ? MaxScaleV : StartScaleV,
                Maths.Clamp01(Clock.Delta * animationSpeed)
            );
    }
}
