using System.Collections;
using static Vostrane.Game.Haptics.HapticTypes;

namespace Vostrane.Game;

/// <summary>
/// The driving screen: gauges, the vehicle's switches, and controls for fingers and mouse on both sides. It shows the state
/// of the player's vehicle, and operates it by these controls. Each time it opens, it connects to the level's vehicle anew.
/// </summary>
sealed partial class ControlUIManager : Screen
{
    internal static readonly Color White = Color.White;

    // The driving screen consists of these parts (gauges, pedals, gear levers and so on), each with its own widgets and
    // state.
    public Gauges Gauges { get; }
    public HeldPedals HeldPedals { get; } = new();
    public Pedals Pedals { get; }
    public GearLevers GearLevers { get; }
    public Switches Switches { get; }
    public SwitchWatcher SwitchWatcher { get; } = new();
    public PartSliders PartSliders { get; }
    public WinchControls WinchControls { get; }
    public MissionHud Mission { get; }
    public InfoLine InfoLine { get; }
    readonly FirstKeys first;

    /// <summary>Whether the keys for driving off stand at the screen's foot.</summary>
    public bool ShowsFirstKeys => first.IsShown;
    readonly StuckHint stuck;
    readonly DamageHint damage;
    readonly BrakeHint brake;
    readonly MissedHint missed;
    readonly MapHint missions;
    readonly WaterHint water;
    readonly WinchHint winch;
    readonly ViewWatcher view;
    readonly HandsWatcher hands;

    /// <summary>Whether the screen's lower corners hold controls for fingers.</summary>
    public bool ShowsPedals => hands.ShowsPedals;
    readonly MouseExtras mouse = new();
    readonly DrivingControls link;
    readonly GameObject map;

    /// <summary>The countdown before a start.</summary>
    readonly Text startTimer;
    string? shownCount;

    // Groups of widgets that become more transparent when the player lowers the opacity of the controls: faintest the most,
    // fainter less, and alwaysVisible the least.
    readonly CanvasGroup[] faintest;
    readonly CanvasGroup[] fainter;
    readonly CanvasGroup[] alwaysVisible;
    float controlsOpacity = 0.75f;

    /// <summary>Whether the vehicle has been found, so that the gauges can run.</summary>
    public bool lateDone { get; private set; }

    /// <summary>
    /// Seconds after an offer has disappeared for which its button does nothing else: the player may just be pressing it.
    /// </summary>
    const float Late = 3;
    double offered = double.NegativeInfinity;

    /// <summary>
    /// Whether the gamepad's left stick works winches and moves parts. Beside somebody who offers a mission it starts that.
    /// </summary>
    public bool StickIsFree => Clock.Time > offered + Late;

    /// <summary>Whether the screen is frozen because the vehicle is being replaced.</summary>
    public bool paused { get; set; }
    int frames;

    internal static MobileCarController? Driver => PlayerVehicle.Driver;

    internal static Drivetrain? Drive =>
        Driver is { } driver && driver != null ? driver.drivetrain : null;

    internal static VehicleInfo? Vehicle => PlayerVehicle.Current;

    internal static int CameraIndex =>
        Camera.Main is { } camera && camera.Get<CarCamerasController>() is { } views
            ? views.cameraIndex
            : -1;

    public ControlUIManager(GameObject root, UIManager ui)
        : base(root, ui)
    {
        // On the driving screen, keys control the vehicle instead of moving the focus.
        root.Add<CanvasGroup>().TakesKeys = false;
        root.Add<WhenDestroyed>().Act = static () => PlayerVehicle.Controls = null;
        TouchpadUiFinder.AddTo(root);
        link = new DrivingControls(this);
        GameObject controls = root.AddLayer("Hands");
        Gauges = new Gauges(root);
        Pedals = new Pedals(controls, HeldPedals);
        GearLevers = new GearLevers(controls);
        Column corner = root.AddColumn("Corner");
        (corner.Across, corner.Gap) = (Align.End, SwitchRow.HasNames ? 32 : 8);
        corner.Get<RectArea>()!.Pin(1, 0, right: -24, down: 24);
        Row switches = corner.Object.AddRow("Switches");
        // Buttons that come and go have a row of their own. In the first one they would move the others, and reach below the
        // figures of a derby.
        Row extras = corner.Object.AddRow("Extras");
        (switches.Gap, extras.Gap) = (SwitchRow.HasNames ? 16 : 8, 8);
        Switches = new Switches(this, switches.Object);
        HeldPedals.AddSwitchTo(extras.Object, SwitchWatcher);
        PartSliders = new PartSliders(this, root, extras.Object);
        WinchControls = new WinchControls(this, root, extras.Object, ui);
        map = new GameObject("MiniMap", root);
        map.Add<RectArea>().Pin(0, 0, 220, 220, 24, 24);
        MiniMap.Add(map, false);
        // A click on the small map opens the pause menu with the large one.
        map.AddLayer("Open").Add<DragArea>().Taken += _ => ui.Pause.TogglePause();
        Row beside = root.AddRow("BesideMap");
        beside.Get<RectArea>()!.Pin(0, 0, right: 256, down: 24);
        beside.Object.AddSwitch("pause", Keys.Pause, "Menu", ui.Pause.TogglePause);
        Column mission = root.AddColumn("Mission");
        (mission.Across, mission.Gap, mission.Padding) = (Align.Centre, 6, new Vector2(24, 8));
        mission.Get<RectArea>()!.Pin(0.5f, 0, down: 12);
        Mission = new MissionHud(this, mission.Object, switches.Object, beside.Object, ui);
        // The icons that mark checkpoints are added before countdown and lines of text, so that the text is drawn over them.
        ObjectiveSigns.Add(root);
        FightMarks.Add(root);
        startTimer = root.AddText("", TextStyle.BigFigure);
        // Far enough below the line of text that tells what the race or derby is about.
        startTimer.Area.Pin(0.5f, 0.42f);
        startTimer.Object.Active = false;
        InfoLine = new InfoLine(root);
        first = new FirstKeys(root, ui);
        stuck = new StuckHint(root);
        damage = new DamageHint(InfoLine);
        brake = new BrakeHint(InfoLine);
        missed = new MissedHint(root, InfoLine);
        missions = new MapHint(InfoLine);
        water = new WaterHint(InfoLine);
        winch = new WinchHint(InfoLine);
        ObjectiveArrow.Add(root, mission.Object);
        view = new ViewWatcher(InfoLine, ClearPicture);
        hands = new HandsWatcher(controls.Add<CanvasGroup>(), Gauges, Pedals);
        ToolTip.Add(root);
        EdgeAlertActivator.Add(root);
        faintest = Group(controls.Children);
        fainter = Group([corner.Object]);
        alwaysVisible = Group([Gauges.Left.Object, Gauges.Right.Object, map, mission.Object]);
        // These groups change only a few times a minute, so they are cached as images instead of being painted in each frame.
        foreach (GameObject still in (GameObject[])[corner.Object, beside.Object, mission.Object])
            still.GetOrAdd<CanvasGroup>().KeepsPicture = true;

        static CanvasGroup[] Group(IEnumerable<GameObject> members) =>
            [.. members.Select(static m => m.GetOrAdd<CanvasGroup>())];
    }

    /// <summary>Vibrates the device, so that the player feels that a control was switched.</summary>
    internal static void Pulse(Haptics.HapticTypes kind) => Haptics.HapticFeedback(kind);

    internal static bool Holds(PremiumConsumable.ConsumableType item) =>
        AccountShop.GetConsumable(item) > 0;

    protected override void Open()
    {
        PlayerVehicle.Controls = link;
        PlayerVehicle.PutBack += OnPutBack;
        lateDone = false;
        Input.TiltSource ??= LeanOfMouse;
        Pedals.ReadSettings();
        ShowControls();
        hands.Restore();
        SwitchWatcher.Greet();
        StartRoutine(LateSetup());
        Gauges.ShowSpeed(PlayerVehicle.Speed, Gauges.Imperial);
        HeldPedals.RestoreHolds();
        Switches.Restore();
        Mission.Refresh();
        RefreshAvailableControls();
    }

    protected override void Closed()
    {
        PlayerVehicle.PutBack -= OnPutBack;
        view.Forget();
        Switches.KeepMode();
        Pedals.LetGo();
    }

    void OnPutBack(float metres)
    {
        stuck.Forget();
        missed.Forget();
        InfoLine.TellPutBack(metres);
    }

    IEnumerator LateSetup()
    {
        yield return Wait.Seconds(0.3f);
        while (Driver == null)
            yield return null;
        if (Driver is { axles: not null } driver)
        {
            driver.controlUIManager = link;
            driver.FindButtons();
            Switches.BeginDriveMode(driver);
            GearLevers.SetAutoShifterPos((int)driver.drivetrain!.Gearbox.autoGear);
            PlayerVehicle.SetArcader(SettingsDataManager.arcaderOn.Value);
        }
        lateDone = true;
        Switches.ForceQueuedMode();
    }

    /// <summary>Shows the controls that the player has chosen for driving, on the side that he has chosen.</summary>
    public void ShowControls()
    {
        Pedals.ShowChosen();
        Gauges.ShowSide(!Pedals.IsMirrored);
        GearLevers.ShowSide(Pedals.IsMirrored);
    }

    public void RefreshAvailableControlsWithWait()
    {
        Log.Detail($"RefreshAvailableControlsWithWait - called");
        if (Root.ActiveInHierarchy)
            StartRoutine(RefreshLater());
    }

    IEnumerator RefreshLater()
    {
        while (Vehicle == null)
            yield return null;
        // A maxRPM of 6000 is the default, so the engine's own data aren't loaded yet: wait for them.
        if (Drive is { Engine.maxRPM: >= 6000 and < 6001 })
            yield return Wait.Seconds(2);
        Log.Detail($"RefreshAvailableControlsWithWait - waited");
        RefreshAvailableControls();
    }

    /// <summary>Shows only the controls that the selected vehicle has a use for.</summary>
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
        ShowOpacity();
    }

    void FitTo(MobileCarController driver, Drivetrain drive, VehicleInfo vehicle)
    {
        driver.controlUIManager = link;
        Switches.FitTo(driver, vehicle);
        Gauges.InitTachos();
        Log.Detail($"RefreshAvailableControls, initTachos called, maxRpm = {drive.Engine.maxRPM}");
        Gauges.InitBoost();
        ShowControls();
        driver.FindButtons();
        GearLevers.SetShiftType(
            vehicle.vehiclePreset?.gearShiftingType ?? drive.Gearbox.shiftingType
        );
        driver.LoadShiftingType();
        Switches.BeginDriveMode(driver);
        HeldPedals.ShowNitrous(
            drive.Engine.myEngine != DefaultAttachmentData.EngineTypes.EV
                && Holds(PremiumConsumable.ConsumableType.Nitrous)
        );
        WinchControls.ShowAnchors(Holds(PremiumConsumable.ConsumableType.WinchAnchor));
        CrateManager.Current.Living()?.RefreshCrateLocators();
        Pedals.FindDiscreteButtons();
        GearLevers.ShowGate(drive.Gearbox.gearRatios.Length);
        PartSliders.RefreshMovingParts();
    }

    protected override void Frame()
    {
        if (StartKeyWatcher.TakesStick)
            offered = Clock.Time;
        hands.Step();
        view.Step();
        Mission.Step();
        InfoLine.FadeInfoText();
        Pedals.SteerByWheel();
        ShowCountdown();
        if (GameStateManager.isMenu || Vehicle == null)
            return;
        WinchControls.StepWinchButtons();
        if (paused || !lateDone)
            return;
        Gauges.ShowFast(Vehicle!);
        first.Step(Driver!);
        // Low range or a winch would cost more of a race than the way back to its road. A crawl is the place to learn them.
        if (
            missed.Helps
            && !stuck.IsUnderWater
            && MissionController.Current.Living()?.activatedMission is not { Kind.IsSlow: true }
        )
            stuck.Rest();
        stuck.Step(Vehicle!, Drive!);
        SwitchWatcher.Step(stuck.IsHeldUp || missed.Helps, hands.ShowsPedals);
        winch.Step(Vehicle!);
        Pedals.PollTouches();
        Pedals.WorkByMouse(WinchControls.Aims);
        mouse.Step(Driver!);
        PartSliders.SteerMovingPart();
        WinchControls.WorkWinch();
        Mission.ShowPush(Driver!.Nitrous);
        if (++frames < 10)
            return;
        frames = 0;
        Gauges.ShowSlowGauges(Vehicle!);
        damage.Step(Vehicle!);
        brake.Step(Vehicle!);
        missed.Step(stuck.IsShown, stuck.IsUnderWater);
        missions.Step();
        Mission.ShowNitrous(
            Drive is { Engine.electric: false } ? PlayerVehicle.Nitrous?.Left ?? 0 : 0
        );
        water.Step(Vehicle!);
    }

    void ShowCountdown()
    {
        if (Countdown.Shown == shownCount)
            return;
        shownCount = Countdown.Shown;
        startTimer.Object.Active = shownCount != null;
        startTimer.Content = shownCount ?? "";
    }

    public void RelayCycleCamera()
    {
        if (Driver is not { } driver)
            return;
        Ui.Viewpoint.ResetCameraRotation();
        driver.cycleCamera();
        Pulse(LightImpact);
    }

    /// <summary>Applies the player's setting for the opacity of the controls.</summary>
    public void ShowOpacity() => SetOpacity(SettingsDataManager.controlsOpacity.Value, true);

    /// <summary>
    /// Sets the opacity of all controls and gauges, 0 to 1. If <c>set</c> is true, it is the player's setting and is
    /// remembered; otherwise it only applies for a while.
    /// </summary>
    void SetOpacity(float opacity, bool set)
    {
        if (set)
            controlsOpacity = opacity = Math.Clamp(opacity, 0.075f, 1);
        foreach (CanvasGroup group in faintest)
            group.Alpha = opacity;
        foreach (CanvasGroup group in fainter)
            group.Alpha = set ? 0.975f * opacity + 0.025f : opacity;
        foreach (CanvasGroup group in alwaysVisible)
            group.Alpha = set ? 0.9f * opacity + 0.1f : 0.95f * opacity + 0.05f;
    }

    /// <summary>
    /// Hides gauges, map and controls for a clear view of the scene, or shows them again. They are only hidden if the player
    /// has made the controls nearly invisible anyway.
    /// </summary>
    /// <param name="clear">True to hide them, false to show them.</param>
    void ClearPicture(bool clear)
    {
        if (clear && controlsOpacity >= 0.11f)
            return;
        SetOpacity(clear ? controlsOpacity - 0.09f : controlsOpacity, false);
        Gauges.ShowAll(map.Active = !clear);
        if (!clear)
            RefreshAvailableControls();
    }

    /// <summary>
    /// Replaces the tilting of a device on a desktop: the farther the mouse is from the middle of the screen, the more it
    /// counts as leaning to that side. On its way to a button it doesn't steer, unless it holds a pedal down: buttons lie along
    /// both edges, where one steers most. Near the middle it steers little, so that one can keep a straight line at speed.
    /// </summary>
    static Vector3 LeanOfMouse()
    {
        bool busy =
            UIManager.GetInstance()?.controlUIManager is not { Pedals.AreHeldByMouse: true }
            && Engine.Interface.Pointed is { } control
            && control.Get<TouchpadUiFinder>() is null;
        if (Input.KeysWereLast || busy)
            return Vector3.Zero;
        const float most = 0.67f;
        float aside = 2 * Input.MousePosition.X / Window.Size.Width - 1;
        return new Vector3(aside * (0.1f + 0.9f * MathF.Abs(aside)) * most, 0, 0);
    }
}
