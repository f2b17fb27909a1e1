using static Vostrane.Game.GarageManager;
using static Vostrane.Game.Labels;
using static Vostrane.Game.SettingsDataManager;

namespace Vostrane.Game;

/// <summary>The game's settings, on four pages: driving, graphics, sound and language.</summary>
sealed class SettingsScreen : Screen
{
    /// <summary>Index of the page that was open last; kept while the screen is rebuilt after a change of language.</summary>
    static int lastPage;

    readonly Tabs tabs;
    readonly Explainer words;

    /// <summary>
    /// Text ids of the settings for on-screen controls. While the player looks at one of them, a small preview of these
    /// controls is shown.
    /// </summary>
    readonly HashSet<string> onScreen = [];

    public SettingsScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        (GameObject page, words) = root.AddDesk(T("Settings"), Close);
        ControlsPreview preview = ControlsPreview.Add(words.Object);
        words.Turned += control => preview.Object.Active = onScreen.Contains(control.Explanation);
        tabs = page.AddTabs();
        GameObject panel = page.AddPanel().Growing();
        AddDriving(AddPage("SettingsDriving"));
        AddPicture(AddPage("SettingsPicture"));
        AddSound(AddPage("SettingsSound"));
        AddLanguage(AddPage("SettingsLanguage"));
        tabs.Value = lastPage;
        tabs.Changed += v =>
        {
            lastPage = v;
            ExplainFirst();
        };
        ExplainFirst();
        root.AddMenuKeys(steps: "KeyNextPage");

        GameObject AddPage(string id)
        {
            GameObject list = panel.AddScroll();
            tabs.Add(T(id), list.GetInParents<ScrollView>(true)!.Object);
            return list;
        }
    }

    void ExplainFirst() => words.Explain(tabs.Pages[tabs.Value].GetInChildren<Selectable>(true)!);

    void Close() =>
        Ui.ShowMenuEnum(
            GameStateManager.isMenu ? UIManager.MenusEnum.MainMenu : UIManager.MenusEnum.PauseMenu
        );

    void AddDriving(GameObject list)
    {
        onScreen.Add(list.AddToggle("ControlsForMouse", controlsForMouse).Explanation);
        Row types = list.AddNamedRow(T("ControlType"));
        AddType("ControlButtons", 1);
        AddType("ControlTilt", 0);
        AddType("ControlWheel", 2);
        AddType("ControlHidden", 3);
        Row side = list.AddNamedRow(T("ControlSide"));
        side.AddOption("SideRight", controlInversion, false).Explained("ControlSide");
        Button left = side.AddOption("SideLeft", controlInversion, true).Explained("ControlSide");
        onScreen.Add(left.Explanation);
        list.AddToggle("Gamepad", controllerEnabled);
        Button wheel = list.AddButton(
                T("SetUpWheel"),
                () => Ui.ShowModalEnum(UIManager.ModalsEnum.DrivingWheelModal)
            )
            .Explained("SetUpWheel");
        wheel.Object.Add<WhenShown>().Act = () => wheel.Interactable = DrivingWheel.IsConnected;
        list.AddChoice(
            "Gearbox",
            currentShiftingType,
            [.. Enum.GetValues<ShiftingType>().Select(static s => (s, T("ShiftingType" + (int)s)))]
        );
        list.AddChoice(
            "AnalogThrottle",
            analogThrottle,
            (0, T("Never")),
            (1, T("InLowRange")),
            (2, T("Always"))
        );
        list.AddToggle("TwoWheelDrive", twoWheelDriveAllowed);
        list.AddToggle("HandlingHelp", arcaderOn);
        list.AddToggle("Haptics", hapticsOn).Changed += static _ =>
            Haptics.HapticFeedback(Haptics.HapticTypes.Success);
        list.AddChoice(
                T("Damage"),
                [T("DamageOff"), T("DamageLight"), T("DamageReal")],
                !mechanicalDamageInFreeRoam.Value ? 0
                    : realisticMechanicalDamageInFreeRoam.Value ? 2
                    : 1,
                static degree =>
                {
                    mechanicalDamageInFreeRoam.Value = degree > 0;
                    realisticMechanicalDamageInFreeRoam.Value = degree == 2;
                }
            )
            .Explained("Damage");
        list.AddToggle("RepairOnReset", repairWhenReset);
        list.AddToggle("OtherWinch", otherWinchAllowed).Changed += on =>
        {
            // A player who no longer allows others to winch his vehicle is also released from a winch that holds it now.
            if (!on)
                Ui.controlUIManager?.WinchControls.GetUnWinched();
        };
        list.AddField(
                T("Server"),
                server.Value,
                address =>
                {
                    if (server.Value == address.Trim())
                        return;
                    server.Value = address.Trim();
                    Ui.ShowInfo(T("ServerNextStart"));
                }
            )
            .Explained("Server")
            .Object.Add<MenuDisabler>();
        list.AddButton(T("Account"), () => Ui.ShowModalEnum(UIManager.ModalsEnum.AccountsModal))
            .Explained("Account");
        onScreen.Add(list.AddSlider("ControlsOpacity", controlsOpacity).Explanation);

        void AddType(string id, int type) =>
            onScreen.Add(
                types.AddOption(id, controlType, type).Explained("ControlType").Explanation
            );
    }

    void AddPicture(GameObject list)
    {
        list.AddToggle("FullScreen", fullScreen);
        list.AddSlider("Quality", qualityLevel, static n => T($"Level2_{n}")).Changed += static _ =>
            FitToQuality();
        list.AddSlider("Resolution", resolutionLevel, static n => T($"Level3_{n}"));
        list.AddSlider("Shadows", shadowsLevel, static n => T($"Level3_{n}"));
        list.AddSlider("Trees", treesLevel, static n => T($"More3_{n}"));
        list.AddSlider("PhysicsQuality", physLevel, static n => T($"More3_{n}"));
        // The terrain mesh is built when a level loads, so its quality can only be changed in the main menu.
        list.AddToggle("HqTerrain", hqTerrain).Interactable = GameStateManager.isMenu;
        list.AddToggle("PostFx", postFxOn);
        list.AddToggle("SpeedFx", speedFxOn);
        list.AddToggle("Reflections", dynamicReflection);
        list.AddToggle("Allow60Fps", allow60Fps);
        Button measure = list.AddButton(T("MeasureQuality"), Measure).Explained("MeasureQuality");
        // The speed test draws the menu's yard, so its button is shown only there.
        measure.Object.Add<MenuDisabler>();
    }

    /// <summary>
    /// Sets sharpness and shadows to match the chosen graphics quality. The player can still change each of them afterwards.
    /// </summary>
    static void FitToQuality()
    {
        (int sharpness, int shadows) = qualityLevel.Value switch
        {
            0 => (1, 1),
            1 => (2, 2),
            // High graphics quality: 3 is the best value for both sharpness and shadows. Without a graphics card, sharpness
            // is only 2, as 3 would be too slow.
            _ => (Renderer.DrawsByProcessor ? 2 : 3, 3),
        };
        (resolutionLevel.Value, shadowsLevel.Value) = (sharpness, shadows);
    }

    /// <summary>Starts a speed test that finds the best graphics quality for this machine.</summary>
    void Measure()
    {
        Ui.ShowMenuEnum(UIManager.MenusEnum.MainMenu);
        UIManager.BlockScreen();
        QualityBenchmark.Run();
    }

    static void AddSound(GameObject list)
    {
        list.AddToggle("Sound", soundOn);
        list.AddSlider("SoundVolume", soundVolume);
        list.AddToggle("Music", musicOn);
        list.AddSlider("MusicVolume", musicVolume);
    }

    void AddLanguage(GameObject list)
    {
        Dropdown choice = list.AddLanguages(Ui);
        // Changing the language rebuilds this screen, so the language list is selected again afterwards.
        choice.IsFirst = true;
        list.AddChoice("Units", imperialUnits, (true, T("Imperial")), (false, T("Metric")));
        list.AddSlider("UiScale", uiScale).Step = 0.05f;
    }
}
