namespace Vostrane.Game;

/// <summary>Says which view the player has just gone to, and clears the picture in the one that is for looking.</summary>
sealed class ViewWatcher(InfoLine line, Action<bool> clear)
{
    /// <summary>The view that is looked at rather than driven in.</summary>
    const int FreeView = 8;

    int shown = -1;

    /// <summary>Winch views come and go with the winches; the player didn't choose them, so their names aren't shown.</summary>
    static bool IsOfWinch(int view) => view is 10 or 11;

    /// <summary>Shows a new view's name, each frame.</summary>
    public void Step()
    {
        if (ControlUIManager.CameraIndex is not (>= 0 and var view) || view == shown)
            return;
        if (shown >= 0 && !IsOfWinch(view) && !IsOfWinch(shown))
            line.ShowInfoText(Labels.T(CarCamerasController.CamNameIds[view]), Color.White);
        if (view == FreeView || shown == FreeView)
            clear(view == FreeView);
        shown = view;
    }

    public void Forget() => shown = -1;
}
