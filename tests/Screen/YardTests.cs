/*
 * Works the yard's menus, camera and vehicles through pad, keys, mouse and direct calls, and
 * checks what a player would then see. YardFixture has already opened the yard with stock vehicles
 * of models 0 and 1 in slots 0 and 1. Nothing moves on unless frames run, so a test acts, then
 * runs a fixed number of frames or waits with Until, which fails after 900, and only then asserts.
 * Garage, preferences, Ui and spawner are reached through static members, so values that a test
 * needs there are set before the menu or scene that reads them is opened.
 */
namespace Vostrane.Tests;

/// <summary>The yard with two vehicles, worked by hand.</summary>
public sealed class YardTests() : YardFixture(0, 1)
{
    [Fact]
    public void TheGamepadStepsThroughTheTrucksAndTheChoiceIsKept()
    {
        Frames(2);
        // Walks down until the entry is focused, five presses at the most. If it isn't reached,
        // South activates something else and the check of the menu fails.
        for (int i = 0; i < 5 && Interface.Focused is not { Label: "Garage" }; i++)
            Hands.Press(PadButton.Down);
        Hands.Press(PadButton.South);
        Assert.Equal(UIManager.MenusEnum.CarSelectionMenu, (UIManager.MenusEnum)Ui.currentMenu);
        Hands.Press(PadButton.RightShoulder);
        Frames(240);
        // The choice has to reach the stored preference too, not just the yard's own index.
        Assert.Equal((1, 1), (yard.garageIndex, Preferences.GetInt("activeGarageId")));
        GameObject second = VehicleSpawner.Current!.cars[1]!;
        Assert.Equal(second, PlayerVehicle.Object);
        // For directions of length 1 the dot product is 1 when they agree; 0.99 allows about 8
        // degrees.
        Assert.InRange(Vector3.Dot(second.Forward, yard.spawnPositions[1].Forward), 0.99f, 1.01f);
        // The camera still turns for the first step when the second is wanted.
        Hands.Press(PadButton.RightShoulder);
        Frames(30);
        Hands.Press(PadButton.RightShoulder);
        Frames(240);
        // With two vehicles, two steps lead from 1 to 0 and back to 1. Had the press during the
        // turn been lost, the index would be 0.
        Assert.Equal(1, yard.garageIndex);
        Hands.Press(PadButton.South);
        Assert.Equal(UIManager.MenusEnum.LevelSelectionMenu, (UIManager.MenusEnum)Ui.currentMenu);
        Hands.Press(PadButton.East, PadButton.East);
        Assert.Equal(UIManager.MenusEnum.MainMenu, (UIManager.MenusEnum)Ui.currentMenu);
    }

    /// <summary>Without a mouse, nobody else says what a button is for that has only an icon.</summary>
    [Fact]
    public void IconsAreExplainedToWhoeverPlaysWithoutAMouse()
    {
        Frames(2);
        for (int i = 0; i < 15 && Interface.Focused is not { Label: "Quit" }; i++)
            Hands.Press(Key.Down);
        Hands.Press(Key.Right);
        // The text comes only after the focus has rested on the icon: not yet right after the
        // press, but within the next 40 frames.
        Assert.False(Hands.Reads("Day or night"));
        Frames(40);
        Assert.True(Hands.Reads("Day or night"));
        Hands.Press(Key.Left);
        Frames(2);
        Assert.False(Hands.Reads("Day or night"));
    }

    [Fact]
    public void TheListOfMissionsOpensWhereThePlayerHasDrivenLast()
    {
        // Written before the menu is opened, as the list chooses its place when it is shown.
        Preferences.SetText("lastMission", "Arena_StandingMile");
        Ui.ShowMenuEnum(UIManager.MenusEnum.MainMenuMissionSelect);
        Frames(2);
        Assert.True(Hands.Reads(Labels.T("DescriptionArena_StandingMile")));
    }

    [Fact]
    public void DraggingTurnsTheCameraAndATapPicksATruck()
    {
        Ui.ShowMenuEnum(UIManager.MenusEnum.CarSelectionMenu);
        Frames(200);
        float before = Ui.Viewpoint.camXrotation;
        Hands.Drag(new Vector2(900, 420), new Vector2(200, 0));
        // Comparing with the angle before the drag makes the start angle irrelevant. The range
        // checks the direction as well as the amount.
        Assert.InRange(Ui.Viewpoint.camXrotation - before, 15, 60);

        Ui.ShowMenuEnum(UIManager.MenusEnum.MainMenu);
        Frames(5);
        // In front of the selected one.
        GameObject other = VehicleSpawner.Current!.cars[1]!;
        // Puts the second vehicle at 60 percent of the way from the camera to the selected one, so
        // that a tap there meets it first.
        other.Position = Vector3.Lerp(
            Camera.Main!.Position,
            VehicleSpawner.Current!.cars[0]!.Position,
            0.6f
        );
        // Aims 0.9 above the vehicle's position, at its body instead of the ground under it.
        Vector3 there = Camera.Main.WorldToScreen(other.Position + new Vector3(0, 0.9f, 0));
        // A drag of no length is a tap.
        Hands.Drag(new Vector2(there.X, there.Y), Vector2.Zero);
        Frames(2);
        Assert.Equal(UIManager.MenusEnum.CarSelectionMenu, (UIManager.MenusEnum)Ui.currentMenu);
        // The one tap has to do both: open the selection and choose slot 1.
        Assert.Equal(1, yard.garageIndex);
    }

    [Theory]
    [InlineData(false, false, UIManager.MenusEnum.MainMenu)]
    [InlineData(false, true, UIManager.MenusEnum.DailyRace)]
    [InlineData(true, false, UIManager.MenusEnum.DailyRace)]
    public void WhoComesFromTheDaysEventSeesItsPageOnlyIfHeCanDoSomethingThere(
        bool isOpen,
        bool isRich,
        UIManager.MenusEnum expected
    )
    {
        // An open event or a high score is reason enough for the page. Only a closed event
        // together with a score of 0 leads to the main menu.
        Preferences.SetInt("dailyInfoShown", 1);
        DailyEvent.Current.InitDaily();
        NativeManager.playerData.score = isRich ? 900_000 : 0;
        if (!isOpen)
            DailyEvent.Current.ExpireDailyRace();
        Session.Current.EndDaily();
        Scenes.Load(LevelList.Menu);
        // Still true from the opening in the fixture. Without clearing it, the wait below would
        // end at once, before the new scene has shown its menu.
        Ui.Opening.firstMenuShown = false;
        Until(() => Ui.Opening.firstMenuShown);
        Until(() => !Ui.darkening);
        Frames(2);
        Assert.Equal(expected, (UIManager.MenusEnum)Ui.currentMenu);
        if (!isRich)
            return;
        // A quick press must not buy anything.
        Assert.Equal(Labels.T("GoHome"), Interface.Focused!.Label);
        Hands.Press(PadButton.South);
        Until(() => Ui.currentMenu == (int)UIManager.MenusEnum.MainMenu);
    }

    [Fact]
    public void TheListOfMissionsGoesRoundBothWays()
    {
        Ui.ShowMenuEnum(UIManager.MenusEnum.MainMenuMissionSelect);
        Frames(5);
        MissionPanelScript[] rows = [.. Ui.canvasParent.GetAllInChildren<MissionPanelScript>()];
        rows[0].MissionPanelButton.Focus();
        // Up on the first row must reach the last, and Down on the last the first again. The rows
        // are taken in the order in which the canvas holds them.
        Hands.Press(Key.Up);
        Assert.Same(rows[^1].MissionPanelButton, Interface.Focused);
        Hands.Press(Key.Down);
        Assert.Same(rows[0].MissionPanelButton, Interface.Focused);
    }

    [Fact]
    public void TheDaysEventStartsByAPressWhileItsPageStillFadesIn()
    {
        Preferences.SetInt("dailyInfoShown", 1);
        DailyEvent.Current.InitDaily();
        Hands.Press(PadButton.Down);
        Ui.DailyVisit.SetUpDailyRaceMenu();
        // Catches the moment when the page is already the current menu but its cover is less than
        // half opaque. Waiting longer would no longer test a press during the fade.
        Until(() => Ui.currentMenu == (int)UIManager.MenusEnum.DailyRace && Ui.Cover.Alpha < 0.5f);
        Assert.Equal(Labels.T("startMission"), Interface.Focused!.Label);
        Hands.Press(PadButton.South);
        // The press only begins the start: the mode is still off right after it and comes on in a
        // later frame, when the loading panel must be showing.
        Assert.False(Session.Current.dailyRaceMode);
        Until(static () => Session.Current.dailyRaceMode);
        Assert.Equal(UIManager.MenusEnum.LoadingPanel, (UIManager.MenusEnum)Ui.currentMenu);
    }

    [Fact]
    public void TheCameraIsAboveTheGroundWhenTheDaysEventOpens()
    {
        Preferences.SetInt("dailyInfoShown", 1);
        DailyEvent.Current.InitDaily();
        Ui.DailyVisit.SetUpDailyRaceMenu();
        Until(() => Ui.currentMenu == (int)UIManager.MenusEnum.DailyRace);
        // Looks at 60 frames one by one, since a camera that dips into the ground for a moment
        // would be missed by a check at the end.
        for (int i = 0; i < 60; i++)
        {
            Frames(1);
            Vector3 eye = Camera.Main!.Position;
            // The lower bound is the ground's height right under the camera, so a hill between it
            // and the vehicle counts too.
            Assert.InRange(eye.Y, LevelInfo.Current!.File.HeightAt(eye.X, eye.Z), 70);
            Assert.InRange(Vector3.Distance(eye, yard.DailyCar!.Position), 2, 15);
        }
    }

    [Fact]
    public void TheWorkshopTakesTheSelectedTruckUntilItIsLeft()
    {
        Ui.ShowMenuEnum(UIManager.MenusEnum.CarSelectionMenu);
        Ui.YardWalk.EnterWorkshop();
        // The vehicle is moved some frames after the call, so its place is awaited before the menu
        // and the camera are checked.
        Until(() => Distance(0, yard.garagePosition!) < 0.5f);
        Until(() => !Ui.darkening);
        Assert.Equal(UIManager.MenusEnum.CarModMenu, (UIManager.MenusEnum)Ui.currentMenu);
        Assert.True(yard.mmcc!.halls[0].Contains(Camera.Main!.Position));
        // From high above and far away, it stays below the roof.
        Ui.Viewpoint.Face(Ui.Viewpoint.camXrotation, 30);
        // Asks for a place far outside the hall. The height checked below shows that the camera is
        // held 5 to 5.5 above the garage position instead.
        Ui.Viewpoint.ZoomCamera(-200);
        Frames(120);
        Assert.InRange(Camera.Main.Position.Y - yard.garagePosition!.Position.Y, 5, 5.5f);
        Frames(120);
        // Checked again after 240 frames in all, to show that the vehicle stays where it was put
        // and doesn't drift or sink.
        Assert.InRange(Distance(0, yard.garagePosition!), 0, 0.5f);
        Hands.Press(Key.Escape);
        Assert.Equal(UIManager.MenusEnum.CarSelectionMenu, (UIManager.MenusEnum)Ui.currentMenu);
        // Escape changes the menu at once, but the vehicle's way back to its own place takes
        // frames and has to be awaited.
        Until(() => Distance(0, yard.spawnPositions[0]) < 0.5f);
        Until(() => !Ui.darkening);
        Assert.False(Ui.YardWalk.IsInGarage);
        Assert.False(yard.mmcc.halls[0].Contains(Camera.Main.Position));

        // Reads the position anew at each call, as Until needs it. A value taken once would never
        // change.
        float Distance(int slot, GameObject place) =>
            Vector3.Distance(VehicleSpawner.Current!.cars[slot]!.Position, place.Position);
    }

    [Fact]
    public void TheLiftRaisesTheTruckForItsSuspensionAndLetsItDownAgain()
    {
        GameObject floor = yard.garagePosition!;
        Ui.YardWalk.EnterWorkshop();
        Until(() => Ui.YardWalk.IsInGarage && !Ui.darkening);
        Ui.Workshop.ShowSuspensionMenu();
        // Waits for both the height and the plates, because the tester is looked up and measured
        // right afterwards.
        Until(() =>
            Height() > 1 && GameObject.FindFirst<FlexTester>() is { ElementFL.Active: true }
        );
        // The plates lie on the rails, not on the floor.
        FlexTester tester = GameObject.FindFirst<FlexTester>()!;
        Assert.InRange(tester.ElementFL.Position.Y - floor.Position.Y, 1, 1.1f);
        Hands.Press(Key.Escape);
        // Leaving the menu lowers the lift again; 0.05 allows for a vehicle that doesn't rest
        // exactly at floor height.
        Until(() => Height() < 0.05f);

        float Height() => PlayerVehicle.Object!.Position.Y - floor.Position.Y;
    }

    [Fact]
    public void ATapOnThePaintPicksThePlaceThatTheCameraThenLooksAt()
    {
        Ui.ShowMenuEnum(UIManager.MenusEnum.ColorModal);
        Ui.GetInChildren<WrapManager>(true)!.SetWrapMode(true);
        Frames(60);
        GameObject car = PlayerVehicle.Object!;
        Vector3 side = Camera.Main!.WorldToScreen(car.Position + new Vector3(0, 0.9f, 0));
        // The pointer is placed first, because the two calls below pass no movement and so say
        // nothing about where the tap is.
        Input.MoveMouse(new Vector2(side.X, side.Y));
        // Began followed by Ended without movement between them is a tap, not a turn of the
        // camera.
        Ui.Viewpoint.DragProcess(0, 0, TouchPhase.Began);
        Ui.Viewpoint.DragProcess(0, 0, TouchPhase.Ended);
        Assert.True(Ui.Viewpoint.hasWrapHitPos);
        // A hit 0.5 to 3 from the vehicle's position fits its outside: not its centre, and not the
        // ground far behind it.
        Assert.InRange(Vector3.Distance(Ui.Viewpoint.wrapHitPos, car.Position), 0.5f, 3);
        Frames(2);
        // The camera takes over the exact point, but only when frames run.
        Assert.Equal(Ui.Viewpoint.wrapHitPos, yard.mmcc!.lookAtTarget);
    }

    [Fact]
    public void BoardsNameTheTrucksAndDecorationsKeepToTheHolidays()
    {
        MenuContext context = GameObject.FindFirst<MenuContext>()!;
        (string, bool)[] Boards() =>
            [
                .. context
                    .WorldSpaceCanvas.GetAllInChildren<NameBoard>()
                    .Select(static b =>
                        (b.Text, b.Get<MeshRenderer>()!.Materials[0]!.Colour.R > 0.9f)
                    ),
            ];
        // The live list, not a copy: the new name below reaches the garage as well as the expected
        // boards.
        List<VehiclePreset> owned = GarageManager.Instance.garageData.ownedVehicles!;
        (string, bool)[] Wanted(int selected) =>
            [.. owned.Select((build, slot) => (build.vehicleName, slot == selected))];
        int first = yard.garageIndex;
        Assert.Equal(Wanted(first), Boards());
        // Changed after the boards were made, and in other letters than Latin ones. The board must
        // show it after the next switch.
        owned[1].vehicleName = "Тягач";
        Ui.YardWalk.DoSwitchCar(true);
        // With two slots, 1 - first is the other one: 0 gives 1 and 1 gives 0. Its board must now
        // be the only bright one.
        Assert.Equal(Wanted(1 - first), Boards());

        // Assert.All passes on an empty collection, so without these two checks the loop below
        // could prove nothing.
        Assert.NotEmpty(context.WinterHolidayAdditionals);
        Assert.NotEmpty(context.JulyHolidayAdditionals);
        foreach (
            (int month, int day, bool winter, bool july) in new[]
            {
                (12, 19, false, false),
                (12, 20, true, false),
                (1, 8, true, false),
                (1, 9, false, false),
                (7, 1, false, true),
                (7, 13, false, false),
            }
        )
        {
            // Half past eleven at night shows that a holiday lasts until the end of its last day:
            // 8 January still counts, 9 January doesn't. The winter days run across the turn of
            // the year, from 20 December.
            BackendLogin.Instance.Season.ServerTime = new DateTime(2031, month, day, 23, 30, 0);
            // The holiday is worked out from the server's time first, and only then shown in the
            // yard. In the other order the decorations would be those of the date before.
            BackendLogin.Instance.Season.DetermineHoliday();
            Ui.Opening.ShowSeason();
            Assert.All(context.WinterHolidayAdditionals, d => Assert.Equal(winter, d.Active));
            Assert.All(context.JulyHolidayAdditionals, d => Assert.Equal(july, d.Active));
        }
    }

    [Fact]
    public void AGivenTruckComesToTheYardAndTheShopLeadsBackToIt()
    {
        GarageManager garage = GarageManager.Instance;
        garage.initialized = true;
        VehiclePreset gift = garage.CreateStockVehicle(7, 0);
        // Slot 1 is chosen so that a shift of the indices can be seen.
        yard.SelectOwnedCar(1, out _);
        VehiclePreset selected = garage.GetActiveVehiclePreset();
        garage.AddCustomVehicleToGarageWithWait(gift);
        Frames(600);
        Assert.Same(selected, garage.GetActiveVehiclePreset());
        // The gift goes to the front, so what was slot 1 is now slot 2. The index and the
        // preference must follow, or another vehicle would become the active one.
        Assert.Equal((2, 2), (yard.garageIndex, Preferences.GetInt("activeGarageId")));
        Assert.True(yard.initialized);
        Assert.Same(gift, VehicleSpawner.Current!.cars[0]!.Get<VehicleInfo>()!.vehiclePreset);
        Assert.Equal(3, VehicleSpawner.Current!.cars.Count);

        yard.SelectOwnedCar(0, out _);
        yard.PutVehicleInGarage(0);
        // With false the yard stays empty: 30 frames later it is still not set up. ReturnFromShop
        // is what fills it again.
        yard.DestroyAll(false);
        Frames(30);
        Assert.False(yard.initialized);
        yard.ReturnFromShop(out float yaw);
        Frames(300);
        Assert.True(yard.initialized);
        Assert.False(yard.fromShop);
        Assert.False(Ui.YardWalk.IsInGarage);
        Assert.Equal(290, yaw);
    }

    [Fact]
    public void WhoComesHomeWithATruckFromTheGarageFindsItInTheYard()
    {
        GarageManager garage = GarageManager.Instance;
        // Only two places for three vehicles. The driven one has index 2 and would be left over if
        // the yard were filled in the order of the list.
        yard.maxGarageCount = 2;
        VehiclePreset driven = garage.CreateStockVehicle(7, 0);
        garage.garageData.ownedVehicles!.Add(driven);
        garage.Select(2);
        // With true the yard is cleared and then set up anew by itself as frames run.
        yard.DestroyAll(true);
        Frames(10);
        Until(() => yard.initialized);
        // Compares references: the garage and the vehicle in the yard must hold the very same
        // preset, not an equal one.
        Assert.Same(driven, garage.GetActiveVehiclePreset());
        Assert.Same(driven, PlayerVehicle.Current!.vehiclePreset);
    }

    [Fact]
    public void AfterTheQuestionsOfTheFirstStartTheGarageOffersToFindTheBestSettings()
    {
        Ui.needToAskConsent = true;
        Ui.ShowModalEnum(UIManager.ModalsEnum.Consent);
        // Closing the questions must not lose the offer, which appears when the selection menu is
        // refreshed. By then needBenchmark is off.
        Ui.HideModalEnum(UIManager.ModalsEnum.Consent);
        Ui.ShowMenuEnum(UIManager.MenusEnum.CarSelectionMenu);
        Ui.YardWalk.RefreshCarSelectionMenu();
        Assert.True(Hands.Reads(TextManager.GetText("CheckPerf")));
        Assert.False(Ui.needBenchmark);
    }

    [Fact]
    public void RestorationsStandInTheYardAsFarAsTheyHaveCome()
    {
        GarageManager garage = GarageManager.Instance;
        garage.AddProjectVehicleToGarage(garage.CreateStockVehicle(1, 0), "a", 0);
        garage.AddProjectVehicleToGarage(garage.CreateStockVehicle(0, 0), "b", 2);
        // The last argument above is the number of the track whose steps count for that vehicle:
        // track 0 has 3 steps done, and track 2 has them all.
        AuxCell.SpecialTrack(0).Of(NativeManager.playerData3) = 3;
        AuxCell.SpecialTrack(2).Of(NativeManager.playerData3) = GarageManager.ProjectSteps;
        yard.DestroyAll(true);
        Until(() => yard.projectCars.Count == 2 && yard.initialized);
        (VehicleInfo done, VehicleInfo begun) = (Project(0), Project(1));
        // The finished one was added second but stands first in projectCars. It has no steps left
        // and no dirt.
        Assert.Equal((0, 0f), (Left(done), done.vehiclePreset!.dirtiness));
        // Three steps done and 7 left make the 10 steps of a restoration.
        Assert.Equal((7, 0.95f), (Left(begun), begun.vehiclePreset!.dirtiness));
        Assert.DoesNotContain(begun.axles!.allWheels, static w => w.Object.Active);
        // It has no visible wheels, yet it must stand upright and not tip over.
        Assert.InRange(begun.Object.Up.Y, 0.999f, 1.001f);
        // Its fenders come last.
        Assert.False(begun.Object.Find("VisualAttachments/FenderFlares")!.Active);
        Assert.True(done.Object.Find("VisualAttachments/FenderFlares")!.Active);

        VehicleInfo Project(int i) => yard.projectCars[i]!.Get<VehicleInfo>()!;

        static int Left(VehicleInfo v) => v.vehiclePreset!.auxValues[AuxIndex.ProjectStepsLeft];
    }

    [Fact]
    public void TheEventsVehicleAndTheNewcomersTwoComeAndGo()
    {
        GameObject daily = yard.SpawnDailyCar(GarageManager.Instance.CreateStockVehicle(1, 0))!;
        // Spawning the event's vehicle also points the camera's front target at it.
        Assert.Equal(daily.Get<VehicleInfo>()!.Size.FrontCameraBound, yard.mmcc!.frontTarget);
        yard.SpawnFtueVehicle();
        GameObject[] stands = [daily, yard.FtueVehicleRace!, yard.FtueVehicleCrawl!];
        // Positions are compared only when none of the three is still being spawned.
        Until(() => stands.All(static v => !v.Get<VehicleInfo>()!.spawning));
        GameObject[] places =
        [
            yard.dailySpawnPosition!,
            yard.ftuePositionRace!,
            yard.ftuePositionCrawl!,
        ];
        // Zip pairs by order, so both arrays must list the vehicles and their places in the same
        // sequence.
        foreach ((GameObject vehicle, GameObject place) in stands.Zip(places))
        {
            Assert.InRange(Vector3.Distance(vehicle.Position, place.Position), 0, 0.5f);
            Assert.InRange(Vector3.Dot(vehicle.Forward, place.Forward), 0.99f, 1.01f);
        }
        yard.DespawnDailyCar();
        yard.DespawnFtueVehicles();
        Frames(2);
        // The array still holds the references, so Assert.Null would fail. GameObject's own == is
        // what reports a destroyed object as null.
        Assert.All(stands, static v => Assert.True(v == null));
    }
}
