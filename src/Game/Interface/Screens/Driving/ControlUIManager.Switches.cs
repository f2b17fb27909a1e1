/*
 * Operates the vehicle's switches (cruise control, crawl, differentials, rear steering, drive
 * mode, lights and cameras) and shows their state in images and text. Cruise, crawl and
 * differentials are read back from the vehicle, whereas the rear steering mode and the drive mode
 * are remembered here. SetDriveMode translates its number into lowRange and fourWheelDrive, then
 * passes these to the vehicle and adapts the gas control to the range.
 */
using static Vostrane.Game.Haptics.HapticTypes;

namespace Vostrane.Game;

public partial class ControlUIManager
{
    public Button CruiseImageToGreen = null!;
    public Button CrawlImageToGreen = null!;
    public GameObject diffsLockedImage = null!;
    public GameObject diffsOpenImage = null!;

    /// <summary>One for each way in which the rear wheels steer.</summary>
    public GameObject[] rearSteerImages = [];
    /// <summary>
    /// Index into rearSteerImages of the image now shown.
    /// </summary>
    int rwsMode;
    public GameObject rwsButtonGo = null!;

    bool lowRange;
    bool fourWheelDrive;
    public Text DriveModeSelectorText = null!;

    /// <summary>0 all wheels in high range, 1 all wheels in low range, 2 rear wheels in high range.</summary>
    int driveMode;
    /// <summary>
    /// Number of wheels in the drive mode's label, such as 6H for six. It stays 4 until
    /// CycleDriveMode reads the vehicle's axles.
    /// </summary>
    int wheelAmount = 4;
    public bool queuedForcedSwitch;
    public int queuedForcedDriveMode;

    /// <summary>Lets the hand feel that a control was switched.</summary>
    internal static void Pulse(Haptics.HapticTypes kind) => Haptics.HapticFeedback(kind);

    void RestoreIndicators()
    {
        // The cruise image is repainted only above gear 1, the same limit that SetCruiseControl
        // sets for switching on.
        if (Drive is { } drive && drive.gear > 1)
            CruiseImageToGreen.Colour = Driver!.cruiseControl ? Green : Grey;
        // Sends the vehicle's own crawl input back to it, for the sake of the image's colour. This
        // also releases a held throttle.
        RelayUiCrawlGas(Driver.Living()?.uiCrawlThrottleInput ?? 0);
        if (Drive is { } geared)
            SetDiffs(geared.lockedDiffs);
    }

    public void RelayUiCrawlGas(float input)
    {
        Pedals.ReleaseThrottleHold(false);
        if (Driver is { } driver)
            driver.uiCrawlThrottleInput = input;
        CrawlImageToGreen.Colour = input > 0 ? Green : White;
    }

    /// <summary>
    /// Any input above 0 counts as on, so even 0.3 is switched to 0 rather than up to 1.
    /// </summary>
    public void CycleCrawl() => RelayUiCrawlGas(Driver is { uiCrawlThrottleInput: > 0 } ? 0 : 1);

    /// <summary>Switches on in a forward gear only; off always, or it would go on giving gas in reverse.</summary>
    public void SetCruiseControl(bool state)
    {
        Pulse(LightImpact);
        // The gear matters only for switching on. The pulse has already been given, so a refused
        // press is felt too.
        if (Driver is not { } driver || state && driver.drivetrain!.gear <= 1)
            return;
        driver.cruiseControl = state;
        CruiseImageToGreen.Colour = state ? Green : White;
    }

    public void CycleCruiseControl() => SetCruiseControl(Driver is { cruiseControl: false });

    public void SetDiffs(bool locked)
    {
        diffsLockedImage.Active = locked;
        diffsOpenImage.Active = !locked;
        if (Drive is { } drive)
            drive.lockedDiffs = locked;
    }

    public void ToggleDiffs()
    {
        // With tank steering the result is always locked. Otherwise the state is reversed, and
        // without a drivetrain the images show open.
        SetDiffs(Driver is { tankSteer: true } || Drive is { lockedDiffs: false });
        Pulse(LightImpact);
    }

    void SetRearSteerMode(int mode)
    {
        rwsMode = mode;
        for (int i = 0; i < rearSteerImages.Length; i++)
            rearSteerImages[i].Active = i == mode;
        if (Vehicle is { } vehicle && vehicle != null)
            vehicle.CycleRearSteeringMode(mode);
        Pulse(LightImpact);
    }

    public void CycleRearSteer()
    {
        // A hidden button blocks the change for every caller. The remainder wraps the mode, with
        // three images 0, 1, 2 and 0 again, and needs at least one image.
        if (rwsButtonGo.Active)
            SetRearSteerMode((rwsMode + 1) % rearSteerImages.Length);
    }

    /// <summary>Steps through the ranges that this vehicle has.</summary>
    public void CycleDriveMode()
    {
        // Refuses to switch during a gear change, or before the axles are known.
        if (Drive is not { changingGear: false } || Driver is not { axles: { } axles } driver)
            return;
        wheelAmount = axles.allWheels.Length;
        // Mode 2, rear wheels only, is offered up to four wheels, if the setting allows it and the
        // vehicle has no tank steering. Otherwise the modes alternate between 0 and 1, and a mode
        // 2 left from before goes back to 0.
        int last =
            wheelAmount <= 4 && SettingsDataManager.twoWheelDriveAllowed.Value && !driver.tankSteer
                ? 2
                : 1;
        SetDriveMode(driveMode >= last ? 0 : driveMode + 1, false);
    }

    /// <summary>
    /// Show must run before the vehicle is told, since it sets the two fields sent below. Mode 1
    /// with six wheels gives 6L, low range and all wheels. Without force, the range is sent only if
    /// it differs from the one engaged.
    /// </summary>
    public void SetDriveMode(int m_drivemode, bool force)
    {
        driveMode = m_drivemode;
        switch (m_drivemode)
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
            else if (driver.drivetrain!.lowGearEngaged != lowRange)
                driver.ToggleRange(lowRange);
            driver.drivetrain!.ToggleRWD(fourWheelDrive);
        }
        Pulse(LightImpact);
        ShowGasOfRange();

        void Show(string text, bool low, bool all)
        {
            DriveModeSelectorText.Content = text;
            (lowRange, fourWheelDrive) = (low, all);
        }
    }

    /// <summary>
    /// With gas type 1, the analog gas depends on the range, so this has to follow each change of
    /// lowRange.
    /// </summary>
    void ShowGasOfRange()
    {
        if (analogGasType == 1 && PedalParent != null)
            ShowAnalogGas(lowRange);
    }

    void RelayRange(bool low)
    {
        Driver.Living()?.ToggleRange(low);
        lowRange = low;
        ShowGasOfRange();
    }

    public void ForceToggleRange(bool low) => RelayRange(low);

    public void ToggleLights()
    {
        Driver.Living()?.ToggleHeadlights();
        Pulse(LightImpact);
    }

    public void RelayCycleCamera()
    {
        if (Driver is not { } driver)
            return;
        um.Living()?.Viewpoint.ResetCameraRotation();
        // Read before the camera changes, so that entering the free view lowers the opacity and
        // leaving it restores it. A change between two other views does neither.
        int before = CameraIndex;
        driver.cycleCamera();
        if (CameraIndex == FreeView)
            SetLowOpacity();
        else if (before == FreeView)
            RestoreOpacity();
        Pulse(LightImpact);
    }

    /// <summary>The view that is looked at rather than driven in.</summary>
    const int FreeView = 8;

    /// <summary>
    /// Gives -1 without a camera or its controller, which can't be mistaken for FreeView.
    /// </summary>
    internal static int CameraIndex =>
        Camera.Main is { } camera && camera.Get<CarCamerasController>() is { } views
            ? views.cameraIndex
            : -1;

    /// <summary>
    /// The state is passed on as it is, so a caller has to send false to end the look back.
    /// </summary>
    public void RelayBackCamera(bool state)
    {
        um.Living()?.Viewpoint.ResetCameraRotation();
        Pulse(LightImpact);
        Driver.Living()?.RelayLookBack(state);
    }

    public void RelayResetCar() => Driver.Living()?.ResetCar();
}
