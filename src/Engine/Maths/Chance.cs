using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// Repeatable random values from a seed. Effects have their own generator, so that graphics settings never change how a drive
/// goes.
/// </summary>
public sealed class Chance(int seed)
{
    Random random = new(seed);

    /// <summary>Random values for everything that affects how a drive goes.</summary>
    public static readonly Chance Game = new(1);

    /// <summary>Random values for particles, sounds and other effects.</summary>
    public static readonly Chance Effects = new(2);

    public void Restart(int seed) => random = new Random(seed);

    /// <summary>A random value from 0 to 1.</summary>
    public float Value => random.NextSingle();

    public float Range(float from, float to) => from + (to - from) * random.NextSingle();

    /// <summary>A random whole number; the upper end is excluded.</summary>
    public int Range(int from, int to) => to <= from ? from : random.Next(from, to);

    /// <summary>A random point inside a sphere of radius 1.</summary>
    public Vector3 InSphere()
    {
        while (true)
        {
            Vector3 p = new(Range(-1f, 1f), Range(-1f, 1f), Range(-1f, 1f));
            if (p.LengthSquared() <= 1)
                return p;
        }
    }
}
