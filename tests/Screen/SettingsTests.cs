namespace Vostrane.Tests;

public sealed class SettingsTests : GameFixture
{
    static SettingsDataManager Record => SettingsDataManager.Instance!;

    [Fact]
    public void TheFirstStartStoresTheDefaultsAndDamagedValuesTakeThem()
    {
        Assert.Equal((1, 1, 2), (Record.controlType, Record.qualityLevel, Record.resolutionLevel));
        Assert.Equal(1, Preferences.GetInt("STR"));
        Assert.False(Preferences.Has("imperial"));
        Preferences.SetText("QUAL", "lots");
        Preferences.SetInt("SHAD", 99);
        Preferences.SetFloat("soundVolume", -3);
        Preferences.SetInt("invertedcontrols", 2);
        Preferences.SetInt("soundOn", 2);
        Record.LoadSettings();
        Assert.Equal((0, 0), (Record.qualityLevel, Record.shadowsLevel));
        Assert.Equal(0.75f, SettingsDataManager.soundVolume.Value);
        Assert.True(Record.controlInversion);
        Assert.False(SettingsDataManager.soundOn.Value);
        Assert.Equal(Mixer.Off, Mixer.GetVolume("Game"));

        DrivingAssistanceManager aids = DrivingAssistanceManager.Instance;
        Preferences.SetInt("steerSens", 99);
        Preferences.SetInt("TcsStrength", -4);
        aids.LoadValues();
        Assert.Equal((8, 0), (aids.steerSens, aids.TcsStrength));
    }

    [Theory]
    [InlineData(3, 1280, 1)]
    [InlineData(2, 1299, 0.8f)]
    [InlineData(2, 2400, 0.64f)]
    [InlineData(0, 2400, 0.4f)]
    [InlineData(1, 2401, 0.38095f)]
    public void TheSceneIsDrawnSmallerOnWideWindows(int level, int width, float scale) =>
        Assert.Equal(scale, SettingsDataManager.RenderScale(level, width), 0.0001f);

    [Fact]
    public void AControlTypeWithoutButtonsBringsTheGamepad()
    {
        Ui.ShowMenuEnum(UIManager.MenusEnum.SettingsMenu);
        SettingsManager screen = GameObject.FindFirst<SettingsManager>()!;
        screen.ControlTypeHiddenBtn.Click();
        Assert.Equal((3, true), (Record.controlType, Record.controllerEnabled));
        Assert.True(screen.controllerToggle.IsOn && screen.ControlTypeHiddenBtn.IsChosen);
        Assert.Equal(3, Preferences.GetInt("STR"));
        screen.UnitsDropdown.Value = 0;
        screen.UnitsDropdown.Value = 1;
        Assert.False(Record.imperialUnits);
        Assert.Equal(0, Preferences.GetInt("imperial", -1));
    }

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
        Ui.ShowMenuEnum(UIManager.MenusEnum.SettingsMenu);
        GameObject.FindFirst<SettingsManager>()!.UiScaleSlider.Value = 1.25f;
        Vector2 size = Ui.canvasParent.Get<Canvas>()!.ReferenceSize;
        Assert.Equal(1536, size.X, 0.1f);
        Assert.Equal(864, size.Y, 0.1f);
    }

    [Fact]
    public void OnlyTheFirstGamepadSwitchesItselfOn()
    {
        Record.WelcomeGamepad();
        Assert.True(Record.controllerEnabled);
        Record.controllerEnabled = false;
        Record.WelcomeGamepad();
        Assert.False(Record.controllerEnabled);
    }

    [Fact]
    public void MenusThatStandInASceneAreWrittenToo()
    {
        GameObject fail = new("FAILTEXT", new GameObject("FailMenu", new GameObject("MenuGroup")));
        WorldText text = fail.Add<WorldText>();
        fail.Add<InGameLangSet>().UpdateStrings();
        Assert.Equal("You lost", text.Content);
    }
}
