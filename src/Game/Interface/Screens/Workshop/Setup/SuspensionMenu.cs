using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

/// <summary>
/// Menu that changes the axles of the vehicle in the workshop. Each choice is previewed on the vehicle. It stays only if it
/// is bought and installed; leaving the menu restores the installed axles.
/// </summary>
sealed partial class SuspensionMenu : Screen
{
    public SuspensionManager? currentSuspensionManager { get; private set; }
    public SuspensionSetupMenuManager suspensionSetupMenuManager { get; private set; } = null!;

    // Types of front and rear suspension. Those called "current" are previewed on the vehicle, those called "preset" are
    // installed.
    public SuspensionTypes currentFrontSuspension { get; private set; }
    public SuspensionTypes currentRearSuspension { get; private set; }
    SuspensionTypes presetFrontSuspension;
    SuspensionTypes presetRearSuspension;

    // The suspension types that the model offers for each axle, and the index in that list of the type that is shown.
    SuspensionTypes[] availableFrontSuspensions = [];
    SuspensionTypes[] availableRearSuspensions = [];
    int frontSuspensionSortedId;
    int rearSuspensionSortedId;

    /// <summary>True while the rear axle is being edited, false for the front axle.</summary>
    public bool rearMode { get; private set; }

    /// <summary>The settings with which the vehicle was sold; null if it wasn't a ready-built one.</summary>
    internal VehiclePreset? prebuiltPreset;

    Text typeText = null!;
    Tabs FrontRearText = null!;
    Button SyncText = null!;
    Button ResetToPrebuiltButton = null!;

    /// <summary>
    /// Controls for the plates that raise single wheels to test the suspension. Only shown in the main menu, because levels
    /// have no such plates.
    /// </summary>
    GameObject tools = null!;

    /// <summary>The window with complete suspension setups.</summary>
    GameObject setups;

    CarUpgrader Upgrader => PlayerVehicle.Upgrader!;

    static VehiclePreset Build => GarageManager.Instance.GetActiveVehiclePreset();

    /// <summary>The suspension type on show for an axle.</summary>
    public SuspensionTypes CurrentSuspension(bool front) =>
        front ? currentFrontSuspension : currentRearSuspension;

    /// <summary>Opens with the installed suspension, on the front axle.</summary>
    protected override void Open()
    {
        if (PlayerVehicle.Upgrader == null)
            return;
        rearMode = false;
        ShowAxle();
        Reload();
        bool isMenu = GameStateManager.isMenu;
        tools.Active = isMenu;
        if (isMenu)
            StartRoutine(BringLift());
        StopTester();
        PrepPrebuiltSetup();
    }

    /// <summary>
    /// Updates the menu after the vehicle's saved suspension was changed elsewhere, such as by installing a complete setup.
    /// </summary>
    public void Reload()
    {
        LoadCurrentVehicleSuspensions();
        PreviewSuspensions(false, true);
        Upgrade.SetUpButton();
    }

    void LoadCurrentVehicleSuspensions()
    {
        VehiclePreset build = Build;
        presetFrontSuspension = currentFrontSuspension = build.frontSuspensionType;
        presetRearSuspension = currentRearSuspension = build.rearSuspensionType;
        currentSuspensionManager = Upgrader.suspensionManager;
        availableFrontSuspensions = Offered(true);
        availableRearSuspensions = Offered(false);
        ChooseSuspensions(currentFrontSuspension, currentRearSuspension);

        SuspensionTypes[] Offered(bool front) =>
            currentSuspensionManager.Living()?.GetAvailableSuspensionTypes(front) ?? [];
    }

    /// <summary>
    /// Returns the index of a suspension type in the list of those offered for an axle; 0 if the list doesn't contain it.
    /// </summary>
    static int GetSortedId(SuspensionTypes type, SuspensionTypes[] arr) =>
        Math.Max(0, Array.LastIndexOf(arr, type));

    /// <summary>
    /// Selects suspension types for both axles. They appear on the vehicle with the next call of PreviewSuspensions.
    /// </summary>
    public void ChooseSuspensions(SuspensionTypes front, SuspensionTypes rear)
    {
        (currentFrontSuspension, currentRearSuspension) = (front, rear);
        frontSuspensionSortedId = GetSortedId(front, availableFrontSuspensions);
        rearSuspensionSortedId = GetSortedId(rear, availableRearSuspensions);
    }

    void PrepPrebuiltSetup() =>
        ResetToPrebuiltButton.Object.Active = Ui.Workshop.HasDefaultPreset(out prebuiltPreset);

    /// <summary>Shows the selected types of suspension, their price and the sliders.</summary>
    /// <param name="refreshCarUpgrader">Whether to show the types on the vehicle, too.</param>
    /// <param name="fromPreset">Whether the sliders show the saved values instead of those being edited.</param>
    public void PreviewSuspensions(bool refreshCarUpgrader, bool fromPreset)
    {
        ShowWhatToPay();
        if (refreshCarUpgrader)
            ShowOnVehicle();
        typeText.Content = Labels.T("susp" + CurrentSuspension(!rearMode));
        if (fromPreset)
            suspensionSetupMenuManager.SetSliderValuesFromPreset(
                !rearMode,
                Upgrader.selectedPreset!,
                Upgrader,
                true
            );
        else
            suspensionSetupMenuManager.SetSlidersToCurrents(!rearMode, false);
    }

    /// <summary>
    /// Previews the selected suspension on the vehicle. The vehicle's settings contain it only while they are applied, so
    /// that saving the game can't give it away for free.
    /// </summary>
    void ShowOnVehicle()
    {
        VehiclePreset build = Upgrader.selectedPreset!;
        build.FitAxles(currentFrontSuspension, currentRearSuspension);
        Upgrader.Refresh();
        build.FitAxles(presetFrontSuspension, presetRearSuspension);
    }

    public void CycleSuspension(bool forwards)
    {
        if (rearMode)
            CycleRearSuspension(forwards);
        else
            CycleFrontSuspension(forwards);
    }

    void CycleFrontSuspension(bool forwards)
    {
        if (!IsBusy)
            Cycle(availableFrontSuspensions, ref frontSuspensionSortedId, forwards);
    }

    void CycleRearSuspension(bool forwards)
    {
        if (!IsBusy)
            Cycle(availableRearSuspensions, ref rearSuspensionSortedId, forwards);
    }

    /// <summary>Whether the vehicle is still loading the axles selected before.</summary>
    internal bool IsBusy =>
        Upgrader.wheelMan is { } wheels
            && wheels != null
            && (wheels.instantiatingFrontWheels || wheels.instantiatingRearWheels)
        || currentSuspensionManager is { isRunning: true };

    void Cycle(SuspensionTypes[] offered, ref int place, bool forwards)
    {
        if (offered.Length == 0)
            return;
        place = (place + (forwards ? 1 : offered.Length - 1)) % offered.Length;
        if (rearMode)
            currentRearSuspension = offered[place];
        else
            currentFrontSuspension = offered[place];
        PreviewSuspensions(true, false);
        suspensionSetupMenuManager.RefreshSuspensionDynamic();
    }

    void TurnTo(bool rear)
    {
        if (rear != rearMode)
            SetFrontRear();
    }

    /// <summary>Switches between the front and rear axle.</summary>
    public void SetFrontRear()
    {
        rearMode = !rearMode;
        ShowAxle();
        PreviewSuspensions(false, false);
    }

    void ShowAxle()
    {
        suspensionSetupMenuManager.frontMode = !rearMode;
        // The camera looks up at the axles while the vehicle is on the lift.
        Ui.Viewpoint.LookFrom(rearMode ? 125 : 55, Ui.YardWalk.IsInGarage ? -6 : 2);
        FrontRearText.Value = rearMode ? 1 : 0;
        SyncText.Label =
            Labels.T("SyncToFrontRear") + Labels.T(rearMode ? "category_Front" : "category_Rear");
    }

    /// <summary>Copies the suspension settings of the edited axle to the other axle.</summary>
    public void SyncSetupFrontRear()
    {
        if (rearMode)
            suspensionSetupMenuManager.RefreshAllToRear();
        else
            suspensionSetupMenuManager.RefreshAllToFront();
    }

    /// <summary>Updates the sliders after an upgrade: each level opens more of their ranges.</summary>
    public void RefreshSetup()
    {
        Upgrade.SetUpButton();
        PreviewSuspensions(true, false);
        suspensionSetupMenuManager.RefreshSuspensionDynamic();
    }

    /// <summary>
    /// Restores the vehicle's saved suspension, whichever way the menu is left, so that nothing stays that was only
    /// previewed.
    /// </summary>
    protected override void Closed()
    {
        setups.Active = false;
        if (PlayerVehicle.Upgrader is not { } upgrader)
            return;
        StopTester();
        upgrader.Refresh();
        if (GameStateManager.isMenu)
            GarageDisableFlexTester();
    }
}
