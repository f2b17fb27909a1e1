namespace Vostrane.Game;

/// <summary>
/// Vehicle sounds: engine and exhaust in layers, gears, tyres, wind, blows. It follows the physics and owns the looping
/// sources.
/// </summary>
[Order(10)]
public partial class SoundController : Component
{
    TyreSounds TyreSounds => field ??= new(this);

    /// <summary>Metres to the camera beyond which nothing is worth updating.</summary>
    const float HearingRange = 200;

    /// <summary>Volume of the wind at full speed, compared with the engine.</summary>
    const float WindShare = 0.35f;

    /// <summary>Engine speed over the red line.</summary>
    public float factor = 1;

    /// <summary>The vehicle is near enough to be heard.</summary>
    bool audible = true;

    bool isMenu;

    /// <summary>The player's own vehicle, with sources for each wheel.</summary>
    internal bool myCar { get; private set; }

    // Mixer groups: everything of a vehicle but engine and impacts goes through the first.
    string InteriorMixer = "Interior";
    string EngineTranMixer = "Engine";

    float brakeNoiseVolume = 0.2f;
    float windVolume = 1;
    float shiftTriggerVolume = 1;
    float startEngineVolume = 0.7f;
    float startEnginePitch = 1;

    // Links.
    VehicleInfo? vehicleInfo;
    CarController? carController;
    CarDynamics? cardynamics;
    Drivetrain? drivetrain;
    internal Axles? axles;

    /// <summary>Engine position, from which its sounds come; the vehicle's middle if unset.</summary>
    GameObject? enginePosition;
    public GameObject? SoundParent;

    AudioSource? startEngineSource;
    AudioSource? shiftTriggerSource;
    AudioSource? transmissionSource;
    AudioSource? brakeNoiseSource;
    AudioSource? nitrousSource;
    AudioSource? windSource;
    bool lastNitro;

    internal static AudioOneShotManager Shared => AudioOneShotManager.Instance!;

    /// <summary>Electric motor: no combustion is heard.</summary>
    bool electric => drivetrain!.Engine.myEngine == DefaultAttachmentData.EngineTypes.EV;

    Vector3 EnginePlace => enginePosition == null ? Vector3.Zero : enginePosition!.LocalPosition;

    protected override void OnFirstFrame()
    {
        vehicleInfo = Get<VehicleInfo>();
        carController = Get<CarController>();
        cardynamics = Get<CarDynamics>();
        drivetrain = Get<Drivetrain>();
        axles = Get<Axles>();
        isMenu = GameStateManager.isMenu;
        myCar = !vehicleInfo!.NotMyCar();
        damageMod = vehicleInfo.Health.totalDamageMult;
        if (AudioOneShotManager.Instance == null)
            new GameObject("AudioOneShotManager").Add<AudioOneShotManager>();
        SoundParent = new GameObject("SoundParent", Object);
        enginePosition = Object.Find("AirIntake");
        TakeVoice();
        CreateEngineSources();
        TyreSounds.CreateWheelSources();
        CreateOtherSources();
        InitBackfireParticles();
    }

    void CreateOtherSources()
    {
        transmissionSource = CreateAudioSource(Shared.transmission, true, true, Vector3.Zero, true);
        brakeNoiseSource = CreateAudioSource(Shared.brakeNoise, true, true, Vector3.Zero);
        startEngineSource = CreateAudioSource(Shared.startEngine, true, false, EnginePlace);
        (startEngineSource.Volume, startEngineSource.Pitch) = (startEngineVolume, startEnginePitch);
        nitrousSource = CreateAudioSource(Shared.nitrousClip, false, false, Vector3.Zero, true);
        shiftTriggerSource = CreateAudioSource(Shared.shiftTrigger, false, false, Vector3.Zero);
        shiftTriggerSource.Volume = shiftTriggerVolume;
        windSource = CreateAudioSource(Shared.wind, true, true, Vector3.Zero);
        if (myCar)
            windSource.SpatialBlend = 0;
    }

    /// <summary>
    /// Creates a sound source on the vehicle. Looping ones begin silent; those of the engine carry farther.
    /// </summary>
    internal AudioSource CreateAudioSource(
        AudioClip? clip,
        bool loop,
        bool playImmediately,
        Vector3 position,
        bool ofEngine = false
    )
    {
        GameObject holder = new(clip?.Name ?? "audio", SoundParent) { LocalPosition = position };
        AudioSource source = holder.Add<AudioSource>();
        (source.Clip, source.Loop, source.Volume) = (clip, loop, loop ? 0 : 1);
        (source.Group, source.RollOff) = (
            ofEngine ? EngineTranMixer : InteriorMixer,
            RollOff.Linear
        );
        if (myCar)
            (source.SpatialBlend, source.MinDistance) = (ofEngine ? 0.85f : 0.95f, 7);
        else if (ofEngine)
            // Other vehicles' engines fade beyond 5 m, or nobody would hear his own on a starting grid.
            (source.SpatialBlend, source.MinDistance, source.MaxDistance, source.RollOff) = (
                1,
                5,
                350,
                RollOff.Logarithmic
            );
        else
            (source.SpatialBlend, source.MinDistance, source.MaxDistance) = (1, 2, 40);
        if (playImmediately)
            source.Play();
        return source;
    }

    /// <summary>Mean speed of the tyres over the ground, metres a second.</summary>
    float AverageWheelVelo()
    {
        float sum = 0;
        foreach (Wheel wheel in axles!.allWheels)
            sum += wheel.wheelTireVelo;
        return sum / MathF.Max(1, axles.allWheels.Length);
    }

    protected override void OnFrame()
    {
        if (vehicleInfo == null || drivetrain == null)
            return;
        if (carController != null)
            brakeNoiseSource!.Volume =
                Maths.Clamp01(carController!.brake * MathF.Abs(AverageWheelVelo()) * 0.1f)
                * brakeNoiseVolume;
        // An engine that only labours a little below its idle speed is not started anew.
        bool starting =
            TurnsOver()
            || drivetrain!.Engine.startEngine
                && drivetrain.Engine.rpm < 0.8f * drivetrain.Engine.minRPM;
        if (starting != startEngineSource!.IsPlaying)
        {
            startEngineSource.Volume = startEngineVolume;
            if (starting)
                startEngineSource.Play();
            else
                startEngineSource.Stop();
        }
        if (drivetrain.Engine.nitrousMult > 1 && !lastNitro)
        {
            nitrousSource!.Play();
            lastNitro = true;
        }
        else if (drivetrain!.Engine.nitrousMult < 1.01f && lastNitro)
        {
            nitrousSource!.Stop();
            lastNitro = false;
        }
    }

    protected override void OnPhysicsStep()
    {
        audible = vehicleInfo != null && vehicleInfo!.camDistance < HearingRange;
        if (!audible || isMenu || drivetrain == null)
            return;
        if (drivetrain!.Gearbox.shiftTriggered)
        {
            shiftTriggerSource!.PlayOnce(Shared.shiftTrigger);
            drivetrain.Gearbox.shiftTriggered = false;
        }
        UpdateEngineSounds();
        UpdateTransmission();
        UpdateWinches();
        float speed = MathF.Abs(cardynamics!.velo) * windVolume;
        windSource!.Volume = Maths.Clamp01(speed * 0.035f) * WindShare;
        windSource.Pitch = 0.9f + Maths.Clamp01(speed * 0.01f);
        TyreSounds.rimScraping = false;
        if (myCar)
            TyreSounds.UpdateMyWheelsSounds();
        else
            TyreSounds.UpdateOthersWheelsSounds();
    }

    internal static void KeepAlive(AudioSource? source)
    {
        if (source != null && !source!.IsPlaying)
            source.Play();
    }
}
