namespace Vostrane.Game;

/// <summary>The engine: five recordings that blend by load and speed, each played at the engine's own speed, with charger and gears.</summary>
public partial class SoundController
{
    /// <summary>Share of the red line above which the idle is silent.</summary>
    const float IdleRange = 0.35f;

    // Loudness of the throttle's recordings by the part of the red line. Where two meet, their powers add up to one.
    Curve LowThrottleCurve = Curve.Through((0.3f, 1), (0.45f, 0.71f), (0.6f, 0));
    Curve MidThrottleCurve = Curve.Through(
        (0.3f, 0),
        (0.45f, 0.71f),
        (0.6f, 1),
        (0.75f, 0.71f),
        (0.9f, 0)
    );
    Curve HighThrottleCurve = Curve.Through((0.6f, 0), (0.75f, 0.71f), (0.9f, 1));

    /// <summary>Loudness of a shut throttle by the part of the red line, where a model has such a curve.</summary>
    Curve NoThrottleCurve = Curve.Through((0, 1), (1, 1));
    public bool hasNoThrottleCurve { get; private set; }

    /// <summary>Volume factor that brings the idle to its loudness at the model's own idle speed.</summary>
    float idleModifier = 1;
    float idlefactor;

    public bool turbo;
    public bool supercharger;
    float turboWhineVolume = 1;
    float turboWhinePitch = 1;
    float turboBlowoffVolume = 0.7f;
    float turboBlowoffPitch = 1;
    float turboFactor;
    float oldTurboFactor;

    float transmissionVolume = 0.5f;

    /// <summary>Racing gears, which whine in a strong engine.</summary>
    public bool hasRacingGears;
    float transmissionVolumeReverse = 0.5f;
    float transmissionSourcePitch = 1;

    // An idle that lopes.
    bool isCammed;
    EngineLopeProfile CamProfile;
    float camVolumeMult = 32;
    float camVolBoost = 0.33f;
    float camPitchMult = 1;
    float camVolumeModSmoothness = 0.025f;
    float smoothedVolumeMod = 1;
    float camVolumeModVelocity;

    public AudioSource? TurboWhineSource { get; private set; }
    AudioSource? TurboBlowoffSource;

    float heardRpm;
    float heardRpmVelocity;

    /// <summary>Idle variation: share of its speed by which an engine at rest hunts up and down.</summary>
    const float Hunting = 0.04f;

    /// <summary>Seconds that the starter needs.</summary>
    const float StarterTime = 0.9f;

    /// <summary>Seconds since the engine started; below zero it stands.</summary>
    float sinceStart = -StarterTime;

    void UpdateEngineSounds()
    {
        float throttle = drivetrain!.throttle;
        // An electric motor turns with the wheels: the clutch that slips as it pulls away must not be heard.
        // A belt finds a new ratio at once where gears would take a moment: heard as it is, the engine would warble.
        heardRpm =
            electric ? MathF.Abs(drivetrain.clutch.clutchSpeed) * drivetrain.Engine.angularVelo2RPM
            : drivetrain.Gearbox.isCvt
                ? Maths.SmoothDamp(
                    heardRpm,
                    drivetrain.Engine.rpm,
                    ref heardRpmVelocity,
                    0.15f,
                    Clock.Delta
                )
            : drivetrain.Engine.rpm;
        float rpm = heardRpm;
        float f = factor = rpm / drivetrain.Engine.maxRPM;
        idlefactor = f > IdleRange ? 0 : (1 - IdleRange / (f + 0.000001f)) * -0.05f * idleModifier;
        float lope = 1;
        float wobble = 1;
        if (isCammed)
            CammedIdleSimulator.GetCammedIdleEnvelope(
                rpm,
                CamProfile,
                camPitchMult,
                camVolumeMult,
                out lope,
                out wobble
            );
        smoothedVolumeMod = Maths.SmoothDamp(
            smoothedVolumeMod,
            lope + camVolBoost,
            ref camVolumeModVelocity,
            camVolumeModSmoothness,
            Clock.Delta
        );
        // An engine that stands is silent, and one that is started comes up gently.
        float running = Maths.Clamp01((rpm - 150) / 250) * Maths.Clamp01(sinceStart * 6);
        // The engine flares up when it starts, and never idles quite evenly.
        float hunt = Noise.Perlin((float)Clock.Time, TyreSounds.randomPitches[0] * 50) - 0.5f;
        float flare =
            1
            + 0.5f * MathF.Exp(-4 * MathF.Max(sinceStart, 0)) * running
            + Hunting * hunt * Maths.Clamp01(1 - f / IdleRange);
        engineIdleSource!.Volume =
            Maths.Clamp01((1.2f - throttle) * engineIdleVolume * idlefactor)
            * MathF.Max(0, smoothedVolumeMod)
            * (1 + 0.4f * hunt)
            * running;
        engineNoThrottleSource!.Volume =
            Maths.Clamp01((1 - throttle) * engineNoThrottleVolume * f)
            * (hasNoThrottleCurve ? NoThrottleCurve.Evaluate(f) : 1)
            * running;
        SetThrottleLayers(throttle, f);
        if (rpmFactorCalc)
            for (int i = 0; i < layers.Length; i++)
                layers[i].Pitch = flare * rpm / (rpmFactor * speeds[i] + 0.000001f);
        else
            SetPitchesByFactor(f, wobble);
        foreach (AudioSource layer in layers)
            KeepAlive(layer);
        KeepInStep();
        UpdateCharger(throttle, f);
        UpdateOverrun(throttle, f);
    }

    /// <summary>
    /// Sets the volumes of the recordings with an open throttle, which share the range of speeds; one that stands alone
    /// has all of it.
    /// </summary>
    void SetThrottleLayers(float throttle, float f)
    {
        engineThrottleSource!.Volume = Loudness(
            engineThrottleVolume,
            hasHighRpmSound ? LowThrottleCurve.Evaluate(f) : 1
        );
        engineMidRpmThrottleSource!.Volume =
            hasMidRpmSound && hasHighRpmSound
                ? Loudness(engineMidRpmThrottleVolume, MidThrottleCurve.Evaluate(f))
                : 0;
        engineHighRpmThrottleSource!.Volume = hasHighRpmSound
            ? Loudness(engineHighRpmThrottleVolume, HighThrottleCurve.Evaluate(f))
            : 0;

        float Loudness(float volume, float weight) =>
            weight * drivetrain!.Engine.misfireMult * Maths.Clamp01((throttle + 0.2f) * volume * f);
    }

    /// <summary>Sets the pitches of recordings whose own engine speed nobody knows.</summary>
    void SetPitchesByFactor(float f, float wobble)
    {
        engineIdleSource!.Pitch = wobble * engineIdlePitchFactor * f / 3 + 0.5f;
        engineNoThrottleSource!.Pitch = f * engineNoThrottlePitchFactor + 0.5f;
        engineThrottleSource!.Pitch = f * engineThrottlePitchFactor + 0.5f;
        engineMidRpmThrottleSource!.Pitch =
            engineMidRpmThrottlePitchFactor * MathF.Pow(f, engineMidRpmPitchMultFactor) + 0.5f;
        engineHighRpmThrottleSource!.Pitch =
            engineHighRpmThrottlePitchFactor * MathF.Pow(f, engineHighRpmPitchMultFactor) + 0.5f;
    }

    /// <summary>
    /// Keeps the recordings in step. Each begins with the first cylinder's stroke, and one that fades in joins the
    /// stroke of the loudest, or the two would blot out each other's tones.
    /// </summary>
    void KeepInStep()
    {
        int leader = Array.FindIndex(heard, static h => h);
        for (int i = 0; i < layers.Length; i++)
            if (heard[i] && layers[i].Volume > layers[leader].Volume)
                leader = i;
        for (int i = 0; i < layers.Length; i++)
        {
            bool audible = layers[i].Volume > 0.002f && layers[i].Clip is not null;
            if (audible && !heard[i] && leader >= 0)
                layers[i].Time =
                    layers[leader].Time * speeds[leader] / speeds[i] % layers[i].Clip!.Length;
            heard[i] = audible;
        }
    }

    /// <summary>
    /// Whether the starter turns the player's engine, which it does when the vehicle has come to its place; the
    /// throttle cuts that short.
    /// </summary>
    bool TurnsOver()
    {
        if (isMenu || !myCar || electric)
        {
            sinceStart = 10;
            return false;
        }
        if (vehicleInfo!.spawning)
            sinceStart = -StarterTime - 0.5f;
        else
            sinceStart += Clock.Delta;
        if (sinceStart < 0 && drivetrain!.throttle > 0.3f)
            sinceStart = 0;
        return sinceStart is > -StarterTime and < 0;
    }

    void UpdateCharger(float throttle, float f)
    {
        if (!turbo)
        {
            TurboWhineSource!.Volume = 0;
            return;
        }
        TurboWhineSource!.Clip = supercharger ? Shared.superchargerWhine : Shared.turboWhine;
        KeepAlive(TurboWhineSource);
        oldTurboFactor = turboFactor;
        turboFactor = drivetrain!.Readings.turboFactor;
        float w = turboWhineVolume;
        if (supercharger)
        {
            TurboWhineSource.Volume = Maths.Clamp01(w * turboFactor + w * 0.2f * f);
            TurboWhineSource.Pitch = f * turboWhinePitch + 0.5f;
            return;
        }
        float load = drivetrain.Engine.Spec.diesel ? 1 : throttle;
        TurboWhineSource.Volume = Maths.Clamp01((load + 0.2f) * w * turboFactor);
        TurboWhineSource.Pitch = turboFactor * turboWhinePitch + 0.5f;
        if (
            turboFactor > 0.6f
            && turboFactor - oldTurboFactor < -0.05f
            && throttle < 0.5f
            && !TurboBlowoffSource!.IsPlaying
        )
        {
            (TurboBlowoffSource.Volume, TurboBlowoffSource.Pitch) = (
                turboBlowoffVolume,
                turboBlowoffPitch
            );
            TurboBlowoffSource.Play();
        }
    }

    void UpdateTransmission()
    {
        KeepAlive(transmissionSource);
        KeepAlive(brakeNoiseSource);
        Drivetrain d = drivetrain!;
        if (d.clutch.clutchPosition == 0 || d.Gearbox.ratio == 0)
        {
            transmissionSource!.Volume = 0;
            return;
        }
        float last = Math.Clamp(
            d.Gearbox.isCvt ? d.Gearbox.gearRatios[d.Gearbox.first] : d.Gearbox.lastGearRatio,
            0.01f,
            20
        );
        float gear = MathF.Abs(d.Gearbox.ratio / last);
        float loud =
            d.Gearbox.ratio < 0 ? transmissionVolumeReverse
            : hasRacingGears ? 0.85f
            : transmissionVolume;
        float turning =
            MathF.Abs(d.Differentials.differentialSpeed * 0.01f) * transmissionSourcePitch;
        float volume = Maths.Clamp01(loud * (1 - 0.25f * (1 - d.throttle)) / gear);
        transmissionSource!.Pitch = d.Gearbox.isCvt ? turning : gear * turning;
        // Gears that hardly turn make no noise.
        transmissionSource.Volume =
            volume * (d.Gearbox.isCvt ? 0.2f : 1) * Maths.Clamp01(transmissionSource.Pitch * 4);
    }
}
