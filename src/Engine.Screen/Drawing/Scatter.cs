namespace Vostrane.Engine;

/// <summary>Many pieces of one model without an object for each: trees, rocks, plants. They bend in the wind as their mesh says.</summary>
public sealed class Scatter : Component
{
    public Mesh? Mesh { get; set; }
    public Mesh? MiddleMesh { get; set; }
    public Mesh? FarMesh { get; set; }

    /// <summary>A slot for each part of the mesh, and how the simpler meshes use the slots (null: the same way).</summary>
    public List<Material?> Materials { get; set; } = [];
    public int[]? MiddleSlots { get; set; }
    public int[]? FarSlots { get; set; }

    public ScatterPiece[] Pieces { get; set; } = [];

    /// <summary>Metres up to which pieces are drawn; 0 leaves it to their size.</summary>
    public float Distance { get; set; }

    public bool CastShadows { get; set; } = true;

    /// <summary>Takes a piece out of the picture, or brings it back: an object may stand in its place.</summary>
    public void SetShown(int piece, bool shown) { }
}
