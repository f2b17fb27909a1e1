using static Vostrane.Game.SettingsDataManager;

namespace Vostrane.Tests;

public sealed class SettingsTests : GameFixture
{
    [Fact]
    public void TheFirstStartStoresTheDefaultsAndDamagedValuesTakeThem()
    {
        Assert.Equal(1, Preferences.GetInt("STR"));
        Assert.False(Preferences.Has("imperial"));
        Preferences.SetText("QUAL", "lots");
        Preferences.SetInt("SHAD", 99);
        Preferences.SetFloat("soundVolume", -3);
        Preferences.SetInt("soundOn", 2);
        Preferences.SetInt("steerSens", 99);
        Assert.Equal((1, 2), (qualityLevel.Value, shadowsLevel.Value));
        Assert.Equal((0.75f, false), (soundVolume.Value, soundOn.Value));
        Assert.Equal(8, DrivingAssistanceManager.steerSens.Value);
    }

    [Fact]
    public void PreferencesOfAnOlderVersionGoOn()
    {
        Preferences.SetInt("invertedcontrols", 2);
        Preferences.SetInt("SHAD", 3);
        Preferences.Delete("musicOn");
        Preferences.Delete("v37LaunchCompleted");
        Restart();
        Assert.Equal((true, 3, false), (controlInversion.Value, shadowsLevel.Value, musicOn.Value));
        Assert.Equal(0.75f, controlsOpacity.Value);
        Assert.True(Ui.showcaseNewFeatures);
    }

    [Fact]
    public void AKeyIsChosenByPressingItAndChangesPlacesWithTheOldOne()
    {
        try
        {
            Ui.ShowMenuEnum(UIManager.MenusEnum.PauseMenu);
            Ui.Pause.ShowControlsModalWithOutCheck();
            Hands.Frame();
            Hands.Click(Hands.Find("Lights")!);
            Hands.Press(Key.Escape);
            Assert.Equal(Key.L, Keys.Lights.Keys[0]);
            Hands.Click(Hands.Find("Lights")!);
            Hands.Press(Key.X);
            Hands.Click(Hands.Find("Walking pace")!);
            Hands.Press(Key.Up);
            Keys.Load();
            Assert.Equal((Key.X, Key.L), (Keys.Lights.Keys[0], Keys.Differentials.Keys[0]));
            Assert.Equal([Key.W], Keys.Throttle.Keys);
            Assert.Equal([Key.Up], Keys.Crawl.Keys);
        }
        finally
        {
            Keys.ChooseUsual();
        }
    }

    /// <summary>Every row of both screens is moved by its control, and shows the same after a restart.</summary>
    [Fact]
    public void AllSettingsSurviveARestart()
    {
        UIManager.MenusEnum[] screens =
        [
            UIManager.MenusEnum.SettingsMenu,
            UIManager.MenusEnum.DrivingAssistanceMenu,
        ];
        foreach (UIManager.MenusEnum screen in screens)
        {
            Dictionary<string, string> before = Shown(screen);
            foreach (Selectable control in Controls(screen))
                Move(control);
            Dictionary<string, string> chosen = Shown(screen);
            Assert.DoesNotContain(chosen, row => row.Value == before[row.Key]);
            Restart();
            Assert.Equal(chosen, Shown(screen));
        }
    }

    static void Move(Selectable control)
    {
        if (control is Toggle toggle)
            toggle.IsOn = !toggle.IsOn;
        else if (control is Slider slider)
            slider.Value = slider.Value < slider.Max ? slider.Max : slider.Min;
        else if (control is Dropdown choice && choice.Object.Name != Labels.T("Language"))
            choice.Value = (choice.Value + 1) % choice.Options.Count;
        else if (control is Button { Interactable: true } option && IsOption(option))
            option.Click();
    }

    static bool IsOption(Button button) =>
        button.Object.Name == Labels.T("ControlWheel")
        || button.Object.Name == Labels.T("SideLeft");

    List<Selectable> Controls(UIManager.MenusEnum screen)
    {
        Ui.ShowMenuEnum(screen);
        return Ui.Menus[(int)screen]!.GetAllInChildren<Selectable>(true);
    }

    Dictionary<string, string> Shown(UIManager.MenusEnum screen)
    {
        Dictionary<string, string> rows = [];
        foreach (Selectable control in Controls(screen))
            if (control.Object.Name != Labels.T("Language"))
                _ = control switch
                {
                    Toggle t => rows[t.Object.Name] = $"{t.IsOn}",
                    Slider s => rows[s.Object.Name] = $"{s.Value}",
                    Dropdown d => rows[d.Object.Name] = $"{d.Value}",
                    Button b when IsOption(b) => rows[b.Object.Name] = $"{b.IsChosen}",
                    _ => "",
                };
        return rows;
    }

    [Theory]
    [InlineData(3, 1280, 1)]
    [InlineData(2, 1299, 0.8f)]
    [InlineData(2, 2400, 0.64f)]
    [InlineData(0, 2400, 0.4f)]
    [InlineData(1, 2401, 0.38095f)]
    public void TheSceneIsDrawnSmallerOnWideWindows(int level, int width, float scale) =>
        Assert.Equal(scale, AppliedSettings.RenderScale(level, width), 0.0001f);

    [Fact]
    public void AControlTypeWithoutButtonsBringsTheGamepad()
    {
        Button hidden = Find<Button>("ControlHidden");
        hidden.Click();
        Assert.True(Find<Toggle>("Gamepad").IsOn && hidden.IsChosen);
        Assert.Equal((3, true), (Preferences.GetInt("STR"), controllerEnabled.Value));
    }

    [Fact]
    public void TheCountryNamesTheUnitsUntilThePlayerDoes()
    {
        Find<Dropdown>("Units").Value = 0;
        Find<Dropdown>("Units").Value = 1;
        Assert.Equal(0, Preferences.GetInt("imperial", -1));
        imperialUnits.Suggest(true);
        Assert.False(imperialUnits.Value);
    }

    T Find<T>(string id)
        where T : Selectable =>
        Controls(UIManager.MenusEnum.SettingsMenu)
            .OfType<T>()
            .First(c => c.Object.Name == Labels.T(id));

    [Fact]
    public void AnotherLanguageShowsAtOnceAndStays()
    {
        Ui.ShowMenuEnum(UIManager.MenusEnum.PauseMenu);
        Ui.SwitchLanguage((int)LanguageManager.languages.ru);
        Assert.NotNull(
            Ui.Menus[(int)UIManager.MenusEnum.PauseMenu]!
                .GetAllInChildren<Text>()
                .Find(t => t.Content == "Пауза")
        );
        Assert.Equal("ru", Preferences.GetText("Language"));
    }

    [Fact]
    public void TheSizeOfMenusReachesTheCanvas()
    {
        Find<Slider>("UiScale").Value = 1.25f;
        Vector2 size = Ui.canvasParent.Get<Canvas>()!.ReferenceSize;
        Assert.Equal(1536, size.X, 0.1f);
        Assert.Equal(864, size.Y, 0.1f);
    }

    [Fact]
    public void OnlyTheFirstGamepadSwitchesItselfOn()
    {
        WelcomeGamepad();
        Assert.True(controllerEnabled.Value);
        controllerEnabled.Value = false;
        WelcomeGamepad();
        Assert.False(controllerEnabled.Value);
    }

    [Fact]
    public void TheInterfaceGrowsAsSoonAsItsSizeIsChosen()
    {
        WidthOrHeightByAspect canvas = Ui.canvasParent.Get<WidthOrHeightByAspect>()!;
        uiScale.Value = 1.25f;
        Assert.Equal(0.8f, canvas.scaleFactor, 0.001f);
    }

    [Fact]
    public void HighQualityComesWithSharperShadows()
    {
        Ui.ShowMenuEnum(UIManager.MenusEnum.PauseMenu);
        shadowsLevel.Value = resolutionLevel.Value = 0;
        Find<Slider>("Quality").Value = 2;
        // Full sharpness is for graphics cards.
        Assert.Equal(3, shadowsLevel.Value);
        Assert.InRange(resolutionLevel.Value, 2, 3);
    }

    [Fact]
    public void AGraphicsDriverThatCrashedWhileCompilingShadersIsNotAskedAgain()
    {
        ShaderWarmUp.Begin();
        ShaderWarmUp.End();
        ShaderWarmUp.Begin();
        Assert.False(Preferences.Has("neverWarmup"));
        // The game starts again without having come to the end.
        ShaderWarmUp.Begin();
        Assert.True(Preferences.Has("neverWarmup"));
    }
}
