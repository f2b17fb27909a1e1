namespace Vostrane.Game;

/// <summary>Snow that gusts of wind carry along close to the ground, wherever the camera is.</summary>
public sealed class BlowingSnow : Component
{
    /// <summary>Radius in metres of the area in which blowing snow is drawn. Its middle is ahead of the camera.</summary>
    const float Reach = 42;

    /// <summary>Average seconds from one gust to the next.</summary>
    const float GustLength = 11;

    LevelFile level = null!;
    ParticleSystem veils = null!;
    ParticleSystem flakes = null!;
    float owed;

    public static void Add(LevelFile level)
    {
        BlowingSnow snow = new GameObject("BlowingSnow").Add<BlowingSnow>();
        snow.level = level;
        int most = GroundEffects.ByQuality(30, 70, 110);
        snow.veils = GroundEffects.Drift(snow.Object, "dust", most);
        snow.veils.SizeOverLife = Curve.Through((0, 0.6f), (1, 1.6f));
        snow.flakes = GroundEffects.Drift(snow.Object, "dot", most * 4);
        snow.flakes.Stretch = 0.012f;
    }

    protected override void OnFrame()
    {
        if (Camera.Main is not { } camera || Clock.Delta <= 0)
            return;
        // The wind is a sum of two waves whose lengths don't fit each other, so the gusts never repeat exactly.
        float time = (float)Clock.Time / GustLength * MathF.Tau;
        float gust = 0.5f + 0.3f * MathF.Sin(time) + 0.2f * MathF.Sin(time * 2.63f + 1);
        owed += (0.1f + gust * gust) * veils.MaxParticles * 0.6f * Clock.Delta;
        for (; owed >= 1; owed--)
        {
            float strength = 2.2f + 2.6f * gust;
            veils.Emit(Piece(camera, 0.35f, strength, Chance.Effects.Range(1.2f, 3.6f), 0.16f));
            for (int i = 0; i < 4; i++)
                flakes.Emit(
                    Piece(
                        camera,
                        Chance.Effects.Range(0.1f, 2.6f),
                        strength * 1.2f,
                        Chance.Effects.Range(0.012f, 0.035f),
                        0.85f
                    )
                );
        }
    }

    ParticleSystem.Emission Piece(
        Camera camera,
        float height,
        float strength,
        float size,
        float thick
    )
    {
        // Flakes start around a point ahead of the camera, because those behind it would never be seen.
        Vector3 place =
            camera.Position
            + camera.Object.Forward * (Reach * 0.6f)
            + Chance.Effects.InSphere() * Reach;
        place.Y = level.HeightAt(place.X, place.Z) + height;
        Vector3 way = new(Sky.Wind.X, Chance.Effects.Range(-0.1f, 0.15f), Sky.Wind.Y);
        return new ParticleSystem.Emission(
            place,
            way * strength * Chance.Effects.Range(0.8f, 1.2f),
            size,
            Color.White.WithAlpha(thick),
            Chance.Effects.Range(1.2f, 2.6f)
        );
    }
}
