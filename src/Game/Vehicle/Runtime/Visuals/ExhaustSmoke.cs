namespace Vostrane.Game;

/// <summary>Exhaust smoke, which depends on load and fuel mixture. A lean engine misfires, a rich one backfires.</summary>
[Order(5)]
public class ExhaustSmoke : Component
{
    /// <summary>Distance in metres from the camera beyond which no smoke is shown.</summary>
    const float Sight = 70;

    /// <summary>Puffs of smoke per second from an idling engine; more and smaller ones would look no better.</summary>
    const float IdleRate = 15;

    /// <summary>The greatest number of puffs from one outlet at a time, and the longest life of a puff in seconds.</summary>
    const int MostPuffs = 260;
    const float LongestLife = 2;

    static readonly Color petrol = new(0.72f, 0.74f, 0.78f, 0.06f);
    static readonly Color petrolLoad = new(0.6f, 0.61f, 0.64f, 0.1f);
    static readonly Color diesel = new(0.4f, 0.4f, 0.41f, 0.1f);
    static readonly Color dieselLoad = new(0.13f, 0.125f, 0.12f, 0.34f);

    static readonly Material defaultFartMat = GroundEffects.Look("smoke");
    static readonly Material underwaterFartMat = GroundEffects.Look("ring");
    static readonly Material mudFartMat = GroundEffects.Look("mud");

    /// <summary>Factor for the amount of exhaust smoke: usually 1, more during a backfire, less during misfires.</summary>
    float backfireBurstMult = 1;

    /// <summary>Index of the exhaust outlet that the current backfire comes from.</summary>
    int burstingOutlet;
    int burstingFrames;
    int misfiringFrames;

    Drivetrain drivetrain = null!;
    SoundController? sound;
    (ParticleSystem Smoke, WaterDetectorWheel Water)[] outlets = [];

    /// <summary>Smoke clouds of all outlets.</summary>
    public IEnumerable<ParticleSystem> Clouds => outlets.Select(static o => o.Smoke);

    protected override void OnFirstFrame()
    {
        drivetrain = Get<Drivetrain>()!;
        sound = Get<SoundController>();
        if (drivetrain.Engine.myEngine == DefaultAttachmentData.EngineTypes.EV)
            return;
        outlets = [.. drivetrain.vehicleInfo!.Exhausts.ExhaustOutlets.Select(Make)];
    }

    static (ParticleSystem, WaterDetectorWheel) Make(GameObject outlet)
    {
        GameObject holder = new("Smoke", outlet) { Layer = outlet.Layer };
        ParticleSystem smoke = holder.Add<ParticleSystem>();
        (smoke.MaxParticles, smoke.Lifetime) = (MostPuffs, new Vector2(0.8f, LongestLife));
        (smoke.Speed, smoke.Drag, smoke.Gravity) = (new Vector2(0.7f, 1.1f), 1.2f, -0.03f);
        (smoke.Size, smoke.SizeOverLife) = (
            new Vector2(0.22f, 0.36f),
            Curve.Linear(0, 0.3f, 1, 2.6f)
        );
        (smoke.ShapeRadius, smoke.Spin) = (0.03f, new Vector2(-50, 50));
        smoke.Material = defaultFartMat;
        return (smoke, WaterDetectorWheel.AddToExhaust(outlet));
    }

    protected override void OnPhysicsStep()
    {
        if (outlets.Length == 0)
            return;
        VehicleInfo vehicle = drivetrain.vehicleInfo!;
        bool seen =
            !GameStateManager.isMenu && vehicle.camDistance < Sight && drivetrain.Engine.rpm > 200;
        foreach ((ParticleSystem outlet, _) in outlets)
            outlet.Emitting = seen;
        if (!seen)
            return;
        Misfire();
        Backfire();
        Blow();
    }

    void Misfire()
    {
        float lean = MathF.Max(0, 2 * (0.5f - drivetrain.Engine.Spec.fuelMixture));
        if (
            misfiringFrames == 0
            && Chance.Effects.Range(drivetrain.Engine.Spec.diesel ? -80f : -120f, 1)
                <= 1 - lean * (drivetrain.throttle + 0.1f)
        )
            return;
        float mult = misfiringFrames++ == 0 ? 0.2f : drivetrain.Engine.misfireMult + 0.075f;
        backfireBurstMult = 0.1f;
        if (misfiringFrames > 9 || mult > 1)
            (mult, backfireBurstMult, misfiringFrames) = (1, 1, 0);
        drivetrain.Engine.Misfire(mult);
    }

    void Backfire()
    {
        float rich = MathF.Max(0, 2 * (drivetrain.Engine.Spec.fuelMixture - 0.5f));
        float load =
            drivetrain.throttle * Maths.Clamp01(drivetrain.Engine.rpm / drivetrain.Engine.maxRPM);
        bool nitrous = drivetrain.Engine.nitrousMult > 1;
        if (
            nitrous
            || Chance.Effects.Range(drivetrain.Engine.Spec.diesel ? -18f : -8f, 1)
                > 1 - load * rich * rich + 0.1f
        )
        {
            if (sound != null)
                sound!.Backfires.ForceBackfire(
                    nitrous
                        || Chance.Effects.Range(drivetrain.Engine.Spec.diesel ? -2f : -1f, 1) > 0.6f
                );
            if (burstingFrames == 0)
                (backfireBurstMult, burstingOutlet, burstingFrames) = (
                    5,
                    Chance.Effects.Range(0, 2),
                    1
                );
        }
        if (burstingFrames == 0)
            return;
        backfireBurstMult -= 0.8f;
        if (++burstingFrames > 5 || backfireBurstMult < 1.01f)
            (backfireBurstMult, burstingFrames) = (1, 0);
    }

    void Blow()
    {
        float e = Math.Clamp(drivetrain.Engine.Spec.fuelMixture, 0.1f, 1);
        float r = Maths.Clamp01(drivetrain.Engine.rpm / drivetrain.Engine.maxRPM);
        float load = Maths.Clamp01(drivetrain.throttle);
        Color colour = drivetrain.Engine.Spec.diesel
            ? Color.Lerp(diesel, dieselLoad, load)
            : Color.Lerp(petrol, petrolLoad, load);
        colour.A *= Math.Clamp(drivetrain.Engine.Spec.fuelMixture, 0.35f, 1.2f);
        // At speed, exhaust smoke spreads over a longer distance. There are more puffs then, each of them more transparent,
        // so that they don't look like a string of beads, nor like a dark spot in the snow that the wheels throw up.
        float stretched = 1 + 0.3f * MathF.Abs(drivetrain.velo);
        colour.A /= stretched;
        // Diesel engines make more smoke under load.
        float thick = drivetrain.Engine.Spec.diesel ? 4 : 2;
        for (int n = 0; n < outlets.Length; n++)
        {
            float burst = burstingOutlet == n || misfiringFrames > 0 ? backfireBurstMult : 1;
            (ParticleSystem outlet, WaterDetectorWheel water) = outlets[n];
            // If there were more puffs than the outlet may have at a time, they would leave in bursts with gaps between them.
            outlet.Rate = MathF.Min(
                burst * IdleRate * (1 + r + thick * e * load) * MathF.Min(stretched, 3),
                MostPuffs / LongestLife
            );
            outlet.SpeedMultiplier = 1 + burst * (load * e + 0.5f) * 1.5f * r;
            outlet.SizeMultiplier = 0.7f + 0.5f * thick * e * load;
            outlet.Colour =
                !water.inWater ? colour
                : water.inDeepMud ? GroundEffects.WetMud
                : GroundEffects.Water;
            Dive(outlet, water);
        }
    }

    /// <summary>
    /// Changes what comes out of an exhaust outlet: smoke in the air, short-lived bubbles under water, and flying lumps of
    /// mud in deep mud.
    /// </summary>
    static void Dive(ParticleSystem outlet, WaterDetectorWheel water)
    {
        Material wanted =
            !water.inWater ? defaultFartMat
            : water.inDeepMud ? mudFartMat
            : underwaterFartMat;
        if (ReferenceEquals(outlet.Material, wanted))
            return;
        outlet.Material = wanted;
        (outlet.Gravity, outlet.LifetimeMultiplier) =
            !water.inWater ? (-0.03f, 1)
            : water.inDeepMud ? (-0.2f, 0.2f)
            : (-0.5f, 0.3f);
    }
}
