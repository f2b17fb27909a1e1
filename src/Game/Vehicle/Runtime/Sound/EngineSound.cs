namespace Vostrane.Game;

/// <summary>The engine: five recordings that blend by load and speed, each played at the engine's own speed.</summary>
public sealed class EngineSound
{
    /// <summary>Share of the red line above which the idle is silent.</summary>
    const float IdleRange = 0.35f;

    /// <summary>Idle variation: share of its speed by which an engine at rest hunts up and down.</summary>
    const float Hunting = 0.04f;

    /// <summary>Seconds that the starter needs.</summary>
    const float StarterTime = 0.9f;

    // Loudness of the throttle's recordings by the part of the red line. Where two meet, their powers add up to one.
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

    /// <summary>Plays the single pops of a shut throttle.</summary>
    readonly AudioSource popSource;

    public AudioSource engineIdleSource => engineIdle.Source;
    public AudioSource engineNoThrottleSource => engineNoThrottle.Source;
    public AudioSource engineThrottleSource => engineThrottle.Source;
    public AudioSource engineMidRpmThrottleSource => engineMidRpmThrottle.Source;
    public AudioSource engineHighRpmThrottleSource => engineHighRpmThrottle.Source;

    /// <summary>Engine speed over the red line.</summary>
    public float factor { get; private set; } = 1;

    /// <summary>The exhaust has no muffler.</summary>
    bool isUnmuffled;

    /// <summary>Volume factor that brings the idle to its loudness at the model's own idle speed.</summary>
    float idleModifier = 1;

    /// <summary>Pitch correction: above 1 the engine sounds slower than it turns.</summary>
    float rpmFactor = 1;

    // Uneven idle of a sharp camshaft: how far and how fast the volume swings.
    const float camVolumeMult = 32;
    const float camVolBoost = 0.33f;
    const float camVolumeModSmoothness = 0.025f;
    EngineLopeProfile? CamProfile;
    float smoothedVolumeMod = 1;
    float camVolumeModVelocity;

    float heardRpm;
    float heardRpmVelocity;

    /// <summary>Seconds since the engine started; below zero it stands.</summary>
    float sinceStart = -StarterTime;

    /// <summary>Seconds until the recordings go on at another place.</summary>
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

    /// <summary>Takes the recordings of an engine type, as this model plays them.</summary>
    public void TakeVoice(VehicleVoice voice)
    {
        for (int i = 0; i < layers.Length; i++)
            layers[i].Take(voice, i);
        popSource.Timbre = voice.Timbre;
        rpmFactor = voice.Number("speed", 1);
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
        // An electric motor turns with the wheels: the clutch that slips as it pulls away must not be heard.
        // A belt finds a new ratio at once where gears would take a moment: heard as it is, the engine would warble.
        heardRpm =
            sounds.electric ? MathF.Abs(drivetrain.clutch.clutchSpeed) * engine.angularVelo2RPM
            : drivetrain.Gearbox.isCvt
                ? Maths.SmoothDamp(heardRpm, engine.rpm, ref heardRpmVelocity, 0.15f, Clock.Delta)
            : engine.rpm;
        float f = factor = heardRpm / engine.maxRPM;
        // An engine that stands is silent, and one that is started comes up gently.
        float running = Maths.Clamp01((heardRpm - 150) / 250) * Maths.Clamp01(sinceStart * 6);
        // The engine flares up when it starts, and never idles quite evenly.
        float hunt = Noise.Perlin((float)Clock.Time, sounds.Phase * 50) - 0.5f;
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

    /// <summary>Volume of the idle with a sharp camshaft, which dips with each weak pulse.</summary>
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

    /// <summary>Sets the volumes of the recordings with an open throttle, which share the range of speeds.</summary>
    void SetThrottleLayers(float throttle, float f, float misfireMult)
    {
        Set(engineThrottle, LowThrottleCurve);
        Set(engineMidRpmThrottle, MidThrottleCurve);
        Set(engineHighRpmThrottle, HighThrottleCurve);

        void Set(EngineLayer layer, Curve share) =>
            layer.Source.Volume =
                share.Evaluate(f)
                * misfireMult
                * Maths.Clamp01((throttle + 0.2f) * layer.Volume * f);
    }

    /// <summary>
    /// Keeps the recordings in step. Each begins with the first cylinder's stroke, and one that fades in joins the
    /// stroke of the loudest, or the two would blot out each other's tones. About once a second they go on some engine
    /// cycles further, so that nobody hears them repeat.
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
    /// Plays pops of fuel that burns late in the pipe, at no regular time, while a fast engine has its throttle shut.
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
    /// Whether the starter turns the player's engine, which it does when the vehicle has come to its place; the
    /// throttle cuts that short.
    /// </summary>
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
