using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// Draws dust, mud, smoke or sparks as flat images that fly, grow and fade. Particles start along the object's z axis.
/// </summary>
public sealed partial class ParticleSystem : Component
{
    /// <summary>
    /// Values for a single particle. For null, the particle system's own value is used. Age is the time in seconds for which it
    /// has already flown, as on slow machines, where a frame's particles started at different times.
    /// </summary>
    public record struct Emission(
        Vector3? Position = null,
        Vector3? Velocity = null,
        float? Size = null,
        Color? Colour = null,
        float? Lifetime = null,
        float Age = 0
    );

    /// <summary>A number of particles that start together, at a time in seconds after the system has started.</summary>
    public record struct Burst(float Time, int Least, int Most);

    /// <summary>Whether the system starts whenever it is switched on.</summary>
    public bool PlayAtStart { get; set; } = true;

    /// <summary>Whether particles are drawn. Hidden particles keep flying.</summary>
    public bool Visible { get; set; } = true;

    /// <summary>Whether new particles are created automatically.</summary>
    public bool Emitting { get; set; } = true;

    /// <summary>Number of new particles per second.</summary>
    public float Rate { get; set; } = 10;
    public float RateMultiplier { get; set; } = 1;

    /// <summary>Additional particles for each metre that the object moves.</summary>
    public float RatePerMetre { get; set; }

    public List<Burst> Bursts { get; set; } = [];

    /// <summary>Whether the system starts again after <see cref="Duration"/> seconds.</summary>
    public bool Looping { get; set; } = true;
    public float Duration { get; set; } = 5;

    /// <summary>
    /// Range of start speeds in metres a second: each new particle gets one between X (lowest) and Y (highest). Size,
    /// Lifetime (seconds) and Spin (degrees a second) work alike.
    /// </summary>
    public Vector2 Speed { get; set; } = new(1, 1);
    public Vector2 Size { get; set; } = new(1, 1);
    public Vector2 Lifetime { get; set; } = new(2, 2);

    /// <summary>
    /// The distribution of sizes: at 1 all sizes are equally common; above 1 small particles are more common than large ones,
    /// as with debris.
    /// </summary>
    public float SizeSkew { get; set; } = 1;
    public Vector2 Spin { get; set; }

    /// <summary>Factor on the start speeds of new particles.</summary>
    public float SpeedMultiplier { get; set; } = 1;
    public float SizeMultiplier { get; set; } = 1;
    public float LifetimeMultiplier { get; set; } = 1;

    /// <summary>
    /// The colour with which particles start. If <see cref="OtherColour"/> is set, each particle starts with a colour between
    /// the two.
    /// </summary>
    public Color Colour { get; set; } = Color.White;
    public Color? OtherColour { get; set; }

    /// <summary>
    /// Colours, evenly spaced over a particle's life, that its start colour is multiplied with. Without any, particles fade
    /// in and out.
    /// </summary>
    public Color[] ColourOverLife { get; set; } = [];

    /// <summary>Factor on a particle's size as a curve over its life, from 0 (its start) to 1 (its end).</summary>
    public Curve? SizeOverLife { get; set; }

    public int MaxParticles { get; set; } = 200;

    /// <summary>Factor on the world's gravity for particles: 0 lets them float, 1 lets them fall like anything else.</summary>
    public float Gravity { get; set; }

    /// <summary>
    /// Distance below the object, in metres, at which falling particles disappear, as if they had hit the ground. With 0 they
    /// fall on.
    /// </summary>
    public float FallLimit { get; set; }

    /// <summary>How strongly the air slows particles: at 1 they lose 63 percent of their speed in a second, at 0 nothing.</summary>
    public float Drag { get; set; }

    /// <summary>The fraction of the wind's speed that <see cref="Drag"/> leaves particles with.</summary>
    public float Drift { get; set; }

    /// <summary>
    /// Speed in metres a second above which particles are slowed; 0 for no limit. <see cref="Dampen"/> is the fraction of the
    /// excess speed that they lose in 1/60 of a second.
    /// </summary>
    public float SpeedLimit { get; set; }
    public float Dampen { get; set; }

    /// <summary>
    /// Half the opening angle, in degrees, of the cone in which particles leave. The next value is the radius in metres of
    /// the disc from which they start.
    /// </summary>
    public float ConeAngle { get; set; } = 25;
    public float ShapeRadius { get; set; } = 0.1f;

    /// <summary>Whether particles keep moving with the object after they were emitted.</summary>
    public bool Local { get; set; }

    /// <summary>Whether particles lie flat, such as foam on water, instead of facing the camera.</summary>
    public bool Flat { get; set; }

    /// <summary>
    /// Stretches particles along their path, as for sparks: the length of each is the distance that it flies in this many
    /// seconds. 0 doesn't stretch them.
    /// </summary>
    public float Stretch { get; set; }

    /// <summary>
    /// Texture and colour of the particles. With "_Lit" 0 they aren't shaded; with "_Additive" 1 they add their light to what
    /// is behind.
    /// </summary>
    public Material? Material { get; set; }

    public int Count { get; private set; }
    public bool IsPlaying { get; private set; }

    public void Play()
    {
        IsPlaying = true;
        (time, owed, burst) = (0, 0, 0);
        last = null;
    }

    /// <summary>Stops emitting new particles; those in the air fly on.</summary>
    public void Stop() => IsPlaying = false;

    /// <summary>Emits this many particles at once, whatever the usual rate is.</summary>
    public void Emit(int count) => Emit(default, count);

    /// <summary>Emits particles with start values given by the caller.</summary>
    public void Emit(in Emission values, int count = 1)
    {
        for (int i = 0; i < count && Count < MaxParticles; i++)
            Add(values);
    }
}
