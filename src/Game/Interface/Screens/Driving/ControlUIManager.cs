using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// The driving screen. It shows the selected vehicle's gauges, and its controls write into the vehicle's controller. Each
/// time it is switched on it binds itself to the level's vehicle anew.
/// </summary>
public partial class ControlUIManager : Component
{
    internal static readonly Color White = Color.White;
    static readonly Color Green = new(0, 1, 0);
    static readonly Color Grey = new(0.75f, 0.75f, 0.75f);

    // Its parts, each with its own state.
    public Gauges Gauges => field ??= new(this);
    public Pedals Pedals => field ??= new(this);
    public GearLevers GearLevers => field ??= new(this);
    public PartSliders PartSliders => field ??= new(this);
    public WinchControls WinchControls => field ??= new(this);

    DrivingControls Link => field ??= new(this);

    internal UIManager? um;
    bool hasUm;

    /// <summary>The vehicle was there, and the gauges may run.</summary>
    public bool lateDone;

    /// <summary>Frozen while the vehicle is being replaced.</summary>
    public bool paused;
    int frames;

    /// <summary>Counts down to a start.</summary>
    public GameObject StartTimerText = null!;
    string? shownCount;

    internal MobileCarController? Driver => PlayerVehicle.Driver;

    internal Drivetrain? Drive => Driver is { } driver && driver != null ? driver.drivetrain : null;

    internal VehicleInfo? Vehicle => PlayerVehicle.Current;

    protected override void OnEnabled()
    {
        PlayerVehicle.Controls = Link;
        lateDone = false;
        selectedInversion = SettingsDataManager.controlInversion.Value ? 1 : 0;
        selectedSteering = SettingsDataManager.controlType.Value;
        analogGasType = SettingsDataManager.analogThrottle.Value;
        um = GetInParents<UIManager>(true);
        hasUm = um != null;
        Input.TiltSource ??= LeanOfMouse;
        SetControlType(selectedSteering, selectedInversion == 0);
        GearsL.Active = selectedInversion == 0;
        GearsR.Active = selectedInversion != 0;
        StartRoutine(LateSetup());
        GearLevers.SetShiftType(GearLevers.currentShiftingType);
        SetRearSteerMode(rwsMode);
        SetDiffs(Drive is { lockedDiffs: true });
        Gauges.ShowSpeed(PlayerVehicle.Speed, Gauges.Imperial);
        Pedals.RestoreHolds();
        RestoreIndicators();
        RefreshAvailableControls();
    }

    protected override void OnDisabled()
    {
        if (PedalParent != null)
        {
            GasPedal!.Active = true;
            GasSliderObject!.Active = true;
        }
        (queuedForcedSwitch, queuedForcedDriveMode) = (true, driveMode);
        Pedals.ReleaseTouches();
    }

    protected override void OnDestroyed()
    {
        PlayerVehicle.Controls = null;
        um = null;
    }

    IEnumerator LateSetup()
    {
        yield return Wait.Seconds(0.3f);
        while (Driver == null)
            yield return null;
        if (Driver is { axles: not null } driver)
        {
            driver.controlUIManager = Link;
            driver.FindButtons();
            wheelAmount = driver.axles!.allWheels.Length;
            SetDriveMode(UsualDriveMode, false);
            GearLevers.SetAutoShifterPos((int)driver.drivetrain!.autoGear);
            PlayerVehicle.SetArcader(SettingsDataManager.arcaderOn.Value);
        }
        lateDone = true;
        if (queuedForcedSwitch)
            SetDriveMode(queuedForcedDriveMode, true);
        queuedForcedSwitch = false;
    }

    /// <summary>After a pause the mode from before it: a truck on a slope must not go through neutral for a moment.</summary>
    int UsualDriveMode => queuedForcedSwitch ? queuedForcedDriveMode : 0;

    public void RefreshAvailableControlsWithWait()
    {
        Log.Detail($"RefreshAvailableControlsWithWait - called");
        if (Object.ActiveInHierarchy)
            StartRoutine(RefreshLater());
    }

    IEnumerator RefreshLater()
    {
        while (Vehicle == null)
            yield return null;
        // The engine's figures come a little later than the vehicle: this is what stands there until then.
        if (Drive is { maxRPM: >= 6000 and < 6001 })
            yield return Wait.Seconds(2);
        Log.Detail($"RefreshAvailableControlsWithWait - waited");
        RefreshAvailableControls();
    }

    /// <summary>Fits every control to the selected vehicle.</summary>
    public void RefreshAvailableControls()
    {
        Log.Detail($"RefreshAvailableControls - called");
        if (StartGame.Current == null)
            return;
        bool canProceed =
            Driver is { axles: not null }
            && Drive != null
            && PlayerVehicle.Upgrader != null
            && Vehicle != null;
        Log.Detail($"RefreshAvailableControls - canProceed = {canProceed}");
        if (canProceed)
            FitTo(Driver!, Drive!, Vehicle!);
        WinchControls.RefreshWinchButtons();
        SetOpacity(SettingsDataManager.controlsOpacity.Value, true);
    }

    void FitTo(MobileCarController driver, Drivetrain drive, VehicleInfo vehicle)
    {
        driver.controlUIManager = Link;
        bool steersRear = PlayerVehicle.Upgrader!.rearSteerUnlocked || vehicle.hasStockRws;
        if (driver.tankSteer)
        {
            SetDiffs(true);
            rwsMode = 0;
        }
        rwsButtonGo.Active = steersRear && !driver.tankSteer;
        SetRearSteerMode(rwsMode);
        Gauges.InitTachos();
        Log.Detail($"RefreshAvailableControls, initTachos called, maxRpm = {drive.maxRPM}");
        Gauges.InitBoost();
        SetControlType(selectedSteering, selectedInversion == 0);
        driver.FindButtons();
        wheelAmount = 4;
        GearLevers.SetShiftType(vehicle.vehiclePreset?.gearShiftingType ?? drive.shiftingType);
        driver.LoadShiftingType();
        wheelAmount = driver.axles!.allWheels.Length;
        SetDriveMode(UsualDriveMode, false);
        bool nitrous =
            drive.myEngine != DefaultAttachmentData.EngineTypes.EV
            && Holds(PremiumConsumable.ConsumableType.Nitrous);
        foreach (GameObject button in Pedals.NitroButtons)
            button.Active = nitrous;
        foreach (GameObject marker in Pedals.WinchAnchors)
            marker.Active = Holds(PremiumConsumable.ConsumableType.WinchAnchor);
        CrateManager.Current.Living()?.RefreshCrateLocators();
        Pedals.FindDiscreteButtons();
        GearLevers.ShowGate(drive.gearRatios.Length);
        PartSliders.RefreshMovingParts();
    }

    internal static bool Holds(PremiumConsumable.ConsumableType item) =>
        BackendLogin.GetConsumable(item) > 0;

    protected override void OnFrame()
    {
        Pedals.SteerByWheel();
        ShowCountdown();
        if (paused || !lateDone || !hasUm || um!.isMenu || Vehicle == null)
            return;
        float rpm = Drive is { } drive ? drive.rpm : 0;
        Gauges.TachometerManagerL.RotateNeedle(rpm);
        Gauges.TachometerManagerR.RotateNeedle(rpm);
        Gauges.RotateBoost();
        Gauges.ShowSpeed(PlayerVehicle.Speed, Gauges.Imperial);
        Vector3 tilt = Vehicle!.Object.LocalEulerAngles;
        Gauges.PitchNeedleL.LocalEulerAngles = Gauges.PitchNeedleR.LocalEulerAngles = new Vector3(
            0,
            0,
            -tilt.X
        );
        Gauges.RollNeedleL.LocalEulerAngles = Gauges.RollNeedleR.LocalEulerAngles = new Vector3(
            0,
            0,
            tilt.Z
        );
        Pedals.PollTouches();
        Pedals.GasByMouse();
        PartSliders.SteerMovingPart();
        WinchControls.WorkWinch();
        if (++frames < 10)
            return;
        frames = 0;
        Gauges.ShowSlowGauges();
    }

    void ShowCountdown()
    {
        if (Countdown.Shown == shownCount)
            return;
        shownCount = Countdown.Shown;
        StartTimerText.Active = shownCount != null;
        StartTimerText.Get<Text>()!.Content = shownCount ?? "";
    }

    /// <summary>A desktop can't be tilted: the mouse leans for it, to the side of the screen where it is.</summary>
    static Vector3 LeanOfMouse()
    {
        bool busy =
            Engine.Interface.Pointed is { } control && control.Get<TouchpadUiFinder>() is null;
        if (Input.KeysWereLast || busy)
            return Vector3.Zero;
        const float most = 0.67f;
        return new Vector3((2 * Input.MousePosition.X / Window.Size.Width - 1) * most, 0, 0);
    }
}
