namespace Vostrane.Game;

/// <summary>Sheets of water or mud that are thrown up where an object cuts the surface.</summary>
public class WaterParticleController : Component
{
    public ParticleSystem system { get; private set; } = null!;

    /// <summary>Strength of the spray; 0 means none.</summary>
    public float intensity;
    public float waterLevel = 20;
    public float maxParticleSpeed = 7;
    public float maxParticleRate = 160;
    float qualityMult = 1;

    /// <summary>Sideways part of the spray's direction, relative to its upward part.</summary>
    public Vector3 lean;

    /// <summary>Colour of the water that is thrown up.</summary>
    public Color water = GroundEffects.Water;

    /// <summary>Adds the spray to an object. Its particles fly upwards in a cone that starts from a disc.</summary>
    /// <param name="width">Radius of the disc in metres (not its width, despite the name).</param>
    /// <param name="angle">Half the opening angle of the cone, in degrees.</param>
    public static WaterParticleController Add(GameObject parent, float width, float angle)
    {
        int quality = SettingsDataManager.qualityLevel.Value;
        ParticleSystem splash = GroundEffects.Splash(parent, GroundEffects.ByQuality(50, 100, 125));
        (splash.ShapeRadius, splash.ConeAngle) = (width, angle);
        WaterParticleController made = splash.Object.Add<WaterParticleController>();
        made.system = splash;
        made.qualityMult = quality switch
        {
            0 => 0.5f,
            1 => 1,
            _ => 1.25f,
        };
        return made;
    }

    public void SetParticles()
    {
        system.RateMultiplier = intensity * maxParticleRate * qualityMult;
        system.SpeedMultiplier = MathF.Min(intensity, 1) * maxParticleSpeed;
        Vector3 above = Object.Parent!.Position;
        Object.SetPose(above with { Y = waterLevel }, Angles.ToRotation(-90, 0, 0));
        if (lean != Vector3.Zero)
            Object.Forward = Maths.Normal(Vector3.UnitY + lean);
    }

    public void SetInMud(bool mud)
    {
        system.Colour = mud ? GroundEffects.WetMud : water;
        system.Material = GroundEffects.Look(mud ? "mud" : "splash");
    }
}
