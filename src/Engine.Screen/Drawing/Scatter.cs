using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Many copies of one model without an object for each: trees, rocks, plants. They bend in the wind as their mesh says.</summary>
public sealed partial class Scatter : Component
{
    static readonly List<Scatter> all = [];

    ScatterPiece[] pieces = [];

    public Mesh? Mesh { get; set; }
    public Mesh? MiddleMesh { get; set; }
    public Mesh? FarMesh { get; set; }

    /// <summary>A slot for each part of the mesh, and how the simpler meshes use the slots (null: the same way).</summary>
    public List<Material?> Materials { get; set; } = [];
    public int[]? MiddleSlots { get; set; }
    public int[]? FarSlots { get; set; }

    public ScatterPiece[] Pieces
    {
        get => pieces;
        set
        {
            pieces = value;
            Changes++;
        }
    }

    /// <summary>Metres up to which pieces are drawn; 0 leaves it to their size.</summary>
    public float Distance { get; set; }

    public bool CastShadows { get; set; } = true;

    internal static List<Scatter> All => all;

    /// <summary>Grows whenever pieces come or go in numbers.</summary>
    internal static int Changes { get; private set; }

    protected internal override void OnEnabled()
    {
        all.Add(this);
        Changes++;
    }

    protected internal override void OnDisabled()
    {
        all.Remove(this);
        Changes++;
    }

    /// <summary>Darkens the ground below large pieces, and where their shadows fall, in the given rows.</summary>
    internal void Shade(byte[] light, int side, float size, Vector3 toSun, int first, int last)
    {
        if (Mesh is null || !CastShadows || Mesh.Bounds.Size.Y < 1.2f)
            return;
        Vector3 box = Mesh.Bounds.Size;
        float radius = (box.X + box.Z) / 4;
        float scale = side / size;
        float lean = MathF.Min(1 / MathF.Max(toSun.Y, 0.12f), 4);
        Vector2 away = -new Vector2(toSun.X, toSun.Z) * lean;
        foreach (ScatterPiece piece in pieces)
        {
            float wide = radius * piece.Scale;
            Vector2 foot = new(piece.Position.X, piece.Position.Z);
            Vector2 crown = foot + away * (box.Y * piece.Scale * 0.55f);
            Spot(light, side, first, last, 1, crown * scale, wide * scale * 0.95f, 0.8f);
            Spot(light, side, first, last, 2, foot * scale, wide * scale * 1.25f, 0.42f);
        }
    }

    /// <summary>The lowest light below trees: even the thickest wood isn't black.</summary>
    const byte Deepest = 115;

    static void Spot(
        byte[] light,
        int side,
        int first,
        int last,
        int channel,
        Vector2 at,
        float radius,
        float strength
    )
    {
        radius = MathF.Max(radius, 0.7f);
        int x0 = Math.Max(0, (int)(at.X - radius));
        int x1 = Math.Min(side - 1, (int)(at.X + radius));
        int z0 = Math.Max(first, (int)(at.Y - radius));
        int z1 = Math.Min(last, (int)(at.Y + radius));
        for (int z = z0; z <= z1; z++)
        for (int x = x0; x <= x1; x++)
        {
            float far =
                Vector2.DistanceSquared(new Vector2(x + 0.5f, z + 0.5f), at) / (radius * radius);
            if (far >= 1)
                continue;
            ref byte value = ref light[(z * side + x) * 4 + channel];
            value = Math.Max((byte)(value * (1 - strength * (1 - far))), Math.Min(value, Deepest));
        }
    }
}
