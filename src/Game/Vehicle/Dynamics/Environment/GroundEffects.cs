namespace Vostrane.Game;

/// <summary>Creates the particle systems for smoke, dust, mud and water.</summary>
static class GroundEffects
{
    static readonly Dictionary<string, Material> materials = [];

    /// <summary>
    /// Creates the particle systems for smoke and debris that all wheels of a level share; each wheel adds its own particles.
    /// </summary>
    public static (ParticleSystem Smoke, ParticleSystem Debris) Shared(GameObject holder)
    {
        bool isCard = !Renderer.DrawsByProcessor;
        ParticleSystem smoke = Make(
            holder,
            "SkidSmoke",
            "dust",
            isCard ? ByQuality(0, 1200, 2400) : ByQuality(120, 260, 1400)
        );
        (smoke.Lifetime, smoke.Speed) = (new Vector2(1, 2), default);
        (smoke.Drag, smoke.Gravity, smoke.Spin) = (1.1f, -0.012f, new Vector2(-25, 25));
        smoke.SizeOverLife = Curve.Through((0, 0.7f), (0.2f, 1.8f), (1, 4));
        // Smoke starts thick and gets thinner as it spreads.
        float[] thickness = [0.8f, 0.75f, 0.5f, 0.32f, 0.2f, 0.1f, 0];
        if (isCard)
        {
            // Dust hangs in the air for seconds, and so many puffs are drawn that each may be thin.
            (smoke.Drag, smoke.Drift) = (1.3f, 0.45f);
            smoke.SizeOverLife = Curve.Through((0, 0.35f), (0.1f, 1), (0.3f, 1.9f), (1, 3.6f));
            thickness = [0.4f, 0.8f, 0.72f, 0.6f, 0.48f, 0.37f, 0.27f, 0.18f, 0.1f, 0.04f, 0];
        }
        smoke.ColourOverLife = [.. thickness.Select(Color.White.WithAlpha)];
        ParticleSystem debris = Make(
            holder,
            "SkidSmall",
            "gravel",
            isCard ? ByQuality(0, 500, 1000) : ByQuality(200, 200, 500)
        );
        (debris.Size, debris.Lifetime, debris.Gravity) = (
            new Vector2(0.04f, 0.16f),
            new Vector2(0.4f, 0.9f),
            1
        );
        debris.SizeOverLife = Curve.Through((0, 0.5f), (1, 1.3f));
        debris.Spin = new Vector2(-90, 90);
        return (smoke, debris);
    }

    /// <summary>
    /// Creates clods of mud that fly in an arc and don't fade in the air. Graphics cards draw ropes and lumps of wet mud in
    /// place of crumbs.
    /// </summary>
    public static ParticleSystem Mud(GameObject wheel)
    {
        ParticleSystem mud = Make(wheel, "MudParticles", "clod", 0);
        (mud.Size, mud.Lifetime, mud.Speed) = (
            new Vector2(0.015f, 0.11f),
            new Vector2(6, 9),
            new Vector2(0.08f, 0.42f)
        );
        (mud.SizeSkew, mud.ColourOverLife) = (3, [Color.White]);
        mud.Stretch = 0.02f;
        if (!Renderer.DrawsByProcessor)
            (mud.Size, mud.SizeSkew, mud.Stretch) = (new Vector2(0.05f, 0.4f), 5, 0.014f);
        (mud.Gravity, mud.FallLimit, mud.ConeAngle, mud.ShapeRadius) = (1, 0.3f, 25, 0.12f);
        (mud.Emitting, mud.Rate) = (true, ClodsInAHandful);
        mud.RateMultiplier = 0;
        return mud;
    }

    /// <summary>Creates the sheet of mud behind a spinning wheel, which is too thick for single clods to be seen.</summary>
    public static ParticleSystem MudSheet(GameObject spray)
    {
        ParticleSystem sheet = Splash(spray, ByQuality(40, 90, 140));
        sheet.Material = Look("mud");
        (sheet.Size, sheet.Lifetime) = (new Vector2(0.45f, 1.1f), new Vector2(0.5f, 1.1f));
        (sheet.Speed, sheet.ConeAngle, sheet.ShapeRadius) = (new Vector2(0.1f, 0.34f), 24, 0.15f);
        return sheet;
    }

    /// <summary>
    /// Mud flies in handfuls of this many clods. Both the number of clods that a tyre throws up per second and the greatest
    /// number in the air are multiplied by it.
    /// </summary>
    public static int ClodsInAHandful => Renderer.DrawsByProcessor ? 8 : 3;

    public static readonly Color Water = new(0.95f, 0.98f, 1, 0.5f);
    public static readonly Color WetMud = new(0.27f, 0.21f, 0.14f);

    /// <summary>
    /// Creates a particle system for splashing sheets of water, with at most as many particles as given. It also serves for
    /// mud, once the caller has changed its material and colour.
    /// </summary>
    public static ParticleSystem Splash(GameObject parent, int most)
    {
        ParticleSystem splash = Make(parent, "Splash", "splash", most);
        (splash.Size, splash.Lifetime, splash.Speed) = (
            new Vector2(0.35f, 0.8f),
            new Vector2(0.35f, 0.8f),
            new Vector2(0.4f, 1)
        );
        (splash.Gravity, splash.Drag, splash.Stretch) = (1, 0.4f, 0.07f);
        splash.Colour = Water;
        splash.SizeOverLife = Curve.Through((0, 0.5f), (0.3f, 1.1f), (1, 1.8f));
        (splash.Emitting, splash.Rate) = (true, 1);
        splash.RateMultiplier = 0;
        return splash;
    }

    /// <summary>Foam that lies on the water and spreads while it fades.</summary>
    public static ParticleSystem Foam(GameObject parent, string sprite, Vector2 size)
    {
        ParticleSystem foam = Make(parent, "Foam", sprite, ByQuality(35, 70, 87));
        (foam.Size, foam.Lifetime, foam.Speed) = (size, new Vector2(2, 4.5f), default);
        (foam.Flat, foam.ShapeRadius, foam.Spin) = (true, 0.8f, new Vector2(-8, 8));
        foam.Colour = new Color(0.95f, 0.98f, 1, 0.5f);
        foam.SizeOverLife = Curve.Through((0, 0.6f), (0.3f, 1.5f), (1, 3));
        foam.Object.LocalEulerAngles = new Vector3(-90, 0, 0);
        (foam.Emitting, foam.Rate) = (true, 1);
        foam.RateMultiplier = 0;
        return foam;
    }

    /// <summary>
    /// Creates slowly turning particles that float in the air, such as dust, snow or spray. The caller chooses where they
    /// start.
    /// </summary>
    /// <param name="most">Greatest number of particles at the same time.</param>
    public static ParticleSystem Drift(GameObject holder, string sprite, int most)
    {
        ParticleSystem drift = Make(holder, "Drift", sprite, most);
        drift.Spin = new Vector2(-20, 20);
        return drift;
    }

    public static int ByQuality(int low, int medium, int high) =>
        SettingsDataManager.qualityLevel.Value switch
        {
            0 => low,
            1 => medium,
            _ => high,
        };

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
        // Fire glows by itself instead of being lit.
        made.SetFloat("_Additive", sprite is "spark" or "flame" ? 1 : 0);
        made.SetFloat("_Billows", sprite is "dust" or "smoke" ? 1 : 0);
        made.SetFloat(
            "_Solid",
            sprite is "clod" or "strands" or "gravel" or "snow" or "mud" or "drops" or "splash"
                ? 1
                : 0
        );
        made.SetFloat("_Pictures", sprite == "strands" ? 2 : 1);
        // Sheets of mud or water are shinier than clods and crumbs.
        made.SetFloat(
            "_Shine",
            sprite switch
            {
                "spray" or "splash" or "drops" => 0.9f,
                "mud" => 0.4f,
                "clod" or "strands" => 0.3f,
                _ => 0,
            }
        );
        return materials[sprite] = made;
    }
}
