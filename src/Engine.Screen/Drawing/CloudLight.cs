using System.Numerics;
using Puff = Vostrane.Engine.SpriteBuffer.Sprite;

namespace Vostrane.Engine;

/// <summary>
/// The sun's light in a cloud of many puffs: the more dust lies between a puff and the sun, the darker it is. So a dust trail is
/// bright on the sun's side and dark on the other.
/// </summary>
sealed class CloudLight
{
    /// <summary>
    /// A square grid across the sun's rays that counts how much dust these have passed. Its cells repeat, so that it is endless;
    /// clouds that are farther apart than its sides hardly ever share a ray.
    /// </summary>
    const int Side = 128;

    /// <summary>Size of a cell in metres.</summary>
    const float Cell = 0.7f;

    /// <summary>How fast light fades in dust, without a unit: higher values give clouds darker shaded sides.</summary>
    const float Density = 0.55f;

    /// <summary>The light in the middle of the thickest cloud, which comes from the sky and from other dust.</summary>
    static readonly Vector3 inside = new(0.56f, 0.60f, 0.66f);

    readonly float[] passed = new float[Side * Side];
    float[] order = [];

    /// <summary>Darkens the puffs that lie in the shade of others, and sorts all of them so that near ones cover far ones.</summary>
    public void Shade(Span<Puff> puffs, Vector3 toSun, Vector3 ahead)
    {
        toSun = Vector3.Normalize(toSun);
        Sort(puffs, -toSun);
        Array.Clear(passed);
        Vector3 right = Vector3.Normalize(Vector3.Cross(toSun, new Vector3(0.1f, 0.9f, 0.3f)));
        Vector3 up = Vector3.Cross(right, toSun);
        foreach (ref Puff puff in puffs)
        {
            Vector2 at =
                new Vector2(Vector3.Dot(puff.Place, right), Vector3.Dot(puff.Place, up)) / Cell;
            Vector3 light = Vector3.Lerp(inside, Vector3.One, MathF.Exp(-Density * PassedAt(at)));
            puff.Colour *= new Vector4(light, 1);
            Cover(at, 0.3f * puff.Size / Cell, puff.Colour.W);
        }
        Sort(puffs, -ahead);
    }

    /// <summary>Sorts puffs by how far they lie in a direction, the nearest first.</summary>
    void Sort(Span<Puff> puffs, Vector3 way)
    {
        if (order.Length < puffs.Length)
            order = new float[puffs.Length * 2];
        for (int i = 0; i < puffs.Length; i++)
            order[i] = Vector3.Dot(puffs[i].Place, way);
        order.AsSpan(0, puffs.Length).Sort(puffs);
    }

    float PassedAt(Vector2 at)
    {
        (float left, float low) = (MathF.Floor(at.X), MathF.Floor(at.Y));
        (int x, int y) = ((int)left, (int)low);
        return Maths.Lerp(
            Maths.Lerp(At(x, y), At(x + 1, y), at.X - left),
            Maths.Lerp(At(x, y + 1), At(x + 1, y + 1), at.X - left),
            at.Y - low
        );
    }

    /// <summary>Adds a puff to all rays that pass it, fewest at its rim.</summary>
    void Cover(Vector2 at, float radius, float thickness)
    {
        radius = MathF.Max(radius, 1);
        for (int y = (int)MathF.Ceiling(at.Y - radius); y <= at.Y + radius; y++)
        for (int x = (int)MathF.Ceiling(at.X - radius); x <= at.X + radius; x++)
            At(x, y) +=
                thickness
                * MathF.Max(
                    1 - Vector2.DistanceSquared(at, new Vector2(x, y)) / (radius * radius),
                    0
                );
    }

    ref float At(int x, int y) => ref passed[(y & Side - 1) * Side + (x & Side - 1)];
}
