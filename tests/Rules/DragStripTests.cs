/*
 * Checks DragLaneManager at three depths: time text and plausibility as plain tables, staging and
 * false starts on a bare lane stepped frame by frame, and a run by keys in a loaded level. A bare
 * lane gets its strip from the name of its parent object. The run by keys moves the truck before
 * the beam through a scene hook, drives, and then compares the lane's timer with the account's
 * board.
 */
namespace Vostrane.Tests;

/// <summary>Times on the drag strip: how they are written, and which can be true.</summary>
public sealed class DragStripTests : GameFixture
{
    [Theory]
    [InlineData(75.4321f, "01:15.432")]
    [InlineData(0, "00:00.000")]
    [InlineData(-0.2f, "--:--.--")]
    public void TimesAreWrittenWithThousandths(float time, string text) =>
        Assert.Equal(text, DragLaneManager.FormatTime(time));

    /// <summary>
    /// On "1/4" a finishing speed of 81 goes with 16.9 seconds but not with 8.
    /// </summary>
    [Theory]
    [InlineData("1/4", 16.9f, 81, true)]
    // Quicker than its own speed at the finish.
    [InlineData("1/4", 8, 81, false)]
    [InlineData("1/8-sand", 1.9f, 400, false)]
    [InlineData("1/8", 20, 0, false)]
    [InlineData("water", 0, 0, true)]
    public void OnlyPossibleTimesCount(string strip, float seconds, float speed, bool valid)
    {
        DragLaneManager lane = new GameObject(
            "LeftLane",
            new GameObject(strip)
        ).Add<DragLaneManager>();
        Assert.Equal(valid, lane.ValidateTimeVsSpeed(seconds, speed));
    }

    [Fact]
    public void WhoLeavesTheBeamTooEarlyHasAFalseStart()
    {
        DragLaneManager lane = new GameObject(
            "LeftLane",
            new GameObject("1/8")
        ).Add<DragLaneManager>();
        // SetStaged only sets the stage; the frames in between let the lane act on it, so staging
        // and leaving must not fall into one frame.
        Hands.Frame();
        lane.SetStaged(true);
        Hands.Frame();
        Assert.False(lane.startAllowed);
        lane.SetStaged(false);
        Hands.Frame();
        Assert.True(lane.reactionTimer < 0);
        Assert.True(lane.firedStartMessage);
    }

    [Fact]
    public void AfterAFalseStartTheLaneIsFreeAsSoonAsTheDriverIsBackAtTheBeam()
    {
        DragLaneManager lane = new GameObject(
            "LeftLane",
            new GameObject("1Mile")
        ).Add<DragLaneManager>();
        Hands.Frame();
        lane.SetStaged(true);
        Hands.Frame();
        lane.SetStaged(false);
        // The race still starts after a false start. It then runs on without a finish until the
        // pre-stage beam ends it, and staging begins a second countdown.
        Until(() => lane.raceOn, 600);
        for (int i = 0; i < 200; i++)
            Hands.Frame();
        lane.SetPreStaged(true);
        Hands.Frame();
        Assert.False(lane.raceOn);
        lane.SetStaged(true);
        Hands.Frame();
        Assert.False(lane.startAllowed);
        Until(() => lane.raceOn, 600);
    }

    /// <summary>On the stage beam the brake holds until green; the time then stands on the account's board.</summary>
    [Fact]
    public void ARunByKeysFromBeamToFinishArrivesOnTheBoard()
    {
        ModelTemplates.Install();
        LevelList.Register();
        VehicleSpawner.presetForNextLevel = new VehiclePreset(0);
        Scenes.SceneLoaded += StandBeforeTheBeam;
        Ui.Travel.LoadLevel(LevelList.Levels.Single(static level => level.IsRanked).Number);
        Until(static () => PlayerVehicle.IsReady, 3000);
        // SceneLoaded outlives this test, so the hook is taken off as soon as the truck stands in
        // its place.
        Scenes.SceneLoaded -= StandBeforeTheBeam;
        RigidBody truck = PlayerVehicle.Object!.Get<RigidBody>()!;
        DragLaneManager lane = Strip().LeftLane;

        // Nobody races up to the beam.
        for (int i = 0; i < 900 && !lane.staged; i++)
            Hold(Key.W, truck.Velocity.Length() < 1);
        Hold(Key.W, false);
        Hold(Key.S, true);
        Vector3 place = truck.Position;
        Until(() => lane.raceOn, 600);
        Assert.True(lane.staged);
        Assert.InRange(Vector3.Distance(truck.Position, place), 0, 0.3f);
        Hold(Key.S, false);
        Hold(Key.W, true);
        Until(() => !lane.raceOn, 2400);
        Hold(Key.W, false);

        Assert.InRange(lane.reactionTimer, 0, 2);
        Assert.InRange(lane.raceTimer, 8, 25);
        HearAccount();
        for (int i = 0; i < 330; i++)
            Hands.Frame();
        int? told = null;
        BackendLogin.Instance.Client.Ask(
            static player => player.Leaderboard("TimeFastestMotor", 0, 50),
            entries => told = entries.Single().StatValue,
            static error => Assert.Fail(error.Report)
        );
        HearAccount();
        // The board keeps negative thousandths: a run of 12.5 seconds stands there as about
        // -12500.
        Assert.InRange(-told!.Value / 1000f, lane.raceTimer - 0.05f, lane.raceTimer + 0.05f);
    }

    static DragStripManager Strip() =>
        GameObject.FindAll<DragStripManager>().Single(static strip => strip.Name == "1/8");

    static void StandBeforeTheBeam(Scene scene)
    {
        GameObject strip = Strip().Object;
        Vector3 place = strip.TransformPoint(new Vector3(-2.15f, 0.2f, -8));
        GameObject.FindByTag("CarCol")!.SetPose(place, strip.Rotation);
    }

    static void Hold(Key key, bool down) => Hands.Frame(() => Input.SetKey(key, down));

    /// <summary>
    /// Asks before each frame. With a limit of 600 the check fails at i = 601, so a condition that
    /// stays false ends the test instead of hanging it.
    /// </summary>
    static void Until(Func<bool> done, int frames)
    {
        for (int i = 0; !done(); i++)
        {
            Assert.InRange(i, 0, frames);
            Hands.Frame();
        }
    }
}
