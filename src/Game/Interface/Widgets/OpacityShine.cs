namespace Vostrane.Game;

/// <summary>A picture that fades in and out to draw the eye.</summary>
public class OpacityShine : Component
{
    float minOpacity;
    float maxOpacity = 1;
    float animateSpeed = 1;

    /// <summary>Seconds.</summary>
    float maxRandomWait = 1;
    public bool waitBetweenRepeats { get; private set; }
    Color fullCol;
    Color transCol;
    bool waiting = true;
    float waitTime;
    float wantedWaitTime;
    bool animatingUp;
    Picture? image;

    protected override void OnEnabled()
    {
        image = Get<Picture>();
        if (image == null)
            return;
        if (minOpacity > maxOpacity)
            minOpacity = Maths.Clamp01(minOpacity * maxOpacity);
        if (maxOpacity < minOpacity)
            maxOpacity = Maths.Clamp01(maxOpacity / minOpacity);
        Color c = image!.Tint;
        RefreshColors(c.R, c.G, c.B, c.A);
        image.Tint = transCol;
        wantedWaitTime = maxRandomWait * Chance.Effects.Range(0f, 1f);
        (waiting, waitTime) = (true, 0);
    }

    /// <summary>Changes the pulse's colour, but not its opacity.</summary>
    void RefreshColors(float r, float g, float b, float a) =>
        (fullCol, transCol) = (new Color(r, g, b, maxOpacity), new Color(r, g, b, minOpacity));

    protected override void OnFrame()
    {
        if (image == null)
            return;
        if (waiting)
        {
            waitTime += Clock.Delta;
            if (waitTime <= wantedWaitTime)
                return;
            (waiting, animatingUp) = (false, true);
        }
        float alpha = image!.Tint.A;
        if (alpha > maxOpacity - 0.03f)
            animatingUp = false;
        else if (alpha < minOpacity + 0.02f)
        {
            animatingUp = true;
            if (waitBetweenRepeats)
                (waiting, waitTime) = (true, 0);
        }
        image.Tint = Color.Lerp(
            image.Tint,
            animatingUp ? fullCol : transCol,
            2 * Clock.Delta * animateSpeed
        );
    }
}
