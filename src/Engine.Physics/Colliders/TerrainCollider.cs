using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

/// <summary>
/// A collider for the ground, made from a square grid of heights that may change at any time. It extends from its object's
/// position along x and z. Each cell has two triangles.
/// </summary>
public sealed partial class TerrainCollider : Collider
{
    /// <summary>Objects that got below the ground are pushed up again, unless they are deeper than this many metres.</summary>
    const float Thickness = 50;

    /// <summary>The distance between neighbouring heights along x and z, in metres.</summary>
    Vector2 cell = Vector2.One;
    float lowest;
    float highest;

    [NotCopied]
    Vector3 origin;

    /// <summary>The ground's heights, shared with the caller: write into them, then call <see cref="NotifyEdited"/>.</summary>
    public GroundHeights Heights { get; private set; } = new(0);

    /// <summary>The number of heights along one side.</summary>
    public int Side => Heights.Side;

    /// <summary>The terrain's size in metres along x and z. Its y is the factor that converts stored heights to metres.</summary>
    public Vector3 Size { get; private set; }

    public void SetHeights(GroundHeights heights, Vector3 size)
    {
        int side = heights.Side;
        if (side < 2)
            throw new ArgumentException($"A terrain can't have {side} x {side} heights");
        (Heights, Size) = (heights, size);
        cell = new Vector2(size.X, size.Z) / (side - 1);
        (lowest, highest) = (float.MaxValue, float.MinValue);
        Widen(0, 0, side - 1, side - 1);
        ForgetCells();
        FormChanged();
    }

    /// <summary>
    /// Must be called after heights have changed, from column x0 and row z0 to x1 and z1 (inclusive). Wakes the bodies that
    /// lie there.
    /// </summary>
    public void NotifyEdited(int x0, int z0, int x1, int z1)
    {
        (x0, z0) = (Math.Max(x0, 0), Math.Max(z0, 0));
        (x1, z1) = (Math.Min(x1, Side - 1), Math.Min(z1, Side - 1));
        if (x0 > x1 || z0 > z1)
            return;
        ForgetCells(x0, z0, x1, z1);
        if (Widen(x0, z0, x1, z1) && proxy is not null)
        {
            SetBox();
            Simulation.World.DynamicTree.Update(proxy);
        }
        if (isPlaced)
            Simulation.GroundChanged(
                new JBoundingBox(
                    Corner(Math.Max(x0 - 1, 0), Math.Max(z0 - 1, 0)) with
                    {
                        Y = origin.Y + lowest - Thickness,
                    },
                    Corner(Math.Min(x1 + 1, Side - 1), Math.Min(z1 + 1, Side - 1)) with
                    {
                        Y = origin.Y + highest + 1,
                    }
                )
            );
    }

    /// <summary>
    /// After a patch of ground has changed: extends the stored range between the terrain's lowest and highest point, if the
    /// patch goes beyond it. Returns whether the range has grown.
    /// </summary>
    bool Widen(int x0, int z0, int x1, int z1)
    {
        float low = lowest;
        float high = highest;
        Span<float> row = stackalloc float[x1 - x0 + 1];
        for (int z = z0; z <= z1; z++)
        {
            Heights.Read(z * Heights.Row + x0, row);
            foreach (float h in row)
            {
                low = MathF.Min(low, h * Size.Y);
                high = MathF.Max(high, h * Size.Y);
            }
        }
        if (low == lowest && high == highest)
            return false;
        (lowest, highest) = (low, high);
        return true;
    }

    /// <summary>The ground's height in the world below a point, on the very triangle that wheels and bodies touch.</summary>
    public float HeightAt(float x, float z)
    {
        if (Side < 2)
            return owner.Position.Y;
        Vector3 start = owner.Position;
        float u = Math.Clamp((x - start.X) / cell.X, 0, Side - 1);
        float v = Math.Clamp((z - start.Z) / cell.Y, 0, Side - 1);
        int column = Math.Min((int)u, Side - 2);
        int row = Math.Min((int)v, Side - 2);
        float height = GroundCell.Height(Heights, column, row, u - column, v - row);
        return start.Y + height * Size.Y;
    }

    /// <summary>The normal of the ground's triangle at a point.</summary>
    public Vector3 NormalAt(float x, float z)
    {
        if (Side < 2)
            return Vector3.UnitY;
        Vector3 start = owner.Position;
        float u = Math.Clamp((x - start.X) / cell.X, 0, Side - 1);
        float v = Math.Clamp((z - start.Z) / cell.Y, 0, Side - 1);
        int column = Math.Min((int)u, Side - 2);
        int row = Math.Min((int)v, Side - 2);
        ref readonly Cell known = ref CellAt(column, row);
        return GroundCell.IsFar(column, row, u - column, v - row) ? known.FarUp : known.NearUp;
    }

    private protected override Bounds LocalBounds =>
        new(new Vector3(0, lowest, 0), new Vector3(Size.X, highest, Size.Z));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    JVector Corner(int column, int row) =>
        new(
            origin.X + column * cell.X,
            origin.Y + Heights[row * Heights.Row + column] * Size.Y,
            origin.Z + row * cell.Y
        );

    /// <summary>
    /// Number of neighbouring cells that a cast tests together with vector instructions. Nearly all cells are too low to be
    /// hit, so this saves time.
    /// </summary>
    const int AtOnce = GroundHeights.AtOnce;

    /// <summary>
    /// Heights of the highest corners of several neighbouring cells, as stored, before scaling to metres. Cells beyond the
    /// grid's end repeat the last one.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Vector256<float> TopsFrom(int column, int row)
    {
        int start = row * Heights.Row + column;
        return start + Heights.Row + AtOnce < Heights.Length
            ? Heights.TopsFrom(start)
            : LastTops(start);
    }

    Vector256<float> LastTops(int start)
    {
        Vector256<float> tops = default;
        for (int i = 0; i < AtOnce; i++)
        {
            int at = Math.Min(start + i, (Side - 2) * Heights.Row + Side - 2);
            tops = tops.WithElement(i, Heights.Top(at));
        }
        return tops;
    }

    static Vector256<float> PlacesFrom(int column) =>
        Vector256.Create((float)column) + Vector256.Create(0f, 1, 2, 3, 4, 5, 6, 7);

    /// <summary>Height in the world of a cell's highest corner.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    float Top(int column, int row) => origin.Y + Size.Y * Heights.Top(row * Heights.Row + column);
}
