namespace Vostrane.Game;

/// <summary>The wake of a wading vehicle: rings and foam that stay on the surface, and the wave that its nose pushes up.</summary>
public class WaterTrailManager : Component
{
    const int FramesBetweenLooks = 6;

    Drivetrain drivetrain = null!;

    /// <summary>Amount of foam left behind, 0 to 1.</summary>
    float intensity;
    float waterLevel = 20;
    float maxParticleRate = 10;

    /// <summary>Amount of water that the body throws aside, 0 to 3.</summary>
    float bodySpeedIntensity;
    public WaterParticleController childController { get; private set; } = null!;
    ParticleSystem foam = null!;
    ParticleSystem rings = null!;
    int frames;

    public static WaterTrailManager Add(Drivetrain vehicle)
    {
        GameObject holder = new("WaterTrail", vehicle.Object);
        WaterTrailManager made = holder.Add<WaterTrailManager>();
        made.drivetrain = vehicle;
        made.foam = GroundEffects.Foam(holder, "spray", new Vector2(0.9f, 1.8f));
        made.rings = GroundEffects.Foam(holder, "ring", new Vector2(1.2f, 2));
        GameObject nose = new("Bow", holder)
        {
            LocalPosition = new Vector3(
                0,
                0,
                vehicle.vehicleInfo!.Size.BodyCorners.Max(c => c.Z) - 0.2f
            ),
        };
        made.childController = WaterParticleController.Add(nose, 0.9f, 50);
        made.childController.maxParticleRate = 16;
        made.childController.maxParticleSpeed = 3;
        return made;
    }

    protected override void OnFrame()
    {
        if (++frames < FramesBetweenLooks)
            return;
        frames = 0;
        waterLevel = drivetrain.waterLevel;
        float deep = drivetrain.submersion * 5;
        float speed = MathF.Abs(drivetrain.velo);
        intensity = Maths.Clamp01(deep * speed);
        float wave = Math.Clamp(deep * Math.Clamp(speed - 1.5f, 0, 50), 0, 3);
        // A fully submerged body makes no waves.
        if (drivetrain.submersion > 0.95f)
            wave *= 1 - drivetrain.submersion;
        bodySpeedIntensity += (wave - bodySpeedIntensity) * 0.6f;
        SetParticles();
    }

    void SetParticles()
    {
        foam.Colour = rings.Colour = childController.water;
        foam.RateMultiplier = intensity * maxParticleRate * 2;
        rings.RateMultiplier = intensity * maxParticleRate * 0.5f;
        Object.Position = drivetrain.Position with { Y = waterLevel + 0.03f };
        childController.intensity = drivetrain.submersion > 0.65f ? 0 : bodySpeedIntensity;
        childController.waterLevel = waterLevel;
        childController.SetInMud(drivetrain.GetInDeepMud());
        childController.SetParticles();
    }
}
