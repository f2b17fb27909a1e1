namespace Vostrane.Game;

/// <summary>Shows the name of a view when the player switches to it.</summary>
/// <param name="line">Shows the name.</param>
/// <param name="clear">Called to hide the gauges and controls in the roadside view, and to show them in others.</param>
sealed class ViewWatcher(InfoLine line, Action<bool> clear)
{
    /// <summary>Number of the roadside view, which is for watching the vehicle, not for driving.</summary>
    const int FreeView = 8;

    /// <summary>Seconds for which the name stays.</summary>
    const float Reading = 3;

    int shown = -1;

    /// <summary>
    /// Whether a view belongs to a winch. Such views come and go with the winches; the player didn't choose them, so their
    /// names aren't shown.
    /// </summary>
    static bool IsOfWinch(int view) => view is 10 or 11;

    /// <summary>
    /// The name of a view. After a pause the camera button leads only to one of the first two. They and the third, all from
    /// behind, look much alike, so with these the player is told how he gets to the others.
    /// </summary>
    static string NameOf(int view)
    {
        string name = Labels.T(CarCamerasController.CamNameIds[view]);
        return Array.IndexOf(CarCamerasController.sortedCams, view) < 3
            ? $"{name}\n{Labels.T("MoreViews", KeyGuide.NameOf(Keys.Camera))}"
            : name;
    }

    /// <summary>Shows the name if the view has changed; called in each frame.</summary>
    public void Step()
    {
        if (ControlUIManager.CameraIndex is not (>= 0 and var view) || view == shown)
            return;
        if (shown >= 0 && !IsOfWinch(view) && !IsOfWinch(shown))
            line.ShowInfoText(NameOf(view), new Color(1, 1, 1, Reading));
        if (view == FreeView || shown == FreeView)
            clear(view == FreeView);
        shown = view;
    }

    public void Forget() => shown = -1;
}
