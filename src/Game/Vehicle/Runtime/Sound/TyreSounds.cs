namespace Vostrane.Game;

using SurfaceType = CarDynamics.SurfaceType;

/// <summary>Tyres: rolling noise by surface, skids, stones, landings and scraping rims.</summary>
public sealed class TyreSounds(SoundController sounds)
{
    /// <summary>
    /// Volume of a tyre's rolling noise on a road for each radian per second that the wheel turns: full at about 80 km/h,
    /// where tyres drown out an idling engine.
    /// </summary>
    const float RoadLoudness = 0.018f;

    /// <summary>
    /// Volume of the rolling noise on loose ground. Such ground crunches at walking speed, too: at LooseSpeed, in radians a
    /// second of the wheel, the noise has about two thirds of its Crunch. From there on it grows by Rush for each further one,
    /// up to its Loudest.
    /// </summary>
    const float LooseSpeed = 16;
    const float Crunch = 0.72f;
    const float Rush = 0.006f;
    const float Loudest = 1.2f;

    /// <summary>
    /// Tag of objects in a level that are made of wood, such as bridges and plank roads, on which tyres sound different.
    /// </summary>
    const string Wood = "Wood";

    /// <summary>Volume below which a tyre is silent.</summary>
    internal const float Faint = 0.01f;

    float skidVolume = 0.6f;
    float skidPitchFactor = 1;
    float rollingNoiseVolume = 0.4f;
    float rocksVolume = 0.18f;
    internal bool rimScraping { get; private set; }

    // Sound sources of the tyres. The player's vehicle has one of each kind for every wheel. Other vehicles have a single one
    // of each, except for the rolling noise.
    AudioSource[] skidSource = [];
    AudioSource[] asphaltSkidSource = [];
    AudioSource[] RocksSource = [];
    AudioSource[] rollingNoiseSource = [];

    /// <summary>Random pitch for each wheel, so that two wheels side by side don't sound like one.</summary>
    readonly List<float> randomPitches = [];

    bool[] wading = [];

    /// <summary>
    /// The wheel whose sounds were updated last. The sounds of the body take the ground under this wheel as the ground below
    /// the whole vehicle.
    /// </summary>
    internal Wheel? w1 { get; private set; }

    // Volume and pitch of the landing sounds in this update, for light to hard landings; volume 0 if there was none.
    readonly (float Volume, float Pitch)[] landings = new (float, float)[3];

    internal void CreateWheelSources()
    {
        Wheel[] wheels = sounds.axles!.allWheels;
        wading = new bool[wheels.Length];
        int sets = sounds.myCar ? wheels.Length : 1;
        skidSource = Make(SoundController.Shared.skid, sets);
        asphaltSkidSource = Make(SoundController.Shared.asphaltSkid, sets);
        RocksSource = Make(SoundController.Shared.rocks, sets);
        rollingNoiseSource = Make(SoundController.Shared.rollingNoiseGrass, wheels.Length);
        for (int n = 0; n < RocksSource.Length; n++)
            RocksSource[n].Time = n;
        foreach (AudioSource rolling in rollingNoiseSource)
        {
            (rolling.SpatialBlend, rolling.RollOff) = (1, RollOff.Logarithmic);
            (rolling.MinDistance, rolling.MaxDistance) = (16, 240);
            randomPitches.Add(Chance.Effects.Range(0.9f, 1.1f));
        }

        AudioSource[] Make(AudioClip? clip, int count) =>
            [
                .. Enumerable
                    .Range(0, count)
                    .Select(n =>
                        sounds.CreateAudioSource(
                            clip,
                            true,
                            true,
                            sounds.myCar ? wheels[n].Object.LocalPosition : Vector3.Zero
                        )
                    ),
            ];
    }

    public void Update()
    {
        rimScraping = false;
        if (sounds.myCar)
            UpdateMyWheelsSounds();
        else
            UpdateOthersWheelsSounds();
    }

    void UpdateMyWheelsSounds()
    {
        Array.Clear(landings);
        Wheel[] wheels = sounds.axles!.allWheels;
        for (int n = 0; n < wheels.Length && n < skidSource.Length; n++)
        {
            w1 = wheels[n];
            ScrapeRim(w1);
            int band = LandingBand(w1.dCompression);
            if (band >= 0 && w1.onGroundDown)
                landings[band] = LandingLoudness(w1.dCompression, band);
            SoundWheel(w1, n, 0.013f);
            SetSmokeColor(w1);
        }
        for (int band = 0; band < landings.Length; band++)
            if (landings[band].Volume > 0)
            {
                PlayLanding(band, sounds.Object, landings[band]);
                Haptics.TransientHaptic(0.5f + 0.25f * band, band == 2 ? 0.2f : 0.1f);
            }
    }

    /// <summary>Updates the tyre sounds of vehicles that aren't the player's. A single wheel stands for all.</summary>
    void UpdateOthersWheelsSounds()
    {
        foreach (Wheel any in sounds.axles!.allWheels)
            SetSmokeColor(any);
        if (sounds.axles.rearAxle.leftWheel is not { } wheel || skidSource.Length == 0)
            return;
        w1 = wheel;
        ScrapeRim(wheel);
        int band = LandingBand(wheel.dCompression);
        if (band >= 0 && wheel.onGroundDown)
            PlayLanding(band, wheel.Object, LandingLoudness(wheel.dCompression, band));
        SoundWheel(wheel, 0, 0.003f);
    }

    // Colours of the dust or smoke behind a sliding or spinning tyre, one for each kind of ground. Alpha is its opacity.
    static readonly Color grassSmoke = new(0.373f, 0.333f, 0.208f, 0.471f);
    static readonly Color rockSmoke = new(0.373f, 0.333f, 0.208f, 0.235f);
    static readonly Color sandSmoke = new(0.737f, 0.62f, 0.373f, 0.784f);
    static readonly Color snowSmoke = new(1, 1, 1, 0.45f);
    static readonly Color mudSmoke = new(0.392f, 0.263f, 0.188f, 0.784f);
    static readonly Color asphaltSmoke = new(1, 1, 1, 0.35f);

    /// <summary>Sets the colour and thickness of the dust or smoke that a wheel stirs up.</summary>
    static void SetSmokeColor(Wheel wheel)
    {
        (wheel.Effects.SkidSmokeColor, wheel.Effects.smokeMultiplier) = wheel.surfaceType switch
        {
            _ when wheel.mudding => (mudSmoke, 0.2f),
            SurfaceType.grass => (grassSmoke, 0.75f),
            SurfaceType.offroad => (grassSmoke, 1),
            SurfaceType.sand => (sandSmoke, 2.5f),
            SurfaceType.ice => (snowSmoke, 0.6f),
            SurfaceType.snow => (snowSmoke, 1),
            SurfaceType.mud => (mudSmoke, 0.2f),
            SurfaceType.stone => (rockSmoke, 1),
            SurfaceType.oil => (Color.Clear, 1),
            _ => (asphaltSmoke, 1),
        };
    }

    void ScrapeRim(Wheel wheel)
    {
        if (!wheel.Health.rimScraping)
        {
            if (!sounds.Body.touching)
                sounds.Body.scrapeNoiseSource!.Loop = false;
            return;
        }
        rimScraping = true;
        sounds.Body.scrapeNoiseSource!.Volume =
            MathF.Min(
                0.01f * MathF.Abs(wheel.angularVelocity) + 0.035f * MathF.Abs(wheel.slipVelo),
                1
            ) * sounds.Body.scrapeNoiseVolume;
        sounds.Body.scrapeNoiseSource.Loop = true;
        SoundController.KeepAlive(sounds.Body.scrapeNoiseSource);
    }

    static int LandingBand(float compression) =>
        compression switch
        {
            >= 0.35f => 2,
            >= 0.23f => 1,
            > 0.07f => 0,
            _ => -1,
        };

    static (float, float) LandingLoudness(float d, int band) =>
        (Math.Clamp((band == 0 ? 5 : 4) * d, 0.4f, 1), Math.Clamp((6 - band) * d, 0.55f, 1.2f));

    static void PlayLanding(int band, GameObject follow, (float Volume, float Pitch) how) =>
        AudioOneShotManager.PlayOneShot(
            band switch
            {
                0 => SoundController.Shared.landingSmall1,
                1 => SoundController.Shared.landingSmall2,
                _ => SoundController.Shared.landingBig,
            },
            follow,
            how.Volume,
            how.Pitch
        );

    /// <summary>
    /// Updates the sounds of one wheel. n is the index of its sound sources; slideShare is the volume that the rolling noise
    /// gains for each metre per second of slip.
    /// </summary>
    void SoundWheel(Wheel wheel, int n, float slideShare)
    {
        float turning = MathF.Abs(wheel.angularVelocity);
        float slip = MathF.Abs(wheel.slipVelo);
        AudioSource rolling = rollingNoiseSource[n];
        skidSource[n].Pitch = asphaltSkidSource[n].Pitch = 0.01f * n + skidPitchFactor - 0.04f;
        // The rolling noise gets a higher pitch at speed and when the tyre slides, because stones and tread blocks then hit
        // the ground more often.
        rolling.Pitch =
            randomPitches[n]
            * Math.Clamp(MathF.Max(0.4f * slip, 0.75f + 0.008f * turning), 0.75f, 1.4f);
        float skid = MathF.Min(0.0875f * slip, skidVolume);
        float squeal = 0;
        // From about 50 km/h on, the grit of unpaved roads rattles against the wheel arches.
        float rattle = wheel.surfaceType is SurfaceType.offroad or SurfaceType.stone
            ? 0.008f * MathF.Max(0, turning - 30)
            : 0;
        float stones = MathF.Min(0.0015f * turning + rattle + 0.0375f * slip, 1) * rocksVolume;
        float roll;
        AudioClip? clip;
        if (Wades(wheel, n))
        {
            clip = SoundController.Shared.wading;
            roll = MathF.Min(0.1f * MathF.Abs(wheel.wheelRoadVelo) + 0.01f * turning, 1.2f);
            (skid, stones) = (0, 0);
        }
        else if (wheel.hitDown.Collider is { } deck && deck.Object.Tag == Wood)
        {
            clip = SoundController.Shared.rollingNoiseWood;
            roll = MathF.Min(OnLooseGround(turning), Loudest);
            stones = 0;
        }
        else if (wheel.surfaceType == SurfaceType.track && !wheel.Health.rimScraping)
        {
            clip = SoundController.Shared.rollingNoiseAsphalt;
            squeal = Math.Clamp(0.0875f * slip - (sounds.myCar ? 0.2f : 0.15f), 0, skidVolume);
            roll = Hum(wheel, rolling, turning, slip, n);
            (skid, stones) = (0, 0);
        }
        else if (wheel.mudding)
        {
            clip = SoundController.Shared.rollingNoiseMud;
            // Mud is louder than other ground: clods fly, and the engine, which works hardest in mud, would drown out the
            // tyres.
            roll = MathF.Min(OnLooseGround(turning) + 0.01f * slip, 0.8f) * 2;
            skid = 0;
        }
        else
        {
            clip = RollingClip(wheel.surfaceType);
            roll = clip is null
                ? 0
                : MathF.Min(OnLooseGround(turning) + slideShare * slip, Loudest);
            if (wheel.surfaceType is SurfaceType.mud or SurfaceType.oil)
                skid = 0;
        }
        if (!wheel.onGroundDown)
            (roll, skid, squeal, stones) = (0, 0, 0, 0);
        roll *= rollingNoiseVolume;
        if (clip is not null && !ReferenceEquals(rolling.Clip, clip))
            rolling.Clip = clip;
        Set(rolling, roll);
        Set(skidSource[n], skid);
        Set(asphaltSkidSource[n], squeal);
        Set(RocksSource[n], stones);

        static void Set(AudioSource source, float volume)
        {
            source.Volume = volume <= Faint ? 0 : volume;
            SoundController.KeepAlive(source);
        }
    }

    static float OnLooseGround(float turning) =>
        Crunch * (1 - MathF.Exp(-turning / LooseSpeed)) + Rush * MathF.Max(0, turning - LooseSpeed);

    /// <summary>Returns whether a wheel is in water, and plays a splash if it has just entered the water fast.</summary>
    /// <param name="n">Index of the wheel.</param>
    bool Wades(Wheel wheel, int n)
    {
        bool wades = wheel.waterDetector != null && wheel.waterDetector!.inWater;
        float speed = MathF.Abs(wheel.wheelRoadVelo);
        if (wades && !wading[n] && speed > 2)
            AudioOneShotManager.PlayOneShot(
                SoundController.Shared.splash,
                wheel.Object,
                Maths.Clamp01(speed * 0.08f),
                Chance.Effects.Range(0.85f, 1.1f)
            );
        return wading[n] = wades;
    }

    /// <summary>
    /// Volume of the rolling noise. Mud tyres hum on a road because of their widely spaced tread blocks, with a higher pitch
    /// at speed; road tyres only hiss.
    /// </summary>
    float Hum(Wheel wheel, AudioSource rolling, float turning, float slip, int n)
    {
        float loud = Maths.Clamp01(RoadLoudness * turning - 0.012f * slip);
        if (wheel.tireRef is not { } tyre || tyre == null || !tyre.mudTire)
            return loud * 0.6f;
        float speed = MathF.Abs(wheel.newContavo.forwardFriction.speed);
        rolling.Pitch = Math.Clamp(tyre.blockSpacingMult * 0.04f * speed, 0, 5) * randomPitches[n];
        return loud * tyre.mudTireVolumeMult;
    }

    static AudioClip? RollingClip(SurfaceType surface) =>
        surface switch
        {
            SurfaceType.grass or SurfaceType.ice => SoundController.Shared.rollingNoiseGrass,
            SurfaceType.sand => SoundController.Shared.rollingNoiseSand,
            SurfaceType.snow => SoundController.Shared.rollingNoiseSnow,
            SurfaceType.mud => SoundController.Shared.rollingNoiseMud,
            SurfaceType.oil => null,
            _ => SoundController.Shared.rollingNoiseOffroad,
        };
}
