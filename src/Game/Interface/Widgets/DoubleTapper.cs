/*
 * Logs a button's click as a double tap if it follows the last single tap within half a second.
 */
namespace Vostrane.Game;

/// <summary>Tells single from double taps.</summary>
public class DoubleTapper : Component
{
    float interval = 0.5f;
    /// <summary>
    /// Makes the first click a single tap.
    /// </summary>
    double lastClick = double.NegativeInfinity;

    protected override void OnFirstFrame()
    {
        if (Get<Button>() is { } button)
            button.Clicked += OnClick;
    }

    void OnClick()
    {
        if (Clock.Time - lastClick < interval)
        {
            Log.Info("Doubletap");
            return;
        }
        Log.Info("Single tap");
        lastClick = Clock.Time;
    }
}
