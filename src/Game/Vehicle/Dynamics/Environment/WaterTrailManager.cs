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

    /// <summary>Spray at the nose: one sheet on the left, one on the right.</summary>
    readonly WaterParticleController[] bow = new WaterParticleController[2];
    ParticleSystem foam = null!;
    ParticleSystem rings = null!;
    int frames;

    /// <summary>Colour of the water that the vehicle throws up.</summary>
    public Color Water { get; set; } = GroundEffects.Water;

    public static WaterTrailManager Add(Drivetrain vehicle)
    {
        GameObject holder = new("WaterTrail", vehicle.Object);
        WaterTrailManager made = holder.Add<WaterTrailManager>();
        made.drivetrain = vehicle;
        made.foam = GroundEffects.Foam(holder, "spray", new Vector2(0.9f, 1.8f));
        made.rings = GroundEffects.Foam(holder, "ring", new Vector2(1.2f, 2));
        Vector3[] corners = vehicle.vehicleInfo!.Size.BodyCorners;
        float half = corners.Max(c => c.X);
        for (int i = 0; i < made.bow.Length; i++)
        {
            GameObject corner = new("Bow", holder)
            {
                LocalPosition = new Vector3((2 * i - 1) * half * 0.7f, 0, corners.Max(c => c.Z)),
            };
            made.bow[i] = WaterParticleController.Add(corner, 0.4f, 28);
            (made.bow[i].maxParticleRate, made.bow[i].maxParticleSpeed) = (45, 6);
        }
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
        foam.Colour = rings.Colour = Water;
        foam.RateMultiplier = intensity * maxParticleRate * 2;
        rings.RateMultiplier = intensity * maxParticleRate * 0.5f;
        Object.Position = drivetrain.Position with { Y = waterLevel + 0.03f };
        // The spray at the vehicle's nose flies ahead with the vehicle, which would otherwise drive through it at once.
        Vector3 ahead = drivetrain.Object.Forward * Math.Clamp(drivetrain.velo * 0.12f, 0, 1);
        for (int i = 0; i < bow.Length; i++)
        {
            bow[i].lean = ahead + drivetrain.Object.Right * (2 * i - 1);
            bow[i].water = Water;
            bow[i].intensity = drivetrain.submersion > 0.65f ? 0 : bodySpeedIntensity;
            bow[i].waterLevel = waterLevel;
            bow[i].pace = MathF.Abs(drivetrain.velo);
            bow[i].SetInMud(drivetrain.GetInDeepMud());
            bow[i].SetParticles();
        }
    }
}
