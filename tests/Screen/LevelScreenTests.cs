/*
 * Tests the driving screen with a vehicle standing in a level: pedals, steering, views, winches,
 * settings, the pause menu and photo mode. The constructor loads the level and waits until the
 * menu, the HUD and the vehicle are ready, so a test can act from its first line. Tests feed keys,
 * mouse and pad through Hands and Input, let frames pass, and then read the HUD, the vehicle or
 * the camera. The fields hud and driver are taken once at the start, so a test that changes
 * vehicles has to ask PlayerVehicle for the new driver.
 */
namespace Vostrane.Tests;

/// <summary>The driving screen bound to a vehicle in a level.</summary>
public sealed class LevelScreenTests : GameFixture
{
    /// <summary>
    /// Belongs to the vehicle spawned in the constructor. Once another one has taken its place,
    /// this compares equal to null.
    /// </summary>
    readonly MobileCarController driver;
    readonly ControlUIManager hud;

    public LevelScreenTests()
    {
        ModelTemplates.Install();
        LevelList.Register();
        // Set before the load, because the level takes the vehicle it spawns from here.
        VehicleSpawner.presetForNextLevel = new VehiclePreset(0);
        Scenes.Load(LevelList.ProvingGround);
        // Loading and spawning take many frames, at most 900 here. The check after the loop keeps
        // a level that never got ready from showing up as a null reference further on.
        for (int i = 0; i < 900 && !IsReady; i++)
            Hands.Frame();
        Assert.True(IsReady);
        hud = Ui.controlUIManager!;
        driver = PlayerVehicle.Driver!;
    }

    /// <summary>
    /// The menu, the HUD's late part and the vehicle have to be finished, all three. The pattern
    /// gives false while Ui or its HUD is null, so this can be asked from the first frame on.
    /// </summary>
    bool IsReady =>
        Ui is { Opening.firstMenuShown: true, controlUIManager.lateDone: true }
        && PlayerVehicle.IsReady;

    /// <summary>Whether a piece of the driving screen shows.</summary>
    bool Shows(string name) => Piece(name) != null;

    /// <summary>
    /// Searches by object name among the active pieces only, so a hidden piece and a name that
    /// doesn't exist both give null. After renaming a piece, look for the tests that expect it not
    /// to show, as they would pass without testing anything.
    /// </summary>
    GameObject? Piece(string name) =>
        Ui.Menus[(int)UIManager.MenusEnum.InGameUI]!
            .GetAllInChildren<RectArea>(false)
            .FirstOrDefault(area => area.Object.Name == name)
            ?.Object;

    static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
            Hands.Frame();
    }

    [Fact]
    public void WhoIsWarnedBeforeAnotherLevelsRaceGoesThereFromTheWorkshop()
    {
        GarageManager.Instance.garageData.ownedVehicles = [PlayerVehicle.Current!.vehiclePreset!];
        // Set by the callback that goes on to the race. It has to stay false while the player is
        // in the workshop.
        bool isThere = false;
        Ui.Workshop.PrepareTooDifficultModal(
            MissionKind.Race,
            4,
            () => isThere = true,
            "Elsewhere"
        );
        Frames(20);
        Hands.Click(
            Ui.ScreenOf<TooDifficultScreen>(UIManager.ModalsEnum.TooDifficultModal).Upgrade
        );
        Frames(20);
        Assert.False(isThere);
        // Leaving the workshop is what carries out the start that was put off.
        Hands.Press(Key.Escape);
        Frames(20);
        Assert.True(isThere);
    }

    [Fact]
    public void SteeringMovesNoFocusInAMenuThatOpens()
    {
        // The key is already down when the menu opens, as it is for somebody still driving. While
        // it stays down the focus must not move, and only a fresh press after its release counts
        // as a step in the menu.
        Hands.Frame(() => Input.SetKey(Key.Down, true));
        Frames(5);
        Ui.ShowMenuEnum(UIManager.MenusEnum.PauseMenu);
        Frames(2);
        Selectable? first = Interface.Focused;
        // Long enough for a held key that repeats to show itself.
        Frames(60);
        Assert.Same(first, Interface.Focused);
        Hands.Frame(() => Input.SetKey(Key.Down, false));
        Hands.Press(Key.Down);
        Assert.NotSame(first, Interface.Focused);
    }

    [Fact]
    public void TheWayUpFromThePauseMenusFirstEntryLeadsToItsLast()
    {
        Ui.Pause.OpenPauseMenu();
        Frames(5);
        // The menu's entries share a parent, which tells them from its other controls. The last
        // entry is therefore the last reachable control with that parent.
        GameObject entries = Hands.Find(Labels.T("Resume"))!.Object.Parent!;
        Hands.Press(Key.Up);
        Assert.Same(
            Interface.Reachable().FindLast(c => c.Object.Parent == entries),
            Interface.Focused
        );
    }

    [Fact]
    public void TheWayBackFromThePauseMenusMapLeadsToItsButtons()
    {
        Ui.Pause.OpenPauseMenu();
        Frames(5);
        Selectable resume = Hands.Find(Labels.T("Resume"))!;
        // Two presses lead from the entries on to the map, which takes the focus as a DragArea.
        Hands.Press(PadButton.Down, PadButton.Right);
        Assert.IsType<DragArea>(Interface.Focused);
        Hands.Press(PadButton.East);
        Assert.Same(resume, Interface.Focused);
        Hands.Press(PadButton.Right);
        // The number of steps back to the entries isn't fixed, so Left is pressed until the focus
        // has a sibling of Resume, 12 times at most.
        for (int i = 0; i < 12 && Interface.Focused!.Object.Parent != resume.Object.Parent; i++)
            Hands.Press(PadButton.Left);
        Assert.Same(resume.Object.Parent, Interface.Focused!.Object.Parent);
        // The same button that led from the map to the entries now leaves the menu, because the
        // focus is on an entry.
        Hands.Press(PadButton.East);
        Assert.Equal((int)UIManager.MenusEnum.InGameUI, Ui.currentMenu);
    }

    [Fact]
    public void TheListOfACratesContentsMakesRoomForThePauseMenu()
    {
        Ui.ShowModalEnum(UIManager.ModalsEnum.CrateFoundModal);
        Frames(5);
        Assert.Equal((int)UIManager.ModalsEnum.CrateFoundModal, Ui.currentModal);
        Ui.Pause.OpenPauseMenu();
        Frames(30);
        // No modal is open any more at -1. The list was closed by the pause menu and not just
        // covered.
        Assert.Equal(-1, Ui.currentModal);
    }

    [Fact]
    public void AClickOnTheMapLeadsThereAndASecondOneTakesItBack()
    {
        // Both rounds click on the same spot. The first has to set the arrow and the second to
        // remove it, and since the menu is closed in between, the chosen target must outlast a
        // Resume.
        foreach (bool leads in (bool[])[true, false])
        {
            Ui.Pause.OpenPauseMenu();
            Frames(5);
            MapView map = Ui.Menus[(int)UIManager.MenusEnum.PauseMenu]!.GetInChildren<MapView>()!;
            // A drag over no distance is a click.
            Hands.Drag(map.Area.ScreenRect.Centre + new Vector2(90, -60), Vector2.Zero);
            Ui.Pause.Resume();
            Frames(5);
            Assert.Equal(leads, Shows("Arrow"));
        }
    }

    [Fact]
    public void TheMouseAloneDrivesAndStops()
    {
        Hands.Frame(() => Input.MoveMouse(new Vector2(900, 500)));
        Frames(30);
        Hold("GasButton", 180);
        Assert.Equal(1, driver.uiThrottleInput);
        float speed = driver.drivetrain!.signedVelo;
        Assert.InRange(speed, 2, 60);
        Frames(12);
        // Only a reading other than zero is asked for, as the speed reached isn't fixed beyond the
        // range above.
        Assert.NotEqual("0<br><size=20>MPH</size>", hud.Gauges.Right.Speed.Content);
        Assert.Equal("D", hud.Gauges.Right.Gear.Content);
        Hands.Frame(() => Input.SetMouse(0, false));
        Frames(2);
        Assert.Equal(0, driver.uiThrottleInput);
        Hold("BrakeButton", 150);
        // Braking for 150 frames may stop the truck or already send it backwards. After a speed of
        // 20, anything from -20 to 10 is accepted.
        Assert.InRange(driver.drivetrain.signedVelo, -speed, speed / 2);
        Hands.Frame(() => Input.SetMouse(0, false));

        // Leaves the button down when it returns, so that the caller can look at the pressed
        // pedal. The caller has to let it go.
        void Hold(string pedal, int frames)
        {
            Vector2 at = Piece(pedal)!.Get<RectArea>()!.ScreenRect.Centre;
            Hands.Frame(() => Input.MoveMouse(at));
            Hands.Frame(() => Input.SetMouse(0, true));
            Frames(frames);
        }
    }

    [Fact]
    public void RangesCycleAndSettingsReachTheVehicle()
    {
        List<string> shown = [];
        for (int i = 0; i < 4; i++)
        {
            // Read before the change, so four rounds list the starting range and the three after
            // it. The fourth change leads from 4H to 4L once more, which is why the low gear is
            // engaged after the loop.
            shown.Add(hud.Switches.DriveModeSelectorText.Content);
            hud.Switches.CycleDriveMode();
            Frames(60);
        }
        Assert.Equal(["4H", "4L", "2H", "4H"], shown);
        Assert.True(driver.drivetrain!.Gearbox.lowGearEngaged);

        Ui.Pause.OpenPauseMenu();
        // Two settings are written directly and one through its control, all during the pause. The
        // vehicle and the screen are looked at only after Resume, when they must have taken them
        // up.
        SettingsDataManager.controlType.Value = 2;
        SettingsDataManager.arcaderOn.Value = true;
        Ui.ShowMenuEnum(UIManager.MenusEnum.SettingsMenu);
        Control<Dropdown>("Gearbox").Value = (int)GarageManager.ShiftingType.SequentialManual;
        Ui.Pause.Resume();
        Frames(30);
        Assert.Equal(2, driver.steerMode);
        Assert.True(Shows("SteeringWheelL") && Shows("Sequential"));
        Assert.True(driver.Get<Arcader>()!.arcaderEnabled);
        Assert.False(driver.drivetrain.Gearbox.automatic);
    }

    /// <summary>The view has shadows of its own reach, which any other setting used to reset.</summary>
    [Fact]
    public void TheVolumeSliderChangesTheVolumeAloneAndIsWrittenOnceItRests()
    {
        string file = Path.Combine(DataFolder.Path, "preferences.txt");
        CarCamerasController views = Camera.Main!.Get<CarCamerasController>()!;
        float usual = Quality.Current!.shadowDistance;
        // Goes on to a view whose shadow distance differs from that of the quality level. In any
        // other view a reset to the usual distance would go unnoticed.
        for (int i = 0; i < 12 && Renderer.ShadowDistance == usual; i++)
            Hands.Press(Key.V);
        Assert.NotEqual(usual, Renderer.ShadowDistance);
        (float Shadows, float Music) before = (Renderer.ShadowDistance, Mixer.GetVolume("Music"));
        float loud = Mixer.GetVolume("Game");
        Hands.Press(Key.Escape);
        Hands.Click(Hands.Find("Settings")!);
        Tabs pages = Ui.Menus[(int)UIManager.MenusEnum.SettingsMenu]!.GetInChildren<Tabs>(true)!;
        pages.Value = 2;
        // Gives earlier changes time to be written, so that the text read next can only change
        // through the slider.
        Frames(90);
        string written = File.ReadAllText(file);
        List<string> reports = [];
        void Hear(Log.Level level, string text)
        {
            if (text.StartsWith("Event "))
                reports.Add(text);
        }
        Log.Written += Hear;

        Slider volume = (Slider)Hands.Find("Sound volume")!;
        volume.Focus();
        Hands.Press(Key.Left, Key.Left, Key.Left);
        Assert.Equal(0.6f, SettingsDataManager.soundVolume.Value, 0.001f);
        Assert.InRange(Mixer.GetVolume("Game"), -60, loud - 1);
        Assert.Equal(before, (Renderer.ShadowDistance, Mixer.GetVolume("Music")));
        // Taken off before the checks, so the list holds just what was logged while the slider
        // moved.
        Log.Written -= Hear;
        // An empty list passes too. The check forbids other events but doesn't demand one.
        Assert.All(reports, static e => Assert.StartsWith("Event Settings:Sound:Volume", e));
        // Straight after the key presses the file still has its old text, since writing waits for
        // the slider to rest. The frames that follow give it that rest, and the reload must then
        // find 0.6.
        Assert.Equal(written, File.ReadAllText(file));
        Frames(60);
        // The screen opens on its last page, and other tests begin on the first one.
        pages.Value = 0;
        // As if the game had crashed now.
        Preferences.Reload();
        Assert.Equal(0.6f, SettingsDataManager.soundVolume.Value, 0.001f);
    }

    [Fact]
    public void EachPictureSettingIsSeenAtOnce()
    {
        Ui.Pause.OpenPauseMenu();
        Ui.ShowMenuEnum(UIManager.MenusEnum.SettingsMenu);
        // The quality level sets detail, shadows, reflections and the physics step together. It is
        // moved first, because the single settings further down start from what it leaves behind.
        Move("Quality", 0);
        // Only the processor saves time by hard shadows.
        Assert.Equal((0.4f, !Renderer.DrawsByProcessor, false), Look());
        Assert.Equal(1 / 60f, Clock.FixedStep, 0.0001f);
        Move("Quality", 2);
        Assert.Equal((1, true, true), Look());
        Assert.Equal(1 / 90f, Clock.FixedStep, 0.0001f);
        // Read at quality 2, as the factor of 1.5 applies to the distance that this level gives.
        float grass = Renderer.GrassDistance;
        Move("Trees", 2);
        Assert.Equal(1.5f * grass, Renderer.GrassDistance, 0.01f);
        // Changes the step alone, halving it from the 1/90 that came with the quality level to
        // 1/180.
        Move("PhysicsQuality", 2);
        Assert.Equal(1 / 180f, Clock.FixedStep, 0.0001f);
        Move("Shadows", 0);
        Assert.Equal(0, Renderer.ShadowDistance);
        Move("Resolution", 0);
        Assert.InRange(Camera.Main!.Get<KCameraResolutionScaler>()!.renderScale, 0.33f, 0.6f);
        Switch("PostFx");
        Assert.False(PostEffects.Bloom);
        Switch("Reflections");
        Assert.True(Renderer.LiveReflections);
        Switch("Allow60Fps");
        Assert.Equal(30, Clock.TargetFrameRate);

        // In the order of the tuples above: detail, soft shadows, reflections.
        static (float, bool, bool) Look() =>
            (Renderer.DetailBias, Renderer.SoftShadows, Renderer.Reflections);

        void Move(string id, int level) => Control<Slider>(id).Value = level;

        // Turns the toggle to the opposite of its present state, so the results expected above
        // depend on how it stood before.
        void Switch(string id) => Control<Toggle>(id).IsOn = !Control<Toggle>(id).IsOn;
    }

    /// <summary>A control of the settings screen, on whichever page.</summary>
    T Control<T>(string id)
        where T : Selectable =>
        Ui.Menus[(int)UIManager.MenusEnum.SettingsMenu]!
            .GetAllInChildren<T>(true)
            .First(control => control.Object.Name == Labels.T(id));

    [Fact]
    public void APauseLeavesTheGearboxInLowRange()
    {
        // One step from 4H leads to 4L, the low range.
        hud.Switches.CycleDriveMode();
        Frames(60);
        Ui.Pause.OpenPauseMenu();
        Frames(2);
        Ui.Pause.Resume();
        // Looked at frame by frame, because a gearbox that dropped out of low range and shifted
        // back again would look right at the end.
        for (int i = 0; i < 40; i++)
        {
            Hands.Frame();
            Assert.True(driver.drivetrain!.Gearbox.lowGearEngaged && !driver.togglingRange);
        }
        Assert.Equal("4L", hud.Switches.DriveModeSelectorText.Content);
    }

    [Fact]
    public void KeyPadAndMouseEachGoToTheNextView()
    {
        CarCamerasController views = Camera.Main!.Get<CarCamerasController>()!;
        Button button = Ui.Menus[(int)UIManager.MenusEnum.InGameUI]!
            .GetAllInChildren<Button>()
            .Single(static b => b.Hint == "V");
        List<int> seen = [];
        // Makes the game see a gamepad. The names are emptied again after the loop, so that the
        // pad doesn't stay for other tests.
        Input.PadNames = ["Pad"];
        SettingsDataManager.controllerEnabled.Value = true;
        Action[] hands =
        [
            static () => Hands.Press(Key.V),
            static () => Hands.Press(PadButton.Select),
            () => Hands.Click(button),
        ];
        // The first look after a while leads to the nearer view, the next ones on through all.
        for (int i = 0; i <= CarCamerasController.sortedCams.Length; i++)
        {
            // Key, pad and mouse take turns: i of 0, 3, 6 and 9 uses the key, 1, 4, 7 and 10 the
            // pad, the others the mouse. With one press more than there are views, the twelfth
            // result is 9 like the first, which shows that the round closes.
            hands[i % hands.Length]();
            seen.Add(views.cameraIndex);
        }
        Input.PadNames = [];
        Assert.Equal([9, 12, 1, 2, 8, 3, 4, 5, 6, 7, 0, 9], seen);
    }

    [Fact]
    public void WhoLikesTheControlsFaintHasTheFreeViewToHimself()
    {
        SettingsDataManager.controlsOpacity.Value = 0.1f;
        CarCamerasController views = Camera.Main!.Get<CarCamerasController>()!;
        // Twelve presses are more than a full round of the views, so view 8 is met on the way.
        for (int i = 0; i < 12 && views.cameraIndex != 8; i++)
            Hands.Press(Key.V);
        Assert.False(Shows("DashboardR") || Shows("MiniMap"));
        // One view further both pieces are back under the same opacity, so it was the free view
        // that hid them.
        Hands.Press(Key.V);
        Assert.True(Shows("DashboardR") && Shows("MiniMap"));
    }

    [Theory]
    [InlineData(10, 1)]
    [InlineData(11, -1)]
    public void AWinchViewLooksAwayFromItsEndOfTheVehicle(int view, int side)
    {
        Camera.Main!.Get<CarCamerasController>()!.SetCamera(view);
        Frames(2);
        GameObject eye = Camera.Main.Object;
        // In the vehicle's own space the front lies at positive Z. Multiplying by side lets one
        // range serve both ends: at the rear, a Z of -2 times -1 gives 2, and a view straight
        // backwards gives 1.
        Assert.InRange(driver.Object.InverseTransformPoint(eye.Position).Z * side, 1.5f, 3);
        Assert.InRange(Vector3.Dot(eye.Forward, driver.Object.Forward) * side, 0.95f, 1);
    }

    [Fact]
    public void InARoomEachPlayerStartsAndRestartsAtHisOwnPlace()
    {
        GameObject vehicle = driver.Object;
        // The index has to be the same as the slot set below, as the slot chooses the starting
        // point.
        LevelPoint place = LevelInfo.Current!.File.Starts[3];
        MultiplayerManager.instance.Places.mySlot = 3;
        VehicleSpawner.Current!.FinishMpProcessing(vehicle);
        Assert.InRange(Vector3.Distance(place.Position, vehicle.Position), 0, 0.1f);
        Frames(60);
        // Moved well away first, so that RestartCar has to bring the vehicle back and can't pass
        // by leaving it where it was.
        vehicle.Position += new Vector3(20, 1, 0);
        driver.RestartCar();
        Assert.InRange(Vector3.Distance(place.Position, vehicle.Position), 0, 0.1f);
    }

    [Fact]
    public void AnotherVehicleTakesThePlaceOfTheDrivenOneOrThePlayerGoesHome()
    {
        // The garage's own list, not a copy, so what is added here can be selected. The indices 1
        // and 2 rely on one vehicle being owned at the start.
        List<VehiclePreset> owned = GarageManager.Instance.garageData.ownedVehicles!;
        owned.Add(GarageManager.Instance.CreateStockVehicle(1, 0));
        GarageManager.Instance.SelectVehicleAtIndex(1);
        Frames(2);
        // The screen counts as paused while the new vehicle is on its way, and goes on once it is
        // ready.
        Assert.True(hud.paused);
        for (int i = 0; i < 600 && !PlayerVehicle.IsReady; i++)
            Hands.Frame();
        Assert.Equal(1, PlayerVehicle.Current!.vehiclePreset!.modelId);
        Assert.False(hud.paused);
        // The field still holds a reference. The comparison is true because the old driver was
        // destroyed with its vehicle, which Assert.Null wouldn't notice.
        Assert.True(driver == null);
        Assert.Equal(PlayerVehicle.Object, Camera.Main!.Get<CarCameras>()!.mtarget);

        // A vehicle of model 77 can't be put into the level. The player must then end up in the
        // menu with a message waiting, instead of in a level without a vehicle.
        owned.Add(new VehiclePreset(1) { modelId = 77 });
        GarageManager.Instance.SelectVehicleAtIndex(2);
        for (int i = 0; i < 900 && !GameStateManager.isMenu; i++)
            Hands.Frame();
        Assert.Equal("VehicleDamaged", Ui.queuedModalGetText);
    }

    [Fact]
    public void KeysOnAMenuLeaveTheVehicleAlone()
    {
        Ui.Pause.OpenPauseMenu();
        Hands.Press(Key.X, Key.L, Key.U, Key.Down);
        // A vehicle without a headlight controller counts as one whose lights are off.
        Assert.False(
            driver.drivetrain!.Differentials.lockedDiffs
                || driver.vehicleInfo!.hlc is { headlightsOn: true }
        );
        Assert.Equal("4H", hud.Switches.DriveModeSelectorText.Content);
        Hands.Press(Key.Escape);
        Frames(30);
        // The same key works now, which proves that the menu held it back before and that the key
        // wasn't simply the wrong one.
        Hands.Press(Key.X);
        Assert.True(driver.drivetrain.Differentials.lockedDiffs);
    }

    [Fact]
    public void TheMouseLeansForADeviceThatCannotTilt()
    {
        // With this control type the pointer's sideways distance takes the place of a device's
        // tilt.
        SettingsDataManager.controlType.Value = 0;
        Ui.Pause.OpenPauseMenu();
        Ui.Pause.Resume();
        Frames(30);
        Hands.Frame(() => Input.MoveMouse(new Vector2(1000, 500)));
        // Deleted between the two movements, so the second one meets a player who hasn't driven by
        // mouse yet.
        Preferences.Delete("mouseDrivingDone");
        Hands.Frame(() => Input.MoveMouse(new Vector2(1150, 500)));
        // Who knows the keys is still told how the mouse steers.
        Assert.True(Shows("FirstKeys"));
        Hands.Frame(() => Input.SetMouse(0, true));
        Frames(180);
        // The pointer has moved 150 to the side, and 180 frames of throttle have to turn the truck
        // by 10 to 170 degrees.
        Assert.InRange(Angles.Difference(0, driver.Object.EulerAngles.Y), 10, 170);
        Hands.Frame(() => Input.SetMouse(0, false));
        Assert.Equal(0, driver.uiThrottleInput);
        // The other button is the brake. It is tried after the throttle was let go, so that the
        // two can't be confused.
        Hands.Frame(() => Input.SetMouse(1, true));
        Frames(2);
        Assert.Equal(1, driver.uiBrakeInput);
        Hands.Frame(() => Input.SetMouse(1, false));
        Frames(2);
        Assert.Equal(0, driver.uiBrakeInput);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void NoPedalStaysDownAfterAShortClickOrOneThatEndsInAPause(int button)
    {
        SettingsDataManager.controlType.Value = 0;
        Hands.Frame(() => Input.MoveMouse(new Vector2(1000, 500)));
        // Down and up fall into the same frame. The pedal still has to act for that frame, or a
        // quick click would be lost, and must be up soon after.
        Hands.Frame(() =>
        {
            Input.SetMouse(button, true);
            Input.SetMouse(button, false);
        });
        Assert.Equal(1, Pedals());
        Frames(2);
        Assert.Equal(0, Pedals());

        // This time the button comes up while the pause menu is open, where the driving screen
        // could miss it. After Resume the pedal must not still be down.
        Hands.Frame(() => Input.SetMouse(button, true));
        Ui.Pause.OpenPauseMenu();
        Frames(5);
        Hands.Frame(() => Input.SetMouse(button, false));
        Ui.Pause.Resume();
        Frames(30);
        Assert.Equal(0, Pedals());

        // The sum serves both rows of the theory: button 0 moves the throttle and button 1 the
        // brake, so 1 is one pedal fully down and 0 is none.
        float Pedals() => driver.uiThrottleInput + driver.uiBrakeInput;
    }

    [Fact]
    public void ANoticeBelowThePointerDoesntTakeTheThrottle()
    {
        SettingsDataManager.controlType.Value = 0;
        // A bare panel in the middle of the screen plays the notice. As it is no control, a press
        // on it has to go through to the throttle.
        GameObject notice = Ui.Menus[(int)UIManager.MenusEnum.InGameUI]!.AddPanel();
        notice.Get<RectArea>()!.Pin(0.5f, 0.5f, 300, 200);
        Frames(2);
        Hands.Frame(() => Input.MoveMouse(notice.Get<RectArea>()!.ScreenRect.Centre));
        Hands.Frame(() => Input.SetMouse(0, true));
        Assert.Equal(1, driver.uiThrottleInput);
        Hands.Frame(() => Input.SetMouse(0, false));
    }

    [Fact]
    public void WithAPedalDownTheMouseSteersOverButtonsToo()
    {
        SettingsDataManager.controlType.Value = 0;
        Button lights = Ui.Menus[(int)UIManager.MenusEnum.InGameUI]!
            .GetAllInChildren<Button>()
            .Single(static b => b.Explanation == "Lights");
        Vector2 at = lights.Area.ScreenRect.Centre;
        Hands.Frame(() => Input.MoveMouse(new Vector2(960, 500)));
        // The first movement leaves the pointer at 960, the point steering is measured from, and
        // this one puts it on the button. Without a pedal down, the pointer there is about to
        // click and must not steer.
        Hands.Frame(() => Input.MoveMouse(at));
        Frames(2);
        Assert.Equal(0, Input.Tilt.X);
        Hands.Frame(() => Input.SetMouse(1, true));
        // Only the side is compared, since the strength depends on where the button lies. Right of
        // 960 gives a positive tilt, left of it a negative one.
        Assert.Equal(MathF.Sign(at.X - 960), MathF.Sign(Input.Tilt.X));
        Hands.Frame(() => Input.SetMouse(1, false));
        Frames(2);
        Assert.Equal(0, Input.Tilt.X);
    }

    /// <summary>Who has clicked through the menus is told of the mouse's button first, and drives off with it.</summary>
    [Fact]
    public void TheFirstDriveStartsWithTheDeviceThatLedThere()
    {
        Preferences.Delete("controlsModalDone");
        SettingsDataManager.controlType.Value = 2;
        Session.Current.InitFtue();
        Session.Current.GoOnWithFtue(2);
        Ui.Lesson.WaitForThrottle();
        // A key press makes the keyboard the device last used, so the hint names W alone. After
        // the mouse has moved, the same hint has to name its button first.
        Hands.Press(Key.F12);
        Assert.True(Hands.Reads(Labels.T("HoldToStart", "W")));
        Hands.Frame(() => Input.MoveMouse(new Vector2(900, 500)));
        Hands.Frame(() => Input.MoveMouse(new Vector2(960, 500)));
        Frames(2);
        Assert.True(Hands.Reads(Labels.T("HoldToStart", $"{Labels.T("MouseLeft")} / W")));
        // This hold makes the game take the mouse for driving. Whether the lesson's pause is over
        // is asked only after a second hold.
        Hands.Frame(() => Input.SetMouse(0, true));
        Frames(30);
        Hands.Frame(() => Input.SetMouse(0, false));
        Assert.True(SettingsDataManager.DrivesByMouse);
        Hands.Frame(() => Input.SetMouse(0, true));
        Frames(30);
        Hands.Frame(() => Input.SetMouse(0, false));
        Assert.False(Session.Current.ftueMissionPause);
    }

    [Fact]
    public void KeysAreNamedUntilTheyWereUsed()
    {
        Preferences.Delete("controlsModalDone");
        Frames(2);
        Assert.True(Shows("FirstKeys"));
        Hands.Frame(static () => Input.SetKey(Key.W, true));
        // The throttle alone, however long, doesn't do away with the hint. It goes after the
        // steering key was used as well.
        Frames(260);
        Assert.True(Shows("FirstKeys"));
        Hands.Frame(static () => Input.SetKey(Key.A, true));
        Frames(90);
        Assert.False(Shows("FirstKeys"));
        Hands.Frame(static () => Input.SetKey(Key.A, false));
        Hands.Frame(static () => Input.SetKey(Key.W, false));
    }

    /// <summary>Where nothing stands, a bought anchor holds: aimed, hooked on and wound in by keys or gamepad alone.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AnAnchorHoldsOnBareGround(bool pad)
    {
        Fund(100, 0);
        Gold();
        Ui.Checkout.Buy(
            new Order(new Goods.AccountItem("1", "BundleWinchAnchor"), Currency.Gold, 2),
            static () => { }
        );
        HearAccount();
        // The number of anchors in the bundle is read from the account, so the checks below work
        // with any number from 1 to 10.
        int bought = Anchors();
        Assert.InRange(bought, 1, 10);
        VehicleInfo truck = PlayerVehicle.Current!;
        truck.vehiclePreset!.auxValues[AuxIndex.WinchLevel] = 3;
        // Writing the level into the preset doesn't change the truck by itself. This call brings
        // its winch into line with the preset, and the frames after it let the screen follow.
        truck.carUpgrader!.RefreshWinchObjectNew();
        Frames(20);
        Winch winch = truck.Ropes.GetWinch(false)!;

        // The first press starts aiming and the second hooks on in the direction of the view. Here
        // that is bare ground, so one anchor is used up.
        Press(Key.N, PadButton.LeftStick);
        Frames(30);
        Assert.True(hud.WinchControls.wantToWinchFront);
        Assert.NotNull(TextOf($"× {bought}"));
        Press(Key.N, PadButton.LeftStick);
        Frames(5);
        Assert.True(winch.hasWinchTarget);
        Assert.Equal(bought - 1, Anchors());
        Vector3 before = truck.Position;
        Press(Key.J, PadButton.Up);
        Frames(180);
        // The anchor must hold for the truck to move at all. If it came loose, winding in would
        // leave the truck within 1 of its old place.
        Assert.InRange(Vector3.Distance(before, truck.Position), 1, 15);

        // Sends the same step through the device of the current row, so keys and gamepad run
        // through one sequence.
        void Press(Key key, PadButton button)
        {
            if (pad)
                Hands.Press(button);
            else
                Hands.Press(key);
        }

        static int Anchors() =>
            AccountShop.GetConsumable(PremiumConsumable.ConsumableType.WinchAnchor);

        static Text? TextOf(string content) =>
            UIManager
                .Instance!.canvasParent.GetAllInChildren<Text>()
                .FirstOrDefault(text => text.Content == content);
    }

    [Fact]
    public void AGearLeverStaysInItsPlaceOverAPause()
    {
        driver.vehicleInfo!.vehiclePreset!.gearShiftingType = GarageManager
            .ShiftingType
            .HPatternManual;
        // The preset only says which gearbox is wanted. The lever gets on to the screen with this
        // call.
        hud.RefreshAvailableControls();
        Assert.Equal(1, driver.targetHPatternGear);
        Hands.Press(Key.E);
        Ui.Pause.OpenPauseMenu();
        Ui.Pause.Resume();
        Frames(30);
        // E had shifted from 1 to 2. The gear is checked after the pause as well as the lever,
        // because the screen could show one and the driver keep the other.
        Assert.Equal(2, driver.targetHPatternGear);
        BoxSlider lever = Piece("HPattern")!.Get<BoxSlider>()!;
        Assert.Equal((0, 2), (lever.X, lever.Y));
    }

    /// <summary>By mouse, keys and gamepad alike: aim, hook on, wind, let go.</summary>
    [Fact]
    public void AWinchIsWorkedFromTheDrivingScreen()
    {
        VehicleInfo truck = PlayerVehicle.Current!;
        // Without a winch there is nothing to aim, so the button has to be hidden until the level
        // is set below.
        Assert.False(hud.WinchControls.Front.Aim.Object.Active);
        truck.vehiclePreset!.auxValues[AuxIndex.WinchLevel] = 3;
        truck.carUpgrader!.RefreshWinchObjectNew();
        Frames(20);
        Assert.True(
            hud.WinchControls.Front.Aim.Object.Active && hud.WinchControls.Rear.Aim.Object.Active
        );
        // Something to hook on to without an anchor, 14 ahead of the truck. The collider is the
        // part that a tap can hit.
        GameObject post = new("Post")
        {
            Position = truck.Position + 14 * truck.Object.Forward + new Vector3(0, 1, 0),
        };
        post.Add<BoxCollider>().Size = new Vector3(0.6f, 3, 0.6f);
        Winch winch = truck.Ropes.GetWinch(false)!;

        Hands.Click(hud.WinchControls.Front.Aim);
        Frames(5);
        Assert.True(hud.WinchControls.wantToWinchFront && hud.WinchControls.WinchTouchpad.Active);
        Assert.False(
            hud.WinchControls.NormalTouchpad.Active || hud.WinchControls.Front.Aim.Object.Active
        );
        // Worked out after aiming has begun, so that the point fits the view in which it is
        // tapped.
        Vector3 at = Camera.Main!.WorldToScreen(post.Position);
        // The ground needs an anchor that the player hasn't got.
        Tap(new Vector2(at.X, at.Y + 300));
        Assert.False(winch.hasWinchTarget);
        Assert.Equal(Labels.T("WinchNeedsAnchor"), hud.InfoLine.IngameInfoText.Content);
        // Out of the view and back by key, without hooking on and without a pause.
        Hands.Press(Key.Escape);
        Assert.False(
            hud.WinchControls.wantToWinchFront || hud.WinchControls.winching || hud.paused
        );
        Hands.Press(Key.N);
        Frames(5);
        Assert.True(hud.WinchControls.wantToWinchFront);
        Tap(new Vector2(at.X, at.Y));
        Assert.True(winch.hasWinchTarget);
        Assert.True(
            hud.WinchControls.NormalTouchpad.Active && hud.WinchControls.Front.Release.Object.Active
        );

        // The speed goes in single steps here: J from 0 to 1, H back to 0, Down on the pad to -1,
        // and a click on the wind button from -1 only up to 0.
        Hands.Press(Key.J);
        Assert.Equal(1, winch.winchSpeed);
        // A wall before the truck holds it fast, and its driver is told what the winch is up against.
        GameObject wall = new("Wall")
        {
            Position = truck.Position + 4.5f * truck.Object.Forward + new Vector3(0, 1, 0),
        };
        wall.Add<BoxCollider>().Size = new Vector3(6, 3, 1);
        Frames(600);
        Assert.Equal(Labels.T("WinchTooWeak", "W"), hud.InfoLine.IngameInfoText.Content);
        // Out of the way before the truck is sent forwards at the end of the test.
        GameObject.Destroy(wall);
        Hands.Press(Key.H);
        Assert.Equal(0, winch.winchSpeed);
        Hands.Press(PadButton.Down);
        Assert.Equal(-1, winch.winchSpeed);
        Hands.Click(hud.WinchControls.Front.Wind);
        Assert.Equal(0, winch.winchSpeed);
        // Held down, the button winds until it is let go.
        Vector2 wind = hud.WinchControls.Front.Wind.Area.ScreenRect.Centre;
        Hands.Frame(() => Input.MoveMouse(wind));
        Hands.Frame(() => Input.SetMouse(0, true));
        Frames(60);
        Assert.Equal(1, winch.winchSpeed);
        Hands.Frame(() => Input.SetMouse(0, false));
        Assert.Equal(0, winch.winchSpeed);
        // While something is hooked on, the key that otherwise starts aiming lets go instead.
        Hands.Press(Key.N);
        Assert.False(
            winch.hasWinchTarget
                || hud.WinchControls.winching
                || hud.WinchControls.Front.Release.Object.Active
        );

        // Nobody aims while he drives.
        truck.drivetrain!.AllowParking(false);
        // Physics doesn't move a kinematic body, so the velocity set next needs this.
        truck.myBody!.Kinematic = false;
        truck.myBody.Velocity = 9 * truck.Object.Forward;
        Frames(12);
        Assert.False(hud.WinchControls.Front.Aim.Object.Active);
        // The button is hidden at this speed, and the gamepad must not offer a way round that.
        Hands.Press(PadButton.LeftStick);
        Assert.False(hud.WinchControls.wantToWinchFront);

        // Four frames pass after the click, so that its result can be read straight away.
        void Tap(Vector2 point)
        {
            Hands.Drag(point, Vector2.Zero);
            Frames(4);
        }
    }

    /// <summary>A click anywhere on a mark's ring hooks on to the marked thing. Beyond the rope's reach nothing is marked.</summary>
    [Theory]
    [InlineData(20, true)]
    [InlineData(60, false)]
    public void AClickOnAMarksRingHooksOn(float metres, bool reaches)
    {
        VehicleInfo truck = PlayerVehicle.Current!;
        truck.vehiclePreset!.auxValues[AuxIndex.WinchLevel] = 1;
        truck.carUpgrader!.RefreshWinchObjectNew();
        GameObject trailer = Resources
            .Load<GameObject>("Towables/Trailer")!
            .Copy(truck.Position + metres * truck.Object.Forward, truck.Object.Rotation);
        Frames(20);
        Hands.Press(Key.N);
        Frames(30);
        // The mark is looked for above the trailer's origin, and only its X is compared, to within
        // 20 pixels.
        Vector3 at = Camera.Main!.WorldToScreen(trailer.Position + new Vector3(0, 0.55f, 0));
        Picture? mark = hud
            .WinchControls.WinchTouchpad.GetAllInChildren<Picture>(false)
            .Find(icon =>
                icon.Sprite == Sprite.Icon("winchMark")
                && MathF.Abs(icon.Area.ScreenRect.Centre.X - at.X) < 20
            );
        Assert.Equal(reaches, mark != null);
        // One of the two has to be seen and never both: a mark within reach, or the notice that
        // the thing is too far away.
        Assert.Equal(!reaches, Hands.Reads(Labels.T("WinchTooFar")));
        if (mark == null)
            return;
        Rect ring = mark!.Area.ScreenRect;
        // Off centre by 0.2 of the ring's width and 0.4 of its height, about 0.45 of its size,
        // which is close to the edge at 0.5.
        Hands.Drag(ring.Centre + new Vector2(0.2f, -0.4f) * ring.Size, Vector2.Zero);
        Frames(4);
        Assert.True(truck.Ropes.GetWinch(false)!.hasWinchTarget);
        // The keys for aiming the other winch stand where this one's buttons were.
        Assert.True(hud.WinchControls.Front.Reel.ActiveInHierarchy);
        // M aims the rear winch while the front one stays hooked on. The front's buttons make room
        // for that time and return with Escape.
        Hands.Press(Key.M);
        Frames(5);
        Assert.True(hud.WinchControls.wantToWinchRear);
        Assert.False(hud.WinchControls.Front.Reel.ActiveInHierarchy);
        Hands.Press(Key.Escape);
        Assert.True(hud.WinchControls.Front.Reel.ActiveInHierarchy);
    }

    [Fact]
    public void InAMarkerTheLeftStickStartsTheMissionAndAimsNoWinch()
    {
        VehicleInfo truck = PlayerVehicle.Current!;
        truck.vehiclePreset!.auxValues[AuxIndex.WinchLevel] = 3;
        truck.carUpgrader!.RefreshWinchObjectNew();
        Frames(20);
        int started = 0;
        GameObject marker = new("Marker");
        // Counts the starts. While this watcher is there, the stick belongs to the marker and not
        // to the winch.
        marker.Add<StartKeyWatcher>().Act = () => started++;
        Frames(2);
        Hands.Press(PadButton.LeftStick);
        Assert.Equal((1, false), (started, hud.WinchControls.wantToWinchFront));
        GameObject.Destroy(marker);
        Frames(5);
        // The player is a moment too late for the offer.
        Hands.Press(PadButton.LeftStick);
        Assert.Equal((1, false), (started, hud.WinchControls.wantToWinchFront));
        // The marker's hold on the stick outlasts the marker for a while. Five frames after it
        // went, a press did nothing at all, and only after this wait does it aim the winch again.
        Frames(200);
        Hands.Press(PadButton.LeftStick);
        Assert.Equal((1, true), (started, hud.WinchControls.wantToWinchFront));
    }

    [Fact]
    public void TheGamepadsViewButtonPutsTheTruckBackWhenItIsHeld()
    {
        Input.PadNames = ["Pad"];
        SettingsDataManager.controllerEnabled.Value = true;
        int view = Camera.Main!.Get<CarCamerasController>()!.cameraIndex;
        // For some seconds after a truck was put somewhere, it can't be put back again.
        for (int i = 0; i < 600 && PlayerVehicle.Driver!.resetTimeout; i++)
            Hands.Frame();
        Hands.Frame(static () => Input.SetButton(PadButton.Select, true));
        // Twenty frames are too short a hold, while the fifty reached below are enough. That
        // resetTimeout becomes true is the sign that the truck was put back.
        Frames(20);
        Assert.False(PlayerVehicle.Driver!.resetTimeout);
        Frames(30);
        Assert.True(PlayerVehicle.Driver.resetTimeout);
        Hands.Frame(static () => Input.SetButton(PadButton.Select, false));
        Input.PadNames = [];
        // Letting go after a long hold must not count as the short press that changes the view.
        Assert.Equal(view, Camera.Main!.Get<CarCamerasController>()!.cameraIndex);
    }

    [Fact]
    public void PutBackOnItsWheelsTheTruckWaitsForItsDriver()
    {
        // Waits out the time after spawning in which a truck can't be put back.
        Frames(330);
        foreach (Action back in (Action[])[() => driver.ResetCar(), driver.RestartCar])
        {
            Hands.Frame(static () => Input.SetKey(Key.W, true));
            Frames(120);
            Hands.Frame(static () => Input.SetKey(Key.W, false));
            // Cruise control would drive the truck off again by itself if being put back didn't
            // end it. The 360 frames below give it ample time to show.
            Hands.Press(Key.C);
            Frames(30);
            Assert.True(driver.cruiseControl);
            back();
            Frames(360);
            Assert.InRange(driver.body!.Velocity.Length(), 0, 0.1f);
        }
    }

    [Fact]
    public void TheChosenDistanceOutlastsAPause()
    {
        GameObject eye = Camera.Main!.Object;
        Hands.Frame(static () => Input.MoveMouse(new Vector2(960, 500)));
        float usual = Away();
        for (int i = 0; i < 3; i++)
            Hands.Frame(static () => Input.TurnWheel(-1));
        // The camera glides to its new distance, so it gets time to settle before it is measured.
        Frames(90);
        float chosen = Away();
        Assert.True(chosen > usual + 1);
        Ui.Pause.OpenPauseMenu();
        Frames(30);
        Ui.Pause.Resume();
        Frames(90);
        Assert.Equal(chosen, Away(), 0.1f);

        float Away() => Vector3.Distance(eye.Position, driver.Position);
    }

    [Fact]
    public void APhotosLastChangeOfViewIsTakenBack()
    {
        Ui.ShowMenuEnum(UIManager.MenusEnum.PauseMenu);
        Ui.ShowPhotoMode();
        Frames(10);
        // No other view has been shown yet, so there is none to go back to.
        Assert.False(((Button)Hands.Find("View before")!).Interactable);
        Vector3 first = Camera.Main!.Position;
        ((Button)Hands.Find("Another view")!).Click();
        Frames(10);
        Vector3 second = Camera.Main!.Position;
        Assert.True(Vector3.Distance(first, second) > 1);
        // On a slow machine, the next view is left before it has been shown for more than a frame.
        ((Button)Hands.Find("Another view")!).Click();
        Frames(3);
        Assert.True(Vector3.Distance(second, Camera.Main!.Position) > 1);
        ((Button)Hands.Find("View before")!).Click();
        // The way back leads through the views in reverse, first to the second and then to the
        // first, although the third was hardly shown.
        Frames(10);
        Assert.InRange(Vector3.Distance(second, Camera.Main!.Position), 0, 0.05f);
        ((Button)Hands.Find("View before")!).Click();
        Frames(10);
        Assert.InRange(Vector3.Distance(first, Camera.Main!.Position), 0, 0.05f);
    }

    [Fact]
    public void ATruckDrivesOnAfterAPhotoAsIfNoneHadBeenTaken()
    {
        RigidBody body = driver.body!;
        driver.TouchThrottle(1);
        Frames(150);
        // Paused before the pose is noted, so that nothing but the photo can change it up to the
        // comparison.
        Ui.Pause.PauseGame(true);
        (Vector3 place, Quaternion turn, Vector3 way) = (
            body.Position,
            body.Rotation,
            body.Velocity
        );
        Ui.ShowPhotoMode();
        Frames(5);
        // In the photo it sits lower over its wheels.
        Assert.InRange(place.Y - body.Position.Y, 0.01f, 0.3f);
        Ui.ShowLastScreenshotMenu();
        // Place and velocity must come back exactly, while the rotation may differ by a tenth of a
        // degree.
        Assert.Equal((place, way), (body.Position, body.Velocity));
        Assert.InRange(Angles.Between(turn, body.Rotation), 0, 0.1f);
        Ui.Pause.PauseGame(false);
        Frames(1);
        // One frame of driving has to carry the truck on. Had the velocity been lost, it would
        // stay within 0.02 of its place.
        Assert.InRange(Vector3.Distance(place, body.Position), 0.02f, 1);
    }

    [Fact]
    public void EveryViewOfPhotoModeShowsTheWholeTruckLargeAndFromLow()
    {
        Ui.ShowMenuEnum(UIManager.MenusEnum.PauseMenu);
        Ui.ShowPhotoMode();
        Camera eye = Camera.Main!;
        VehicleInfo truck = driver.vehicleInfo!;
        for (int view = 0; view < 6; view++)
        {
            Frames(2);
            // The photo stands at the window's upper edge, above the buttons.
            Vector4 photo = eye.Viewport;
            Vector3[] seen =
            [
                .. PhotoViews
                    .CornersOf(truck.Size.WithWheels)
                    .Select(corner => eye.WorldToScreen(truck.Object.TransformPoint(corner))),
            ];
            // Behind the camera a point would still get screen coordinates, but they would mean
            // nothing. The depth rules that out before the coordinates are used.
            Assert.All(seen, static corner => Assert.True(corner.Z > 0));
            // Turns pixels into shares of the photo's width, as the viewport gives its left edge
            // and width in parts of the window. With an edge at 0.25 and a width of 0.5, a corner
            // in the middle of the window gives (0.5 - 0.25) / 0.5 = 0.5.
            float[] across =
            [
                .. seen.Select(corner => (corner.X / Window.Size.Width - photo.X) / photo.Z),
            ];
            Assert.InRange(across.Min(), 0, 0.4f);
            Assert.InRange(across.Max(), 0.6f, 1);
            Assert.InRange(across.Max() - across.Min(), 0.45f, 0.8f);
            Assert.InRange(eye.Position.Y - truck.Size.Middle.Y, -1, 1);
            ((Button)Hands.Find("Another view")!).Click();
        }
    }

    [Fact]
    public void TheRightStickLooksRoundTheTruck()
    {
        Input.PadNames = ["Pad"];
        SettingsDataManager.controllerEnabled.Value = true;
        GameObject eye = Camera.Main!.Object;
        // The stick at rest gives the place that the other three are compared with.
        Vector3 behind = Seen(0, 0);
        Assert.True(Seen(1, 0).X < behind.X - 3);
        Assert.True(Seen(0, 1).Y > behind.Y + 1);
        Assert.True(Seen(0, -1).Y < behind.Y - 1);
        Input.PadNames = [];

        // Holds the stick until the camera has come round, then gives its place in the truck's own
        // space, so that the truck's position and heading in the level don't matter.
        Vector3 Seen(float x, float y)
        {
            for (int i = 0; i < 90; i++)
                Hands.Frame(() =>
                {
                    Input.SetAxis(PadAxis.RightX, x);
                    Input.SetAxis(PadAxis.RightY, y);
                });
            return driver.Object.InverseTransformPoint(eye.Position);
        }
    }

    /// <summary>By keys alone the winch takes the dead car in front, near or far, whichever way it stands.</summary>
    [Theory]
    [InlineData(5.5f, 0)]
    [InlineData(14, 90)]
    public void TheWinchTakesTheCarRightAhead(float metres, float turned)
    {
        VehicleInfo truck = PlayerVehicle.Current!;
        truck.vehiclePreset!.auxValues[AuxIndex.WinchLevel] = 3;
        truck.carUpgrader!.RefreshWinchObjectNew();
        GameObject dead = Resources.Load<GameObject>("Towables/Runabout")!.Copy();
        dead.SetPose(
            truck.Position + metres * truck.Object.Forward + new Vector3(0, 0.6f, 0),
            truck.Object.Rotation * Angles.ToRotation(0, turned, 0)
        );
        // Switched on only when it stands in its place. It begins a little above the ground and
        // has the next 120 frames to settle.
        dead.Active = true;
        Frames(120);
        Hands.Press(Key.N);
        Frames(40);
        Hands.Press(Key.N);
        Frames(5);
        // The hook holds on to a collider, which may sit on a part of the car, so the bodies are
        // compared and not the objects.
        GameObject held = truck.Ropes.GetWinch(false)!.WinchTarget!;
        Assert.Equal(dead.Get<RigidBody>(), held.Get<Collider>()!.Body);
    }

    [Fact]
    public void RearSteeringHasToBeEarned()
    {
        Wheel rear = driver.axles!.rearAxle.leftWheel!;
        Hands.Press(Key.G);
        Assert.Equal(0, rear.maxSteeringAngle);
        // The stock vehicle's wheels stayed straight at G. This one has the higher wheel and
        // suspension levels that rear steering asks for.
        VehiclePreset earned = GarageManager.Instance.CreateStockVehicle(0, 0);
        (earned.wheelUpgradeLevel, earned.suspensionUpgradeLevel) = (6, 5);
        GarageManager.Instance.garageData.ownedVehicles!.Add(earned);
        GarageManager.Instance.SelectVehicleAtIndex(1);
        // Without these frames the loop could still find the old vehicle ready and end at once.
        Frames(2);
        for (int i = 0; i < 600 && !PlayerVehicle.IsReady; i++)
            Hands.Frame();
        Frames(60);
        Hands.Press(Key.G);
        // Fetched anew, because the wheel read at the start belongs to the vehicle that was
        // replaced.
        rear = PlayerVehicle.Driver!.axles!.rearAxle.leftWheel!;
        Assert.True(rear.maxSteeringAngle < -5);
        // Who looks up the controls keeps it.
        Ui.Pause.ShowControlsModalWithOutCheck();
        Hands.Frame();
        Hands.Press(Key.Enter);
        Assert.True(rear.maxSteeringAngle < -5);
    }

    /// <summary>Through a river that covers the bonnet, but not the snorkel's mouth.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ASnorkelLetsTheEngineBreathe(bool fitted)
    {
        VehiclePreset build = GarageManager.Instance.CreateStockVehicle(8, 0);
        // The same vehicle is built in both rows, and only this part differs.
        build.SetOwnedAndInstalled((int)DefaultAttachmentData.AttachmentCategories.Mid, 12, fitted);
        GarageManager.Instance.garageData.ownedVehicles!.Add(build);
        GarageManager.Instance.SelectVehicleAtIndex(1);
        Frames(2);
        for (int i = 0; i < 600 && !PlayerVehicle.IsReady; i++)
            Hands.Frame();
        Drivetrain drive = PlayerVehicle.Driver!.drivetrain!;
        GameObject river = new("River") { Layer = Layers.Water, Position = drive.Position };
        // As a trigger the water doesn't push the truck. Its height of 3.2 reaches 1.6 above the
        // drivetrain, and it is wide enough that the truck can't roll out of it.
        BoxCollider water = river.Add<BoxCollider>();
        (water.IsTrigger, water.Size) = (true, new Vector3(200, 3.2f, 200));
        river.Add<WaterPhysicsManager>();
        Frames(240);
        // One check for both rows: with the snorkel the intake stays above 0.9, without it the
        // intake must have dropped.
        Assert.Equal(fitted, drive.Engine.airIntakeEfficiency > 0.9f);
    }
}
