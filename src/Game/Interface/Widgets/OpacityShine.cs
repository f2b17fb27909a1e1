namespace Vostrane.Game;

/// <summary>Lets a picture's colour fade in and out without end, to draw the eye.</summary>
public sealed class OpacityShine : Component
{
    const float maxRandomWait = 1;
    public float minOpacity;
    public float maxOpacity = 1;
    public float animateSpeed = 1;
    Color fullCol;
    Color transCol;

    /// <summary>Seconds until the first pulse, so that several images don't pulse at the same time.</summary>
    float wantedWaitTime;
    bool animatingUp = true;
    Picture image = null!;

    protected override void OnCreated() => image = Get<Picture>()!;

    protected override void OnEnabled() =>
        wantedWaitTime = maxRandomWait * Chance.Effects.Range(0f, 1f);

    /// <summary>Changes the pulse's colour, but not its opacity.</summary>
    public void RefreshColors(float r, float g, float b)
    {
        (fullCol, transCol) = (new Color(r, g, b, maxOpacity), new Color(r, g, b, minOpacity));
        image.Colour = transCol;
    }

    protected override void OnFrame()
    {
        if ((wantedWaitTime -= Clock.RealDelta) > 0 || image.Colour is not { } now)
            return;
        if (now.A > maxOpacity - 0.03f)
            animatingUp = false;
        else if (now.A < minOpacity + 0.02f)
            animatingUp = true;
        float part = Maths.Clamp01(2 * Clock.RealDelta * animateSpeed);
        image.Colour = Color.Lerp(now, animatingUp ? fullCol : transCol, part);
    }
}
