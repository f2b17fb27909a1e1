namespace Vostrane.Game;

public partial class ControlUIManager
{
    public float controlsOpacity = 0.75f;

    /// <summary>0 tilt, 1 buttons, 2 wheel on the screen, 3 nothing but gauges.</summary>
    public int selectedSteering;

    /// <summary>0 has pedals and gauges on the right.</summary>
    public int selectedInversion;

    /// <summary>0 gas button, 1 slider in low range, 2 slider always.</summary>
    public int analogGasType;

    // Objects that are switched as a whole; R stands on the right edge, L on the left.
    public GameObject PedalsSideR = null!;
    public GameObject PedalsSideL = null!;
    public GameObject PedalsBottomR = null!;
    public GameObject PedalsBottomL = null!;
    public GameObject SteeringButtonsL = null!;
    public GameObject SteeringButtonsR = null!;
    public GameObject SteeringWheelL = null!;
    public GameObject SteeringWheelR = null!;
    public GameObject GearsL = null!;
    public GameObject GearsR = null!;
    public GameObject DashboardL = null!;
    public GameObject DashboardR = null!;
    public GameObject MapButton = null!;

    // Three classes of how far the player's opacity setting fades things.
    public CanvasGroup[] groupsToChangeOpacityFull = [];
    public CanvasGroup[] groupsToChangeOpacityAlwaysVisible = [];
    public CanvasGroup[] groupsToChangeOpacityMoreVisible = [];

    GameObject? PedalParent;
    GameObject? GasPedal;
    GameObject? GasSliderObject;
    public Slider? GasSlider;
    public TouchPad? tp;

    /// <summary>Shows the groups of a way to steer, on the usual side or mirrored.</summary>
    public void SetControlType(int steerType, bool defaultSide)
    {
        if (Driver is { } driver)
            driver.wheelEnabled = steerType == 2;
        foreach (
            GameObject group in (GameObject[])
                [
                    PedalsSideR,
                    PedalsSideL,
                    DashboardR,
                    DashboardL,
                    PedalsBottomR,
                    PedalsBottomL,
                    SteeringButtonsL,
                    SteeringButtonsR,
                    SteeringWheelL,
                    SteeringWheelR,
                ]
        )
            group.Active = false;
        (defaultSide ? DashboardR : DashboardL).Active = true;
        GameObject? pedals = steerType switch
        {
            0 => defaultSide ? PedalsBottomR : PedalsBottomL,
            1 or 2 => defaultSide ? PedalsSideR : PedalsSideL,
            _ => null,
        };
        if (steerType == 1)
            (defaultSide ? SteeringButtonsL : SteeringButtonsR).Active = true;
        if (steerType == 2)
            (defaultSide ? SteeringWheelL : SteeringWheelR).Active = true;
        if (pedals != null)
        {
            pedals!.Active = true;
            PedalParent = pedals;
        }
        if (PedalParent == null)
            return;
        GasPedal = PedalParent!.Find("GasButton");
        GasSliderObject = PedalParent.Find("GasSlider");
        GasSlider = GasSliderObject!.GetInChildren<Slider>(true);
        tp = GasSliderObject.GetInChildren<TouchPad>(true);
        ShowAnalogGas(analogGasType == 2 || analogGasType == 1 && lowRange);
    }

    void ShowAnalogGas(bool analog)
    {
        GasPedal!.Active = !analog;
        GasSliderObject!.Active = analog;
        if (Driver is { } driver)
            driver.analogThrottle = analog;
    }

    public void SetGearShiftingType(bool manualTransmission, bool defaultSide)
    {
        GearsL.Active = manualTransmission && defaultSide;
        GearsR.Active = manualTransmission && !defaultSide;
    }

    internal void ShowHideSteeringWheels(bool show)
    {
        bool wheel = show && selectedSteering == 2;
        SteeringWheelL.Active = wheel && selectedInversion == 0;
        SteeringWheelR.Active = wheel && selectedInversion != 0;
        if (Driver is not { } driver)
            return;
        driver.wheelEnabled = show;
        driver.inversion = selectedInversion == 1;
    }

    /// <summary>Fades the screen's groups; what is set stays, anything else is for the moment.</summary>
    public void SetOpacity(float opacity, bool set)
    {
        if (set)
            controlsOpacity = opacity = Math.Clamp(opacity, 0.075f, 1);
        foreach (CanvasGroup group in groupsToChangeOpacityFull)
            group.Alpha = opacity;
        foreach (CanvasGroup group in groupsToChangeOpacityMoreVisible)
            group.Alpha = set ? 0.975f * opacity + 0.025f : opacity;
        foreach (CanvasGroup group in groupsToChangeOpacityAlwaysVisible)
            group.Alpha = set ? 0.9f * opacity + 0.1f : 0.95f * opacity + 0.05f;
    }

    /// <summary>For views that want a free picture: nearly nothing stays if the player likes it faint anyway.</summary>
    public void SetLowOpacity()
    {
        if (controlsOpacity >= 0.11f)
            return;
        SetOpacity(controlsOpacity - 0.09f, false);
        DashboardL.Active = DashboardR.Active = MapButton.Active = false;
    }

    void RestoreOpacity()
    {
        SetOpacity(controlsOpacity, false);
        DashboardL.Active = DashboardR.Active = true;
        RefreshAvailableControls();
        MapButton.Active = true;
    }

    public void SetFullOpacity() => SetOpacity(1, true);
}
