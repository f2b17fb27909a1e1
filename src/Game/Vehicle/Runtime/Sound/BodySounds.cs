namespace Vostrane.Game;

/// <summary>Sounds of impacts and scraping on the body, and the loss of hit points in game modes that count them.</summary>
public sealed class BodySounds(SoundController sounds)
{
    /// <summary>
    /// Strength of an impact below which no sparks or earth fly. The strength grows with the impact's speed, from 0 to 1.2.
    /// </summary>
    const float FaintImpact = 0.08f;

    float crashHighVolume = 0.75f;
    float crashLowVolume = 0.7f;
    internal float scrapeNoiseVolume { get; private set; } = 0.8f;
    internal AudioSource? scrapeNoiseSource { get; private set; }
    AudioSource? scrapeNoiseSoftSource;

    /// <summary>Fraction of damage that the vehicle's armour lets through.</summary>
    public float damageMod = 1;
    float hitMult = 1;

    /// <summary>Loudness of the last impact, 0 to 1.</summary>
    public float volumeFactor { get; private set; }

    /// <summary>The vehicle that last hit this one.</summary>
    public GameObject? LastHitObject { get; private set; }

    /// <summary>
    /// Particles of the last impact: sparks (MetalImpact), and flying earth or splinters (NonMetalImpact). Null once they
    /// have finished.
    /// </summary>
    public GameObject? MetalImpact;
    public GameObject? NonMetalImpact;

    /// <summary>The wheel that stands for all: the surface under it is taken as the ground below the whole vehicle.</summary>
    Wheel? Wheel => sounds.Tyres.w1;

    bool processingCollision;
    double lastVibeTime;
    internal bool touching { get; private set; }

    internal void CreateSources()
    {
        scrapeNoiseSource = Make(SoundController.Shared.scrapeHard);
        scrapeNoiseSoftSource = Make(SoundController.Shared.scrapeSoft);

        AudioSource Make(AudioClip? clip) =>
            sounds.CreateAudioSource(clip, false, false, Vector3.Zero);
    }

    /// <summary>
    /// Strength of a blow, from 0 to 1, above which it does heavy damage; 1 is a blow at 10 metres a second, straight on. In
    /// the narrow arena of a derby vehicles seldom get so fast, so there a weaker ram is enough.
    /// </summary>
    const float HeavyBlow = 0.9f;
    const float HeavyRam = 0.7f;

    /// <summary>Share of a ram's damage that reaches the player's monster truck, as cars only get at its high, soft tyres.</summary>
    const float FromBelow = 0.35f;

    static bool IsRam(Contact contact) =>
        PlayerVehicle.Run is { IsDerby: true }
        && contact.OtherBody.Living()?.Get<VehicleInfo>() is not null;

    /// <summary>
    /// Damage factor for a ram in a derby, by the weights of both vehicles: 1 if they are equal, up to 4 for one that is much
    /// lighter. It is the square of the speed with which a vehicle is thrown back, as the energy of the blow is. Weight never
    /// counts against the player: in a small jeep he would be out at once.
    /// </summary>
    float ShareOfRam(RigidBody other)
    {
        float thrown = 2 * other.Mass / (other.Mass + sounds.vehicleInfo!.myBody!.Mass);
        float share = thrown * thrown;
        return sounds.Object == PlayerVehicle.Object ? MathF.Min(share, 1)
            : other.Object == PlayerVehicle.Object ? MathF.Max(share, 1)
            : share;
    }

    public void OnContactBegin(Contact contact)
    {
        if (processingCollision || contact.Points.Length == 0)
            return;
        processingCollision = true;
        try
        {
            Hear(contact);
        }
        finally
        {
            processingCollision = false;
        }
    }

    void Hear(Contact contact)
    {
        bool ground = contact.Other.Object.Layer == Layers.Terrain;
        float weight = ground ? WeightOfGround(contact) : 1;
        if (contact.Other.Material.Name == "mud")
            weight = 0;
        if (contact.Other.Get<TerrainDeformer>() is { } soil && Wheel != null)
        {
            float deep = MathF.Min(contact.RelativeVelocity.Length(), 1.5f);
            soil.DestroyTerrain(
                contact.Points[0].Point,
                0.3f * deep,
                deep,
                false,
                Wheel!.Effects.matDeformInt
            );
        }
        if (contact.Mine.Object.Layer == Layers.Wheel)
            return;
        ContactPoint first = contact.Points[0];
        float speed = contact.RelativeVelocity.Length();
        float straight = MathF.Abs(
            Vector3.Dot(first.Normal, Maths.Normal(contact.RelativeVelocity))
        );
        volumeFactor = MathF.Min(0.1f * speed, 1) * MathF.Min(straight + 0.3f, 1);
        bool hard = IsHard(contact.Other);
        float impactFactor = 1.2f * MathF.Min(0.03f * speed, 1);
        if (hard)
            PlayMetalImpact(contact, impactFactor);
        else
            PlayNonMetalImpact(contact, impactFactor);
        DestructibleTree? tree = contact.Other.Get<DestructibleTree>();
        hitMult =
            contact.OtherBody is { } other ? WeighVehicle(contact, other, speed)
            : tree != null ? tree!.heightMult
            : 1;
        bool rubber = contact.Other.Material.Name.Contains("rubber");
        bool isRam = IsRam(contact);
        bool isHeavy = volumeFactor > (isRam ? HeavyRam : HeavyBlow);
        float share = isRam ? ShareOfRam(contact.OtherBody!) : 1;
        if (isRam && sounds.myCar && Wheel is { radius: >= RollsOver.HighWheel })
            share *= FromBelow;
        if (sounds.myCar && (hard || isHeavy))
            Haptics.HapticFeedback(
                isHeavy ? Haptics.HapticTypes.HeavyImpact : Haptics.HapticTypes.MediumImpact
            );
        if (isHeavy)
        {
            if (!rubber)
                Harm(contact, 20 * hitMult * weight * share);
            Crash(
                hard
                    ? SoundController.Shared.crashHiSpeed.Next()
                    : SoundController.Shared.crashSoftHiSpeed.Next(),
                volumeFactor * crashHighVolume * (hard ? 1 : 3)
            );
        }
        if (hard || !ground || !IsUnderbody(contact.Mine))
            Crash(
                hard
                    ? SoundController.Shared.crashLowSpeed.Next()
                    : SoundController.Shared.crashSoftLowSpeed.Next(),
                volumeFactor * crashLowVolume * (hard ? 1 : 3)
            );
        if (!ground && !rubber && contact.Other.Material != PhysicsMaterial.Default)
            Harm(contact, 5 * weight * share);
        if (!scrapeNoiseSource!.IsPlaying)
            Scrape(contact, hard, 1, false);
    }

    /// <summary>Damage factor for hitting the ground: it does less damage than walls, and earth less than stones.</summary>
    float WeightOfGround(Contact contact)
    {
        if (Wheel != null && Wheel!.mudding || contact.Mine.Name.Contains("Rim"))
            return 0;
        // In rock crawling, the driver must keep the body off the rocks, but the underside may touch them. So hits on the
        // underside do less damage there than others.
        if (PlayerVehicle.Run is { IsCrawl: true })
            return IsUnderbody(contact.Mine) ? 0.05f : 0.3f;
        return LevelList.Current.IsStony || contact.Other.Name.Contains("Rock") ? 0.4f : 0.1f;
    }

    /// <summary>Damage factor for a hit by another vehicle: highest if it hits with its nose and is the faster one.</summary>
    float WeighVehicle(Contact contact, RigidBody other, float speed)
    {
        VehicleInfo? hitter = other.GetInParents<VehicleInfo>(true);
        if (hitter != null)
            Blame(hitter!);
        Vector3 way = Maths.Normal(contact.RelativeVelocity);
        Vector3 nose = other.Object.Forward;
        float head = Vector3.Dot(nose, way);
        head = head < 0 ? -0.5f * head : head;
        (float own, float others) = IsRam(contact)
            ? SpeedsBefore(contact, other)
            : (sounds.drivetrain!.velo, other.Velocity.Length());
        float faster = MathF.Min(0.1f * speed, 1) * others / (own + 0.000001f);
        float strength = head * Math.Clamp(faster, 0, 2);
        return strength * strength;
    }

    /// <summary>
    /// Speeds in metres a second of this vehicle and the other one before they touched. What they have after the blow says
    /// little: who meets nose to nose stands then. Both are worked out from their common momentum, which no blow changes.
    /// </summary>
    (float Own, float Others) SpeedsBefore(Contact contact, RigidBody other)
    {
        RigidBody body = sounds.vehicleInfo!.myBody!;
        float share = body.Mass / (body.Mass + other.Mass);
        Vector3 common = Vector3.Lerp(other.Velocity, body.Velocity, share);
        Vector3 apart = contact.RelativeVelocity;
        return ((common - (1 - share) * apart).Length(), (common + share * apart).Length());
    }

    /// <summary>
    /// Remembers who hit this vehicle last. A hit by a wrecked rival counts as the player's, because he may have pushed the
    /// wreck.
    /// </summary>
    void Blame(VehicleInfo hitter)
    {
        LastHitObject = hitter.Object;
        if (IsDriven(sounds.vehicleInfo!))
            sounds.vehicleInfo!.Health.lastHitByAi = IsDriven(hitter);
    }

    static bool IsDriven(VehicleInfo rival) =>
        rival.aiCar && rival.Get<CarController>() is { IsWrecked: false };

    void Harm(Contact contact, float amount)
    {
        LoseHealth(
            amount * damageMod * volumeFactor,
            contact.OtherBody == null ? null : contact.OtherBody!.Object
        );
    }

    static bool IsUnderbody(Collider mine) =>
        mine.Name.Contains("Rim")
        || mine.Name.Contains("axle", StringComparison.OrdinalIgnoreCase)
        || mine.Name.Contains("caliper", StringComparison.OrdinalIgnoreCase);

    /// <summary>Whether a hit object sounds hard: metal, stone and tarmac ring; earth, wood and plants thud.</summary>
    bool IsHard(Collider other)
    {
        if (other is TerrainCollider)
            return Wheel != null
                && Wheel!.surfaceType
                    is CarDynamics.SurfaceType.track
                        or CarDynamics.SurfaceType.stone;
        return other.Object.Layer != Layers.Trees
            && (
                ReferenceEquals(other.Material, PhysicsMaterial.Default)
                || ReferenceEquals(other.Material, GroundKinds.Asphalt)
                || other.Material.Name is "car" or "metal" or "stone" or "SkidPlate"
            );
    }

    void Crash(AudioClip? clip, float volume) =>
        AudioOneShotManager.PlayOneShot(
            clip,
            sounds.Object,
            SoundController.Shared.ImpactMixer,
            Maths.Clamp01(volume),
            Chance.Effects.Range(0.85f, 1.15f),
            16,
            240,
            1,
            RollOff.Logarithmic
        );

    /// <summary>Emits sparks where the body was hit, unless the last ones are still visible.</summary>
    void PlayMetalImpact(Contact collision, float impactFactor)
    {
        if (MetalImpact == null && impactFactor > FaintImpact)
            MetalImpact = ImpactEffects.Metal(
                sounds.Object,
                collision.Points[0].Point,
                impactFactor
            );
    }

    /// <summary>Emits earth and splinters where the body was hit, unless the last ones are still visible.</summary>
    void PlayNonMetalImpact(Contact collision, float impactFactor)
    {
        if (NonMetalImpact == null && impactFactor > FaintImpact)
            NonMetalImpact = ImpactEffects.NonMetal(
                sounds.Object,
                collision.Points[0].Point,
                impactFactor
            );
    }

    /// <summary>
    /// Plays the effects of a repair: dirt drops off the front, sparks fly at the rear, and a ratchet clicks if wanted.
    /// </summary>
    public void PlayRepair(bool clicks)
    {
        VehicleSize size = sounds.vehicleInfo!.Size;
        PlayNonMetalImpact(1, size.FrontCameraBound!.Position);
        PlayMetalImpact(1, size.RearCameraBound!.Position);
        if (clicks)
            Crash(SoundController.Shared.repair, 1);
    }

    void PlayMetalImpact(float impactFactor, Vector3 pos) =>
        MetalImpact = ImpactEffects.Metal(sounds.Object, pos, impactFactor);

    void PlayNonMetalImpact(float impactFactor, Vector3 pos) =>
        NonMetalImpact = ImpactEffects.NonMetal(sounds.Object, pos, impactFactor);

    /// <summary>
    /// Height in metres by which a vehicle must be above another one to stand on it, seconds between the damage that it does
    /// there, and the hit points that it costs a vehicle of equal weight.
    /// </summary>
    const float OnTop = 0.3f;
    const float BetweenCrushes = 0.55f;
    const float Crushing = 5.5f;

    double lastCrush;

    /// <summary>
    /// In a derby, a vehicle is crushed by a much heavier one that stands on it. Only rivals are, as weight never counts against
    /// the player.
    /// </summary>
    public void BearWeight(RigidBody above)
    {
        if (
            PlayerVehicle.Run is not { IsDerby: true }
            || Clock.Time - lastCrush < BetweenCrushes
            || above.Object.Position.Y - sounds.Object.Position.Y < OnTop
            || ShareOfRam(above) is var share && share < 1.5f
        )
            return;
        lastCrush = Clock.Time;
        Blame(above.Get<VehicleInfo>()!);
        LoseHealth(Crushing * share, above.Object);
        Crash(SoundController.Shared.crashLowSpeed.Next(), crashLowVolume);
    }

    public void OnContactStay(Contact contact)
    {
        touching = true;
        if (IsRam(contact))
            BearWeight(contact.OtherBody!);
        bool hard = IsHard(contact.Other);
        Scrape(contact, hard, 10, true);
        float loud = (hard ? scrapeNoiseSource! : scrapeNoiseSoftSource!).Volume;
        if (!sounds.myCar || loud <= 0.2f || Clock.Time - lastVibeTime <= 0.15f)
            return;
        lastVibeTime = Clock.Time;
        float speed = sounds.vehicleInfo!.myBody!.Velocity.Length();
        Haptics.ContinuousHaptic(MathF.Min(0.1f * speed, 1) * loud, hard ? 2 * loud : loud, 0.2f);
    }

    void Scrape(Contact contact, bool hard, float factor, bool goesOn)
    {
        AudioSource source = hard ? scrapeNoiseSource! : scrapeNoiseSoftSource!;
        (hard ? scrapeNoiseSoftSource! : scrapeNoiseSource!).Loop =
            sounds.Tyres.rimScraping && !hard;
        source.Volume = SetScrapeNoiseVolume(contact, factor);
        source.Loop = goesOn;
        if (source.Volume > TyreSounds.Faint)
            SoundController.KeepAlive(source);
    }

    /// <summary>
    /// Volume of the scraping sound: loudest when the body slides along something; a head-on impact doesn't scrape.
    /// </summary>
    float SetScrapeNoiseVolume(Contact contact, float factor)
    {
        if (contact.Points.Length == 0)
            return 0;
        Vector3 v = contact.RelativeVelocity;
        float straight = MathF.Abs(Vector3.Dot(contact.Points[0].Normal, Maths.Normal(v)));
        return Maths.Clamp01(
            v.Length() / (factor + 0.000001f) * (1 - straight) * scrapeNoiseVolume
        );
    }

    public void OnContactEnd()
    {
        touching = false;
        if (sounds.Tyres.rimScraping)
            return;
        foreach (
            AudioSource source in (ReadOnlySpan<AudioSource>)
                [scrapeNoiseSource!, scrapeNoiseSoftSource!]
        )
            (source.Volume, source.Loop) = (0, false);
    }

    /// <summary>Subtracts a collision's damage from the vehicle's hit points, and reports it.</summary>
    void LoseHealth(float amount, GameObject? hitter)
    {
        if (sounds.vehicleInfo!.aiCar)
        {
            sounds.Get<CarController>()?.ModHp(-amount);
            // Each blow counts in full, even if the rival had hardly any health left or was hit a moment ago.
            if (hitter != null && hitter == PlayerVehicle.Object)
                PlayerVehicle.TellHit(amount);
        }
        else if (sounds.myCar)
            PlayerVehicle.Run?.modHp(-amount, hitter.Living()?.GetInParents<VehicleInfo>(true));
    }
}
