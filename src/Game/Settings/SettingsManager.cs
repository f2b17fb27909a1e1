/*
 * Carries values between the controls of the settings menu and the SettingsDataManager instance,
 * in both directions. A handler writes one value to that instance and then calls Keep, which saves
 * and applies the settings. Sliders and dropdowns pass through the Check methods, which read the
 * control's value themselves, while the other public setters get the value as an argument.
 * UpdateOptionsButtons goes the opposite way and copies the stored values to the controls each
 * time the menu is enabled.
 */
namespace Vostrane.Game;

/// <summary>The settings menu's controls: each change is kept and felt at once.</summary>
public partial class SettingsManager : BaseComponent
{
    /// <summary>
    /// Found among the parents in OnCreated. It may stay null, so UpdateOptionsButtons checks it
    /// before use.
    /// </summary>
    UIManager? uiManager;

    /// <summary>
    /// The controls from here to twoWheelDriveAllowedToggle are used without null checks, so each
    /// must be assigned before the menu is created and enabled. One that is missing makes
    /// UpdateOptionsButtons fail halfway and leaves the controls after it stale.
    /// </summary>
    public Button ControlInvertOnBtn = null!;
    public Button ControlInvertOffBtn = null!;
    public Button ControlTypeBtBtn = null!;
    public Button ControlTypeTiltBtn = null!;
    public Button ControlTypeWhlBtn = null!;
    public Button ControlTypeHiddenBtn = null!;
    public Dropdown AnalogThrottleDropdown = null!;
    public Dropdown ShiftingTypeDropdown = null!;
    public Dropdown UnitsDropdown = null!;
    public Slider ControlsOpacitySlider = null!;
    public Slider UiScaleSlider = null!;
    public Slider QualityLevelSlider = null!;
    public Slider PhysLevelSlider = null!;
    public Slider ShadowsLevelSlider = null!;
    public Slider ResolutionLevelSlider = null!;
    public Slider TreesLevelSlider = null!;
    public Toggle Allow60FpsToggle = null!;
    public Toggle ArcaderToggle = null!;
    public Toggle DynamicReflectionToggle = null!;
    public Toggle HapticsToggle = null!;
    public Toggle PostFxToggle = null!;
    public Toggle SpeedFxToggle = null!;
    public Toggle controllerToggle = null!;
    public Toggle hqTerrainToggle = null!;
    public Toggle twoWheelDriveAllowedToggle = null!;

    /// <summary>
    /// The handlers rely on an existing instance and fail on null without one. Only
    /// UpdateOptionsButtons looks at Instance itself and copes with its absence.
    /// </summary>
    static SettingsDataManager Record => SettingsDataManager.Instance!;

    protected override void OnCreated()
    {
        uiManager = GetInParents<UIManager>(true);
        // The ground is built when a level loads, so that it can be chosen in the menu only.
        hqTerrainToggle.Interactable = GameStateManager.isMenu;
    }

    /// <summary>
    /// Settings also change outside this menu, as when WelcomeGamepad enables gamepads, so the
    /// controls are refreshed on each showing.
    /// </summary>
    protected override void OnEnabled() => UpdateOptionsButtons();

    /// <summary>
    /// Takes no value, so a handler has to write its change to Record before the call.
    /// </summary>
    static void Keep()
    {
        Record.SaveSettings();
        Record.ApplySettings();
    }

    public void SetControlInvert(bool on)
    {
        Record.controlInversion = on;
        Keep();
    }

    /// <summary>
    /// The type is 0 for tilting, 1 for buttons, 2 for the wheel and 3 for hidden controls, the
    /// order of the array in UpdateOptionsButtons. Type 3 also enables the controller, so that a
    /// way to steer remains; going back to another type leaves it enabled.
    /// </summary>
    public void SetControlType(int type)
    {
        if (type == 3)
            SetControllerEnabled(true);
        Record.controlType = type;
        Keep();
    }

    public void SetControllerEnabled(bool on)
    {
        Record.controllerEnabled = on;
        // Keeps the toggle in step when the call comes from SetControlType and not from the toggle
        // itself.
        controllerToggle.IsOn = on;
        Keep();
    }

    public void SetTwoWheelDriveAllowed(bool on)
    {
        Record.twoWheelDriveAllowed = on;
        twoWheelDriveAllowedToggle.IsOn = on;
        Keep();
    }

    public void SetArcader(bool on)
    {
        Record.arcaderOn = on;
        Keep();
    }

    public void SetHaptics(bool on)
    {
        Record.hapticsOn = on;
        Keep();
        // Runs for both on and off, and after Keep, so that the new choice is already stored and
        // applied.
        GameStateManager.Instance.HapticFeedback(GameStateManager.HapticTypes.Success);
    }

    public void SetPostFx(bool on)
    {
        Record.postFxOn = on;
        Keep();
    }

    public void SetSpeedFx(bool on)
    {
        // An unchanged value ends here without another save. That also covers
        // UpdateOptionsButtons, which sets the toggle to the value already stored.
        if (Record.speedFxOn == on)
            return;
        Record.speedFxOn = on;
        Keep();
    }

    public void SetAllow60Fps(bool on)
    {
        if (Record.allow60Fps == on)
            return;
        Record.allow60Fps = on;
        Keep();
    }

    public void SetDynamicReflections(bool on)
    {
        if (Record.dynamicReflection == on)
            return;
        Record.dynamicReflection = on;
        Keep();
    }

    public void SetAutoRotation(bool on)
    {
        Record.autoRotation = on;
        Keep();
    }

    public void SetHqTerrain(bool on)
    {
        Record.hqTerrain = on;
        Keep();
    }

    /// <summary>On means the old way: the whole window gets smaller, not only the scene.</summary>
    public void SetNewResMode(bool on)
    {
        // The stored flag has the opposite sense of the argument: true stores false.
        Record.newResMode = !on;
        Keep();
    }

    public void SetControlSens(float value)
    {
        Record.controlSensitivity = value;
        Keep();
    }

    void SetControlsOpacity(float value)
    {
        Record.controlsOpacity = value;
        Keep();
        // Takes no value, so the new opacity must be in Record by now.
        Record.ApplyOpacity();
    }

    void SetUiScale(float value)
    {
        Record.uiScale = value;
        Keep();
        Record.ApplyUiScale();
    }

    void SetQualityLevel(int level)
    {
        Preferences.SetInt("changedQuality", 1);
        Record.qualityLevel = level;
        Keep();
    }

    void SetPhysQualityLevel(int level)
    {
        Record.physLevel = level;
        Keep();
    }

    void SetShadowsLevel(int level)
    {
        Record.shadowsLevel = level;
        Keep();
    }

    void SetResolutionLevel(int level)
    {
        Record.resolutionLevel = level;
        Keep();
    }

    /// <summary>Lets the game try out what this machine holds up with.</summary>
    public void BenchmarkFps()
    {
        UIManager.ShowMenuS(UIManager.MenusEnum.MainMenu);
        UIManager.BlockScreen();
        GameStateManager.Instance.BenchmarkFps(this);
    }

    void SetTreesLevel(int level)
    {
        Record.treesLevel = level;
        Keep();
    }

    public void CheckControlsOpacitylider() => SetControlsOpacity(ControlsOpacitySlider.Value);

    public void CheckUiScalelider() => SetUiScale(UiScaleSlider.Value);

    /// <summary>
    /// The slider gives a float but levels are whole numbers, so 1.8 is stored as level 2.
    /// </summary>
    public void CheckQualityLevelSlider() => SetQualityLevel(Maths.Round(QualityLevelSlider.Value));

    public void CheckPhysQualityLevelSlider() =>
        SetPhysQualityLevel(Maths.Round(PhysLevelSlider.Value));

    public void CheckShadowsLevelSlider() => SetShadowsLevel(Maths.Round(ShadowsLevelSlider.Value));

    public void CheckResolutionLevelSlider() =>
        SetResolutionLevel(Maths.Round(ResolutionLevelSlider.Value));

    public void CheckTreesLevelSlider() => SetTreesLevel(Maths.Round(TreesLevelSlider.Value));

    public void CheckAnalogThrottle()
    {
        Record.analogThrottle = AnalogThrottleDropdown.Value;
        Keep();
    }

    /// <summary>
    /// The dropdown's index is cast straight to ShiftingType, so its entries must stand in the
    /// order of the enum's numbers. Record has to be written before ShiftTheDrivenVehicle, which
    /// reads the new type from there.
    /// </summary>
    public void CheckShiftingType()
    {
        Record.currentShiftingType = (GarageManager.ShiftingType)ShiftingTypeDropdown.Value;
        Preferences.SetInt("currentShiftingType", ShiftingTypeDropdown.Value);
        ShiftTheDrivenVehicle();
        Keep();
    }

    /// <summary>The choice is felt at once, not only in the next new vehicle.</summary>
    static void ShiftTheDrivenVehicle()
    {
        // Without a StartGame object, a selected MobileCarController or a preset in its vehicle
        // info, there is no build to change, and only the general setting is kept.
        if (
            GameObject.FindFirst<StartGame>()
                is not { selectedMobileCarController: MobileCarController driver }
            || driver.vehicleInfo is not { vehiclePreset: { } build }
        )
            return;
        // The build must hold the new type before the controller reloads it and the data is saved.
        build.gearShiftingType = Record.currentShiftingType;
        driver.LoadShiftingType();
        NativeManager.SaveData(false, false);
    }

    /// <summary>
    /// Entry 0 of the dropdown means imperial units and any other entry metric ones;
    /// UpdateOptionsButtons maps them back as 0 and 1.
    /// </summary>
    public void CheckUnits()
    {
        Record.imperialUnits = UnitsDropdown.Value == 0;
        Preferences.SetBool("imperial", Record.imperialUnits);
        Keep();
    }

    /// <summary>Shows the present values. Controls only tell of real changes, so that this ends.</summary>
    public void UpdateOptionsButtons()
    {
        if (SettingsDataManager.Instance is not { } r)
            return;
        // The button of the present choice is the one that can't be pressed. The loop further down
        // derives IsChosen from this, so Interactable must be set on all six buttons first.
        ControlInvertOnBtn.Interactable = !r.controlInversion;
        ControlInvertOffBtn.Interactable = r.controlInversion;
        // The position in this array is the control type's number: with type 2, ControlTypeWhlBtn
        // is locked and shown as chosen.
        Button[] types =
        [
            ControlTypeTiltBtn,
            ControlTypeBtBtn,
            ControlTypeWhlBtn,
            ControlTypeHiddenBtn,
        ];
        for (int i = 0; i < types.Length; i++)
            types[i].Interactable = i != r.controlType;
        foreach (Button button in (Button[])[ControlInvertOnBtn, ControlInvertOffBtn, .. types])
            button.IsChosen = !button.Interactable;
        controllerToggle.IsOn = r.controllerEnabled;
        twoWheelDriveAllowedToggle.IsOn = r.twoWheelDriveAllowed;
        ArcaderToggle.IsOn = r.arcaderOn;
        HapticsToggle.IsOn = r.hapticsOn;
        PostFxToggle.IsOn = r.postFxOn;
        hqTerrainToggle.IsOn = r.hqTerrain;
        ControlsOpacitySlider.Value = r.controlsOpacity;
        UiScaleSlider.Value = r.uiScale;
        QualityLevelSlider.Value = r.qualityLevel;
        PhysLevelSlider.Value = r.physLevel;
        ShadowsLevelSlider.Value = r.shadowsLevel;
        ResolutionLevelSlider.Value = r.resolutionLevel;
        TreesLevelSlider.Value = r.treesLevel;
        AnalogThrottleDropdown.Value = r.analogThrottle;
        ShiftingTypeDropdown.Value = (int)r.currentShiftingType;
        UnitsDropdown.Value = r.imperialUnits ? 0 : 1;
        Allow60FpsToggle.IsOn = r.allow60Fps;
        DynamicReflectionToggle.IsOn = r.dynamicReflection;
        SpeedFxToggle.IsOn = r.speedFxOn;
        if (uiManager != null)
            uiManager!.ReinitGameUI();
    }
}
