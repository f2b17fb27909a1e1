using System.Collections;

namespace Vostrane.Game;

public partial class UIManager
{
    /// <summary>True while the screen is black or fading to black, and while the dealership awaits its next vehicle.</summary>
    public bool darkening;

    public static void BlockScreen() => ShowHideModalS(ModalsEnum.Blocker, true);

    public static void UnblockScreen() => ShowHideModalS(ModalsEnum.Blocker, false);

    public static void ShowInfoBlocker(string text)
    {
        if (GetInstance() is not { } ui)
            return;
        Log.Detail($"Showing Info Blocker {text}");
        ui.ScreenOf<WaitScreen>(ModalsEnum.InfoBlocker).Tell(text);
        if (!ui.IsModalShown(ModalsEnum.InfoBlocker))
            ui.ShowModalEnum(ModalsEnum.InfoBlocker);
    }

    /// <summary>Shows how many percent of a file have been sent or received.</summary>
    /// <param name="id">Id of the text around the number, which says whether the file is being sent or received.</param>
    /// <param name="share">The transferred fraction, from 0 to 1.</param>
    public static void ShowProgress(string id, float share) =>
        ShowInfoBlocker(Labels.T(id, $"{share * 100:##0}"));

    public static void HideInfoBlocker()
    {
        Log.Detail($"Hiding Info Blocker");
        ShowHideModalS(ModalsEnum.InfoBlocker, false);
    }

    internal CanvasGroup Cover => Modal(ModalsEnum.SolidBlocker).Get<CanvasGroup>()!;

    public void Darken(Action? onComplete) => StartRoutine(DarkenSteps(onComplete));

    public void UnDarken(Action? onComplete) => StartRoutine(UnDarkenSteps(onComplete));

    internal IEnumerator DarkenSteps(Action? onComplete)
    {
        darkening = true;
        yield return FadeIn(0.1f);
        onComplete?.Invoke();
    }

    internal IEnumerator UnDarkenSteps(Action? onComplete)
    {
        Cover.Alpha = 1;
        yield return FadeOut(0.04f);
        yield return null;
        darkening = false;
        onComplete?.Invoke();
    }

    /// <summary>Darkens the screen until it is black.</summary>
    /// <param name="part">The fraction of the remaining brightness, from 0 to 1, that each physics step removes.</param>
    internal IEnumerator FadeIn(float part)
    {
        GameObject cover = Modal(ModalsEnum.SolidBlocker);
        if (!cover.Active)
            Cover.Alpha = 0;
        ShowOrHideModal((int)ModalsEnum.SolidBlocker, true);
        for (; Cover.Alpha < 0.9f; Cover.Alpha += (1 - Cover.Alpha) * part)
            yield return Wait.PhysicsStep;
        Cover.Alpha = 1;
        yield return null;
    }

    internal IEnumerator FadeOut(float part)
    {
        CanvasGroup cover = Cover;
        cover.IsLeaving = true;
        try
        {
            for (; cover.Alpha > 0.04f; cover.Alpha -= cover.Alpha * part)
                yield return Wait.PhysicsStep;
            HideModalEnum(ModalsEnum.SolidBlocker);
        }
        finally
        {
            cover.IsLeaving = false;
        }
    }

    /// <summary>
    /// Whether all input is blocked, for example while a vehicle is put at the start. Keys must not open windows during that
    /// time: the player couldn't close them, and the game would stay paused.
    /// </summary>
    internal bool IsHeld => IsModalShown(ModalsEnum.SolidBlocker);

    Routine? lifting;

    /// <summary>
    /// If true, blocks input and turns the screen black for a moment, for example while a vehicle is put at the start. The
    /// image returns soon, or when all rivals stand on the grid, but input stays blocked until a call with false.
    /// </summary>
    internal void HoldScreen(bool hold)
    {
        StopRoutine(lifting);
        lifting = null;
        ShowOrHideModal((int)ModalsEnum.SolidBlocker, hold);
        Cover.Alpha = 1;
        if (hold)
            lifting = StartRoutine(LiftDark());
    }

    IEnumerator LiftDark()
    {
        yield return Wait.RealSeconds(0.4f);
        while (AICarCollection.Current is { IsFilling: true })
            yield return null;
        for (; Cover.Alpha > 0.01f; Cover.Alpha -= Cover.Alpha * 0.12f)
            yield return Wait.PhysicsStep;
        Cover.Alpha = 0;
    }

    /// <summary>Removes the black screen if it is still there, even if the code that faded out has failed.</summary>
    internal void EndDarkness()
    {
        if (!darkening)
            return;
        darkening = false;
        HideModalEnum(ModalsEnum.SolidBlocker);
    }
}
