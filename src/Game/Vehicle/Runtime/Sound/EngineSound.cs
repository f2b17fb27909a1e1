namespace Vostrane.Game;

/// <summary>
/// The sound of the engine: five recordings that are mixed by load and speed. The pitch of each follows the engine's speed.
/// </summary>
public sealed class EngineSound
{
    /// <summary>Fraction of the red line above which the idle recording is silent.</summary>
    const float IdleRange = 0.35f;

    /// <summary>Fraction of its speed by which an idling engine varies up and down.</summary>
    const float Hunting = 0.04f;

    /// <summary>Seconds that the starter motor runs.</summary>
    const float StarterTime = 0.9f;

    // Volumes of the three recordings with an open throttle, by the engine speed as a fraction of the red line. Where two
    // recordings overlap, the squares of their volumes add up to one, so that the sound is equally loud at all speeds.
    static readonly Curve LowThrottleCurve = Curve.Through((0.3f, 1), (0.45f, 0.71f), (0.6f, 0));
    static readonly Curve MidThrottleCurve = Curve.Through(
        (0.3f, 0),
        (0.45f, 0.71f),
        (0.6f, 1),
        (0.75f, 0.71f),
        (0.9f, 0)
    );
    static readonly Curve HighThrottleCurve = Curve.Through((0.6f, 0), (0.75f, 0.71f), (0.9f, 1));

    readonly SoundController sounds;
    readonly EngineLayer engineIdle;
    readonly EngineLayer engineNoThrottle;
    readonly EngineLayer engineThrottle;
    readonly EngineLayer engineMidRpmThrottle;
    readonly EngineLayer engineHighRpmThrottle;
    readonly EngineLayer[] layers;

    /// <summary>Plays the pops from the exhaust while the throttle is closed.</summary>
    readonly AudioSource popSource;

    public AudioSource engineIdleSource => engineIdle.Source;
    public AudioSource engineNoThrottleSource => engineNoThrottle.Source;

    /// <summary>Engine speed as a fraction of the red line.</summary>
    public float factor { get; private set; } = 1;

    /// <summary>Whether the exhaust has no muffler.</summary>
    bool isUnmuffled;

    /// <summary>
    /// Volume factor for the idle recording. It makes the idle as loud as the vehicle model's sound settings say, whatever
    /// the model's idle speed is.
    /// </summary>
    float idleModifier = 1;

    /// <summary>The pitch of all recordings is divided by this: above 1, the engine sounds slower than it turns.</summary>
    float rpmFactor = 1;

    /// <summary>
    /// How much louder this vehicle model's engine gets when the throttle is opened, compared with other engines of its type
    /// (1).
    /// </summary>
    float load = 1;

    /// <summary>How much louder an upgraded engine pulls than the stock one.</summary>
    float strength = 1;

    // Uneven idle of an engine with a sharp camshaft. camVolumeMult: how strongly the volume dips at each pulse. camVolBoost:
    // what is added to the volume to make up for the dips. camVolumeModSmoothness: seconds over which the volume is smoothed.
    const float camVolumeMult = 32;
    const float camVolBoost = 0.33f;
    const float camVolumeModSmoothness = 0.025f;
    EngineLopeProfile? CamProfile;
    float smoothedVolumeMod = 1;
    float camVolumeModVelocity;

    float heardRpm;
    float heardRpmVelocity;

    /// <summary>Seconds since the engine started; below 0 it isn't running yet.</summary>
    float sinceStart = -StarterTime;

    /// <summary>Seconds until the recordings jump to another position, to hide repetition.</summary>
    float untilJump = 1;

    public EngineSound(SoundController sounds)
    {
        this.sounds = sounds;
        layers = [.. VehicleVoice.Layers.Select(_ => new EngineLayer(Make(true)))];
        (engineIdle, engineNoThrottle, engineThrottle) = (layers[0], layers[1], layers[2]);
        (engineMidRpmThrottle, engineHighRpmThrottle) = (layers[3], layers[4]);
        popSource = Make(false);

        AudioSource Make(bool loop) =>
            sounds.CreateAudioSource(null, loop, false, sounds.EnginePlace, true);
    }

    /// <summary>Loads the recordings for an engine type, as this vehicle model plays them.</summary>
    public void TakeVoice(VehicleVoice voice)
    {
        for (int i = 0; i < layers.Length; i++)
            layers[i].Take(voice, i);
        popSource.Timbre = voice.Timbre;
        rpmFactor = voice.Number("speed", 1);
        load = voice.Number("load", 1);
        strength = voice.Strength;
        CamProfile = voice.Cam;
        CarEngine engine = sounds.drivetrain!.Engine;
        float idleSpeed = Math.Clamp(engine.minRPM / engine.maxRPM, 0.05f, 0.3f);
        idleModifier = voice.Number("idleShare", 0.36f) / ((IdleRange / idleSpeed - 1) * 0.05f);
        SetUnmuffled(isUnmuffled);
    }

    /// <summary>Changes between the recordings with and without a muffler.</summary>
    public void SetUnmuffled(bool unmuffled)
    {
        isUnmuffled = unmuffled;
        foreach (EngineLayer layer in layers)
            layer.Play(unmuffled);
    }

    public void Update(float throttle)
    {
        Drivetrain drivetrain = sounds.drivetrain!;
        CarEngine engine = drivetrain.Engine;
        // The physics give even an electric motor a clutch that slips, which must not be heard. So its pitch follows the side
        // of the clutch that turns with the wheels. A CVT changes its ratio at once, so the engine speed is smoothed, or the
        // pitch would warble.
        heardRpm =
            sounds.electric ? MathF.Abs(drivetrain.clutch.clutchSpeed) * engine.angularVelo2RPM
            : drivetrain.Gearbox.isCvt
                ? Maths.SmoothDamp(heardRpm, engine.rpm, ref heardRpmVelocity, 0.15f, Clock.Delta)
            : engine.rpm;
        float f = factor = heardRpm / engine.maxRPM;
        // A stopped engine is silent; a starting one fades in.
        float running = Maths.Clamp01((heardRpm - 150) / 250) * Maths.Clamp01(sinceStart * 6);
        // The speed of an idling engine is never quite even: it varies at random.
        float hunt = Noise.Perlin((float)Clock.Time, sounds.Phase * 50) - 0.5f;
        // Adds a slower variation, so that the rhythm of the idling engine doesn't repeat after a few seconds.
        hunt += Noise.Perlin((float)Clock.Time * 0.27f, sounds.Phase * 50 + 20) - 0.5f;
        float flare =
            1
            + 0.5f * MathF.Exp(-4 * MathF.Max(sinceStart, 0)) * running
            + Hunting * hunt * Maths.Clamp01(1 - f / IdleRange);
        float idling = f > IdleRange ? 0 : (IdleRange / (f + 0.000001f) - 1) * 0.05f * idleModifier;
        engineIdleSource.Volume =
            Maths.Clamp01((1.2f - throttle) * engineIdle.Volume * idling)
            * Lope(heardRpm)
            * (1 + 0.4f * hunt)
            * running;
        engineNoThrottleSource.Volume =
            Maths.Clamp01((1 - throttle) * engineNoThrottle.Volume * f) * running;
        SetThrottleLayers(throttle, f, engine.misfireMult);
        foreach (EngineLayer layer in layers)
        {
            layer.Source.Pitch = flare * heardRpm / (rpmFactor * layer.Rpm + 0.000001f);
            SoundController.KeepAlive(layer.Source);
        }
        KeepInStep();
        Pop(throttle, f * running);
    }

    /// <summary>Volume of the idle of an engine with a sharp camshaft, which dips at each pulse.</summary>
    float Lope(float rpm)
    {
        float lope = 1;
        if (CamProfile is { } profile)
            CammedIdleSimulator.GetCammedIdleEnvelope(
                rpm,
                profile,
                1,
                camVolumeMult,
                out lope,
                out _
            );
        smoothedVolumeMod = Maths.SmoothDamp(
            smoothedVolumeMod,
            lope + camVolBoost,
            ref camVolumeModVelocity,
            camVolumeModSmoothness,
            Clock.Delta
        );
        return MathF.Max(0, smoothedVolumeMod);
    }

    /// <summary>
    /// Sets the volumes of the open-throttle recordings, each of which covers a range of engine speeds. <c>f</c> is the
    /// engine speed as a fraction of the red line. <c>misfireMult</c> is below 1 while the engine misfires, which makes it
    /// quieter.
    /// </summary>
    void SetThrottleLayers(float throttle, float f, float misfireMult)
    {
        Set(engineThrottle, LowThrottleCurve);
        Set(engineMidRpmThrottle, MidThrottleCurve);
        Set(engineHighRpmThrottle, HighThrottleCurve);

        void Set(EngineLayer layer, Curve share) =>
            layer.Source.Volume =
                share.Evaluate(f)
                * misfireMult
                * strength
                * Maths.Clamp01((throttle * load + 0.2f) * layer.Volume * f);
    }

    /// <summary>
    /// Keeps the recordings in phase: one that fades in starts at the same point of the engine cycle as the loudest, or they
    /// would cancel each other out. About once a second, all jump ahead by some cycles to hide repetition.
    /// </summary>
    void KeepInStep()
    {
        bool jumps = (untilJump -= Clock.Delta) < 0;
        if (jumps)
            untilJump = Chance.Effects.Range(0.6f, 1.4f);
        EngineLayer? leader = null;
        foreach (EngineLayer layer in layers)
            if (layer.WasHeard && !(layer.Source.Volume <= leader?.Source.Volume))
                leader = layer;
        foreach (EngineLayer layer in layers)
        {
            bool heard = layer.IsHeard;
            if (heard && !layer.WasHeard && leader is not null)
                Move(layer, leader.Source.Time * leader.Rpm / layer.Rpm);
            else if (heard && jumps)
                Move(layer, layer.Source.Time + Chance.Effects.Range(3, 30) * layer.Cycle);
            layer.WasHeard = heard;
        }

        static void Move(EngineLayer layer, float time) =>
            layer.Source.Time = time % layer.Source.Clip!.Length;
    }

    /// <summary>
    /// Plays irregular pops of fuel that burns late in the exhaust, while the throttle is closed at high engine speed.
    /// </summary>
    void Pop(float throttle, float f)
    {
        if (throttle > 0.1f || f < 0.3f || sounds.electric)
            return;
        float often = (isUnmuffled ? 9 : 3) * f;
        if (Chance.Effects.Range(0f, 1) > often * Clock.Delta)
            return;
        popSource.Pitch = Chance.Effects.Range(0.7f, 1.3f);
        popSource.PlayOnce(
            SoundController.Shared.pop,
            Chance.Effects.Range(0.1f, 0.4f) * (isUnmuffled ? 1.8f : 1)
        );
    }

    /// <summary>
    /// Updates the starter motor of the player's engine, and returns whether it is running. It runs for a moment as soon as
    /// the vehicle is ready; pressing the throttle ends it early.
    /// </summary>
    /// <param name="spawning">Whether the vehicle is still being built.</param>
    public bool TurnsOver(bool spawning)
    {
        if (!sounds.myCar || sounds.electric)
        {
            sinceStart = 10;
            return false;
        }
        if (spawning)
            sinceStart = -StarterTime - 0.5f;
        else
            sinceStart += Clock.Delta;
        if (sinceStart < 0 && sounds.drivetrain!.throttle > 0.3f)
            sinceStart = 0;
        return sinceStart is > -StarterTime and < 0;
    }
}
