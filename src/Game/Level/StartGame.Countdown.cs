/*
 * Counts down for three seconds with text and beeps, then calls the completion and after it the
 * listeners of OnCountDownFinished. The text is optional: without it, sounds and timing stay the
 * same.
 */
using System.Collections;

namespace Vostrane.Game;

/// <summary>Three, two, one.</summary>
public partial class StartGame
{
    /// <summary>Fires at "GO!", and forgets who listened.</summary>
    public event Action? OnCountDownFinished;

    /// <summary>Counts down on the driving screen before a mission's start.</summary>
    public IEnumerator StartCountDown(Action? completion)
    {
        // Without a mission controller the routine ends at once: neither the completion nor the
        // listeners are called, and the listeners stay subscribed.
        if (GameObject.FindFirst<MissionController>(true) is not { } missions)
        {
            Log.Error("No MissionController");
            yield break;
        }
        GameObject? shown = UIManager.GetInstance()?.controlUIManager.Living()?.StartTimerText;
        if (shown != null)
            shown!.Active = true;
        foreach (string count in (string[])["3", "2", "1"])
        {
            Say(count);
            Play(SoundManager.SoundTypes.Beep1);
            yield return Wait.Seconds(1);
        }
        Say("GO!");
        Play(SoundManager.SoundTypes.Beep2);
        Play(SoundManager.SoundTypes.CrowdReactionLarge);
        // Runs as a routine of its own, so "GO!" stays visible for two seconds without delaying
        // the completion.
        StartRoutine(Hide());
        completion?.Invoke();
        Action? listeners = OnCountDownFinished;
        // Cleared before the call, so a handler that subscribes during it is kept for the next
        // countdown.
        OnCountDownFinished = null;
        listeners?.Invoke();

        void Say(string text)
        {
            if (shown != null)
                shown!.Get<Text>()!.Content = text;
        }

        void Play(SoundManager.SoundTypes sound) =>
            missions.soundManager.Living()?.PlaySound((int)sound);

        IEnumerator Hide()
        {
            yield return Wait.Seconds(2);
            if (shown != null)
                shown!.Active = false;
        }
    }
}
