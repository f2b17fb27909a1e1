namespace Vostrane.Game;

/// <summary>What a wheel leaves behind and throws up: smoke, dust, stones, mud, tracks and ruts.</summary>
public partial class Wheel
{
    /// <summary>Slip in metres a second above which a tyre smokes and marks.</summary>
    float slipVeloThreshold = 0.15f;
    float slipSmokeAmount;
    float slipSkidAmount;
    float collInten;
    public float matDeformInt;
    public Color SkidSmokeColor = new(0.7f, 0.7f, 0.7f, 0.35f);

    /// <summary>How large a cloud the surface gives: 1 on most, more on sand, little in mud.</summary>
    public float smokeMultiplier = 1;
    float emitFrameCounter;
    Skidmarks? skidmarks;
    TerrainDeformer? targetTerrain;
    public WaterDetectorWheel? waterDetector;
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

    /// <summary>The lighter end of what a deep tread brings up.</summary>
    static readonly Color dryMud = new(0.45f, 0.33f, 0.22f);
    static readonly Color thrownMud = new(0.31f, 0.22f, 0.14f);

    /// <summary>Dirt that still is damp is darker than what has dried on the body.</summary>
    static readonly Color freshDirt = new(0.3f, 0.3f, 0.3f);

    /// <summary>How thick the dust of each <see cref="CarDynamics.SurfaceType"/> hangs in the air.</summary>
    static readonly float[] dustiness = [0.5f, 0.15f, 0.7f, 0.85f, 0, 0.2f, 0.6f, 0.8f, 0.3f];

    void SetUpEffects()
    {
        if (isMenu)
            return;
        quality = SettingsDataManager.qualityLevel.Value;
        terrainDeformer = Object.GetOrAdd<WheelRutLimiter>();
        if (GameObject.FindByName("Terrain") is { } ground)
            (targetTerrain, groundTypes) = (
                ground.Get<TerrainDeformer>(),
                ground.Get<SurfaceTypes>()
            );
        groundLayers = LevelInfo.Current.Living()?.File.Layers;
        if (waterDetector == null)
            waterDetector = WaterDetectorWheel.Add(this);
        // Who plays at the lowest quality does without marks, smoke and stones.
        if (quality == 0 || GameObject.FindByName("Skidmarks") is not { } marks)
            return;
        skidmarks = marks.Get<Skidmarks>();
        skidSmokeSystem = marks.Find("SkidSmoke")?.Get<ParticleSystem>();
        debrisParticleSystem = marks.Find("SkidSmall")?.Get<ParticleSystem>();
        mudParticleSystem = GroundEffects.Mud(Object);
        mudSheet = GroundEffects.MudSheet(mudParticleSystem.Object);
        DressSpray(mudParticleSystem, false);
    }

    /// <summary>Metres of mud in which a wheel sits fast.</summary>
    const float DeepMud = 0.25f;

    /// <summary>How far it has sunk into mud: 0 on top of it, 1 where it sits fast.</summary>
    public float Mired =>
        surfaceType == CarDynamics.SurfaceType.mud && targetTerrain != null && onGroundDown
            ? Math.Clamp(targetTerrain!.DepthAt(newContavo.wheelHit.point) / DeepMud, 0, 1.25f)
            : 0;

    /// <summary>Kilograms on a wheel of a light truck.</summary>
    const float UsualLoad = 450;

    void DeformTerrain(in Hit hit, float intensity, bool paint)
    {
        matDeformInt = intensity;
        if (terrainDeformer == null || aiCar && !drivetrain!.vehicleInfo!.visible)
            return;
        float usual =
            drivetrain!.carUpgrader == null ? 0.25f : drivetrain.carUpgrader!.defaultWidth;
        float widthFactor =
            drivetrain.vehicleInfo!.vehiclePreset?.modelId == 19
                ? 3
                : ((dually ? width * 1.8f : width) / MathF.Max(usual, 0.05f) - 1) / 3 + 1;
        float pressureFactor =
            Math.Clamp(0.4f / (2 * MathF.Max(fakePressureMult, 0.05f)), 1, 3.5f) + 0.6f;
        // A wheel that only rolls presses by what it carries, one that spins digs besides.
        float weight = Math.Clamp(CalculateFractionalMass() / UsualLoad, 0.6f, 2.5f);
        float work =
            MathF.Abs(slipRatio) + weight * Maths.Clamp01(MathF.Abs(angularVelocity) * 0.08f);
        collInten = MathF.Abs(work) / (widthFactor * pressureFactor);
        // A quick wheel has less time on each spot, but tears at what grows there. Bare roads must stay even for races.
        if (surfaceType == CarDynamics.SurfaceType.grass)
            intensity *= Math.Clamp(wheelVelo.Length() / 4, 1, 4);
        terrainDeformer!.Deform(targetTerrain, hit.Point, tireWidth, collInten, paint, intensity);
    }

    void CalcSkidmarks()
    {
        if (isBroken || !isSkidMark || skidmarks == null)
        {
            lastSkid = -1;
            return;
        }
        if (newContavo.hitRigidbody != null)
            return;
        bool asphalt = surfaceType == CarDynamics.SurfaceType.track;
        slipSkidAmount =
            (slipVelo - slipVeloThreshold) / (asphalt ? 25 : 9) + (asphalt ? -0.2f : 0.2f);
        skidmarks!.markWidth = dually ? tireWidth * 2 : tireWidth;
        lastSkid = skidmarks.AddSkidMark(
            newContavo.wheelHit.point,
            newContavo.wheelHit.normal,
            slipSkidAmount,
            lastSkid,
            isDirty,
            mudding,
            // Pressed ground is darker than the loose dust on it.
            asphalt ? Color.Black : DustColour() * (mudding || isSnowy ? 0.8f : 0.65f),
            notMyCar,
            wheelVelo
        );
    }

    void PressMudPatch()
    {
        if (hitDown.Collider is not BoxCollider surface)
            return;
        if (!ReferenceEquals(surface.Object, lastDeformerTransform))
            (cachedPhysicsDeformer, lastDeformerTransform) = (
                surface.Object.Get<PhysicsDeformer>(),
                surface.Object
            );
        if (cachedPhysicsDeformer == null)
            return;
        if (aiCar)
            cachedPhysicsDeformer!.AiDeform(hitDown.Point);
        else
            cachedPhysicsDeformer!.Deform(hitDown.Point);
    }

    /// <summary>What a spinning tyre tears out of loose ground.</summary>
    void CalcSkidSmall()
    {
        if (
            debrisParticleSystem == null
            || isBroken
            || surfaceType == CarDynamics.SurfaceType.track
            || isSnowy
            || slipSmokeAmount <= 10.3f
            || angularVelocity <= 4
        )
            return;
        int count = Math.Clamp(Maths.Round(slipVelo * 0.15f), 1, 3);
        Color colour = DustColour();
        for (int i = 0; i < count; i++)
            debrisParticleSystem!.Emit(
                new ParticleSystem.Emission(
                    newContavo.wheelHit.point + Chance.Effects.InSphere() * 0.1f,
                    wheelVelo * 0.7f
                        + Upwards() * 1.5f
                        + ThrownBack(MathF.Min(slipVelo, 12) * Chance.Effects.Range(0.3f, 0.8f)),
                    Colour: (colour * Chance.Effects.Range(0.5f, 1.1f)).WithAlpha(1)
                )
            );
    }

    /// <summary>Metres a second up and against the way that the wheel turns.</summary>
    Vector3 ThrownBack(float speed) =>
        (newContavo.wheelHit.normal - newContavo.hitForwardDirection * MathF.Sign(angularVelocity))
        * (speed * 0.7f);

    static Vector3 Upwards() =>
        new(
            Chance.Effects.Range(-1f, 1f),
            Chance.Effects.Range(0f, 1f),
            Chance.Effects.Range(-1f, 1f)
        );

    ParticleSystem? mudSheet;

    void CalcMudEmitter()
    {
        if (mudParticleSystem == null)
            return;
        ParticleSystem mud = mudParticleSystem!;
        if (!onGroundDown || !mudding && muddiness <= 0.2f)
        {
            StopMudSpray();
            return;
        }
        float turning = MathF.Abs(angularVelocity);
        float dirt = mudding ? 1 : Maths.Clamp01(muddiness - 0.4f);
        float rate = Math.Clamp(
            turning * 2.5f * dirt * (isSnowy ? 4 : 1),
            0,
            (isSnowy ? 26 : 13) * quality + 20
        );
        float lifetime = Math.Clamp((isSnowy ? 0.5f : 1) / MathF.Max(turning, 0.1f), 0.2f, 2);
        if (waterDetector is { inWater: true } water && water.wheelSubmersion is var depth)
            if (!water.inDeepMud || depth > 1.3f)
            {
                float left = Math.Clamp((water.inDeepMud ? 2 : 1) - depth * depth, 0, 1);
                rate *= left;
                lifetime /= MathF.Max(left, 0.1f);
            }
        mud.Object.Position = newContavo.wheelHit.point;
        bool ahead = angularVelocity > 0;
        mud.Object.LocalEulerAngles = new Vector3(ahead ? 225 : 335, isLeft == ahead ? 35 : -35, 0);
        mud.SizeMultiplier = isSnowy ? 1 : Math.Clamp(turning / 10, 1.1f, 1.75f);
        mud.SpeedMultiplier = MathF.Min(isSnowy ? turning * 0.6f : turning, isSnowy ? 13.5f : 18);
        mud.LifetimeMultiplier = lifetime;
        mud.RateMultiplier = rate;
        mudSheet!.Colour = isSnowy ? Color.White : thrownMud;
        mudSheet.SpeedMultiplier = mud.SpeedMultiplier;
        // Little is thrown up by a wheel that only rolls through.
        mudSheet.RateMultiplier = 2 * rate * Maths.Clamp01(slipVelo / 6);
    }

    void StopMudSpray()
    {
        if (mudParticleSystem != null)
            mudParticleSystem!.RateMultiplier = mudSheet!.RateMultiplier = 0;
    }

    void SetSnowy(bool snowy)
    {
        if (isSnowy == snowy || mudParticleSystem == null)
            return;
        isSnowy = snowy;
        DressSpray(mudParticleSystem!, snowy);
        if (myScalableTire != null)
            myScalableTire!.SetMudderSnow(snowy, false);
    }

    static void DressSpray(ParticleSystem mud, bool snowy)
    {
        mud.Material = GroundEffects.Look(snowy ? "snow" : "clod");
        mud.MaxParticles = (snowy ? 100 : 50) * GroundEffects.ClodsInAHandful;
        (mud.Colour, mud.OtherColour) = snowy
            ? (Color.White, null)
            : (GroundEffects.WetMud, (Color?)dryMud);
    }

    protected override void OnFrame() => CalcSkidSmoke();

    /// <summary>Smoke on tarmac, dust elsewhere: the sooner the faster the tyre slides or runs.</summary>
    void CalcSkidSmoke()
    {
        if (skidSmokeSystem == null || isBroken || Clock.TimeScale <= 0.1f)
            return;
        drivetrain!.vehicleInfo!.Dirt.currentDirtColorGoal = freshDirt;
        bool asphalt = surfaceType == CarDynamics.SurfaceType.track;
        float sliding =
            MathF.Abs(newContavo.forwardFriction.speed) + MathF.Abs(newContavo.sideFriction.speed);
        int period = asphalt && !notMyCar ? 35 - (int)MathF.Min(sliding * 0.5f, 25) : 40;
        if (
            emitFrameCounter >= period
            && drivetrain.vehicleInfo.visible
            && waterDetector is not { inWater: true }
        )
        {
            emitFrameCounter = 0;
            // Loose ground is stirred by a tyre that just rolls, too.
            float stirring = slipVeloSmoke + (asphalt ? 0 : 0.04f * absRoadVelo);
            if (onGroundDown && isSkidSmoke && stirring > slipVeloThreshold)
                Puff(asphalt, stirring - slipVeloThreshold);
        }
        // The periods are counted in frames of a thirtieth of a second.
        emitFrameCounter += (asphalt ? 18 : Math.Clamp(velo, 5, 40)) * Clock.Delta * 30;
    }

    void Puff(bool asphalt, float slip)
    {
        slipSmokeAmount = asphalt
            ? MathF.Max(0, slip / 25 - 0.2f)
            : skidmarks!.smokeOpacityMult + slip / 15;
        if (asphalt && slipSmokeAmount <= 0.05f)
            return;
        float size = asphalt
            ? Math.Clamp(0.8f + slipSmokeAmount * 0.4f, 1, 2)
            : 1.2f * Math.Clamp(slipSmokeAmount * 0.1f, 0.5f, 2);
        // Dust needs speed, by rolling or by spinning.
        float thick = asphalt
            ? Math.Clamp(slipSmokeAmount * 2, 0.3f, 1)
            : Maths.Clamp01(MathF.Max(absRoadVelo, MathF.Abs(wheelTireVelo)) / 16);
        Color wanted = asphalt ? SkidSmokeColor : DustColour();
        lastColor = Color.Lerp(lastColor, wanted, 0.3f);
        // Behind the rear wheels sand and snow also hang in the air where they were stirred up.
        bool powdery =
            level.IsDusty
            || surfaceType is CarDynamics.SurfaceType.sand or CarDynamics.SurfaceType.snow;
        if (powdery && (wheelPos is WheelPos.REAR_LEFT or WheelPos.REAR_RIGHT) && absRoadVelo > 2)
            Cloud(model!.Position + Upwards() * 0.1f, wheelVelo * 0.05f + Upwards() * 0.05f);
        Vector3 up = Upwards();
        Cloud(
            newContavo.wheelHit.point + up * (radius * 0.5f) + new Vector3(0, radius, 0),
            wheelVelo * (asphalt ? 0.1f : 0.4f) + up + ThrownBack(MathF.Min(slip, 10) * 0.35f)
        );

        void Cloud(Vector3 position, Vector3 velocity) =>
            skidSmokeSystem!.Emit(
                new ParticleSystem.Emission(
                    position,
                    velocity,
                    size
                        * radius
                        * (0.9f + 0.1f * smokeMultiplier)
                        * Chance.Effects.Range(1.4f, 2.4f),
                    (lastColor * Chance.Effects.Range(1.2f, 1.45f)).WithAlpha(
                        dustiness[(int)surfaceType] * thick * Chance.Effects.Range(0.65f, 1)
                    )
                )
            );
    }

    /// <summary>Of the layer under the wheel.</summary>
    Color DustColour()
    {
        if (groundLayers is null || groundTypes == null)
            return SkidSmokeColor;
        int layer = TerrainSurface.GetMainTexture(newContavo.wheelHit.point, groundTypes!);
        Vector3 dust = groundLayers[Math.Clamp(layer, 0, groundLayers.Count - 1)].Dust;
        return new Color(dust.X, dust.Y, dust.Z);
    }
}
