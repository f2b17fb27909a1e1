using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Dust, mud, smoke, sparks: flat pictures that fly, grow and fade. Pieces leave along the object's z axis.</summary>
public sealed partial class ParticleSystem : Component
{
    /// <summary>Values for one particle; null takes the system's own value.</summary>
    public record struct Emission(
        Vector3? Position = null,
        Vector3? Velocity = null,
        float? Size = null,
        Color? Colour = null,
        float? Lifetime = null
    );

    /// <summary>A number of pieces at once, at a time after the start.</summary>
    public record struct Burst(float Time, int Least, int Most);

    /// <summary>Whether the system starts whenever it is switched on.</summary>
    public bool PlayAtStart { get; set; } = true;

    /// <summary>Whether particles are drawn; hidden ones fly on.</summary>
    public bool Visible { get; set; } = true;

    /// <summary>Whether new particles appear by themselves.</summary>
    public bool Emitting { get; set; } = true;

    /// <summary>New particles a second.</summary>
    public float Rate { get; set; } = 10;
    public float RateMultiplier { get; set; } = 1;

    /// <summary>Additional particles for each metre that the object moves.</summary>
    public float RatePerMetre { get; set; }

    public List<Burst> Bursts { get; set; } = [];

    /// <summary>Starts again after <see cref="Duration"/> seconds.</summary>
    public bool Looping { get; set; } = true;
    public float Duration { get; set; } = 5;

    /// <summary>Start values lie between least (X) and most (Y). Spin is in degrees a second.</summary>
    public Vector2 Speed { get; set; } = new(1, 1);
    public Vector2 Size { get; set; } = new(1, 1);
    public Vector2 Lifetime { get; set; } = new(2, 2);

    /// <summary>The distribution of sizes: above 1, small particles are more common than large ones, as with debris.</summary>
    public float SizeSkew { get; set; } = 1;
    public Vector2 Spin { get; set; }

    /// <summary>Multiply the start values of new pieces.</summary>
    public float SpeedMultiplier { get; set; } = 1;
    public float SizeMultiplier { get; set; } = 1;
    public float LifetimeMultiplier { get; set; } = 1;

    /// <summary>A piece starts with a colour between these two.</summary>
    public Color Colour { get; set; } = Color.White;
    public Color? OtherColour { get; set; }

    /// <summary>Multiplies colour over a piece's life: evenly spaced steps. Without any, pieces fade in and out.</summary>
    public Color[] ColourOverLife { get; set; } = [];

    /// <summary>Multiplies size over a piece's life, 0 to 1.</summary>
    public Curve? SizeOverLife { get; set; }

    public int MaxParticles { get; set; } = 200;

    /// <summary>Part of the world's gravity that pulls pieces down.</summary>
    public float Gravity { get; set; }

    /// <summary>Metres below the object at which particles have reached the ground; 0 lets them fall on.</summary>
    public float FallLimit { get; set; }

    /// <summary>The share of its speed that a particle loses in a second.</summary>
    public float Drag { get; set; }

    /// <summary>The speed above which a particle is slowed by <see cref="Dampen"/> (0 to 1); 0 is no limit.</summary>
    public float SpeedLimit { get; set; }
    public float Dampen { get; set; }

    /// <summary>Half the opening angle in degrees, and the radius of the disc they leave from.</summary>
    public float ConeAngle { get; set; } = 25;
    public float ShapeRadius { get; set; } = 0.1f;

    /// <summary>Whether particles go on moving with the object after they have left it.</summary>
    public bool Local { get; set; }

    /// <summary>Whether particles lie flat, such as foam on water, instead of facing the camera.</summary>
    public bool Flat { get; set; }

    /// <summary>Stretches particles along their path, by this many seconds of flight.</summary>
    public float Stretch { get; set; }

    /// <summary>Texture and colour; "_Lit" 0 glows by itself, "_Additive" 1 adds its light.</summary>
    public Material? Material { get; set; }

    public int Count { get; private set; }
    public bool IsPlaying { get; private set; }

    public void Play()
    {
        IsPlaying = true;
        (time, owed, burst) = (0, 0, 0);
        last = null;
    }

    /// <summary>Stops making new particles; those in the air fly on.</summary>
    public void Stop() => IsPlaying = false;

    /// <summary>Emits this many particles now, whatever the rate.</summary>
    public void Emit(int count) => Emit(default, count);

    /// <summary>Emits pieces with values of their own.</summary>
    public void Emit(in Emission values, int count = 1)
    {
        for (int i = 0; i < count && Count < MaxParticles; i++)
            Add(values);
    }
}
