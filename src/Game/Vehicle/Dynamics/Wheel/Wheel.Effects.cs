namespace Vostrane.Game;

/// <summary>What a wheel leaves behind and throws up: smoke, dust, stones, mud, tracks and ruts.</summary>
public partial class Wheel
{
    /// <summary>Slip in metres a second above which a tyre smokes and marks.</summary>
    public float slipVeloThreshold = 4;
    public float slipSmokeAmount;
    public float slipSkidAmount;
    public float collInten;
    public float matDeformInt;
    public Color SkidSmokeColor = new(0.7f, 0.7f, 0.7f, 0.35f);
    public int emitFrameCounter;
    public Skidmarks? skidmarks;
    public TerrainDeformer? targetTerrain;
    public WaterDetectorWheel? waterDetector;
    ParticleSystem? skidSmokeSystem;
    ParticleSystem? debrisParticleSystem;
    ParticleSystem? mudParticleSystem;
    WheelRutLimiter? terrainDeformer;
    Color lastColor;
    SurfaceTypes? groundTypes;
    List<GroundLayer>? groundLayers;
    Color debrisColour;

    partial void SetUpEffects()
    {
        if (isMenu)
            return;
        terrainDeformer = Object.GetOrAdd<WheelRutLimiter>();
        if (GameObject.FindByName("Terrain") is { } ground)
            (targetTerrain, groundTypes) = (
                ground.Get<TerrainDeformer>(),
                ground.Get<SurfaceTypes>()
            );
        groundLayers = LevelInfo.Current?.File.Layers;
        if (waterDetector == null)
            waterDetector = WaterDetectorWheel.Add(this);
        if (GameObject.FindByName("Skidmarks") is not { } marks)
            return;
        skidmarks = marks.Get<Skidmarks>();
        skidSmokeSystem = marks.Find("SkidSmoke")?.Get<ParticleSystem>();
        debrisParticleSystem = marks.Find("SkidSmall")?.Get<ParticleSystem>();
        mudParticleSystem = GroundEffects.Mud(Object);
    }

    partial void PressRut(in Hit hit, float intensity, bool paint)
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
        float share = body!.Mass / MathF.Max(1, axles!.allWheels.Length);
        float work =
            slipRatio
            + share * 0.005f * MathF.Min(wheelVelo.Length() * 0.01f, 1)
            + Maths.Clamp01(angularVelocity * 0.08f);
        collInten = MathF.Abs(work) / (widthFactor * pressureFactor);
        terrainDeformer!.Deform(targetTerrain, hit.Point, tireWidth, collInten, paint, intensity);
    }

    partial void UpdateTracks()
    {
        if (isBroken || !isSkidMark || skidmarks == null)
        {
            lastSkid = -1;
            return;
        }
        if (newContavo._hasHitARigidbody)
            return;
        bool asphalt = surfaceType == CarDynamics.SurfaceType.track;
        slipSkidAmount =
            (slipVelo - slipVeloThreshold) / (asphalt ? 25 : 9) + (asphalt ? -0.2f : 0.2f);
        skidmarks!.markWidth = dually ? tireWidth * 2 : tireWidth;
        Vector3 normal = newContavo.wheelHit.normal;
        lastSkid = skidmarks.AddSkidMark(
            newContavo.wheelHit.point,
            normal,
            slipSkidAmount,
            lastSkid,
            isDirty,
            mudding,
            asphalt ? Color.Black : new Color(0.16f, 0.12f, 0.08f),
            notMyCar,
            wheelVelo
        );
        ThrowStones(normal);
    }

    void ThrowStones(Vector3 normal)
    {
        if (
            debrisParticleSystem == null
            || surfaceType == CarDynamics.SurfaceType.track
            || slipSmokeAmount <= 1.2f
            || angularVelocity <= 4
        )
            return;
        int count = Math.Clamp(Maths.Round(angularVelocity * 0.06f), 1, 4);
        Vector3 back = trs!.Forward - new Vector3(0, 0.3f, 0);
        for (int i = 0; i < count; i++)
            debrisParticleSystem!.Emit(
                new ParticleSystem.Emission(
                    newContavo.wheelHit.point + Chance.Effects.InSphere() * 0.1f,
                    wheelVelo
                        - back
                            * (
                                MathF.Abs(longitudinalSlip)
                                * MathF.Min(MathF.Abs(angularVelocity), 8)
                                * 0.5f
                            )
                        + normal * Chance.Effects.Range(0.5f, 2.5f),
                    Colour: debrisColour.WithAlpha(1)
                )
            );
    }

    partial void UpdateMudSpray()
    {
        if (mudParticleSystem == null)
            return;
        ParticleSystem mud = mudParticleSystem!;
        if (!onGroundDown || !mudding && muddiness <= 0.2f)
        {
            mud.RateMultiplier = 0;
            return;
        }
        float turning = MathF.Abs(angularVelocity);
        float dirt = mudding ? 1 : Maths.Clamp01(muddiness - 0.4f);
        int quality = Preferences.GetInt("QUAL", 1);
        float rate = Math.Clamp(
            turning * 2.5f * dirt * (isSnowy ? 4 : 1),
            0,
            (isSnowy ? 26 : 13) * quality + 20
        );
        mud.Object.Position = newContavo.wheelHit.point;
        float yaw = 35 * (isLeft ? 1 : -1) * (angularVelocity > 0 ? 1 : -1);
        mud.Object.LocalEulerAngles = new Vector3(angularVelocity > 0 ? 225 : 335, yaw, 0);
        mud.SizeMultiplier = isSnowy ? 1.6f : Math.Clamp(turning / 10, 1.1f, 1.75f);
        mud.SpeedMultiplier = MathF.Min(isSnowy ? turning * 0.6f : turning, isSnowy ? 13.5f : 18);
        mud.RateMultiplier = rate;
    }

    partial void StopMudSpray()
    {
        if (mudParticleSystem != null)
            mudParticleSystem!.RateMultiplier = 0;
    }

    partial void SetSnowy(bool snowy)
    {
        if (isSnowy == snowy || mudParticleSystem == null)
            return;
        isSnowy = snowy;
        ParticleSystem mud = mudParticleSystem!;
        mud.Material = GroundEffects.Look(snowy ? "snow" : "clod");
        mud.MaxParticles = snowy ? 100 : 50;
        (mud.Colour, mud.OtherColour) = snowy
            ? (Color.White, null)
            : (new Color(0.2f, 0.14f, 0.09f), (Color?)new Color(0.34f, 0.26f, 0.18f));
    }

    partial void AskWater(ref bool inWater, ref bool inDeepMud)
    {
        if (waterDetector != null)
            (inWater, inDeepMud) = (waterDetector!.inWater, waterDetector.inDeepMud);
    }

    protected override void OnFrame() => CalcSkidSmoke();

    /// <summary>Smoke on tarmac, dust elsewhere: sooner the faster the tyre slides.</summary>
    public void CalcSkidSmoke()
    {
        if (skidSmokeSystem == null || isBroken || Clock.TimeScale <= 0.1f)
            return;
        bool asphalt = surfaceType == CarDynamics.SurfaceType.track;
        float sliding =
            MathF.Abs(newContavo.forwardFriction.speed) + MathF.Abs(newContavo.sideFriction.speed);
        int period = asphalt ? 35 - (int)MathF.Min(sliding * 0.5f, 25) : 40;
        if (
            emitFrameCounter >= period
            && onGroundDown
            && !(waterDetector != null && waterDetector!.inWater)
        )
        {
            emitFrameCounter = 0;
            Puff(asphalt);
        }
        emitFrameCounter += asphalt ? 18 : (int)Math.Clamp(velo, 5, 40);
    }

    void Puff(bool asphalt)
    {
        if (slipVeloSmoke <= slipVeloThreshold * (asphalt ? 1 : 0.25f) || !isSkidSmoke)
            return;
        slipSmokeAmount = asphalt
            ? MathF.Max(0, (slipVeloSmoke - slipVeloThreshold) / 25 - 0.2f)
            : skidmarks!.smokeOpacityMult + (slipVeloSmoke - slipVeloThreshold) / 15;
        if (asphalt && slipSmokeAmount <= 0.02f)
            return;
        Color wanted = asphalt ? SkidSmokeColor : GroundColour();
        lastColor = Color.Lerp(lastColor, wanted, 0.5f);
        debrisColour = lastColor * 0.7f;
        float shade = Chance.Effects.Range(0.85f, 1.1f);
        Vector3 up = new(
            Chance.Effects.Range(-1f, 1f),
            Chance.Effects.Range(0f, 1f),
            Chance.Effects.Range(-1f, 1f)
        );
        skidSmokeSystem!.Emit(
            new ParticleSystem.Emission(
                newContavo.wheelHit.point + up * (radius * 0.5f) + new Vector3(0, 0.15f, 0),
                wheelVelo * 0.12f + up * 0.5f,
                Math.Clamp(0.6f + slipSmokeAmount * 0.5f, 0.6f, 1.8f) * radius * 2,
                (lastColor * shade).WithAlpha(wanted.A * Math.Clamp(slipSmokeAmount, 0.25f, 1))
            )
        );
    }

    /// <summary>The dust of the layer under the wheel.</summary>
    Color GroundColour()
    {
        if (groundLayers is null || groundTypes == null)
            return SkidSmokeColor;
        int layer = TerrainSurface.GetMainTexture(newContavo.wheelHit.point, groundTypes!);
        Vector3 dust = groundLayers[Math.Clamp(layer, 0, groundLayers.Count - 1)].Dust;
        return new Color(dust.X, dust.Y, dust.Z, 0.5f);
    }
}
