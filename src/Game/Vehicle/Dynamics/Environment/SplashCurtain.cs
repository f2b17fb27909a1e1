namespace Vostrane.Game;

/// <summary>
/// The curtain of water that a wheel or a vehicle's nose throws up: a sheet that tears into fingers, drops that fly on in
/// arcs, and mist that stays behind. Only graphics cards can draw so many particles.
/// </summary>
public sealed class SplashCurtain : Component
{
    ParticleSystem sheet = null!;
    ParticleSystem drops = null!;
    ParticleSystem mist = null!;

    /// <summary>Metres around the object from which the water leaves.</summary>
    float radius;

    /// <summary>Differs between curtains, so that their fingers don't rise together.</summary>
    float phase;
    float time;
    float owed;
    Vector3? last;

    /// <summary>Amount of water, 0 to 1 or a little above.</summary>
    float amount;

    /// <summary>Speed in metres a second with which the highest water rises.</summary>
    float rise;

    /// <summary>Sideways part of the water's direction, relative to its upward part.</summary>
    Vector3 lean;

    public static SplashCurtain Add(GameObject parent, float radius)
    {
        GameObject holder = new("Curtain", parent) { Layer = parent.Layer };
        SplashCurtain made = holder.Add<SplashCurtain>();
        (made.radius, made.phase) = (radius, Chance.Effects.Range(0, 100f));
        made.sheet = GroundEffects.Splash(holder, 150);
        made.sheet.SizeOverLife = Curve.Through((0, 0.45f), (0.4f, 1.2f), (1, 2));
        made.drops = GroundEffects.Splash(holder, 700);
        made.drops.Material = GroundEffects.Look("drops");
        (made.drops.Stretch, made.drops.Drag) = (0.018f, 0.25f);
        made.drops.SizeOverLife = Curve.Through((0, 0.5f), (1, 1.9f));
        made.drops.ColourOverLife = [Color.White, Color.White, Color.White.WithAlpha(0)];
        made.mist = GroundEffects.Splash(holder, 60);
        made.mist.Material = GroundEffects.Look("spray");
        (made.mist.Stretch, made.mist.Drag, made.mist.Gravity) = (0, 2.2f, 0.12f);
        made.mist.SizeOverLife = Curve.Through((0, 0.5f), (1, 3));
        // Drops vanish when they fall back into the water.
        made.sheet.FallLimit = made.drops.FallLimit = 0.15f;
        return made;
    }

    public void Throw(float amount, float rise, Vector3 lean, in Color colour)
    {
        (this.amount, this.rise, this.lean) = (amount, rise, lean);
        // A sheet of water is clearer than its foaming rim and its drops, which would burn out in full sun if all were white.
        sheet.Colour = (colour * 0.86f).WithAlpha(0.38f);
        drops.Colour = colour.WithAlpha(0.9f);
        mist.Colour = (colour * 0.9f).WithAlpha(0.13f);
    }

    protected override void OnFrame()
    {
        float delta = Clock.Delta;
        Vector3 from = last ?? Position;
        last = Position;
        if (delta <= 0 || amount <= 0.02f)
            return;
        time += delta;
        // Spurts per second at full strength. Each consists of a part of the sheet, some drops, and now and then some mist.
        const float Rate = 190;
        owed += Rate * MathF.Min(amount, 1.3f) * delta;
        for (; owed >= 1; owed--)
            Spurt(Vector3.Lerp(from, Position, Chance.Effects.Value), delta);
    }

    void Spurt(Vector3 place, float delta)
    {
        Chance luck = Chance.Effects;
        // Water that leaves at the same moment flies together. So the curtain's rim has peaks and gaps, as real ones have.
        float moment = time - luck.Value * delta + phase;
        float finger = 0.68f + 0.19f * MathF.Sin(moment * 21) + 0.13f * MathF.Sin(moment * 47);
        Vector3 way = Vector3.UnitY + lean * (1 + 0.22f * MathF.Sin(moment * 13));
        Vector3 start = place + radius * (luck.InSphere() with { Y = 0 });
        float speed = rise * finger;
        float size = 0.55f + 0.07f * rise;
        sheet.Emit(
            new ParticleSystem.Emission(
                start,
                way * (speed * MathF.Sqrt(luck.Range(0.12f, 0.9f))) + 0.3f * luck.InSphere(),
                size * luck.Range(0.5f, 1),
                null,
                luck.Range(0.35f, 0.45f + 0.09f * rise)
            )
        );
        for (int i = 0; i < 3; i++)
            drops.Emit(
                new ParticleSystem.Emission(
                    start,
                    way * (speed * MathF.Sqrt(luck.Range(0.25f, 1.25f))) + 0.7f * luck.InSphere(),
                    size * luck.Range(0.25f, 0.8f),
                    null,
                    luck.Range(0.5f, 0.6f + 0.17f * rise)
                )
            );
        if (luck.Value < 0.16f)
            mist.Emit(
                new ParticleSystem.Emission(
                    start,
                    way * (speed * luck.Range(0.4f, 1)),
                    size * luck.Range(0.9f, 1.8f),
                    null,
                    luck.Range(0.7f, 1.6f)
                )
            );
    }
}
