namespace Vostrane.Game;

/// <summary>A wheel's visible effects: smoke, dust, stones, mud, skid marks and ruts.</summary>
public sealed class WheelEffects(Wheel wheel)
{
    /// <summary>Slip speed in metres a second above which a tyre raises smoke or dust.</summary>
    float slipVeloThreshold = 0.15f;
    float slipSmokeAmount;
    float slipSkidAmount;
    float collInten;
    public float matDeformInt { get; private set; }
    public Color SkidSmokeColor = new(0.7f, 0.7f, 0.7f, 0.35f);

    /// <summary>Size of the smoke cloud by surface: 1 on most, more on sand, little in mud.</summary>
    public float smokeMultiplier = 1;
    float emitFrameCounter;
    Skidmarks? skidmarks;
    TerrainDeformer? targetTerrain;
    ParticleSystem? skidSmokeSystem;
    ParticleSystem? debrisParticleSystem;
    ParticleSystem? mudParticleSystem;
    WheelRutLimiter? terrainDeformer;
    PhysicsDeformer? cachedPhysicsDeformer;
    GameObject? lastDeformerTransform;
    int quality;
    Color lastColor;
    SurfaceTypes? groundTypes;
    List<GroundLayer>? groundLayers;

    /// <summary>
    /// Colours of mud. dryMud is dry and the palest that wheels throw up, thrownMud is wet mud in the air, and dampSoil is
    /// the soil under grass.
    /// </summary>
    static readonly Color dryMud = new(0.45f, 0.33f, 0.22f);
    static readonly Color thrownMud = new(0.31f, 0.22f, 0.14f);

    static readonly Color dampSoil = new(0.2f, 0.17f, 0.13f);

    /// <summary>Colour that the dirt on the vehicle's body takes on while fresh dirt is added.</summary>
    static readonly Color freshDirt = new(0.3f, 0.3f, 0.3f);

    /// <summary>
    /// Thickness of the dust on each <see cref="CarDynamics.SurfaceType"/>. Wet mud gives hardly any.
    /// </summary>
    static readonly float[] dustiness = [0.5f, 0.15f, 0.7f, 0.62f, 0, 0.2f, 0.08f, 0.45f, 0.3f];

    /// <summary>Time between two puffs of dust, in the unit of emitFrameCounter.</summary>
    const int DustPeriod = 40;

    /// <summary>Dust as graphics cards draw it; null without one, where <see cref="Puff"/> makes a few thick clouds.</summary>
    DustTrail? dust;

    public void SetUpEffects()
    {
        if (wheel.isMenu)
            return;
        quality = SettingsDataManager.qualityLevel.Value;
        terrainDeformer = wheel.Object.GetOrAdd<WheelRutLimiter>();
        if (GameObject.FindByName("Terrain") is { } ground)
            (targetTerrain, groundTypes) = (
                ground.Get<TerrainDeformer>(),
                ground.Get<SurfaceTypes>()
            );
        groundLayers = LevelInfo.Current.Living()?.File.Layers;
        if (wheel.waterDetector == null)
            wheel.waterDetector = WaterDetectorWheel.Add(wheel);
        if (GameObject.FindByName("Skidmarks") is not { } marks)
            return;
        mudParticleSystem = GroundEffects.Mud(wheel.Object);
        mudSheet = GroundEffects.MudSheet(mudParticleSystem.Object);
        DressSpray(mudParticleSystem, false);
        // At the lowest quality there are no tyre marks, no smoke and no stones.
        if (quality == 0)
            return;
        skidmarks = marks.Get<Skidmarks>();
        skidSmokeSystem = marks.Find("SkidSmoke")?.Get<ParticleSystem>();
        debrisParticleSystem = marks.Find("SkidSmall")?.Get<ParticleSystem>();
        if (!Renderer.DrawsByProcessor && skidSmokeSystem != null && debrisParticleSystem != null)
            dust = new DustTrail(wheel, this, skidSmokeSystem!, debrisParticleSystem!);
    }

    /// <summary>Depth of mud in metres at which a wheel is stuck.</summary>
    const float DeepMud = 0.25f;

    /// <summary>How deep the wheel is in mud: 0 on top of it, 1 where it gets stuck.</summary>
    public float Mired =>
        wheel.surfaceType == CarDynamics.SurfaceType.mud
        && targetTerrain != null
        && wheel.onGroundDown
            ? Math.Clamp(
                targetTerrain!.DepthAt(wheel.newContavo.wheelHit.point) / DeepMud,
                0,
                1.25f
            )
            : 0;

    /// <summary>Typical load in kilograms on one wheel of a light truck.</summary>
    const float UsualLoad = 450;

    public void DeformTerrain(in Hit hit, float intensity, bool paint)
    {
        matDeformInt = intensity;
        if (
            terrainDeformer == null
            || wheel.aiCar && !wheel.drivetrain!.vehicleInfo!.visible
            || wheel.drivetrain!.vehicleInfo!.Overlap is { IsInAnother: true }
        )
            return;
        float usual =
            wheel.drivetrain!.carUpgrader == null
                ? 0.25f
                : wheel.drivetrain.carUpgrader!.Stock.Wheel.width;
        float widthFactor =
            wheel.drivetrain.vehicleInfo!.vehiclePreset?.modelId == 19
                ? 3
                : ((wheel.dually ? wheel.width * 1.8f : wheel.width) / MathF.Max(usual, 0.05f) - 1)
                    / 3
                    + 1;
        float pressureFactor =
            Math.Clamp(0.4f / (2 * MathF.Max(wheel.Spec.fakePressureMult, 0.05f)), 1, 3.5f) + 0.6f;
        // A rolling wheel presses the ground by its load; a spinning wheel also digs.
        float weight = Math.Clamp(wheel.CalculateFractionalMass() / UsualLoad, 0.6f, 2.5f);
        float work =
            MathF.Abs(wheel.slipRatio)
            + weight * Maths.Clamp01(MathF.Abs(wheel.angularVelocity) * 0.08f);
        collInten = MathF.Abs(work) / (widthFactor * pressureFactor);
        // A fast wheel digs deeper on grass, where it tears at the plants. On other ground it doesn't, so that roads stay
        // even for races.
        if (wheel.surfaceType == CarDynamics.SurfaceType.grass)
            intensity *= Math.Clamp(wheel.wheelVelo.Length() / 4, 1, 4);
        terrainDeformer!.Deform(
            targetTerrain,
            hit.Point,
            wheel.tireWidth,
            collInten,
            paint,
            intensity
        );
    }

    /// <summary>Ends the skid mark; the next one isn't joined to it.</summary>
    public void EndSkid() => lastSkid = -1;

    public void CalcSkidmarks()
    {
        if (wheel.Health.isBroken || !wheel.Ground.IsSkidMark || skidmarks == null)
        {
            lastSkid = -1;
            return;
        }
        if (wheel.newContavo.hitRigidbody != null)
            return;
        bool asphalt = wheel.surfaceType == CarDynamics.SurfaceType.track;
        slipSkidAmount =
            (wheel.slipVelo - slipVeloThreshold) / (asphalt ? 25 : 9) + (asphalt ? -0.2f : 0.2f);
        skidmarks!.markWidth = wheel.dually ? wheel.tireWidth * 2 : wheel.tireWidth;
        lastSkid = skidmarks.AddSkidMark(
            wheel.newContavo.wheelHit.point,
            wheel.newContavo.wheelHit.normal,
            slipSkidAmount,
            lastSkid,
            wheel.isDirty,
            wheel.mudding,
            this,
            wheel.notMyCar,
            wheel.wheelVelo
        );
    }

    /// <summary>
    /// Colour of the tracks that this wheel leaves: black on asphalt, that of damp soil on grass, and elsewhere a darker
    /// shade of the ground's dust.
    /// </summary>
    public Color TrackColour =>
        wheel.surfaceType switch
        {
            CarDynamics.SurfaceType.track => Color.Black,
            CarDynamics.SurfaceType.grass => dampSoil,
            _ => DustColour() * (wheel.mudding || IsSnowy ? 0.8f : 0.5f),
        };

    public void PressMudPatch()
    {
        if (wheel.hitDown.Collider is not BoxCollider surface)
            return;
        if (!ReferenceEquals(surface.Object, lastDeformerTransform))
            (cachedPhysicsDeformer, lastDeformerTransform) = (
                surface.Object.Get<PhysicsDeformer>(),
                surface.Object
            );
        if (cachedPhysicsDeformer == null)
            return;
        if (wheel.aiCar)
            cachedPhysicsDeformer!.AiDeform(wheel.hitDown.Point);
        else
            cachedPhysicsDeformer!.Deform(wheel.hitDown.Point);
    }

    /// <summary>Throws up the debris that a spinning tyre tears out of loose ground.</summary>
    public void CalcSkidSmall()
    {
        if (
            debrisParticleSystem == null
            || wheel.Health.isBroken
            || wheel.surfaceType == CarDynamics.SurfaceType.track
            || IsSnowy
            || IsWet
            || slipSmokeAmount <= 10.12f
            || wheel.angularVelocity <= 4
        )
            return;
        int count = Math.Clamp(Maths.Round(wheel.slipVelo * 0.15f), 1, 3);
        for (int i = 0; i < count; i++)
            debrisParticleSystem!.Emit(
                new ParticleSystem.Emission(
                    wheel.newContavo.wheelHit.point + Chance.Effects.InSphere() * 0.1f,
                    wheel.wheelVelo * 0.7f
                        + Upwards() * 1.5f
                        + ThrownBack(
                            MathF.Min(wheel.slipVelo, 12) * Chance.Effects.Range(0.3f, 0.8f)
                        ),
                    Chance.Effects.Range(0.02f, IsSandy ? 0.05f : 0.12f),
                    CrumbColour()
                )
            );
    }

    public bool IsSandy => wheel.surfaceType == CarDynamics.SurfaceType.sand;

    /// <summary>
    /// Colour of a crumb that a tyre throws up. Sand stays as pale as it lies there; earth also has dark crumbs, and between
    /// those from below grass fly torn blades.
    /// </summary>
    internal Color CrumbColour()
    {
        if (IsPowder)
            return Color.White * Chance.Effects.Range(0.93f, 1);
        if (IsGrassy && Layer is { } layer)
            return Chance.Effects.Value < 0.5f
                ? dampSoil * Chance.Effects.Range(0.8f, 1.5f)
                : new Color(layer.GrassColour.X, layer.GrassColour.Y, layer.GrassColour.Z)
                    * Chance.Effects.Range(0.9f, 1.5f);
        float shade = IsSandy
            ? Chance.Effects.Range(1.25f, 1.45f)
            : Chance.Effects.Range(0.6f, 1.1f);
        return (DustColour() * shade).WithAlpha(1);
    }

    /// <summary>Whether so much grass grows here that tyres tear out blades and clods instead of raising dust.</summary>
    bool IsGrassy =>
        wheel.surfaceType == CarDynamics.SurfaceType.grass || Layer is { Grass: > 0.7f };

    /// <summary>
    /// Velocity of ground that the wheel throws up: upwards, and backwards as seen from the direction in which the wheel
    /// rolls.
    /// </summary>
    /// <param name="speed">Strength of the throw, in metres a second.</param>
    Vector3 ThrownBack(float speed) =>
        (
            wheel.newContavo.wheelHit.normal
            - wheel.newContavo.hitForwardDirection * MathF.Sign(wheel.angularVelocity)
        ) * (speed * 0.7f);

    /// <summary>
    /// Colour of sunlit dust in the air, which is paler than the ground that it comes from, and how much dust takes on of it.
    /// </summary>
    static readonly Color aloft = new(0.95f, 0.9f, 0.82f);

    /// <summary>Colour of snow in the air. Its blue makes up for the low sun's yellow, in which white would look like sand.</summary>
    static readonly Color powderSnow = new(0.87f, 0.94f, 1);
    const float Paler = 0.3f;

    /// <summary>The fraction of the vehicle's speed at which the air behind it drags dust along.</summary>
    const float Wake = 0.62f;

    /// <summary>Whether the wheel runs on snow, also on a trodden one that grips like a dirt road.</summary>
    internal bool IsPowder =>
        wheel.surfaceType == CarDynamics.SurfaceType.snow
        || wheel.level.IsSnowy && Layer is { Dust.Z: > 0.8f };

    /// <summary>Opacity of the dust that rises here: none from below grass and from wet ground, and less in cool, damp air.</summary>
    internal float Dustiness =>
        IsPowder ? 0.6f
        : IsGrassy ? 0
        : dustiness[(int)wheel.surfaceType]
            * (wheel.level.IsDusty ? 1 : Math.Clamp(wheel.level.Temperature / 25, 0.35f, 1));

    /// <summary>
    /// Colour of the dust in the air, where it is paler than on the ground, most of all that of dark earth. Snow is whiter there
    /// than where it is trodden.
    /// </summary>
    internal Color CloudColour()
    {
        if (IsPowder)
            return powderSnow;
        Color lying = DustColour();
        return Color.Lerp(lying, aloft, 0.5f * (1 - lying.G));
    }

    /// <summary>Size in metres of a handful of the stones, clods or lumps of snow that a rolling tyre throws up.</summary>
    internal float HandfulSize =>
        IsSandy ? 0.3f
        : IsGrassy ? 0.65f
        : 0.5f;

    /// <summary>Sideways direction away from the vehicle's middle: dust rolls out to both sides, where the driver sees it.</summary>
    Vector3 Outwards() => wheel.drivetrain!.Object.Right * (wheel.isLeft ? -1 : 1);

    static Vector3 Upwards() =>
        new(
            Chance.Effects.Range(-1f, 1f),
            Chance.Effects.Range(0f, 1f),
            Chance.Effects.Range(-1f, 1f)
        );

    ParticleSystem? mudSheet;

    public void CalcMudEmitter()
    {
        if (mudParticleSystem == null)
            return;
        ParticleSystem mud = mudParticleSystem!;
        if (!wheel.onGroundDown || IsWet || !wheel.mudding && wheel.Mud.InTread <= 0.2f)
        {
            StopMudSpray();
            return;
        }
        float turning = MathF.Abs(wheel.angularVelocity);
        float dirt = wheel.mudding ? 1 : Maths.Clamp01(wheel.Mud.InTread - 0.4f);
        float rate = Math.Clamp(
            turning * 2.5f * dirt * (IsSnowy ? 4 : 1),
            0,
            (IsSnowy ? 26 : 13) * quality + 20
        );
        float lifetime = Math.Clamp((IsSnowy ? 0.5f : 1) / MathF.Max(turning, 0.1f), 0.2f, 2);
        if (wheel.waterDetector is { inWater: true } water && water.wheelSubmersion is var depth)
            if (!water.inDeepMud || depth > 1.3f)
            {
                float left = Math.Clamp((water.inDeepMud ? 2 : 1) - depth * depth, 0, 1);
                rate *= left;
                lifetime /= MathF.Max(left, 0.1f);
            }
        mud.Object.Position = wheel.newContavo.wheelHit.point;
        bool ahead = wheel.angularVelocity > 0;
        mud.Object.LocalEulerAngles = new Vector3(
            ahead ? 225 : 335,
            wheel.isLeft == ahead ? 35 : -35,
            0
        );
        mud.SizeMultiplier = IsSnowy
            ? (Renderer.DrawsByProcessor ? 1 : Crumbs)
            : Math.Clamp(turning / 10, 1.1f, 1.75f);
        mud.SpeedMultiplier = MathF.Min(IsSnowy ? turning * 0.6f : turning, IsSnowy ? 13.5f : 18);
        mud.LifetimeMultiplier = lifetime;
        mud.RateMultiplier = rate;
        mudSheet!.Colour = IsSnowy ? Color.White : thrownMud;
        mudSheet.SpeedMultiplier = mud.SpeedMultiplier;
        // A spinning wheel throws up most mud, but one that rolls through fast throws up some, too.
        mudSheet.RateMultiplier =
            2
            * rate
            * MathF.Max(
                Maths.Clamp01(wheel.slipVelo / 4),
                0.7f * Maths.Clamp01(wheel.absRoadVelo / 9)
            );
        // On graphics cards the cloud behind the wheel is powder already.
        if (IsSnowy && dust != null)
            mudSheet.RateMultiplier = 0;
    }

    /// <summary>Size of the crumbs that fly amid powder snow, relative to clods of mud.</summary>
    const float Crumbs = 0.25f;

    public void StopMudSpray()
    {
        if (mudParticleSystem != null)
            mudParticleSystem!.RateMultiplier = mudSheet!.RateMultiplier = 0;
    }

    public void SetSnowy(bool snowy)
    {
        snowy |= wheel.mudding && cachedPhysicsDeformer.Living() is { isDrift: true };
        if (IsSnowy == snowy || mudParticleSystem == null)
            return;
        IsSnowy = snowy;
        DressSpray(mudParticleSystem!, snowy);
        mudSheet!.Material = GroundEffects.Look(snowy ? "snow" : "mud");
        if (wheel.myScalableTire != null)
            wheel.myScalableTire!.SetMudderSnow(snowy, false);
    }

    static void DressSpray(ParticleSystem mud, bool snowy)
    {
        bool isCard = !Renderer.DrawsByProcessor;
        mud.Material = GroundEffects.Look(
            snowy ? "snow"
            : isCard ? "strands"
            : "clod"
        );
        mud.MaxParticles = (snowy ? 100 : 50) * GroundEffects.ClodsInAHandful;
        (mud.Colour, mud.OtherColour) = snowy
            ? (Color.White, null)
            : (GroundEffects.WetMud, (Color?)(isCard ? thrownMud : dryMud));
    }

    /// <summary>
    /// Emits the tyre's smoke on tarmac, or dust elsewhere, more often the faster the tyre slides or rolls. On a slow machine a
    /// frame emits what several would have: otherwise a fast vehicle would raise hardly any dust there.
    /// </summary>
    public void CalcSkidSmoke()
    {
        if (dust != null && wheel.surfaceType != CarDynamics.SurfaceType.track)
        {
            RaiseDust();
            return;
        }
        int frames = Renderer.DrawsByProcessor
            ? 1
            : Math.Clamp((int)(Clock.Delta * 60 + 0.5f), 1, 6);
        for (int i = 0; i < frames; i++)
            CalcSkidSmoke(Clock.Delta / frames, i * Clock.Delta / frames);
    }

    void RaiseDust()
    {
        if (wheel.Health.isBroken || Clock.TimeScale <= 0.1f)
            return;
        wheel.drivetrain!.vehicleInfo!.Dirt.currentDirtColorGoal = freshDirt;
        if (
            wheel.onGroundDown
            && wheel.Ground.IsSkidSmoke
            && wheel.drivetrain.vehicleInfo.visible
            && !IsWet
            && wheel.waterDetector is not { inWater: true }
        )
            dust!.Raise(Clock.Delta);
    }

    /// <summary>Throws up dust where the wheel comes down after a jump.</summary>
    public void Land()
    {
        if (dust != null && wheel.Ground.IsSkidSmoke && !IsWet)
            dust.Land();
    }

    /// <param name="seconds">The time for which smoke is emitted.</param>
    /// <param name="ago">How many seconds ago that was: the smoke rises where the tyre was then.</param>
    void CalcSkidSmoke(float seconds, float ago)
    {
        if (skidSmokeSystem == null || wheel.Health.isBroken || Clock.TimeScale <= 0.1f)
            return;
        wheel.drivetrain!.vehicleInfo!.Dirt.currentDirtColorGoal = freshDirt;
        bool asphalt = wheel.surfaceType == CarDynamics.SurfaceType.track;
        float sliding =
            MathF.Abs(wheel.newContavo.forwardFriction.speed)
            + MathF.Abs(wheel.newContavo.sideFriction.speed);
        int period =
            asphalt && !wheel.notMyCar ? 35 - (int)MathF.Min(sliding * 0.5f, 25) : DustPeriod;
        if (
            emitFrameCounter >= period
            && wheel.drivetrain.vehicleInfo.visible
            && !IsWet
            && wheel.waterDetector is not { inWater: true }
        )
        {
            emitFrameCounter = 0;
            // On loose ground a tyre that only rolls raises dust, too.
            float stirring = slipVeloSmoke + (asphalt ? 0 : 0.04f * wheel.absRoadVelo);
            if (wheel.onGroundDown && wheel.Ground.IsSkidSmoke && stirring > slipVeloThreshold)
                Puff(asphalt, stirring - slipVeloThreshold, -ago * wheel.wheelVelo);
        }
        // Counts up to the next puff of smoke. Because of Clock.Delta, the puffs come equally often at any frame rate.
        emitFrameCounter += (asphalt ? 18 : Math.Clamp(wheel.velo, 5, 40)) * seconds * 30;
    }

    /// <summary>
    /// Greatest number of puffs a second that all other players' vehicles together raise within <see cref="Around"/> metres of
    /// the player's own one: what a fast truck and a half do. He couldn't see the road otherwise.
    /// </summary>
    static float MostPuffs => Renderer.DrawsByProcessor ? 90 : 450;
    const float Around = 20;
    static float puffs;
    static double puffedAt;

    internal bool IsThickAroundPlayer()
    {
        if (
            !wheel.notMyCar
            || !Membership.InRoom
            || PlayerVehicle.Object is not { } own
            || own == null
            || Vector3.DistanceSquared(own.Position, wheel.Position) > Around * Around
        )
            return false;
        float passed = (float)Math.Clamp(Clock.Time - puffedAt, 0, 1);
        (puffs, puffedAt) = (MathF.Max(puffs - MostPuffs * passed, 0), Clock.Time);
        if (puffs > MostPuffs / 4)
            return true;
        puffs++;
        return false;
    }

    void Puff(bool asphalt, float slip, Vector3 shift)
    {
        slipSmokeAmount = asphalt
            ? MathF.Max(0, slip / 25 - 0.2f)
            : skidmarks!.smokeOpacityMult + slip / 15;
        if (asphalt && slipSmokeAmount <= 0.05f || IsThickAroundPlayer())
            return;
        // The amount of dust depends on the tyre's speed, whether it rolls or spins.
        float pace = MathF.Max(wheel.absRoadVelo, MathF.Abs(wheel.wheelTireVelo));
        float size = asphalt
            ? Math.Clamp(0.8f + slipSmokeAmount * 0.4f, 1, 2)
            : 0.8f + 1.2f * Maths.Clamp01(pace / 18);
        float thick = asphalt ? Math.Clamp(slipSmokeAmount * 2, 0.3f, 1) : Maths.Clamp01(pace / 8);
        // The vehicle drives on into the dust of its front wheels. They raise less, so that the plume stands behind it.
        bool isAhead = wheel.wheelPos is WheelPos.FRONT_LEFT or WheelPos.FRONT_RIGHT;
        if (!asphalt && isAhead && wheel.absRoadVelo > 4)
            thick *= 0.3f;
        // Others may spin their wheels beside the player's vehicle for as long as they like.
        if (wheel.notMyCar && Membership.InRoom && wheel.absRoadVelo < 3)
            thick *= 0.4f;
        // Snow in the air is whiter than the trodden snow from which it comes.
        Color wanted =
            asphalt ? SkidSmokeColor
            : wheel.surfaceType == CarDynamics.SurfaceType.snow ? Color.White
            : DustColour();
        lastColor = Color.Lerp(lastColor, wanted, 0.3f);
        // The dust of a monster truck would otherwise start at the height of its axles, and hide its wheels.
        float radius = Renderer.DrawsByProcessor ? wheel.radius : MathF.Min(wheel.radius, 0.5f);
        // Behind the rear wheels, sand, snow and dusty ground also leave a cloud that stays where it was stirred up.
        bool powdery =
            wheel.level.IsDusty
            || wheel.surfaceType is CarDynamics.SurfaceType.sand or CarDynamics.SurfaceType.snow;
        if (
            powdery
            && (wheel.wheelPos is WheelPos.REAR_LEFT or WheelPos.REAR_RIGHT)
            && wheel.absRoadVelo > 2
        )
            Cloud(
                wheel.model!.Position + Upwards() * 0.1f,
                wheel.wheelVelo * 0.05f + Upwards() * 0.05f
            );
        Vector3 up = Upwards();
        Cloud(
            wheel.newContavo.wheelHit.point
                + up * (wheel.radius * 0.5f)
                + new Vector3(0, Renderer.DrawsByProcessor ? radius : 0.1f, 0),
            wheel.wheelVelo * (asphalt ? 0.1f : Wake)
                + up
                + (asphalt || isAhead ? default : new Vector3(0, Rise(pace), 0))
                + ThrownBack(MathF.Min(slip, 10) * 0.35f)
                + Outwards()
                    * (
                        asphalt
                            ? 0
                            : MathF.Min(pace * 0.14f, 2.2f) * Chance.Effects.Range(0.1f, 1.2f)
                    )
        );

        // Dust rises in gusts, which give the plume its towers.
        float Rise(float pace) =>
            MathF.Min(pace * 0.16f, 2.2f)
            * (0.6f + 0.4f * MathF.Sin((float)Clock.StepTime * 7 + (wheel.isLeft ? 2 : 0)))
            * Chance.Effects.Range(0.3f, 1.2f);

        void Cloud(Vector3 position, Vector3 velocity) =>
            skidSmokeSystem!.Emit(
                new ParticleSystem.Emission(
                    position + shift,
                    velocity,
                    size
                        * radius
                        * (0.9f + 0.1f * smokeMultiplier)
                        * Chance.Effects.Range(1.4f, 2.4f),
                    Color
                        .Lerp(lastColor * Chance.Effects.Range(1, 1.3f), aloft, asphalt ? 0 : Paler)
                        .WithAlpha(
                            dustiness[(int)wheel.surfaceType]
                                * thick
                                * Chance.Effects.Range(0.65f, 1)
                        )
                )
            );
    }

    /// <summary>The layer of ground under the wheel.</summary>
    GroundLayer? Layer =>
        groundLayers is null || groundTypes == null
            ? null
            : groundLayers[
                Math.Clamp(
                    TerrainSurface.GetMainTexture(wheel.newContavo.wheelHit.point, groundTypes!),
                    0,
                    groundLayers.Count - 1
                )
            ];

    Color DustColour() =>
        Layer is { Dust: var dust } ? new Color(dust.X, dust.Y, dust.Z) : SkidSmokeColor;

    public float slipVeloSmoke;

    int lastSkid = -1;

    /// <summary>Whether the wheel throws up water only: neither dust nor mud.</summary>
    bool IsWet => wheel.waterDetector is { IsWet: true };

    /// <summary>True if the wheel throws up snow.</summary>
    public bool IsSnowy { get; private set; }
}
