using System.Collections;

namespace Vostrane.Game;

/// <summary>Marks the areas, in squares of one metre, where no plants may grow because of a road or an object.</summary>
public sealed class ClearedGround(float size)
{
    readonly int side = (int)size;
    readonly BitArray cells = new((int)size * (int)size);

    public void Clear(float x, float z) => cells[IndexOf(x, z)] = true;

    /// <summary>Marks a circle as free of plants; the radius is in metres.</summary>
    public void Clear(Vector3 middle, float radius)
    {
        for (float z = middle.Z - radius; z <= middle.Z + radius; z++)
        for (float x = middle.X - radius; x <= middle.X + radius; x++)
            if (Vector2.Distance(new Vector2(x, z), new Vector2(middle.X, middle.Z)) <= radius)
                Clear(x, z);
    }

    public bool IsClear(float x, float z) => cells[IndexOf(x, z)];

    int IndexOf(float x, float z) =>
        Math.Clamp((int)z, 0, side - 1) * side + Math.Clamp((int)x, 0, side - 1);
}
