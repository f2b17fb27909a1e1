namespace Vostrane.Game;

/// <summary>Wears land down as rain does: drops run downhill, carry soil along and leave it where they slow down.</summary>
sealed class Rain(LandGrid land, Chance chance)
{
    const int Drops = 90_000;
    const int Steps = 48;

    /// <summary>
    /// Greatest amount of soil that a raindrop can carry, as metres of terrain height for each metre by which the ground
    /// drops in one step of its way.
    /// </summary>
    const float Carried = 1.4f;

    public void Fall(float wear)
    {
        float[] before = [.. land.Values];
        for (int i = 0; i < Drops; i++)
            Run(new Vector2(chance.Value, chance.Value) * (land.Side - 4) + Vector2.One, wear);
        // Smooths the changes that erosion made to the terrain's heights, because single drops leave narrow grooves on which
        // wheels would bounce.
        LandGrid change = new(land.Side, land.Cell * (land.Side - 1));
        for (int i = 0; i < before.Length; i++)
            change.Values[i] = land.Values[i] - before[i];
        change.Blur(1);
        change.Blur(1);
        for (int i = 0; i < before.Length; i++)
            land.Values[i] = before[i] + change.Values[i];
    }

    void Run(Vector2 place, float wear)
    {
        Vector2 way = Vector2.Zero;
        float soil = 0;
        float water = 1;
        for (int step = 0; step < Steps; step++)
        {
            Vector2 at = place * land.Cell;
            float here = land.At(at.X, at.Y);
            way = way * 0.5f - land.SlopeAt(at.X, at.Y) * 0.5f;
            if (way.LengthSquared() < 1e-10f)
                return;
            Vector2 next = place + Vector2.Normalize(way);
            if (next.X < 1 || next.Y < 1 || next.X > land.Side - 3 || next.Y > land.Side - 3)
                return;
            float drop = here - land.At(next.X * land.Cell, next.Y * land.Cell);
            float most = Math.Clamp(drop, 0.002f, 1.2f) * water * Carried;
            float taken =
                drop < 0 ? -MathF.Min(soil, -drop)
                : soil > most ? (most - soil) * 0.25f
                : MathF.Min((most - soil) * 0.1f * wear, drop * 0.5f);
            soil += taken;
            Dig(place, taken);
            water *= 0.98f;
            place = next;
        }
    }

    /// <summary>Removes soil from the four grid points around a position.</summary>
    void Dig(Vector2 place, float soil)
    {
        (int column, int row) = ((int)place.X, (int)place.Y);
        (float u, float v) = (place.X - column, place.Y - row);
        land[column, row] -= soil * (1 - u) * (1 - v);
        land[column + 1, row] -= soil * u * (1 - v);
        land[column, row + 1] -= soil * (1 - u) * v;
        land[column + 1, row + 1] -= soil * u * v;
    }
}
