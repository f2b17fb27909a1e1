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

    /// <summary>Speed in metres a second with which the water is hit: the faster, the higher it flies.</summary>
    public float pace;

    /// <summary>Sheets of water that graphics cards draw in place of the plain spray, except in mud.</summary>
    SplashCurtain? curtain;
    bool isMud;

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
        if (!Renderer.DrawsByProcessor && quality > 0)
            made.curtain = SplashCurtain.Add(splash.Object, width);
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
        if (curtain == null)
            return;
        // Metres a second with which water rises from a wheel that hardly moves, from a fast one, and for each metre a second
        // between them.
        const float Slow = 2;
        const float Fast = 8.5f;
        const float Rise = 0.5f;
        float rise = MathF.Min(Slow + Rise * pace, Fast);
        curtain!.Throw(isMud ? 0 : intensity, rise * MathF.Min(intensity + 0.3f, 1), lean, water);
        if (!isMud)
            system.RateMultiplier = 0;
    }

    public void SetInMud(bool mud)
    {
        isMud = mud;
        system.Colour = mud ? GroundEffects.WetMud : water;
        system.Material = GroundEffects.Look(mud ? "mud" : "splash");
    }
}
