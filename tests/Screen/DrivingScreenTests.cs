/*
 * Checks what the in-game driving screen shows: speed, hints, mission texts, steering groups,
 * dials, damage lamps and pedal locks. The constructor opens the in-game menu and keeps its
 * manager in hud, and xUnit builds a new instance for each test case, so every case begins by
 * opening that screen. Tests then push a state straight into one part of the hud, or run frames
 * through Hands where time or the pointer matters, and read back text, colours or active flags.
 * SwitchWatcher and GoldClock are built by the tests themselves and driven by hand.
 */
namespace Vostrane.Tests;

public sealed class DrivingScreenTests : GameFixture
{
    readonly ControlUIManager hud;

    public DrivingScreenTests()
    {
        Ui.ShowMenuEnum(UIManager.MenusEnum.InGameUI);
        hud = Ui.controlUIManager!;
    }

    /// <summary>
    /// Fractions are dropped, not rounded: 1 km/h is about 0.62 mph and must read 0, while 100 km/h
    /// is about 62.1 and reads 62. Metric speeds pass through unchanged.
    /// </summary>
    [Theory]
    [InlineData(100, true, "62<br><size=20>MPH</size>")]
    [InlineData(1, true, "0<br><size=20>MPH</size>")]
    [InlineData(88, false, "88<br><size=20>KM/H</size>")]
    public void SpeedIsCutToWholeNumbers(int kmh, bool imperial, string text)
    {
        hud.Gauges.ShowSpeed(kmh, imperial);
        Assert.Equal((text, text), (hud.Gauges.Left.Speed.Content, hud.Gauges.Right.Speed.Content));
    }

    [Fact]
    public void TheMouseAsksAButtonWhatItIsFor()
    {
        const string words = "Lights";
        // Single throws unless exactly one button carries this explanation, so a second button
        // with the same words breaks the test here.
        Button lights = Ui.Menus[(int)UIManager.MenusEnum.InGameUI]!
            .GetAllInChildren<Button>()
            .Single(static b => b.Explanation == words);
        Hands.Frame(() => Input.MoveMouse(new Vector2(900, 500)));
        Hands.Frame(() => Input.MoveMouse(lights.Area.ScreenRect.Centre));
        // The hint must not appear in the frame the pointer arrives; it has to rest on the button
        // first, and 30 frames are enough.
        Assert.False(Hands.Reads(words));
        for (int i = 0; i < 30; i++)
            Hands.Frame();
        Assert.True(Hands.Reads(words));
        Hands.Frame(() => Input.MoveMouse(new Vector2(900, 500)));
        Hands.Frame();
        Assert.False(Hands.Reads(words));
    }

    [Fact]
    public void OnlySwitchesThatAreOnOrHelpStandInTheSky()
    {
        SwitchWatcher watcher = new();
        int range = 0;
        Button low = Ui.canvasParent.AddButton("", null);
        Button view = Ui.canvasParent.AddButton("", null);
        // The lambda captures the local range, so setting it to 1 later changes what the watcher
        // reads without adding the button again.
        watcher.Add(low, () => range, helps: true);
        watcher.Add(view, static () => 0);
        watcher.Greet();
        // Times add up across calls: after Greet both buttons are still seen at 5 seconds and gone
        // by 10. Being stuck then brings back only the one added with helps.
        Assert.Equal((true, true), Wait(5));
        Assert.Equal((false, false), Wait(5));
        Assert.Equal((true, false), Wait(1, stuck: true));
        range = 1;
        // A switch whose value is not 0 stays visible however long it waits, here 20 seconds; the
        // other remains hidden.
        Assert.Equal((true, false), Wait(20));
        Hands.Frame(() => Input.MoveMouse(new Vector2(900, 500)));
        Hands.Frame(() => Input.MoveMouse(new Vector2(1000, 100)));
        // With the pointer now at (1000, 100), both stay visible for 20 seconds, well past the
        // time at which the greeting had faded.
        Assert.Equal((true, true), Wait(20));

        (bool Low, bool View) Wait(float seconds, bool stuck = false)
        {
            for (float t = 0; t < seconds; t += Hands.FrameTime)
            {
                Hands.Frame();
                // The watcher is stepped here once per frame, after the frame has run, so its
                // clock advances together with the pointer input.
                watcher.Step(stuck, false);
            }
            return (IsSeen(low), IsSeen(view));
        }

        static bool IsSeen(Button button) => button.Object.Get<CanvasGroup>()!.Alpha > 0;
    }

    [Fact]
    public void AMissionShowsWhatItHas()
    {
        MissionHud mission = hud.Mission;
        // 125 seconds is 2 minutes and 5 seconds, with the seconds padded to two digits. No laps
        // are set, so the laps text must be inactive.
        mission.Show(new MissionStatus { Seconds = 125, Checkpoints = (2, 6) });
        Text clock = mission.GameTimerText;
        Assert.Equal(("2:05", Color.White), (clock.Content, clock.Colour));
        Assert.True(Hands.Reads("2/6"));
        Assert.False(mission.LapsText.Object.ActiveInHierarchy);
        mission.Show(new MissionStatus { Seconds = 10 });
        Assert.Equal(("0:10", new Color(1, 0, 0)), (clock.Content, clock.Colour));
        mission.Show(null);
        Assert.False(clock.Object.ActiveInHierarchy);
    }

    [Fact]
    public void ADerbyTellsWhoseWreckARivalIs()
    {
        hud.Mission.Show(new MissionStatus { Derby = (1, 0, 4, 4) });
        hud.Mission.Show(
            new MissionStatus { Derby = (2, 0, 3, 4), LastOut = ("Pickle", "Domino") }
        );
        Assert.True(Hands.Reads(Labels.T("DerbyOut", "Pickle", "Domino")));
        // A null second name together with Kills = 1 gives the wording that credits the player,
        // where the status before named another driver.
        hud.Mission.Show(
            new MissionStatus
            {
                Derby = (1, 1, 2, 4),
                Kills = 1,
                LastOut = ("Domino", null),
            }
        );
        Assert.True(Hands.Reads(Labels.T("DerbyOutByYou", "Domino")));
        // The player leads by wrecks, but would be third if he were wrecked next.
        hud.Mission.Show(new MissionStatus { Derby = (1, 2, 3, 4) });
        Assert.True(Hands.Reads(Labels.T("DerbyAtLeast", "3rd")));
        // Once the player is wrecked the place is final, so the text takes the first number, 3,
        // instead of a lower bound from the 3 cars left.
        hud.Mission.Show(new MissionStatus { Derby = (3, 2, 2, 4), IsWrecked = true });
        Assert.True(Hands.Reads(Labels.T("DerbyPlace", "3rd")));
    }

    [Fact]
    public void ARunShowsTheTimeForItsMedalAndTheDaysEventThatForItsGold()
    {
        Mission run = new GameObject("Run").Add<Mission>();
        run.timeLimit = 100;
        GoldClock gold = new(Ui.canvasParent.AddText("", TextStyle.Body), hud);
        gold.Begin(run);
        // Show takes the seconds left. With 90 left and 55 to spare, the medal is lost below 35
        // left, so 34 is just past it, yet an ordinary run says nothing about gold being over.
        gold.Show(90);
        Assert.True(Hands.Reads(Labels.T("MedalTimeLeft", "0:55")));
        gold.Show(34);
        Assert.False(Hands.Reads(Labels.T("GoldTimeOver", "T")));
        SpecialMission story = new GameObject("Story").Add<SpecialMission>();
        story.timeLimit = 100;
        gold.Begin(story);
        gold.Show(90);
        // A SpecialMission with the same limit and the same seconds left must not show the medal
        // time.
        Assert.False(Hands.Reads(Labels.T("MedalTimeLeft", "0:55")));
        Session.Current.BeginDaily();
        gold.Begin(run);
        gold.Show(90);
        Assert.True(Hands.Reads(Labels.T("GoldTimeLeft", "0:55")));
        // The boundary belongs to the player: exactly 35 left still counts as in time, and 34 is
        // the first value reported as over.
        gold.Show(35);
        Assert.False(Hands.Reads(Labels.T("GoldTimeOver", "T")));
        gold.Show(34);
        Assert.True(Hands.Reads(Labels.T("GoldTimeOver", "T")));
    }

    /// <summary>
    /// Mirroring swaps the side letter of each group shown. Type 3 leaves only the dashboard.
    /// </summary>
    [Theory]
    [InlineData(0, false, "PedalsBottomR DashboardR")]
    [InlineData(1, false, "PedalsSideR SteeringButtonsL DashboardR")]
    [InlineData(2, true, "PedalsSideL SteeringWheelR DashboardL")]
    [InlineData(3, true, "DashboardL")]
    public void EachWayToSteerHasItsControlsOnBothSides(int type, bool mirrored, string shown)
    {
        SettingsDataManager.controlType.Value = type;
        SettingsDataManager.controlInversion.Value = mirrored;
        GameObject screen = Ui.Menus[(int)UIManager.MenusEnum.InGameUI]!;
        // The constructor already opened the screen before these settings were written, so it is
        // switched off and on to make it lay itself out again.
        screen.Active = false;
        screen.Active = true;
        IEnumerable<string> groups = screen
            .Find("Hands")!
            .Children.Concat(screen.Children)
            .Where(static part =>
                part.Active
                && (
                    part.Name.StartsWith("Pedals")
                    || part.Name.StartsWith("Steering")
                    || part.Name.StartsWith("Dashboard")
                )
            )
            .Select(static part => part.Name);
        // Both lists are sorted, so sibling order does not matter, but a missing, extra or doubled
        // group fails.
        Assert.Equal(shown.Split(' ').Order(), groups.Order());
    }

    [Theory]
    [InlineData(9000, 10000, true)]
    [InlineData(6000, 6000, true)]
    [InlineData(30000, 30000, false)]
    public void TheTachometerTakesAFaceThatSuitsTheEngine(int most, int top, bool marked)
    {
        TachometerManager dial = hud.Gauges.Right.Tachometer;
        // Init returns the top of the chosen face, which may exceed the engine's limit: 9000 gets
        // a face up to 10000. A face without a red zone has a RedFrom that is not finite.
        Assert.Equal(top, dial.Init(most));
        Assert.Equal(marked, float.IsFinite(dial.TachRenderer.RedFrom));
        // Twice the top of the scale must stop at a full dial, not run past it.
        dial.RotateNeedle(top * 2);
        Assert.Equal(1, dial.TachRenderer.Filled);
        Assert.Equal(0.25f, dial.RedBg.Colour!.Value.A);
    }

    [Fact]
    public void LampsOfBrokenPartsTurnFromYellowToRed()
    {
        Assert.Equal(new Color(1, 0.92156863f, 0.015686275f), TachometerManager.ColourOf(0.5f));
        Assert.Equal(0.27f, TachometerManager.ColourOf(0.2f).G, 0.01f);
        Assert.Equal(new Color(0.5f, 0, 0), TachometerManager.ColourOf(0.005f));
    }

    /// <summary>Springs and dampers that still work well have yellow lamps; a wheel wobbles long before it breaks.</summary>
    [Fact]
    public void ALampIsRedWhenTheDriverFeelsTheDamage()
    {
        TachometerManager dial = hud.Gauges.Right.Tachometer;
        // At the same health of 0.2 only the third lamp is red; the first two follow at 0.1.
        Assert.Equal([false, false, true], Red(0.2f));
        Assert.Equal([true, true, true], Red(0.1f));

        bool[] Red(float health)
        {
            dial.RefreshDamageSprites([health, health, health]);
            // Green separates the colours: yellow has about 0.92 and red at most about 0.27, so
            // 0.6 lies between them.
            return
            [
                .. dial.ComponentDamageImages.Select(static lamp => lamp.Colour!.Value.G < 0.6f),
            ];
        }
    }

    [Fact]
    public void TwoQuickPressesLockTheHandbrakeAndAThirdHoldsTheThrottle()
    {
        Button handbrake = Ui.Menus[(int)UIManager.MenusEnum.InGameUI]!
            .GetAllInChildren<Button>(true)
            .First(static b => b.Object.Name == "Handbrake");
        // One press alone locks nothing. The second, 0.2 seconds later, locks the handbrake, and
        // the third adds the throttle.
        Tap(0);
        Assert.False(hud.HeldPedals.queuedHandbrake);
        Tap(0.2f);
        Assert.True(hud.HeldPedals.queuedHandbrake && handbrake.IsChosen);
        Tap(0.2f);
        Assert.True(hud.HeldPedals.queuedThrottle);
        // Braking must release both locks and also clear the button's chosen look.
        hud.Pedals.RelayBrake(1);
        Assert.False(
            hud.HeldPedals.queuedThrottle || hud.HeldPedals.queuedHandbrake || handbrake.IsChosen
        );

        void Tap(float after)
        {
            // The wait comes before the press, so after is the gap since the previous tap; press
            // and release then happen with no frame between them.
            for (float t = 0; t < after; t += Hands.FrameTime)
                Hands.Frame();
            hud.HeldPedals.RelayHandBrake(1);
            hud.HeldPedals.RelayHandBrake(0);
        }
    }
}
