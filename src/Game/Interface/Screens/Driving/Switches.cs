using static Vostrane.Game.ControlUIManager;
using static Vostrane.Game.Haptics.HapticTypes;

namespace Vostrane.Game;

/// <summary>Buttons for the vehicle's range, differentials, rear steering, crawl and cruise control, lights and views.</summary>
sealed class Switches
{
    static readonly Color Green = new(0, 1, 0);
    static readonly Color Grey = new(0.75f, 0.75f, 0.75f);

    readonly ControlUIManager hud;
    readonly GameObject diffsLockedImage;
    readonly GameObject diffsOpenImage;
    readonly Button rearSteer;

    /// <summary>Icons for the ways in which the rear wheels steer.</summary>
    readonly GameObject[] rearSteerImages;
    readonly Button crawl;
    readonly Button cruise;

    /// <summary>The drive mode: 0 all wheels in high range, 1 all wheels in low range, 2 rear wheels in high range.</summary>
    int driveMode;
    int wheelAmount = 4;
    bool lowRange;
    bool fourWheelDrive;

    /// <summary>The drive mode to set as soon as the screen is connected to the vehicle; null for none.</summary>
    int? queuedMode;

    public Text DriveModeSelectorText { get; }

    public Switches(ControlUIManager hud, GameObject row)
    {
        this.hud = hud;
        rearSteer = row.AddSwitch("", Keys.RearSteering, "↓", CycleRearSteer).Named("SwitchRear");
        rearSteerImages =
        [
            rearSteer.AddState("rearOff", Tone.Normal),
            rearSteer.AddState("rearCounter", Tone.Accent),
            rearSteer.AddState("rearSame", Tone.Accent),
            rearSteer.AddState("rearManual", Tone.Accent),
        ];
        crawl = row.AddSwitch("crawl", Keys.Crawl, "→", CycleCrawl).Named("SwitchCrawl");
        cruise = row.AddSwitch("cruise", Keys.Cruise, "←", CycleCruiseControl)
            .Named("SwitchCruise");
        Button lights = row.AddSwitch("lights", Keys.Lights, "↑", ToggleLights)
            .Named("SwitchLights");
        Button camera = row.AddSwitch("camera", Keys.Camera, "View", hud.RelayCycleCamera)
            .Named("SwitchCamera");
        // Range and differentials help a vehicle that is stuck. They stand beside the button that puts it upright.
        Button range = row.AddSwitch("", Keys.Range, "Y", CycleDriveMode).Named("SwitchRange");
        DriveModeSelectorText = range.Object.AddText("4H", TextStyle.Strong);
        DriveModeSelectorText.Lift();
        Button diffs = row.AddSwitch("", Keys.Differentials, "B", ToggleDiffs).Named("SwitchDiffs");
        diffsOpenImage = diffs.AddState("diffOpen", Tone.Normal);
        diffsLockedImage = diffs.AddState("diffLocked", Tone.Accent);
        SwitchWatcher watcher = hud.SwitchWatcher;
        watcher.Add(range, () => driveMode, helps: true);
        watcher.Add(
            diffs,
            // Vehicles that steer like tanks always have their differentials locked.
            static () =>
                Drive is { Differentials.lockedDiffs: true } && Driver is { tankSteer: false }
                    ? 1
                    : 0,
            helps: true
        );
        // Rear wheels that steer against the front ones only make bends tighter; the other ways surprise.
        watcher.Add(rearSteer, static () => Vehicle.Living()?.RearSteeringMode ?? 0, 1);
        watcher.Add(crawl, static () => Driver is { uiCrawlThrottleInput: > 0 } ? 1 : 0);
        watcher.Add(cruise, static () => Driver is { cruiseControl: true } ? 1 : 0);
        // Everybody sees whether the lamps are lit.
        watcher.Add(
            lights,
            static () => Vehicle.Living()?.hlc is { headlightsOn: true } ? 1 : 0,
            1
        );
        watcher.Add(camera, static () => 0);
    }

    /// <summary>
    /// Updates the switches when the driving screen opens again, so that they show the vehicle's present state: rear
    /// steering, differentials and cruise control.
    /// </summary>
    public void Restore()
    {
        ShowRearSteering();
        SetDiffs(Drive is { Differentials.lockedDiffs: true });
        if (Drive is { } drive && drive.Gearbox.gear > 1)
            cruise.Colour = Driver!.cruiseControl ? Green : Grey;
        RelayUiCrawlGas(Driver.Living()?.uiCrawlThrottleInput ?? 0);
    }

    /// <summary>Shows only the switches for equipment that the vehicle has.</summary>
    public void FitTo(MobileCarController driver, VehicleInfo vehicle)
    {
        if (driver.tankSteer)
            SetDiffs(true);
        rearSteer.Object.Active = vehicle.HasRearSteering;
        ShowRearSteering();
    }

    /// <summary>
    /// Gives a new vehicle the drive mode that was used last. A change of mode would go through neutral, in which a truck
    /// rolls down a slope.
    /// </summary>
    public void BeginDriveMode(MobileCarController driver)
    {
        wheelAmount = driver.axles!.allWheels.Length;
        SetDriveMode(queuedMode ?? driveMode, false);
    }

    /// <summary>
    /// Sets the drive mode that was kept when the driving screen was closed, now that the screen is connected to the vehicle
    /// again.
    /// </summary>
    public void ForceQueuedMode()
    {
        if (queuedMode is { } mode)
            SetDriveMode(mode, true);
        queuedMode = null;
    }

    /// <summary>Keeps the present drive mode for the next vehicle, or for this one after a pause.</summary>
    public void KeepMode() => queuedMode = driveMode;

    public void RelayUiCrawlGas(float input)
    {
        hud.HeldPedals.ReleaseThrottleHold(false);
        if (Driver is { } driver)
            driver.Creep(input);
        crawl.Colour = input > 0 ? Green : White;
    }

    public void CycleCrawl()
    {
        bool on = Driver is not { uiCrawlThrottleInput: > 0 };
        RelayUiCrawlGas(on ? 1 : 0);
        Tell("KeyCrawl", on);
    }

    /// <summary>Says what a press has switched: its icon alone tells newcomers little, and a press can be a slip.</summary>
    void Tell(string equipment, bool on) =>
        hud.InfoLine.ShowInfoText(
            Labels.T(on ? "SwitchedOn" : "SwitchedOff", Labels.T(equipment)),
            new Color(1, 1, 1, 2.5f)
        );

    /// <summary>
    /// Switches cruise control on or off. It can only be switched on in a forward gear, but can be switched off in any.
    /// </summary>
    public void SetCruiseControl(bool state)
    {
        Pulse(LightImpact);
        if (Driver is not { } driver || state && driver.drivetrain!.Gearbox.gear <= 1)
            return;
        driver.HoldSpeed(state);
        cruise.Colour = state ? Green : White;
    }

    public void CycleCruiseControl()
    {
        SetCruiseControl(Driver is { cruiseControl: false });
        Tell("KeyCruise", Driver is { cruiseControl: true });
    }

    public void SetDiffs(bool locked)
    {
        diffsLockedImage.Active = locked;
        diffsOpenImage.Active = !locked;
        if (Drive is { } drive)
            drive.Differentials.Lock(locked);
    }

    public void ToggleDiffs()
    {
        SetDiffs(Driver is { tankSteer: true } || Drive is { Differentials.lockedDiffs: false });
        Tell("KeyDiffs", Drive is { Differentials.lockedDiffs: true });
        Pulse(LightImpact);
    }

    void ShowRearSteering()
    {
        int mode = Vehicle.Living()?.RearSteeringMode ?? 0;
        for (int i = 0; i < rearSteerImages.Length; i++)
            rearSteerImages[i].Active = i == mode;
    }

    /// <summary>Switches to the next steering mode of the rear wheels, if they steer.</summary>
    public void CycleRearSteer()
    {
        if (Vehicle is not { HasRearSteering: true } vehicle)
            return;
        vehicle.CycleRearSteeringMode(-1);
        ShowRearSteering();
        hud.InfoLine.ShowInfoText(
            Labels.T($"RearSteering{vehicle.RearSteeringMode}"),
            new Color(1, 1, 1, 2.5f)
        );
        Pulse(LightImpact);
    }

    /// <summary>Switches to the next drive mode that this vehicle has.</summary>
    public void CycleDriveMode()
    {
        if (
            Drive is not { Gearbox.changingGear: false }
            || Driver is not { axles: { } axles } driver
        )
            return;
        wheelAmount = axles.allWheels.Length;
        int last =
            wheelAmount <= 4 && SettingsDataManager.twoWheelDriveAllowed.Value && !driver.tankSteer
                ? 2
                : 1;
        SetDriveMode(driveMode >= last ? 0 : driveMode + 1, false);
    }

    void SetDriveMode(int mode, bool force)
    {
        driveMode = mode;
        switch (mode)
        {
            case 0:
                Show($"{wheelAmount}H", false, true);
                break;
            case 1:
                Show($"{wheelAmount}L", true, true);
                break;
            case 2:
                Show("2H", false, false);
                break;
        }
        if (Driver is { } driver)
        {
            if (force)
                driver.ForceRange(lowRange);
            else if (driver.drivetrain!.Gearbox.lowGearEngaged != lowRange)
                driver.ToggleRange(lowRange);
            driver.drivetrain!.Differentials.ToggleRWD(fourWheelDrive);
        }
        Pulse(LightImpact);
        hud.Pedals.ShowGasOfRange(lowRange);

        void Show(string text, bool low, bool all)
        {
            DriveModeSelectorText.Content = text;
            (lowRange, fourWheelDrive) = (low, all);
        }
    }

    /// <summary>Switches to high range, in which missions begin.</summary>
    public void ResetRange()
    {
        Driver.Living()?.ToggleRange(false);
        SetDriveMode(0, false);
        queuedMode = 0;
    }

    static void ToggleLights()
    {
        Driver.Living()?.ToggleHeadlights();
        Pulse(LightImpact);
    }
}
