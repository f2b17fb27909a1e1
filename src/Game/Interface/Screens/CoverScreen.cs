namespace Vostrane.Game;

/// <summary>Lies over everything and holds hands off; perhaps one sees that the game works meanwhile.</summary>
sealed class CoverScreen : Screen
{
    /// <summary>Seconds of darkness after which one begins to doubt that anything will come.</summary>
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
