namespace Vostrane.Game;

/// <summary>Says which view the player has just gone to. Those of the winches come and go with them.</summary>
sealed class ViewName : Component
{
    int shown = -1;

    static bool IsOfWinch(int view) => view is 10 or 11;

    protected override void OnFrame()
    {
        if (
            Camera.Main is not { } camera
            || camera.Get<CarCamerasController>() is not { cameraIndex: var view }
        )
            return;
        if (shown >= 0 && view != shown && !IsOfWinch(view) && !IsOfWinch(shown))
            UIManager
                .GetInstance()
                ?.InfoLine.ShowInfoText(
                    Labels.T(CarCamerasController.CamNameIds[view]),
                    Color.White
                );
        shown = view;
    }

    protected override void OnDisabled() => shown = -1;
}
