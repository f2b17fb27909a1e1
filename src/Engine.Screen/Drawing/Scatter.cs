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
}
