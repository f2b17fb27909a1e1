using System.Collections;
using System.Globalization;

namespace Vostrane.Game;

/// <summary>Shows the frame rate in the text on its object, while the game runs at its normal speed.</summary>
public sealed class BasicFps : Component
{
    Text? fpsText;
    public float count;

    protected override void OnFirstFrame()
    {
        fpsText = Get<Text>();
        StartRoutine(Show());
    }

    IEnumerator Show()
    {
        while (true)
        {
            if (Clock.TimeScale == 1)
            {
                yield return Wait.Seconds(0.1f);
                count = 1 / MathF.Max(Clock.RealDelta, 1e-4f);
                if (fpsText != null)
                    fpsText!.Content = count.ToString("###", CultureInfo.InvariantCulture);
                yield return Wait.Seconds(0.5f);
            }
            else
                // Waits in real time, because game time may stand still.
                yield return Wait.RealSeconds(0.5f);
        }
    }
}
