namespace Vostrane.Game;

/// <summary>Covers the whole screen and blocks all input. It can show that the game is busy.</summary>
sealed class CoverScreen : Screen
{
    /// <summary>
    /// Seconds after which a black screen shows a waiting sign, so that players don't think that the game has stopped.
    /// </summary>
    const float Doubt = 0.6f;

    readonly CanvasGroup group;
    readonly GameObject? mark;
    readonly bool isDark;
    float dark;

    public CoverScreen(GameObject root, UIManager ui, Surface surface, bool works)
        : base(root, ui)
    {
        group = root.Add<CanvasGroup>();
        root.AddLayer("Cover").Add<Box>().Surface = surface;
        isDark = surface == Surface.Black;
        if (!works)
            return;
        mark = root.AddWaitMark();
        mark.Get<RectArea>()!.Pin(0.5f, 0.5f);
        mark.Active = !isDark;
    }

    protected override void Frame()
    {
        if (!isDark || mark == null)
            return;
        dark = group.Alpha > 0.97f ? dark + Clock.RealDelta : 0;
        if (mark!.Active != dark > Doubt)
            mark!.Active = dark > Doubt;
    }
}
