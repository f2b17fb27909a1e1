namespace Vostrane.Game;

/// <summary>What flies when a body is hit or an exhaust bangs. Each effect removes itself.</summary>
static class ImpactEffects
{
    /// <summary>Glowing splinters of metal on stone.</summary>
    public static GameObject Sparks(Vector3 place, float strength)
    {
        ParticleSystem sparks = Make("MetalImpact", "spark", place, 30);
        (sparks.Size, sparks.Lifetime) = (new Vector2(0.015f, 0.04f), new Vector2(0.15f, 0.5f));
        sparks.Speed = new Vector2(2, 7) * (0.4f + strength);
        (sparks.Gravity, sparks.Stretch) = (1, 0.03f);
        (sparks.Colour, sparks.OtherColour) = (
            new Color(1, 0.75f, 0.35f),
            new Color(1, 0.5f, 0.15f)
        );
        sparks.Emit(2 + (int)(25 * Maths.Clamp01(strength)));
        return sparks.Object;
    }

    /// <summary>Earth, bark and splinters.</summary>
    public static GameObject Dirt(Vector3 place, float strength)
    {
        ParticleSystem dirt = Make("NonMetalImpact", "clod", place, 30);
        (dirt.Size, dirt.Lifetime) = (new Vector2(0.02f, 0.08f), new Vector2(0.4f, 0.9f));
        dirt.Speed = new Vector2(1, 4) * (0.4f + strength);
        (dirt.Gravity, dirt.Spin) = (1, new Vector2(-300, 300));
        (dirt.Colour, dirt.OtherColour) = (
            new Color(0.25f, 0.18f, 0.11f),
            new Color(0.4f, 0.31f, 0.2f)
        );
        dirt.Emit(2 + (int)(25 * Maths.Clamp01(strength)));
        return dirt.Object;
    }

    static ParticleSystem Make(string name, string sprite, Vector3 place, int most)
    {
        GameObject holder = new(name) { Position = place, EulerAngles = new Vector3(-90, 0, 0) };
        ParticleSystem system = holder.Add<ParticleSystem>();
        (system.MaxParticles, system.Emitting, system.ConeAngle) = (most, false, 75);
        system.Material = GroundEffects.Look(sprite);
        GameObject.Destroy(holder, 1.5f);
        return system;
    }

    /// <summary>Sits at an exhaust outlet and waits for its bursts.</summary>
    public static ParticleSystem Flame(GameObject outlet)
    {
        GameObject holder = new("Backfire", outlet) { Layer = outlet.Layer };
        ParticleSystem flame = holder.Add<ParticleSystem>();
        (flame.MaxParticles, flame.Emitting, flame.ConeAngle) = (20, false, 8);
        (flame.Size, flame.Lifetime) = (new Vector2(0.1f, 0.2f), new Vector2(0.04f, 0.1f));
        (flame.Speed, flame.ShapeRadius) = (new Vector2(2, 5), 0.02f);
        (flame.Colour, flame.OtherColour) = (new Color(1, 0.7f, 0.3f), new Color(0.6f, 0.7f, 1));
        flame.Material = GroundEffects.Look("flame");
        return flame;
    }

    public static void Burst(ParticleSystem flame, float size)
    {
        if (flame == null)
            return;
        flame.SizeMultiplier = Math.Clamp(size, 0.4f, 2);
        flame.Emit(6);
    }
}
