namespace Vostrane.Game;

/// <summary>
/// Engine recordings: five with a muffler and five without, each with its loudness and the engine speed at which it was
/// made.
/// </summary>
public partial class SoundController
{
    // At rest, with the throttle shut, and pulling at low, middle and high speed.
    AudioClip? engineIdle;
    AudioClip? engineNoThrottle;
    AudioClip? engineThrottle;
    AudioClip? engineMidRpmThrottle;
    AudioClip? engineHighRpmThrottle;
    int idleSoundRpm;
    int offSoundRpm;
    int lowSoundRpm;
    int midSoundRpm;
    int highSoundRpm;

    /// <summary>There are recordings without a muffler.</summary>
    bool hasUnmuffled;
    bool isUnmuffled;
    AudioClip? engineIdleUnmuffled;
    AudioClip? engineNoThrottleUnmuffled;
    AudioClip? engineThrottleUnmuffled;
    AudioClip? engineMidRpmThrottleUnmuffled;
    AudioClip? engineHighRpmThrottleUnmuffled;
    int idleSoundRpmUnmuffled;
    int offSoundRpmUnmuffled;
    int lowSoundRpmUnmuffled;
    int midSoundRpmUnmuffled;
    int highSoundRpmUnmuffled;

    float engineIdleVolume = 0.35f;
    float engineNoThrottleVolume = 0.35f;
    float engineThrottleVolume = 0.35f;
    float engineMidRpmThrottleVolume = 0.35f;
    float engineHighRpmThrottleVolume = 0.35f;

    /// <summary>
    /// Pitch from engine speed: recordings run as much faster as the engine does; otherwise the factors below say how
    /// pitch follows speed.
    /// </summary>
    bool rpmFactorCalc = true;

    /// <summary>Pitch correction: above 1 the engine sounds slower than it turns.</summary>
    float rpmFactor = 1;
    float engineIdlePitchFactor = 1;
    float engineNoThrottlePitchFactor = 1;
    float engineThrottlePitchFactor = 1;
    float engineMidRpmThrottlePitchFactor = 1;
    float engineMidRpmPitchMultFactor = 1;
    float engineHighRpmThrottlePitchFactor = 1;
    float engineHighRpmPitchMultFactor = 1;

    public AudioSource? engineIdleSource { get; private set; }
    public AudioSource? engineNoThrottleSource { get; private set; }
    public AudioSource? engineThrottleSource { get; private set; }
    public AudioSource? engineMidRpmThrottleSource { get; private set; }
    public AudioSource? engineHighRpmThrottleSource { get; private set; }
    bool hasMidRpmSound;
    bool hasHighRpmSound;

    // Engine sources in the order above, the speeds of what they play now, and whether they could be heard in the last
    // step.
    AudioSource[] layers = [];
    int[] speeds = [];
    readonly bool[] heard = new bool[5];

    void TakeVoice()
    {
        CarUpgrader? upgrader = vehicleInfo!.carUpgrader;
        VehicleVoice voice = VehicleVoice.For(
            vehicleInfo.vehiclePreset?.modelId ?? 0,
            upgrader == null ? drivetrain!.Engine.myEngine : upgrader!.EngineFitting.GetEngineType()
        );
        (engineIdle, engineNoThrottle, engineThrottle) = (
            voice.Clips[0],
            voice.Clips[1],
            voice.Clips[2]
        );
        (engineMidRpmThrottle, engineHighRpmThrottle) = (voice.Clips[3], voice.Clips[4]);
        (idleSoundRpm, offSoundRpm, lowSoundRpm, midSoundRpm, highSoundRpm) = (
            voice.Speeds[0],
            voice.Speeds[1],
            voice.Speeds[2],
            voice.Speeds[3],
            voice.Speeds[4]
        );
        hasUnmuffled = voice.OpenClips.Length > 0;
        if (hasUnmuffled)
            TakeOpenVoice(voice);
        engineIdleVolume = voice.Volume("idle");
        engineNoThrottleVolume = voice.Volume("off");
        engineThrottleVolume = voice.Volume("low");
        engineMidRpmThrottleVolume = voice.Volume("mid");
        engineHighRpmThrottleVolume = voice.Volume("high");
        rpmFactor = voice.Number("speed", 1);
        (isCammed, CamProfile) = (voice.Cam is not null, voice.Cam ?? default);
        transmissionVolume = transmissionVolumeReverse = voice.Number("transmission", 0.35f);
        Vector2 charger = voice.Pair("turbo", new Vector2(0.35f, 0.85f));
        (turboWhineVolume, turboWhinePitch) = (charger.X, charger.Y);
        float idleSpeed = Math.Clamp(
            drivetrain!.Engine.minRPM / drivetrain.Engine.maxRPM,
            0.05f,
            0.3f
        );
        idleModifier = voice.Number("idleShare", 0.36f) / ((IdleRange / idleSpeed - 1) * 0.05f);
    }

    /// <summary>
    /// Takes over the recordings without a muffler. They were made at the same engine speeds as the others.
    /// </summary>
    void TakeOpenVoice(VehicleVoice voice)
    {
        (engineIdleUnmuffled, engineNoThrottleUnmuffled, engineThrottleUnmuffled) = (
            voice.OpenClips[0],
            voice.OpenClips[1],
            voice.OpenClips[2]
        );
        (engineMidRpmThrottleUnmuffled, engineHighRpmThrottleUnmuffled) = (
            voice.OpenClips[3],
            voice.OpenClips[4]
        );
        (idleSoundRpmUnmuffled, offSoundRpmUnmuffled) = (idleSoundRpm, offSoundRpm);
        (lowSoundRpmUnmuffled, midSoundRpmUnmuffled) = (lowSoundRpm, midSoundRpm);
        highSoundRpmUnmuffled = highSoundRpm;
    }

    void CreateEngineSources()
    {
        engineIdleSource = Make(engineIdle);
        engineNoThrottleSource = Make(engineNoThrottle);
        engineThrottleSource = Make(engineThrottle);
        engineMidRpmThrottleSource = Make(engineMidRpmThrottle);
        engineHighRpmThrottleSource = Make(engineHighRpmThrottle);
        layers =
        [
            engineIdleSource,
            engineNoThrottleSource,
            engineThrottleSource,
            engineMidRpmThrottleSource,
            engineHighRpmThrottleSource,
        ];
        TurboBlowoffSource = CreateAudioSource(
            Shared.turboBlowoff,
            false,
            false,
            EnginePlace,
            true
        );
        TurboWhineSource = CreateAudioSource(Shared.turboWhine, true, true, EnginePlace, true);
        SetUnmuffled(isUnmuffled);

        AudioSource Make(AudioClip? clip) => CreateAudioSource(clip, true, true, EnginePlace, true);
    }

    /// <summary>Changes between the recordings with and without a muffler.</summary>
    public void SetUnmuffled(bool val)
    {
        isUnmuffled = val;
        // The choice is kept before the first frame, until the recordings are there.
        if (SoundParent == null)
            return;
        isUnmuffled &= hasUnmuffled;
        AudioClip?[] clips = isUnmuffled
            ?
            [
                engineIdleUnmuffled,
                engineNoThrottleUnmuffled,
                engineThrottleUnmuffled,
                engineMidRpmThrottleUnmuffled,
                engineHighRpmThrottleUnmuffled,
            ]
            :
            [
                engineIdle,
                engineNoThrottle,
                engineThrottle,
                engineMidRpmThrottle,
                engineHighRpmThrottle,
            ];
        speeds = isUnmuffled
            ?
            [
                idleSoundRpmUnmuffled,
                offSoundRpmUnmuffled,
                lowSoundRpmUnmuffled,
                midSoundRpmUnmuffled,
                highSoundRpmUnmuffled,
            ]
            : [idleSoundRpm, offSoundRpm, lowSoundRpm, midSoundRpm, highSoundRpm];
        for (int i = 0; i < layers.Length; i++)
        {
            layers[i].Clip = clips[i];
            KeepAlive(layers[i]);
        }
        (hasMidRpmSound, hasHighRpmSound) = (clips[3] is not null, clips[4] is not null);
    }

    /// <summary>Takes the recordings anew, after the engine was changed.</summary>
    public void RestartSound()
    {
        if (SoundParent == null)
            return;
        TakeVoice();
        SetUnmuffled(isUnmuffled);
    }
}
