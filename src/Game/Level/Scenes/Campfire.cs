namespace Vostrane.Game;

/// <summary>Flames and sparks of a campfire, drawn only while the camera is near enough to see them.</summary>
public sealed class Campfire : Component
{
    /// <summary>Distance in metres beyond which only the fire's glow is drawn, no flames.</summary>
    const float Reach = 140;

    /// <summary>Height in metres of the coals above the ground.</summary>
    const float Coals = 0.16f;

    ParticleSystem flames = null!;
    ParticleSystem sparks = null!;

    protected override void OnFirstFrame()
    {
        flames = Add("flame", GroundEffects.ByQuality(14, 22, 28));
        (flames.Lifetime, flames.Speed) = (new Vector2(0.45f, 0.85f), new Vector2(0.5f, 1.15f));
        (flames.Size, flames.ShapeRadius, flames.ConeAngle) = (new Vector2(0.3f, 0.5f), 0.2f, 9);
        flames.SizeOverLife = Curve.Through((0, 0.55f), (0.3f, 1), (1, 0.3f));
        // The flame particles are stretched along their movement, so they look upright from all sides.
        flames.Stretch = 0.2f;
        (flames.Colour, flames.OtherColour) = (
            new Color(0.95f, 0.62f, 0.36f, 0.75f),
            new Color(0.9f, 0.42f, 0.16f, 0.75f)
        );
        flames.Rate = flames.MaxParticles / 0.7f;

        sparks = Add("spark", 12);
        (sparks.Lifetime, sparks.Speed) = (new Vector2(0.8f, 2.2f), new Vector2(0.8f, 1.9f));
        (sparks.Size, sparks.ShapeRadius, sparks.ConeAngle) = (
            new Vector2(0.02f, 0.035f),
            0.2f,
            24
        );
        (sparks.Gravity, sparks.Stretch, sparks.Rate) = (-0.03f, 0.02f, 5);
        sparks.Colour = new Color(1.6f, 1, 0.6f);
    }

    ParticleSystem Add(string sprite, int most)
    {
        GameObject holder = new(sprite, Object)
        {
            LocalPosition = new Vector3(0, Coals, 0),
            LocalEulerAngles = new Vector3(-90, 0, 0),
        };
        ParticleSystem system = holder.Add<ParticleSystem>();
        (system.MaxParticles, system.Material) = (most, GroundEffects.Look(sprite));
        return system;
    }

    protected override void OnFrame() =>
        flames.Emitting = sparks.Emitting =
            Camera.Main is { } camera
            && Vector3.DistanceSquared(camera.Position, Object.Position) < Reach * Reach;
}
