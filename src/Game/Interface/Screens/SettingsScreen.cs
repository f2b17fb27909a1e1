using static Vostrane.Game.Labels;
using static Vostrane.Game.SettingsDataManager;

namespace Vostrane.Game;

/// <summary>All settings on four pages.</summary>
static class SettingsScreen
{
    /// <summary>The page that was open last, also when the screen is made anew in another language.</summary>
    static int lastPage;

    public static void Build(GameObject root, UIManager ui)
    {
        SettingsManager s = root.Add<SettingsManager>();
        SettingsDataManager r = SettingsDataManager.Instance!;
        (GameObject page, Explainer words) = root.AddDesk(T("Settings"), () => Close(ui));
        ControlsPreview preview = ControlsPreview.Add(words.Object);
        words.Turned += control => preview.Object.Active = IsOnScreen(s, control);
        Tabs tabs = page.AddTabs();
        GameObject panel = page.AddPanel().Growing();
        Add("SettingsDriving", list => Driving(list, s, r));
        Add("SettingsPicture", list => Picture(list, s, r));
        Add("SettingsSound", Sound);
        Add("SettingsLanguage", list => Language(list, s, r));
        tabs.Value = lastPage;
        tabs.Changed += v =>
        {
            lastPage = v;
            ExplainFirst();
        };
        ExplainFirst();
        root.AddMenuKeys(steps: "KeyNextPage");

        void ExplainFirst() =>
            words.Explain(tabs.Pages[tabs.Value].GetInChildren<Selectable>(true)!);

        void Add(string id, Action<GameObject> fill)
        {
            GameObject list = panel.AddScroll();
            fill(list);
            tabs.Add(T(id), list.GetInParents<ScrollView>(true)!.Object);
        }
    }

    /// <summary>Settings of the controls for mouse and fingers, which the small picture shows.</summary>
    static bool IsOnScreen(SettingsManager s, Selectable control) =>
        control == s.ControlsOpacitySlider
        || control.Explanation == s.ControlTypeBtBtn.Explanation
        || control.Explanation == s.ControlInvertOnBtn.Explanation;

    static void Close(UIManager ui)
    {
        if (GameStateManager.isMenu)
            ui.ShowMenuEnum(UIManager.MenusEnum.MainMenu);
        else
            ui.ShowMenuEnum(UIManager.MenusEnum.PauseMenu);
    }

    static void Driving(GameObject list, SettingsManager s, SettingsDataManager r)
    {
        Row types = list.AddNamedRow(T("ControlType"));
        s.ControlTypeBtBtn = Choice(
            types,
            "ControlButtons",
            () => s.SetControlType(1),
            "ControlType"
        );
        s.ControlTypeTiltBtn = Choice(
            types,
            "ControlTilt",
            () => s.SetControlType(0),
            "ControlType"
        );
        s.ControlTypeWhlBtn = Choice(
            types,
            "ControlWheel",
            () => s.SetControlType(2),
            "ControlType"
        );
        s.ControlTypeHiddenBtn = Choice(
            types,
            "ControlHidden",
            () => s.SetControlType(3),
            "ControlType"
        );
        Row side = list.AddNamedRow(T("ControlSide"));
        s.ControlInvertOffBtn = Choice(
            side,
            "SideRight",
            () => s.SetControlInvert(false),
            "ControlSide"
        );
        s.ControlInvertOnBtn = Choice(
            side,
            "SideLeft",
            () => s.SetControlInvert(true),
            "ControlSide"
        );
        s.controllerToggle = Switch(list, "Gamepad", r.controllerEnabled, s.SetControllerEnabled);
        s.ShiftingTypeDropdown = list.AddChoice(
                T("Gearbox"),
                Enumerable.Range(0, 4).Select(static n => T("ShiftingType" + n)),
                (int)r.currentShiftingType,
                _ => s.CheckShiftingType()
            )
            .Explained("Gearbox");
        s.AnalogThrottleDropdown = list.AddChoice(
                T("AnalogThrottle"),
                [T("Never"), T("InLowRange"), T("Always")],
                r.analogThrottle,
                _ => s.CheckAnalogThrottle()
            )
            .Explained("AnalogThrottle");
        s.twoWheelDriveAllowedToggle = Switch(
            list,
            "TwoWheelDrive",
            r.twoWheelDriveAllowed,
            s.SetTwoWheelDriveAllowed
        );
        s.ArcaderToggle = Switch(list, "HandlingHelp", r.arcaderOn, s.SetArcader);
        s.HapticsToggle = Switch(list, "Haptics", r.hapticsOn, s.SetHaptics);
        GameStateManager state = GameStateManager.Instance;
        list.AddChoice(
                T("Damage"),
                [T("DamageOff"), T("DamageLight"), T("DamageReal")],
                !state.mechanicalDamageInFreeRoam ? 0
                    : state.realisticMechanicalDamageInFreeRoam ? 2
                    : 1,
                SetDamage
            )
            .Explained("Damage");
        Switch(
            list,
            "RepairOnReset",
            state.repairWhenReset,
            on => Keep("repairWhenReset", state.repairWhenReset = on)
        );
        Switch(list, "OtherWinch", state.otherWinchAllowed, static _ => { })
            .Object.Add<WinchToggle>();
        list.AddField(
                T("RoomServer"),
                Preferences.GetText(MultiplayerManager.ServerKey),
                static address =>
                {
                    Preferences.SetText(MultiplayerManager.ServerKey, address.Trim());
                    Preferences.Save();
                }
            )
            .Explained("RoomServer")
            .Object.Add<MenuDisabler>();
        s.ControlsOpacitySlider = Percent(list, "ControlsOpacity", r.controlsOpacity);
        s.ControlsOpacitySlider.Changed += _ => s.CheckControlsOpacitylider();

        void SetDamage(int degree)
        {
            Keep("mechanicalDamageInFreeRoam", state.mechanicalDamageInFreeRoam = degree > 0);
            Keep(
                "realisticMechanicalDamageInFreeRoam",
                state.realisticMechanicalDamageInFreeRoam = degree == 2
            );
        }
    }

    static void Keep(string key, bool on)
    {
        Preferences.SetBool(key, on);
        Preferences.Save();
    }

    static Button Choice(Row row, string id, Action act, string help) =>
        row.Object.AddButton(T(id), act).Explained(help);

    static void Picture(GameObject list, SettingsManager s, SettingsDataManager r)
    {
        s.QualityLevelSlider = Levels(list, "Quality", 2, r.qualityLevel);
        s.QualityLevelSlider.Changed += _ => s.CheckQualityLevelSlider();
        s.ResolutionLevelSlider = Levels(list, "Resolution", 3, r.resolutionLevel);
        s.ResolutionLevelSlider.Changed += _ => s.CheckResolutionLevelSlider();
        s.ShadowsLevelSlider = Levels(list, "Shadows", 3, r.shadowsLevel);
        s.ShadowsLevelSlider.Changed += _ => s.CheckShadowsLevelSlider();
        s.TreesLevelSlider = Levels(list, "Trees", 3, r.treesLevel, "More");
        s.TreesLevelSlider.Changed += _ => s.CheckTreesLevelSlider();
        s.PhysLevelSlider = Levels(list, "PhysicsQuality", 3, r.physLevel, "More");
        s.PhysLevelSlider.Changed += _ => s.CheckPhysQualityLevelSlider();
        s.hqTerrainToggle = Switch(list, "HqTerrain", r.hqTerrain, s.SetHqTerrain);
        s.PostFxToggle = Switch(list, "PostFx", r.postFxOn, s.SetPostFx);
        s.SpeedFxToggle = Switch(list, "SpeedFx", r.speedFxOn, s.SetSpeedFx);
        s.DynamicReflectionToggle = Switch(
            list,
            "Reflections",
            r.dynamicReflection,
            s.SetDynamicReflections
        );
        s.Allow60FpsToggle = Switch(list, "Allow60Fps", r.allow60Fps, s.SetAllow60Fps);
        Button measure = list.AddButton(T("MeasureQuality"), s.BenchmarkFps)
            .Explained("MeasureQuality");
        // Its pictures are taken in the yard, behind the first menu.
        measure.Object.Add<MenuDisabler>();
    }

    static void Sound(GameObject list)
    {
        list.AddToggle("Sound", soundOn);
        list.AddSlider("SoundVolume", soundVolume);
        list.AddToggle("Music", musicOn);
        list.AddSlider("MusicVolume", musicVolume);
    }

    static void Language(GameObject list, SettingsManager s, SettingsDataManager r)
    {
        SettingsRelay relay = list.Add<SettingsRelay>();
        // Each language names itself, so that nobody is lost in a foreign one.
        relay.LanguageDropdown = list.AddChoice(
                T("Language"),
                ["English", "Русский", "Español"],
                0,
                relay.SetLanguage
            )
            .Explained("Language");
        // A change makes the screen anew, and the hand is still here.
        relay.LanguageDropdown.IsFirst = true;
        s.UnitsDropdown = list.AddChoice(
                T("Units"),
                [T("Imperial"), T("Metric")],
                r.imperialUnits ? 0 : 1,
                _ => s.CheckUnits()
            )
            .Explained("Units");
        s.UiScaleSlider = list.AddSlider(
                T("UiScale"),
                0.8f,
                1.25f,
                r.uiScale,
                null,
                static v => $"{v * 100:0} %"
            )
            .Explained("UiScale");
        s.UiScaleSlider.Step = 0.05f;
        s.UiScaleSlider.Changed += _ => s.CheckUiScalelider();
    }

    static Toggle Switch(GameObject list, string id, bool on, Action<bool> changed) =>
        list.AddToggle(T(id), on, changed).Explained(id);

    static Slider Percent(GameObject list, string id, float value) =>
        list.AddSlider(T(id), 0, 1, value, null, static v => $"{v * 100:0} %").Explained(id);

    /// <summary>The names of the steps are texts too: the word, the highest step and the step.</summary>
    static Slider Levels(GameObject list, string id, int most, int value, string names = "Level")
    {
        Slider slider = list.AddSlider(
            T(id),
            0,
            most,
            value,
            null,
            v => T($"{names}{most}_{(int)v}")
        );
        slider.WholeNumbers = true;
        return slider.Explained(id);
    }
}
