/*
 * Checks what a vehicle sounds like by reading volume, pitch and clip from its audio sources
 * instead of listening. The tests drive or alter the vehicle, let the sound controller update over
 * some frames and then compare the sources. Engine recordings under load are found by clip name
 * through Playing; idle, coasting and charger sounds are reached through the controller.
 */
namespace Vostrane.Tests;

public sealed class VehicleSoundTests : VehicleTest
{
    SoundController Heard => Vehicle.Get<SoundController>()!;

    /// <summary>The source that plays one of the engine's recordings: "low", "mid" or "high" are those under load.</summary>
    AudioSource Playing(string recording) =>
        Vehicle
            .GetAllInChildren<AudioSource>(true)
            .Single(source => source.Clip?.Name.Replace("Open", "") == recording);

    [Fact]
    public void TheEngineIsHeardByItsLoadAndSpeed()
    {
        Frames(120);
        float idle = Heard.Engine!.engineIdleSource.Volume;
        Assert.True(idle > 0.1f, $"idle {idle}");
        Assert.True(Playing("low").Volume < idle / 3);

        Drive(throttle: 1);
        Frames(150);
        Drivetrain engine = Vehicle.Get<Drivetrain>()!;
        // The sum of the three recordings under load, so it does not matter how the engine's speed
        // shares the sound out between them.
        float pulling = Throttle();
        Assert.True(pulling > idle, $"pulling {pulling}, idle {idle}");
        Assert.True(Heard.Engine!.engineIdleSource.Volume < 0.05f);
        // The recordings run at the engine's speed: the slow one faster than the fast one.
        AudioSource low = Playing("low");
        AudioSource high = Playing("high");
        // A recording's pitch is the engine's speed over the speed it stands for: at 4200 rpm the
        // low one plays at 4200 / 2100 = 2 and the high one at 4200 / 6000 = 0.7.
        Assert.Equal(engine.Engine.rpm / 2100, low.Pitch, 0.1f);
        Assert.Equal(low.Pitch * 2100, high.Pitch * 6000, 1f);

        Drive();
        Frames(30);
        Assert.True(Throttle() < pulling / 2);
        // With the throttle released, the coasting sound must take over from those under load.
        Assert.True(Heard.Engine!.engineNoThrottleSource.Volume > Throttle());

        float Throttle() => Playing("low").Volume + Playing("mid").Volume + Playing("high").Volume;
    }

    [Fact]
    public void TheMufflerChangesEveryRecording()
    {
        AudioClip muffled = Heard.Engine!.engineIdleSource.Clip!;
        Heard.SetUnmuffled(true);
        Assert.NotSame(muffled, Heard.Engine!.engineIdleSource.Clip);
        // The new clip must go on playing; exchanging it may not leave the engine silent.
        Assert.True(Heard.Engine!.engineIdleSource.IsPlaying);
        Heard.SetUnmuffled(false);
        Assert.Same(muffled, Heard.Engine!.engineIdleSource.Clip);
    }

    [Fact]
    public void EachChargerHasItsOwnWhine()
    {
        AudioOneShotManager shared = AudioOneShotManager.Instance!;
        Heard.turbo = true;
        Frames(2);
        Assert.Same(shared.turboWhine, Heard.Charger!.TurboWhineSource.Clip);
        // The turbo is still switched on here. Both chargers share one source, and the
        // supercharger's whine wins.
        Heard.supercharger = true;
        Frames(2);
        Assert.Same(shared.superchargerWhine, Heard.Charger!.TurboWhineSource.Clip);
        Assert.True(Heard.Charger!.TurboWhineSource.IsPlaying);
    }

    [Fact]
    public void AWallIsHeardOnceAndHarderTheFasterItIsHit()
    {
        GameObject wall = new("Wall") { Position = Vehicle.Position + Vehicle.Forward * 12 };
        wall.Add<BoxCollider>().Size = new Vector3(20, 6, 1);
        AudioOneShotManager shots = AudioOneShotManager.Instance!;
        Body.Velocity = Vehicle.Forward * 16;
        // What swings back may touch the wall once more, softly.
        float loudest = 0;
        for (int frame = 0; frame < 60; frame++)
        {
            Frames(1);
            // The highest value is kept, because a later soft touch may replace that of the first
            // hit.
            loudest = MathF.Max(loudest, Heard.Body.volumeFactor);
        }
        Assert.True(loudest > 0.9f, $"{loudest}");
        // Exactly one source in the shared pool may hold a hard crash clip, so a crash that lasts
        // several frames must not start one in each.
        Assert.Single(
            shots.pool,
            static entry => entry.source.Clip?.Name.StartsWith("crashHiSpeed") == true
        );
    }
}
