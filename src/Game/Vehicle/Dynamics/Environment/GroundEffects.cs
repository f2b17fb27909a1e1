namespace Vostrane.Game;

/// <summary>Makes the particle systems of smoke, dust, mud and water, each of its own kind of pieces.</summary>
static class GroundEffects
{
    static readonly Dictionary<string, Material> materials = [];

    /// <summary>Pieces that all wheels of a level share: each wheel emits its own.</summary>
    public static (ParticleSystem Smoke, ParticleSystem Debris) Shared(GameObject holder)
    {
        ParticleSystem smoke = Make(holder, "SkidSmoke", "dust", 400);
        (smoke.Size, smoke.Lifetime, smoke.Speed) = (
            new Vector2(0.7f, 1.2f),
            new Vector2(1.1f, 2.4f),
            default
        );
        (smoke.Drag, smoke.Gravity, smoke.Spin) = (1.2f, -0.02f, new Vector2(-40, 40));
        smoke.SizeOverLife = Curve.Through((0, 0.45f), (0.4f, 1.5f), (1, 2.8f));
        ParticleSystem debris = Make(holder, "SkidSmall", "gravel", 200);
        (debris.Size, debris.Lifetime, debris.Gravity) = (
            new Vector2(0.03f, 0.09f),
            new Vector2(0.5f, 1.1f),
            1
        );
        debris.Spin = new Vector2(-400, 400);
        return (smoke, debris);
    }

    public static ParticleSystem Mud(GameObject wheel)
    {
        ParticleSystem mud = Make(wheel, "MudParticles", "clod", 50);
        (mud.Size, mud.Lifetime, mud.Speed) = (
            new Vector2(0.025f, 0.09f),
            new Vector2(0.5f, 1),
            new Vector2(0.25f, 0.6f)
        );
        (mud.Gravity, mud.ConeAngle, mud.ShapeRadius) = (1, 25, 0.12f);
        (mud.Colour, mud.OtherColour) = (
            new Color(0.2f, 0.14f, 0.09f),
            new Color(0.34f, 0.26f, 0.18f)
        );
        mud.Spin = new Vector2(-300, 300);
        (mud.Emitting, mud.Rate) = (true, 1);
        mud.RateMultiplier = 0;
        return mud;
    }

    public static ParticleSystem Splash(GameObject detector, int most)
    {
        ParticleSystem splash = Make(detector, "Splash", "spray", most);
        (splash.Size, splash.Lifetime, splash.Speed) = (
            new Vector2(0.35f, 0.9f),
            new Vector2(0.5f, 1.1f),
            new Vector2(0.5f, 1)
        );
        (splash.Gravity, splash.ConeAngle, splash.Drag) = (0.9f, 42, 0.6f);
        splash.Colour = new Color(0.9f, 0.95f, 1, 0.55f);
        splash.SizeOverLife = Curve.Through((0, 0.5f), (1, 1.9f));
        splash.Object.LocalEulerAngles = new Vector3(-90, 0, 0);
        (splash.Emitting, splash.Rate) = (true, 1);
        splash.RateMultiplier = 0;
        return splash;
    }

    static ParticleSystem Make(GameObject parent, string name, string sprite, int most)
    {
        GameObject holder = new(name, parent) { Layer = parent.Layer };
        ParticleSystem system = holder.Add<ParticleSystem>();
        system.MaxParticles = most;
        system.Emitting = false;
        system.Material = Look(sprite);
        return system;
    }

    public static Material Look(string sprite)
    {
        if (materials.TryGetValue(sprite, out Material? known))
            return known;
        Material made = new(sprite);
        made.SetTexture("_MainTex", Resources.Load<ImageTexture>("Sprites/" + sprite));
        return materials[sprite] = made;
    }
}
