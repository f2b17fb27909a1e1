namespace Vostrane.Tests;

public sealed class ScreenTests : GameFixture
{
    /// <summary>Pictures of all screens land in the folder that the variable names.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(1.25f)]
    public void NothingIsCutOrOutOfReachInAnyLanguageAndSize(float letters)
    {
        SettingsDataManager.uiScale.Value = letters;
        Assert.Equal(
            "",
            string.Join(
                '\n',
                ScreenReview.Run(Environment.GetEnvironmentVariable("VOSTRANE_SCREENS"))
            )
        );
    }

    [Fact]
    public void KeysAndGamepadAlonePauseChangeASettingAndGoOn()
    {
        Ui.ShowMenuEnum(UIManager.MenusEnum.InGameUI);
        Hands.Press(Key.Escape);
        Assert.Equal(UIManager.MenusEnum.PauseMenu, (UIManager.MenusEnum)Ui.currentMenu);
        Assert.Equal(0, Clock.TimeScale);
        Focus("Settings");
        Hands.Press(Key.Enter);
        Assert.Equal(UIManager.MenusEnum.SettingsMenu, (UIManager.MenusEnum)Ui.currentMenu);
        float before = SettingsDataManager.soundVolume.Value;
        Hands.Press(Key.PageDown, Key.PageDown);
        Focus("Sound volume");
        Hands.Press(Key.Left);
        Assert.Equal(before - 0.05f, SettingsDataManager.soundVolume.Value, 0.001f);
        Assert.Equal(before - 0.05f, Preferences.GetFloat("soundVolume"), 0.001f);
        Assert.Equal(
            AppliedSettings.Decibels(before - 0.05f, 0.85f),
            Mixer.GetVolume("Game"),
            0.01f
        );
        Hands.Press(PadButton.East, PadButton.East);
        Assert.Equal(UIManager.MenusEnum.InGameUI, (UIManager.MenusEnum)Ui.currentMenu);
        Assert.Equal(1, Clock.TimeScale);
        Hands.Press(PadButton.Start);
        Assert.Equal(UIManager.MenusEnum.PauseMenu, (UIManager.MenusEnum)Ui.currentMenu);
        Hands.Press(Key.Escape);
        Assert.Equal(UIManager.MenusEnum.InGameUI, (UIManager.MenusEnum)Ui.currentMenu);
    }

    /// <summary>People tell players of this way back to the start when no mission runs.</summary>
    [Fact]
    public void TheMenuButtonHeldDownAsksWhetherToGoBackToTheStart()
    {
        Ui.ShowMenuEnum(UIManager.MenusEnum.InGameUI);
        Hands.Frame(static () => Input.SetButton(PadButton.Start, true));
        for (int i = 0; i < 60; i++)
            Hands.Frame();
        Hands.Frame(static () => Input.SetButton(PadButton.Start, false));
        Assert.True(Hands.Reads(Labels.T("RestartLevelQ")));
    }

    [Fact]
    public void NoGiftIsAnnouncedInALevelWhereARaceWouldStartBehindTheMessage()
    {
        Ui.QueueSmallInfoModalWithGetText("GiftUpgrade", static () => true);
        Ui.TellQueued();
        Hands.Frame();
        Assert.False(Hands.Reads(Labels.T("GiftUpgrade")));
    }

    [Fact]
    public void ArrowKeysReachTheSuppliesFromThePauseMenu()
    {
        for (int i = 0; i < 300 && !BackendLogin.Instance.Shop.hasInventory; i++)
            Hands.Frame();
        Ui.Pause.OpenPauseMenu();
        Focus(Labels.T("Supplies"));
        Hands.Press(Key.Enter);
        Assert.Equal(UIManager.MenusEnum.CashShopMenu, (UIManager.MenusEnum)Ui.currentMenu);
    }

    /// <summary>Goes down the screen with the arrow key until a control of that name has the focus.</summary>
    static void Focus(string name)
    {
        for (int i = 0; i < 40 && Interface.Focused.Living()?.Label != name; i++)
            Hands.Press(Key.Down);
        Assert.Equal(name, Interface.Focused.Living()?.Label);
    }

    [Fact]
    public void WhoTakesAQuestionBackIsWhereHeWas()
    {
        Ui.ShowMenuEnum(UIManager.MenusEnum.InGameUI);
        Hands.Press(Key.Escape);
        Focus("Back to the start");
        Hands.Press(Key.Enter, Key.Escape, Key.Down, Key.Up);
        Assert.Equal("Back to the start", Interface.Focused.Living()?.Label);
    }

    [Fact]
    public void AMessageReplacesTheOneBefore()
    {
        List<string> answers = [];
        Ui.ShowSmallYesNoModal("First?", () => answers.Add("first"), null);
        Ui.ShowSmallYesNoModal("Second?", () => answers.Add("second"), null);
        Hands.Frame();
        Hands.Press(Key.Enter, Key.Enter);
        Assert.Equal(["second"], answers);
        Assert.False(Ui.Modals[(int)UIManager.ModalsEnum.SmallYesNoModal]!.Active);
    }

    /// <summary>Whoever presses on through a row of questions must not lose anything with the last.</summary>
    [Fact]
    public void AQuestionThatFollowsAnotherBeginsAtItsOwnAnswer()
    {
        bool isLost = false;
        Ui.ShowSmallYesNoModal("Go on?", () => Ui.AskBeforeLoss("Pay?", () => isLost = true), null);
        Hands.Frame();
        Hands.Press(Key.Enter);
        for (int i = 0; i < 30; i++)
            Hands.Frame();
        Assert.True(Hands.Reads("Pay?"));
        Hands.Press(Key.Enter);
        Assert.False(isLost);
    }

    [Fact]
    public void AQuestionForANameIsAnsweredByTypingIt()
    {
        string? name = null;
        InputField? field = null;
        Ui.ShowSmallYesNoModalWithTextField(
            "What shall it be called?",
            out field,
            () => name = field!.Content,
            null,
            "Taz",
            null
        );
        Assert.True(Hands.Find("OK") != null && Hands.Find("Yes") == null);
        Hands.Frame(() => Input.Type("Benny"));
        Hands.Press(Key.Enter);
        Assert.Equal("Benny", name);
        Assert.False(Ui.Modals[(int)UIManager.ModalsEnum.SmallYesNoModalWithInputField]!.Active);
    }

    [Fact]
    public void APassingTextFadesAndANewOneStartsAfresh()
    {
        Ui.ShowInfo("One");
        for (int i = 0; i < 60; i++)
            Hands.Frame();
        Ui.ShowInfo("Two");
        GameObject text = Ui.Modals[(int)UIManager.ModalsEnum.SmallInfoText]!;
        Assert.True(Hands.Reads("Two"));
        Assert.Equal(1, text.Get<CanvasGroup>()!.Alpha);
        for (int i = 0; i < 60; i++)
            Hands.Frame();
        Assert.True(text.Active);
        for (int i = 0; i < 180; i++)
            Hands.Frame();
        Assert.False(text.Active);
    }

    [Fact]
    public void ScreensStandInTheirOrderWhateverComesFirst()
    {
        Ui.ShowModalEnum(UIManager.ModalsEnum.SmallInfoModal);
        Ui.ShowMenuEnum(UIManager.MenusEnum.PauseMenu);
        Ui.ShowModalEnum(UIManager.ModalsEnum.SmallYesNoModal);
        string[] order = [.. Ui.canvasParent.Children.Select(o => o.Name)];
        Assert.True(Place("PauseMenu") < Place("SmallYesNoModal"));
        Assert.True(Place("SmallYesNoModal") < Place("SmallInfoModal"));

        int Place(string name) => Array.IndexOf(order, name);
    }

    [Fact]
    public void ARunningMissionMustBeCancelledBeforeAnythingElseIsChosen()
    {
        MissionController missions = new GameObject("Missions").Add<MissionController>();
        Session.Current.missionRuns = true;
        Ui.Pause.OpenPauseMenu();
        Assert.Equal((true, false), Choices());
        ((Button)Hands.Find("Cancel mission")!).Click();
        Hands.Frame();
        Hands.Press(Key.Enter);
        Assert.Equal(UIManager.MenusEnum.InGameUI, (UIManager.MenusEnum)Ui.currentMenu);
        Assert.Equal(1, Clock.TimeScale);
        Ui.Pause.OpenPauseMenu();
        Assert.Equal((false, true), Choices());

        (bool Cancel, bool Select) Choices() =>
            (Hands.Find("Cancel mission") != null, Hands.Find("Choose a mission") != null);
    }

    [Theory]
    [InlineData(1, "Private room")]
    [InlineData(true, "Private room")]
    [InlineData(2, "Public room")]
    [InlineData(null, "Public room")]
    public void ThePauseMenuTellsOfTheRoom(object? property, string kind)
    {
        MultiplayerManager rooms = MultiplayerManager.instance;
        rooms.isMultiplayer = true;
        rooms.Room = new RoomFigures(
            "Mudders",
            4,
            52,
            "Europe",
            new Dictionary<string, object?> { ["C5"] = property }
        );
        Ui.Pause.OpenPauseMenu();
        Assert.Equal(1, Clock.TimeScale);
        string[] facts = ["Room: Mudders", kind, "Players: 4", "Ping: 52ms", "Region: Europe"];
        Assert.Equal(facts, facts.Where(Hands.Reads));
    }
}
