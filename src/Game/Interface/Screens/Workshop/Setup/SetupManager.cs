namespace Vostrane.Game;

/// <summary>
/// The tuning screen. Its controls change the selected vehicle's stored settings directly. The old values are kept until the
/// player confirms; only then does the vehicle use the new ones.
/// </summary>
sealed partial class SetupManager : Screen
{
    /// <summary>Where a control's value is stored in a vehicle's build.</summary>
    /// <param name="IsAux">Whether it is in the array auxValues instead of setupValues.</param>
    /// <param name="Index">Its index in the array.</param>
    /// <param name="Neutral">The control's neutral position.</param>
    /// <param name="Lowers">Whether the value is stored negated, so that the slider's left end means less.</param>
    readonly record struct Place(bool IsAux, int Index, int Neutral = 0, bool Lowers = false)
    {
        public int In(VehiclePreset build) => (IsAux ? build.auxValues : build.setupValues)[Index];

        public int PositionIn(VehiclePreset build) => Lowers ? -In(build) : In(build);

        public void SetPosition(VehiclePreset build, int position) =>
            build.Tune(IsAux, Index, Lowers ? -position : position);
    }

    /// <summary>
    /// Controls of the tuning screen that need an upgrade. They are hidden unless the upgrade's level, which <c>Level</c>
    /// returns, is higher than <c>Above</c>.
    /// </summary>
    public readonly record struct Upgradeables(
        Func<CarUpgrader, float> Level,
        float Above,
        GameObject[] Controls
    );

    static readonly Place[] sliderPlaces =
    [
        new(false, SetupIndex.WheelSize, 4),
        new(false, SetupIndex.FrontSpring, 4),
        new(false, SetupIndex.FrontDamper, 4),
        new(false, SetupIndex.FrontSwayBar, 4),
        new(false, SetupIndex.FrontRideHeight, 4),
        new(false, SetupIndex.FrontTyrePressure, 7),
        new(false, SetupIndex.BrakeBias, 4),
        new(false, SetupIndex.Differential, 7),
        new(false, SetupIndex.FinalDrive, 4),
        new(false, SetupIndex.LowRange, 4),
        new(false, SetupIndex.FrontTrackWidth),
        new(true, AuxIndex.FuelMixture),
        new(true, AuxIndex.EngineDetune, Lowers: true),
        new(true, AuxIndex.WinchSpeed),
        new(true, AuxIndex.RearTyrePressure, 7),
        new(true, AuxIndex.RearTrackWidth),
        new(true, AuxIndex.RearSpring, 4),
        new(true, AuxIndex.RearDamper, 4),
        new(true, AuxIndex.RearRebound, 4),
        new(true, AuxIndex.RearSwayBar, 4),
        new(true, AuxIndex.RearRideHeight, 4),
        new(true, AuxIndex.FrontRebound, 4),
        new(true, AuxIndex.FrontStretch),
        new(true, AuxIndex.RearStretch),
    ];

    static readonly Place[] togglePlaces =
    [
        new(false, SetupIndex.PortalAxles),
        new(false, SetupIndex.MuffledBackfire),
        new(false, SetupIndex.MuffledInduction),
        new(true, AuxIndex.WinchRemoved),
    ];

    /// <summary>
    /// The screen's sliders, in the order of sliderPlaces; null for those that the screen doesn't have. The next field holds
    /// its switches, in the order of togglePlaces.
    /// </summary>
    Slider?[] sliders = new Slider?[sliderPlaces.Length];
    Toggle?[] toggles = new Toggle?[togglePlaces.Length];

    /// <summary>Groups of controls, each with the upgrade that unlocks it.</summary>
    Upgradeables[] upgradeables = [];

    /// <summary>The vehicle's settings when the screen opened, to restore them if the player doesn't confirm.</summary>
    int[] cachedValues = [];
    int[] cachedAuxValues = [];

    /// <summary>The settings with which the vehicle was sold; null if it wasn't a ready-built one.</summary>
    VehiclePreset? prebuiltPreset;
    Button ResetToPrebuiltButton = null!;
    CarUpgrader? carUpgrader;

    static VehiclePreset Build => GarageManager.Instance.GetActiveVehiclePreset();

    /// <summary>Whether the settings differ from those when the screen opened.</summary>
    bool IsChanged =>
        !cachedValues.SequenceEqual(Build.setupValues)
        || !cachedAuxValues.SequenceEqual(Build.auxValues);

    /// <summary>Connects a slider with the setting that it changes.</summary>
    void Bind(int place, Slider slider)
    {
        sliders[place] = slider;
        slider.Changed += value => sliderPlaces[place].SetPosition(Build, (int)value);
    }

    void Bind(int place, Toggle toggle)
    {
        toggles[place] = toggle;
        toggle.Changed += on =>
            Build.Tune(togglePlaces[place].IsAux, togglePlaces[place].Index, on ? 1 : 0);
    }

    protected override void Open()
    {
        Ui.Viewpoint.LookFrom(38, 5);
        SetShiftingTypeText();
        CacheData();
        if (GarageManager.Instance.initialized && IsUntuned(Build))
        {
            ResetAllData();
            NativeManager.SaveData(false, false);
        }
        ShowValues();
    }

    /// <summary>Discards changes that weren't confirmed, whichever way the screen is left.</summary>
    protected override void Closed()
    {
        if (IsChanged)
            RestoreCached();
    }

    /// <summary>
    /// Whether the vehicle was never tuned. Then brake bias, final drive and low range are all 0, which the sliders can't
    /// produce.
    /// </summary>
    static bool IsUntuned(VehiclePreset build) =>
        build.setupValues[SetupIndex.BrakeBias] == 0
        && build.setupValues[SetupIndex.FinalDrive] == 0
        && build.setupValues[SetupIndex.LowRange] == 0;

    void CacheData() =>
        (cachedValues, cachedAuxValues) = ([.. Build.setupValues], [.. Build.auxValues]);

    /// <summary>Sets all controls to the vehicle's current settings.</summary>
    void ShowValues()
    {
        PrepPrebuiltSetup();
        for (int i = 0; i < sliders.Length; i++)
            sliders[i].Living()?.SetSilently(sliderPlaces[i].PositionIn(Build));
        for (int i = 0; i < toggles.Length; i++)
            toggles[i].Living()?.SetSilently(togglePlaces[i].In(Build) > 0);
        carUpgrader = PlayerVehicle.Upgrader;
        if (carUpgrader != null)
            RefreshUpgradeables(carUpgrader!);
    }

    static void ResetAllData() =>
        DefaultAttachmentData.defaultSetupValues.CopyTo(Build.setupValues, 0);

    /// <summary>Sets all controls to neutral. Like any change, this must be confirmed.</summary>
    void ResetData()
    {
        for (int i = 0; i < sliders.Length; i++)
            if (sliders[i] != null)
                sliders[i]!.Value = sliderPlaces[i].Neutral;
        foreach (Toggle? toggle in toggles)
            if (toggle != null)
                toggle!.IsOn = false;
        ResetAllData();
    }

    /// <summary>Restores the values from when the screen opened.</summary>
    void RestoreCached()
    {
        if (cachedValues.Length <= 1)
            return;
        VehiclePreset build = Build;
        cachedValues.CopyTo(build.setupValues, 0);
        foreach (Place place in sliderPlaces.Concat(togglePlaces))
            if (place.IsAux)
                build.Tune(true, place.Index, cachedAuxValues[place.Index]);
        ShowValues();
        carUpgrader.Living()?.Refresh();
    }

    void PrepPrebuiltSetup() =>
        ResetToPrebuiltButton.Object.Active = Ui.Workshop.HasDefaultPreset(out prebuiltPreset);

    /// <summary>Restores the settings with which the vehicle was sold. Like any change, this must be confirmed.</summary>
    void RestorePrebuiltSetup()
    {
        if (prebuiltPreset is not { } sold)
            return;
        for (int i = 0; i < sliders.Length; i++)
            if (sliders[i] != null)
                sliders[i]!.Value = sliderPlaces[i].PositionIn(sold);
        for (int i = 0; i < toggles.Length; i++)
            if (toggles[i] != null)
                toggles[i]!.IsOn = togglePlaces[i].In(sold) != 0;
    }

    /// <summary>Applies the tuning to the vehicle and saves it.</summary>
    void Confirm()
    {
        DailyGoals.Current.Count(GoalInfo.GoalTypes.CustomizeSetup);
        carUpgrader.Living()?.Refresh();
        NativeManager.SaveData(false, false);
        CacheData();
    }

    /// <summary>Shows the controls that the vehicle's upgrades allow, and hides the others.</summary>
    void RefreshUpgradeables(CarUpgrader cu)
    {
        bool isElectric = cu.cDrivetrain!.Engine.electric;
        foreach (Upgradeables group in upgradeables)
        foreach (GameObject control in group.Controls)
            control.Active =
                group.Level(cu) > group.Above
                && !(
                    isElectric && (control.Name.Contains("Fuel") || control.Name.Contains("Muffle"))
                );
    }
}
