using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// Many copies of one model without an object for each: trees, rocks, plants. They bend in the wind if their mesh is made for
/// it.
/// </summary>
public sealed partial class Scatter : Component
{
    static readonly List<Scatter> all = [];

    ScatterPiece[] pieces = [];

    public Mesh? Mesh { get; set; }
    public Mesh? MiddleMesh { get; set; }
    public Mesh? FarMesh { get; set; }

    /// <summary>
    /// Materials for the parts of the mesh. The next two arrays say which of them each part of the middle and the far mesh
    /// uses (null: the same as in the full mesh).
    /// </summary>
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

    /// <summary>Distance in metres up to which copies are drawn; if 0, it follows from their size.</summary>
    public float Distance { get; set; }

    public bool CastShadows { get; set; } = true;

    internal static List<Scatter> All => all;

    /// <summary>
    /// Counter that grows whenever copies are added or removed, so that the ground's light map is calculated again.
    /// </summary>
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
