using System.Collections;

namespace Vostrane.Game;

/// <summary>The countdown before a start: three, two, one, "GO!".</summary>
public static class Countdown
{
    /// <summary>Text that the driving screen shows at present, such as "3"; null while no countdown runs.</summary>
    public static string? Shown { get; private set; }

    /// <summary>Raised once at "GO!". All listeners are removed afterwards.</summary>
    public static event Action? Finished;

    /// <summary>Counts down before a start. The text on the screen disappears by itself.</summary>
    public static IEnumerator Run(Component host, SoundManager? sounds)
    {
        foreach (string count in (string[])["3", "2", "1"])
        {
            Shown = count;
            sounds.Living()?.PlaySound((int)SoundManager.SoundTypes.Beep1);
            yield return Wait.Seconds(1);
        }
        Shown = "GO!";
        sounds.Living()?.PlaySound((int)SoundManager.SoundTypes.Beep2);
        sounds.Living()?.PlaySound((int)SoundManager.SoundTypes.CrowdReactionLarge);
        host.StartRoutine(Hide());
        Action? listeners = Finished;
        Finished = null;
        listeners?.Invoke();
    }

    /// <summary>Removes the countdown's text from the screen, because the start was cancelled.</summary>
    public static void Cancel() => Shown = null;

    static IEnumerator Hide()
    {
        yield return Wait.Seconds(2);
        Shown = null;
    }
}
