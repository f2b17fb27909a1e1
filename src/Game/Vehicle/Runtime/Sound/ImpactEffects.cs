/*
 * Builds particle effects in code for impacts and exhaust bangs. Metal, NonMetal and Straw follow
 * one path: Make returns a stopped system with shared defaults, the method overrides the look, and
 * Play attaches the burster and schedules removal. Settings for an effect therefore belong between
 * those two calls. Flame goes its own way: it hangs three particle systems under a holder at the
 * outlet, with no timed removal.
 */
namespace Vostrane.Game;

/// <summary>Particles of impacts and exhaust bangs. Each effect removes itself.</summary>
static class ImpactEffects
{
    /// <summary>Seconds until an effect is removed.</summary>
    const float Length = 1.5f;

    /// <summary>Creates sparks, for metal hitting something hard.</summary>
    public static GameObject Metal(GameObject? parent, Vector3 place, float impactFactor)
    {
        ParticleSystem sparks = Make("MetalImpact", "spark", parent, place);
        (sparks.Size, sparks.Lifetime) = (new Vector2(0.03f, 0.07f), new Vector2(0.15f, 0.5f));
        (sparks.Speed, sparks.Gravity, sparks.Stretch) = (new Vector2(5, 15), 1, 0.03f);
        (sparks.Colour, sparks.OtherColour) = (new Color(5, 3.6f, 1.6f), new Color(4, 1.8f, 0.5f));
        return Play(sparks, impactFactor);
    }

    /// <summary>Creates flying earth, bark and splinters, for hits on soft things.</summary>
    public static GameObject NonMetal(GameObject? parent, Vector3 place, float impactFactor)
    {
        ParticleSystem dirt = Make("NonMetalImpact", "clod", parent, place);
        (dirt.Size, dirt.Lifetime) = (new Vector2(0.02f, 0.08f), new Vector2(0.4f, 0.9f));
        (dirt.Speed, dirt.Gravity, dirt.Spin) = (new Vector2(3, 9), 1, new Vector2(-300, 300));
        (dirt.Colour, dirt.OtherColour) = (
            new Color(0.25f, 0.18f, 0.11f),
            new Color(0.4f, 0.31f, 0.2f)
        );
        return Play(dirt, impactFactor);
    }

    /// <summary>Creates the flying stalks of a stack of straw that bursts.</summary>
    /// <param name="size">The stack's scale.</param>
    public static void Straw(Vector3 place, float size)
    {
        // Make's cap of 60 particles is too low for a burst of 110 to 150, so cap and burst must
        // be raised together. The longest stalk lives 1.4 s, just inside Length; a longer life
        // would be cut short by the removal. A stack of scale 2 spreads its stalks from a radius
        // of 1.2.
        ParticleSystem stalks = Make("Straw", "clod", null, place);
        (stalks.MaxParticles, stalks.Bursts) = (160, [new(0, 110, 150)]);
        (stalks.Size, stalks.Lifetime) = (new Vector2(0.02f, 0.06f), new Vector2(0.6f, 1.4f));
        (stalks.Speed, stalks.Drag, stalks.Gravity) = (new Vector2(1.5f, 7), 1.4f, 0.8f);
        (stalks.ShapeRadius, stalks.Stretch) = (0.6f * size, 0.05f);
        (stalks.Colour, stalks.OtherColour) = (
            new Color(0.8f, 0.62f, 0.27f),
            new Color(0.95f, 0.82f, 0.48f)
        );
        Play(stalks, 1);
    }

    static ParticleSystem Make(string name, string sprite, GameObject? parent, Vector3 place)
    {
        // The turn of -90 degrees about X brings the holder's +Z axis to +Y.
        GameObject holder = new(name, parent)
        {
            Position = place,
            Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, -MathF.PI / 2),
        };
        ParticleSystem system = holder.Add<ParticleSystem>();
        (system.PlayAtStart, system.Looping, system.Rate) = (false, false, 0);
        (system.MaxParticles, system.ConeAngle) = (60, 75);
        system.Bursts = [new(0, 12, 24)];
        system.Material = GroundEffects.Look(sprite);
        system.Stop();
        return system;
    }

    static GameObject Play(ParticleSystem system, float impactFactor)
    {
        system.Object.Add<ParticleBurster>().intensity = impactFactor;
        // The system and its burster sit on this one object and go with it, so callers must not
        // rely on the returned object beyond Length.
        GameObject.Destroy(system.Object, Length);
        return system.Object;
    }

    /// <summary>
    /// Creates the flame at an exhaust outlet, which appears with each bang: a blue core, a yellow tongue and a glow around
    /// them.
    /// </summary>
    public static RandomBurstEmitter Flame(GameObject outlet)
    {
        GameObject holder = new("Misfire", outlet) { Layer = outlet.Layer };
        Add(new Color(1.5f, 1.8f, 3), 0.16f, 2);
        Add(new Color(4, 2.6f, 1.1f), 0.3f, 4);
        Add(new Color(2.5f, 1, 0.3f, 0.6f), 0.55f, 3);
        return holder.Add<RandomBurstEmitter>();

        void Add(Color colour, float size, float speed)
        {
            // Each colour needs a system of its own, and both holder and child are given the
            // outlet's layer explicitly. Vector2 with one argument makes both ends of the range
            // equal, so size and speed don't vary: the yellow tongue, at speed 4 for at most 0.14
            // s, reaches about 0.56 units.
            ParticleSystem flame = new GameObject("Flame", holder)
            {
                Layer = outlet.Layer,
            }.Add<ParticleSystem>();
            (flame.MaxParticles, flame.Emitting, flame.ConeAngle) = (8, false, 4);
            (flame.Size, flame.Lifetime) = (new Vector2(size), new Vector2(0.07f, 0.14f));
            (flame.Speed, flame.ShapeRadius) = (new Vector2(speed), 0.01f);
            (flame.Stretch, flame.Colour) = (0.05f, colour);
            flame.Material = GroundEffects.Look("flame");
        }
    }
}
