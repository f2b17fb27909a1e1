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
        made.sheet = GroundEffects.Splash(holder, 260);
        made.sheet.SizeOverLife = Curve.Through((0, 0.4f), (0.4f, 1.2f), (1, 1.9f));
        made.drops = GroundEffects.Splash(holder, 700);
        made.drops.Material = GroundEffects.Look("drops");
        (made.drops.Stretch, made.drops.Drag) = (0.018f, 0.25f);
        made.drops.SizeOverLife = Curve.Through((0, 0.5f), (1, 1.9f));
        made.drops.ColourOverLife = [Color.White, Color.White, Color.White.WithAlpha(0)];
        made.mist = GroundEffects.Splash(holder, 120);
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
        sheet.Colour = (colour * 0.86f).WithAlpha(0.62f);
        // Drops glint in the light, however muddy they are: all in one colour they would look like sand.
        drops.Colour = Color.Lerp(colour, GroundEffects.Water, 0.5f).WithAlpha(0.75f);
        // Mist of muddy water would look like dust.
        mist.Colour = (colour * 0.9f).WithAlpha(0.18f * colour.B * colour.B);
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
        const float Rate = 260;
        owed += Rate * MathF.Min(amount, 1.3f) * delta;
        // The wheel takes a part of the water along, so that it stands as a wing beside the vehicle's nose. An object that moves
        // faster than this many metres a second was put elsewhere.
        const float Fastest = 50;
        Vector3 pace = (Position - from) / delta;
        if (pace.Length() > Fastest)
            pace = default;
        for (; owed >= 1; owed--)
            Spurt(
                Vector3.Lerp(from, Position, Chance.Effects.Value),
                pace * Chance.Effects.Range(0.2f, 0.45f),
                delta
            );
    }

    /// <param name="along">Velocity that the water has taken on from the object.</param>
    void Spurt(Vector3 place, Vector3 along, float delta)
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
                along
                    + way * (speed * MathF.Sqrt(luck.Range(0.12f, 0.9f)))
                    + 0.3f * luck.InSphere(),
                size * luck.Range(0.7f, 1.3f),
                null,
                luck.Range(0.35f, 0.45f + 0.09f * rise)
            )
        );
        for (int i = 0; i < 2; i++)
            drops.Emit(
                new ParticleSystem.Emission(
                    start,
                    along
                        + way * (speed * MathF.Sqrt(luck.Range(0.25f, 1.25f)))
                        + 0.7f * luck.InSphere(),
                    size * luck.Range(0.2f, 0.5f),
                    null,
                    luck.Range(0.5f, 0.6f + 0.17f * rise)
                )
            );
        if (luck.Value < 0.3f)
            mist.Emit(
                new ParticleSystem.Emission(
                    start,
                    along + way * (speed * luck.Range(0.4f, 1)),
                    size * luck.Range(0.9f, 1.8f),
                    null,
                    luck.Range(0.7f, 1.6f)
                )
            );
    }
}
