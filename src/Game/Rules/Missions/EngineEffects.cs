namespace Vostrane.Game;

/// <summary>Effects of a wrecked engine, also used for rivals: smoke, flames and an explosion.</summary>
static class EngineEffects
{
    /// <summary>Seconds until the explosion effect is over.</summary>
    const float Length = 4;

    /// <summary>Pitch at which the sound of a heavy crash is played, so that it sounds like an explosion.</summary>
    const float BoomPitch = 0.45f;

    /// <summary>Creates smoke above an engine. Its colour is set later.</summary>
    public static GameObject Smoke(GameObject engine)
    {
        GameObject holder = Beside(engine, "smoke1", 0);
        ParticleSystem smoke = Add(holder, "smoke");
        (smoke.Rate, smoke.MaxParticles, smoke.ShapeRadius) = (22, 120, 0.3f);
        (smoke.Speed, smoke.Lifetime) = (new Vector2(1, 2.2f), new Vector2(2.5f, 4));
        (smoke.Size, smoke.SizeOverLife) = (
            new Vector2(0.5f, 0.8f),
            Curve.Linear(0, 0.6f, 1, 3.2f)
        );
        (smoke.Gravity, smoke.Drag, smoke.Spin) = (-0.05f, 0.4f, new Vector2(-40, 40));
        // The smoke never gets so dense that it hides everything behind it.
        smoke.ColourOverLife =
        [
            .. new[] { 0.1f, 0.35f, 0.3f, 0.2f, 0.12f, 0.05f, 0 }.Select(Color.White.WithAlpha),
        ];
        return holder;
    }

    /// <summary>Flames that lick out from under the hood.</summary>
    public static GameObject Fire(GameObject engine)
    {
        GameObject holder = Beside(engine, "fire", 0.418f);
        ParticleSystem flames = Add(holder, "flame");
        (flames.Rate, flames.MaxParticles, flames.ShapeRadius) = (70, 60, 0.4f);
        (flames.Speed, flames.Lifetime) = (new Vector2(0.8f, 2), new Vector2(0.35f, 0.8f));
        (flames.Size, flames.SizeOverLife) = (
            new Vector2(0.2f, 0.5f),
            Curve.Through((0, 0.5f), (0.3f, 1), (1, 0.3f))
        );
        (flames.Colour, flames.OtherColour, flames.ColourOverLife) = (tongue, ember, burning);
        // The flame particles are stretched along their movement, so they look upright from all sides.
        (flames.Stretch, flames.ConeAngle) = (0.22f, 14);
        // Flames move with the engine instead of staying behind in the air.
        flames.Local = true;
        return holder;
    }

    /// <summary>Creates an explosion: a ball of fire, flying sparks, and a cloud that remains for a while.</summary>
    public static GameObject Explode(GameObject engine)
    {
        AudioOneShotManager.PlayOneShot(
            SoundController.Shared.crashSoftHiSpeed.Next(),
            engine.Position,
            1,
            BoomPitch
        );
        GameObject holder = new("Explosion", engine) { Rotation = upwards };
        ParticleSystem fire = Burst("flame", 44);
        (fire.Size, fire.Lifetime) = (new Vector2(1.2f, 2.6f), new Vector2(0.25f, 0.7f));
        (fire.Speed, fire.Drag) = (new Vector2(2, 9), 3);
        (fire.Colour, fire.OtherColour, fire.ColourOverLife) = (tongue, ember, burning);
        fire.Spin = new Vector2(-120, 120);
        ParticleSystem sparks = Burst("spark", 40);
        (sparks.Size, sparks.Lifetime) = (new Vector2(0.05f, 0.12f), new Vector2(0.5f, 1.3f));
        (sparks.Speed, sparks.Gravity, sparks.Stretch) = (new Vector2(6, 18), 1, 0.03f);
        sparks.Colour = new Color(5, 3, 1);
        ParticleSystem cloud = Burst("smoke", 30);
        (cloud.Size, cloud.Lifetime) = (new Vector2(1.5f, 2.5f), new Vector2(1.5f, 3.5f));
        (cloud.Speed, cloud.Drag, cloud.Gravity) = (new Vector2(1, 6), 1.8f, -0.06f);
        (cloud.SizeOverLife, cloud.Colour) = (
            Curve.Linear(0, 0.7f, 1, 2.4f),
            new Color(0.07f, 0.065f, 0.06f, 0.75f)
        );
        GameObject.Destroy(holder, Length);
        return holder;

        ParticleSystem Burst(string sprite, int count)
        {
            ParticleSystem system = Add(holder, sprite);
            (system.Looping, system.Rate, system.ConeAngle) = (false, 0, 85);
            (system.Bursts, system.ShapeRadius) = ([new(0, count, count)], 0.5f);
            return system;
        }
    }

    /// <summary>Creates the sparks and the white smoke of a burning fuse on top of a crate.</summary>
    public static void Fuse(GameObject crate)
    {
        GameObject holder = new("Fuse", crate)
        {
            LocalPosition = new Vector3(0, 1.1f, 0),
            LocalRotation = upwards,
        };
        ParticleSystem sparks = Add(holder, "spark");
        (sparks.Rate, sparks.ConeAngle) = (160, 35);
        (sparks.Size, sparks.Lifetime) = (new Vector2(0.05f, 0.1f), new Vector2(0.3f, 0.8f));
        (sparks.Speed, sparks.Gravity, sparks.Stretch) = (new Vector2(4, 9), 1, 0.03f);
        sparks.Colour = new Color(6, 4, 1.5f);
        ParticleSystem smoke = Add(holder, "smoke");
        (smoke.Rate, smoke.Speed, smoke.Lifetime) = (25, new Vector2(2, 4), new Vector2(1.5f, 3));
        (smoke.Size, smoke.SizeOverLife) = (new Vector2(0.5f, 0.9f), Curve.Linear(0, 0.6f, 1, 3));
        (smoke.Gravity, smoke.Colour) = (-0.05f, new Color(0.8f, 0.8f, 0.8f, 0.4f));
    }

    /// <summary>Sends coloured rockets into the sky, which leave trails of light.</summary>
    public static void Rockets(Vector3 place)
    {
        GameObject holder = new("Rockets") { Position = place + Vector3.UnitY, Rotation = upwards };
        foreach (Color colour in rocketColours)
        {
            ParticleSystem rockets = Add(holder, "spark");
            (rockets.Looping, rockets.Rate, rockets.ConeAngle) = (false, 0, 40);
            rockets.Bursts = [new(0, 12, 16), new(0.35f, 8, 12), new(0.8f, 8, 12)];
            (rockets.Size, rockets.Lifetime) = (new Vector2(0.2f, 0.35f), new Vector2(0.9f, 1.8f));
            (rockets.Speed, rockets.Gravity, rockets.Stretch) = (new Vector2(14, 30), 0.8f, 0.08f);
            rockets.Colour = colour;
        }
        for (int star = 0; star < Stars; star++)
            AddStar(holder, place, star);
        GameObject.Destroy(holder, Length);
    }

    /// <summary>How many rockets burst into stars, low enough to be seen by drivers whose view ends little above the stands.</summary>
    const int Stars = 6;

    static void AddStar(GameObject holder, Vector3 place, int number)
    {
        (float sin, float cos) = MathF.SinCos(2.1f * number);
        GameObject at = new("Star", holder)
        {
            Position = place + new Vector3(7 * sin, 5 + 1.4f * number, 7 * cos),
        };
        ParticleSystem star = Add(at, "spark");
        (star.Looping, star.Rate, star.ConeAngle) = (false, 0, 180);
        star.Bursts = [new(0.4f + 0.35f * number, 70, 90)];
        (star.Size, star.Lifetime) = (new Vector2(0.5f, 0.9f), new Vector2(0.8f, 1.6f));
        (star.Speed, star.Drag) = (new Vector2(8, 13), 1.5f);
        (star.Gravity, star.Stretch) = (0.25f, 0.05f);
        star.Colour = starColours[number % starColours.Length];
    }

    /// <summary>Colours of the stars, darker than those of the rockets, or they would all look white against the sky.</summary>
    static readonly Color[] starColours =
    [
        new(2, 0.15f, 0.1f),
        new(0.1f, 1.5f, 0.3f),
        new(2, 1.1f, 0.1f),
    ];

    static readonly Color[] rocketColours = [new(6, 1, 0.6f), new(1, 5, 1.4f), new(6, 4.5f, 1.2f)];

    /// <summary>Colour of a single flame. Many overlap, so brighter ones would merge into a yellow patch.</summary>
    static readonly Color tongue = new(1.15f, 0.78f, 0.42f, 0.7f);
    static readonly Color ember = new(1.05f, 0.5f, 0.2f, 0.7f);

    /// <summary>Colours of a flame over its life, from its bright base to its red tip.</summary>
    static readonly Color[] burning =
    [
        new(1, 1, 1, 0.3f),
        new(1, 0.95f, 0.8f),
        new(1, 0.7f, 0.45f, 0.8f),
        new(0.8f, 0.4f, 0.2f, 0),
    ];

    static readonly Quaternion upwards = Angles.ToRotation(-90, 0, 0);

    static GameObject Beside(GameObject engine, string name, float above) =>
        new(name, engine.Parent)
        {
            LocalPosition = engine.LocalPosition + new Vector3(0, above, 0),
            LocalRotation = upwards,
        };

    static ParticleSystem Add(GameObject holder, string sprite)
    {
        ParticleSystem system = new GameObject(sprite, holder).Add<ParticleSystem>();
        system.Material = GroundEffects.Look(sprite);
        return system;
    }
}
