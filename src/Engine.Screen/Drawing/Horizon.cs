using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// Finds land that hills hide from the camera. For each direction it stores how steeply one must look up to see over
/// all hills up to a distance; a direction is calculated when it is first needed. Any thread may call this: two that
/// calculate the same direction get the same result.
/// </summary>
sealed class Horizon
{
    const int Directions = 256;
    const int Rings = 28;

    /// <summary>
    /// Distance in metres from the camera to the first ring of measured points. Each further ring is <see cref="Growth"/>
    /// times as far away as the one before.
    /// </summary>
    const float First = 6;
    const float Growth = 1.21f;
    static readonly float perRing = 1 / MathF.Log(Growth);

    readonly float[] slopes = new float[Directions * Rings];
    readonly int[] knownSince = new int[Directions];
    int looks;
    TerrainRenderer? land;
    Vector3 eye;

    /// <summary>
    /// Distance in metres from which the lowest ground in a whole square is used instead of the exact height, which would
    /// take far longer.
    /// </summary>
    const float Rough = 50;

    /// <summary>Sets the ground and the camera position for which <see cref="Hides"/> answers.</summary>
    /// <param name="on">The ground; if null, nothing counts as hidden by hills.</param>
    /// <param name="at">The camera's position.</param>
    public void Stand(TerrainRenderer? on, Vector3 at)
    {
        (land, eye) = (on, at);
        looks++;
    }

    /// <summary>Whether hills hide an upright object, such as a tree, completely from the camera.</summary>
    /// <param name="foot">The position of the object's foot.</param>
    /// <param name="top">The world height of its highest point.</param>
    /// <param name="halfWidth">Half its width in metres.</param>
    public bool Hides(Vector3 foot, float top, float halfWidth)
    {
        if (land is null)
            return false;
        (float x, float z) = (foot.X - eye.X, foot.Z - eye.Z);
        float far = MathF.Sqrt(x * x + z * z) - halfWidth;
        int ring = (int)(MathF.Log(MathF.Max(far, 0.1f) / First) * perRing);
        if (far < First || ring < 1)
            return false;
        ring = Math.Min(ring, Rings - 1);
        float slope = (top - eye.Y) / (top > eye.Y ? far : far + 2 * halfWidth);
        float middle = MathF.Atan2(x, z) / MathF.Tau * Directions;
        float wide = halfWidth / far / MathF.Tau * Directions;
        int last = (int)MathF.Floor(middle + wide);
        for (int i = (int)MathF.Floor(middle - wide); i <= last; i++)
        {
            int direction = i & Directions - 1;
            if (Volatile.Read(ref knownSince[direction]) != looks)
                LookOut(direction);
            if (slopes[direction * Rings + ring] <= slope)
                return false;
        }
        return true;
    }

    void LookOut(int direction)
    {
        TerrainRenderer ground = land!;
        Span<Vector2> ways = stackalloc Vector2[3];
        for (int i = 0; i < ways.Length; i++)
        {
            (float sin, float cos) = MathF.SinCos((direction + i * 0.5f) / Directions * MathF.Tau);
            ways[i] = new Vector2(sin, cos);
        }
        float steepest = float.NegativeInfinity;
        float far = First;
        for (int ring = 0; ring < Rings; ring++, far *= Growth)
        {
            float lowest = float.MaxValue;
            foreach (Vector2 way in ways)
            {
                Vector2 at = new Vector2(eye.X, eye.Z) + way * far;
                bool inside = MathF.Min(at.X, at.Y) > 0 && MathF.Max(at.X, at.Y) < ground.Size;
                float height =
                    !inside ? float.MinValue
                    : far > Rough ? ground.LowestAround(at.X, at.Y)
                    : ground.HeightAt(at.X, at.Y);
                lowest = MathF.Min(lowest, height);
            }
            // Treat hills as a little lower than they are: distant ones are drawn with fewer triangles, which may cut off
            // their tops. Otherwise objects visible above them would be left out.
            float slope = (lowest - 0.4f - 0.006f * far - eye.Y) / far;
            steepest = MathF.Max(steepest, slope);
            slopes[direction * Rings + ring] = steepest;
        }
        Volatile.Write(ref knownSince[direction], looks);
    }
}
