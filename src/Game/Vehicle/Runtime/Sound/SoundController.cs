namespace Vostrane.Game;

/// <summary>
/// All sounds of a vehicle. It runs after the physics, creates the sound sources and updates the sounds of each part.
/// </summary>
[Order(10)]
public class SoundController : Component, IContactBegin, IContactStay, IContactEnd
{
    /// <summary>Distance in metres from the camera beyond which a vehicle's sounds aren't updated.</summary>
    const float HearingRange = 200;

    /// <summary>Greatest volume of the wind noise.</summary>
    const float WindShare = 0.5f;

    const float BrakeNoiseVolume = 0.2f;
    const float StartEngineVolume = 0.7f;

    // Mixer groups: "Engine" for sounds of the engine, and "Interior" for all others of the vehicle.
    const string InteriorMixer = "Interior";
    const string EngineTranMixer = "Engine";

    /// <summary>True if the vehicle is close enough to be heard.</summary>
    public bool audible { get; private set; } = true;

    bool isMenu;

    /// <summary>True for the player's own vehicle, which has separate sounds for each wheel.</summary>
    internal bool myCar { get; private set; }

    public bool turbo;
    public bool supercharger;

    /// <summary>True for racing gears, which whine loudly. Engines that were tuned to turn faster have them.</summary>
    public bool hasRacingGears;

    internal VehicleInfo? vehicleInfo { get; private set; }
    internal Drivetrain? drivetrain { get; private set; }
    internal Axles? axles { get; private set; }
    CarController? carController;
    CarDynamics? cardynamics;

    /// <summary>Object at the engine's position, where its sounds come from; null for the vehicle's middle.</summary>
    GameObject? enginePosition;
    public GameObject? SoundParent { get; private set; }

    // Sounds of the engine, gearbox, tyres, body and winches. Those that can be null don't exist before the first frame.
    public EngineSound? Engine { get; private set; }
    public ChargerSound? Charger { get; private set; }
    GearSound? gears;
    public TyreSounds Tyres { get; }
    public BodySounds Body { get; }
    public Backfires Backfires { get; }
    readonly WinchSounds winches;

    AudioSource? startEngineSource;
    AudioSource? brakeNoiseSource;
    AudioSource? nitrousSource;
    AudioSource? windSource;
    bool lastNitro;

    /// <summary>Whether the exhaust has no muffler.</summary>
    bool isUnmuffled;

    public SoundController() =>
        (Tyres, Body, Backfires, winches) = (new(this), new(this), new(this), new(this));

    internal static AudioOneShotManager Shared => AudioOneShotManager.Instance!;

    /// <summary>True for an electric motor, which has no combustion sounds.</summary>
    internal bool electric => drivetrain!.Engine.myEngine == DefaultAttachmentData.EngineTypes.EV;

    internal Vector3 EnginePlace =>
        enginePosition == null ? Vector3.Zero : enginePosition!.LocalPosition;

    /// <summary>Random number for this vehicle, so that no two engines vary their idle in the same way.</summary>
    internal float Phase { get; private set; }

    protected override void OnFirstFrame()
    {
        vehicleInfo = Get<VehicleInfo>();
        carController = Get<CarController>();
        cardynamics = Get<CarDynamics>();
        drivetrain = Get<Drivetrain>();
        axles = Get<Axles>();
        isMenu = GameStateManager.isMenu;
        myCar = !vehicleInfo!.NotMyCar();
        Phase = Chance.Effects.Range(0f, 1);
        Body.damageMod = vehicleInfo.Health.totalDamageMult;
        if (AudioOneShotManager.Instance == null)
            new GameObject("AudioOneShotManager").Add<AudioOneShotManager>();
        SoundParent = new GameObject("SoundParent", Object);
        enginePosition = Object.Find("AirIntake");
        (Engine, Charger, gears) = (new(this), new(this), new(this));
        Tyres.CreateWheelSources();
        Body.CreateSources();
        CreateOtherSources();
        RestartSound();
        SetUnmuffled(isUnmuffled);
        Backfires.InitBackfireParticles();
    }

    void CreateOtherSources()
    {
        brakeNoiseSource = CreateAudioSource(Shared.brakeNoise, true, true, Vector3.Zero);
        startEngineSource = CreateAudioSource(Shared.startEngine, true, false, EnginePlace);
        startEngineSource.Volume = StartEngineVolume;
        nitrousSource = CreateAudioSource(Shared.nitrousClip, false, false, Vector3.Zero, true);
        nitrousSource.Pitch = (Shared.nitrousClip?.Length ?? 1) / NitrousPush.Seconds;
        windSource = CreateAudioSource(Shared.wind, true, true, Vector3.Zero);
        if (myCar)
            windSource.SpatialBlend = 0;
    }

    /// <summary>
    /// Creates a sound source on the vehicle. Looping sounds start silent; engine sounds can be heard from farther away.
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
            // Engines of other vehicles fade beyond 7 m, or the player wouldn't hear his own on a starting grid.
            (source.SpatialBlend, source.MinDistance, source.MaxDistance, source.RollOff) = (
                1,
                7,
                350,
                RollOff.Logarithmic
            );
        else
            (source.SpatialBlend, source.MinDistance, source.MaxDistance) = (1, 2, 40);
        if (playImmediately)
            source.Play();
        return source;
    }

    /// <summary>Loads the recordings again after the engine was changed.</summary>
    public void RestartSound()
    {
        if (Engine is null)
            return;
        CarUpgrader? upgrader = vehicleInfo!.carUpgrader;
        VehicleVoice voice = VehicleVoice.For(
            vehicleInfo.vehiclePreset?.modelId ?? 0,
            upgrader == null
                ? drivetrain!.Engine.myEngine
                : upgrader!.EngineFitting.GetEngineType(),
            upgrader == null ? 0 : upgrader!.EngUpgradeLevel
        );
        Engine.TakeVoice(voice);
        Charger!.TakeVoice(voice);
        gears!.TakeVoice(voice);
    }

    /// <summary>Changes between the recordings with and without a muffler.</summary>
    public void SetUnmuffled(bool val)
    {
        // Before the first frame the recordings aren't loaded yet, so the choice is stored.
        isUnmuffled = val;
        Engine?.SetUnmuffled(val);
    }

    /// <summary>Creates the winch sounds again, for the winches that the vehicle has now.</summary>
    public void RecreateWinchSources() => winches.RecreateWinchSources();

    /// <summary>Average speed of the wheels' tread, in metres a second.</summary>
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
                * BrakeNoiseVolume;
        // The starter is only heard well below idle speed: an engine that drops just a little below it is still running.
        bool starting =
            !isMenu && Engine!.TurnsOver(vehicleInfo!.spawning)
            || drivetrain!.carController is { Cranks: true }
                && drivetrain.Engine.rpm < 0.8f * drivetrain.Engine.minRPM;
        if (starting != startEngineSource!.IsPlaying)
        {
            if (starting)
                startEngineSource.Play();
            else
                startEngineSource.Stop();
        }
        if (drivetrain!.Engine.nitrousMult > 1 && !lastNitro)
        {
            nitrousSource!.Play();
            lastNitro = true;
        }
        else if (drivetrain.Engine.nitrousMult < 1.01f && lastNitro)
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
        float throttle = drivetrain!.throttle;
        Engine!.Update(throttle);
        Charger!.Update(turbo, supercharger, throttle, Engine.factor);
        Backfires.UpdateOverrun(throttle, Engine.factor, turbo, supercharger);
        gears!.Update(hasRacingGears);
        KeepAlive(brakeNoiseSource);
        winches.Update();
        // Wind noise grows with the square of the speed, up to 140 km/h.
        float speed = MathF.Abs(cardynamics!.velo) / 42;
        windSource!.Volume = MathF.Min(speed * speed + 0.15f * speed, 1) * WindShare;
        windSource.Pitch = 0.85f + 0.4f * MathF.Min(speed, 1.2f);
        Tyres.Update();
    }

    internal static void KeepAlive(AudioSource? source)
    {
        if (source != null && !source!.IsPlaying)
            source.Play();
    }

    public void OnContactBegin(Contact contact)
    {
        if (!isMenu && SoundParent != null && drivetrain != null && !vehicleInfo!.spawning)
            Body.OnContactBegin(contact);
    }

    public void OnContactStay(Contact contact)
    {
        if (!isMenu && SoundParent != null && audible)
            Body.OnContactStay(contact);
    }

    public void OnContactEnd(Contact contact)
    {
        if (SoundParent != null)
            Body.OnContactEnd();
    }

    /// <summary>
    /// Plays the sounds and particles of a repair. In menus, the clicking of the ratchet spanner is left out, because menus
    /// have sounds of their own.
    /// </summary>
    public void PlayRepair()
    {
        if (SoundParent != null && !vehicleInfo!.spawning)
            Body.PlayRepair(!isMenu);
    }
}
