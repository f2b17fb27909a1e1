/*
 * Checks when routines begin, go on and end, counted in frames that the tests run by hand. Run
 * notes its beginning, the end of its wait and its finally block in the log, so the lines tell how
 * far a routine came and whether it cleaned up. Tests start routines on the host, advance the loop
 * with Frames, 1/60 s at a time, and then compare the log or IsDone.
 */
using System.Collections;

namespace Vostrane.Tests;

public class RoutineTests : EngineTest
{
    class Host : Component;

    readonly List<string> log = [];
    /// <summary>
    /// Field initialisers run before the base constructor, so the host already exists when
    /// EngineTest resets the loop.
    /// </summary>
    readonly Host host = new GameObject("host").Add<Host>();

    IEnumerator Run(string name, object? wait)
    {
        log.Add($"{name} begins");
        try
        {
            yield return wait;
            log.Add($"{name} goes on");
        }
        finally
        {
            log.Add($"{name} ends");
        }
    }

    [Fact]
    public void The_first_stretch_runs_at_once()
    {
        host.StartRoutine(Run("a", null));
        Assert.Equal(["a begins"], log);
        Frames(1);
        Assert.Equal(["a begins", "a goes on", "a ends"], log);
    }

    /// <summary>
    /// Waits come as functions so that each is made inside its own test, after the reset. With
    /// frames of 1/60 s, 0.1 s takes 6 of them.
    /// </summary>
    public static TheoryData<Func<object?>, int> Waits =>
        new()
        {
            { static () => null, 1 },
            { static () => Wait.Seconds(0), 1 },
            { static () => Wait.Seconds(0.1f), 6 },
            { static () => Wait.RealSeconds(0.1f), 6 },
            { static () => Wait.PhysicsStep, 1 },
            { static () => Wait.EndOfFrame, 1 },
            { static () => Wait.Until(static () => Clock.Frame >= 4), 4 },
        };

    [Theory]
    [MemberData(nameof(Waits))]
    public void Each_wait_lasts_its_time(Func<object?> wait, int frames)
    {
        Routine routine = host.StartRoutine(Run("a", wait()));
        int count = 0;
        // The limit turns a routine that never ends into a wrong count instead of a test that
        // hangs.
        while (!routine.IsDone && count < 100)
        {
            Frames(1);
            count++;
        }
        Assert.Equal(frames, count);
    }

    [Fact]
    public void A_paused_game_stops_game_time_only()
    {
        Clock.TimeScale = 0;
        Routine game = host.StartRoutine(Run("game", Wait.Seconds(0.1f)));
        Routine step = host.StartRoutine(Run("step", Wait.PhysicsStep));
        Routine real = host.StartRoutine(Run("real", Wait.RealSeconds(0.1f)));
        // Twenty frames are 0.33 s of real time, enough for the real wait of 0.1 s. The ten frames
        // after the pause give 0.17 s of game time for the other.
        Frames(20);
        Assert.Equal((false, false, true), (game.IsDone, step.IsDone, real.IsDone));
        Clock.TimeScale = 1;
        Frames(10);
        Assert.True(game.IsDone && step.IsDone);
    }

    /// <summary>
    /// Each level starts the next one down and waits for it. As first stretches run at once, all
    /// five begin within the first call, and only depth 0 waits for a frame. The log is written
    /// after the wait, so the deepest comes first.
    /// </summary>
    IEnumerator Chain(int depth)
    {
        if (depth > 0)
            yield return host.StartRoutine(Chain(depth - 1));
        else
            yield return null;
        log.Add($"{depth}");
    }

    [Fact]
    public void Game_time_may_run_ahead_while_waits_in_real_time_last_as_long_as_ever()
    {
        Routine game = host.StartRoutine(Run("game", Wait.Seconds(0.5f)));
        Routine real = host.StartRoutine(Run("real", Wait.RealSeconds(0.5f)));
        // Forty frames add 0.04 s of real time but 0.67 s of game time, so only the game's wait of
        // 0.5 s is over.
        for (int i = 0; i < 40; i++)
            Loop.RunFrame(0.001f, 1 / 60f);
        Assert.Equal((true, false), (game.IsDone, real.IsDone));
    }

    [Fact]
    public void Who_waits_for_another_goes_on_in_the_same_frame()
    {
        host.StartRoutine(Chain(4));
        Frames(1);
        Assert.Equal(["0", "1", "2", "3", "4"], log);
    }

    IEnumerator Fail()
    {
        yield return null;
        throw new InvalidOperationException("broken");
    }

    [Fact]
    public void A_failed_one_holds_up_nobody()
    {
        Routine waiting = host.StartRoutine(Run("a", host.StartRoutine(Fail())));
        Frames(2);
        // An error that is not crossed off here would fail the test in Dispose.
        ExpectError("A routine of Host on 'host'");
        Assert.True(waiting.IsDone);
    }

    [Theory]
    [InlineData("handle", true)]
    [InlineData("name", true)]
    [InlineData("all", true)]
    [InlineData("object off", true)]
    [InlineData("destroyed", true)]
    [InlineData("component off", false)]
    public void What_ends_a_routine_also_runs_its_clean_up(string how, bool ends)
    {
        // The inner one is a part of the outer and ends with it.
        Routine routine = host.StartRoutine(Run("outer", Run("inner", Wait.Seconds(0.5f))), "work");
        // The inner wait of 0.5 s is 30 frames long and the test runs two, so an end can only come
        // from the stop.
        Frames(1);
        switch (how)
        {
            case "handle":
                host.StopRoutine(routine);
                break;
            case "name":
                host.StopRoutine("work");
                break;
            case "all":
                host.StopAllRoutines();
                break;
            case "object off":
                host.Object.Active = false;
                break;
            case "destroyed":
                GameObject.Destroy(host);
                break;
            default:
                host.Enabled = false;
                break;
        }
        Frames(1);
        Assert.Equal(ends, routine.IsDone);
        // No "goes on" appears: a stopped routine runs just its finally blocks, the inner one
        // before the outer.
        string[] ended = ["outer begins", "inner begins", "inner ends", "outer ends"];
        Assert.Equal(ends ? ended : ["outer begins", "inner begins"], log);
    }
}
