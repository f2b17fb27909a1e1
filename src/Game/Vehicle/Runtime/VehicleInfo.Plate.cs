/*
 * Finds plate surfaces by material name and size, and lays a thin sheet with the build's name over
 * each. SetPlate prepares one shared material, then passes matching mesh parts to AddPlates, which
 * measures them and adds the sheets as children. PlateTexts remembers these sheets, so a repeated
 * call only adds what is missing.
 */
namespace Vostrane.Game;

public partial class VehicleInfo
{
    /// <summary>What a number plate may measure: wide, low and flat. In metres.</summary>
    static readonly Vector3 smallestPlate = new(0.25f, 0.06f, 0);
    static readonly Vector3 largestPlate = new(0.75f, 0.25f, 0.12f);

    static readonly Color plateInk = new(0.09f, 0.1f, 0.13f);
    static readonly Color plateGround = new(0.9f, 0.9f, 0.86f);

    readonly List<MeshRenderer> PlateTexts = [];
    Material? plateMaterial;
    string? plateName;

    /// <summary>Writes the build's name on the plates; parts that came since bring their own.</summary>
    public void SetPlate()
    {
        if (vehiclePreset is not { } build || permaBlack)
            return;
        plateMaterial ??= new Material("PlateText", "Matte");
        // The picture is drawn again only when the name differs from the last one written.
        if (plateName != build.vehicleName)
        {
            plateName = build.vehicleName;
            plateMaterial.SetTexture(
                "_MainTex",
                WrittenPicture.Of(plateName, 256, 64, plateInk, plateGround)
            );
        }
        // Destroyed sheets must go first, because the search below reads each remaining sheet's
        // parent.
        PlateTexts.RemoveAll(static text => text == null);
        foreach (MeshRenderer renderer in Object.GetAllInChildren<MeshRenderer>())
            if (
                renderer.Mesh is { } mesh
                && !PlateTexts.Exists(text => text.Object.Parent == renderer.Object)
            )
                for (int slot = 0; slot < mesh.Parts.Length; slot++)
                    if (
                        slot < renderer.Materials.Count
                        && renderer.Materials[slot]?.Name.Contains("PlateMain") == true
                    )
                        AddPlates(renderer, mesh, mesh.Parts[slot]);
    }

    /// <summary>One mesh may bear the front plate and the rear one.</summary>
    void AddPlates(MeshRenderer renderer, Mesh mesh, int[] corners)
    {
        // Corners are split by the sign of their local Z; one at exactly 0 counts for neither
        // side.
        foreach (int side in (int[])[1, -1])
        {
            Bounds size = Bounds.Empty;
            foreach (int corner in corners)
                if (mesh.Positions[corner].Z * side > 0)
                    size.Include(mesh.Positions[corner]);
            // Every axis must lie within the limits, ends included: 0.5 x 0.11 x 0.02 passes, but
            // a width of 0.2 fails because the minimum then differs from smallestPlate.
            if (
                size.IsEmpty
                || Vector3.Min(size.Size, smallestPlate) != smallestPlate
                || Vector3.Max(size.Size, largestPlate) != largestPlate
            )
                continue;
            // The sheet sits 4 mm outside the outermost corner, clear of the plate's surface, and
            // is turned half round on the negative side.
            GameObject text = new("PlateText", renderer.Object)
            {
                Layer = renderer.Object.Layer,
                LocalPosition = size.Centre with
                {
                    Z = side > 0 ? size.Max.Z + 0.004f : size.Min.Z - 0.004f,
                },
                LocalEulerAngles = new Vector3(0, side > 0 ? 0 : 180, 0),
            };
            MeshRenderer written = text.Add<MeshRenderer>();
            written.Mesh = Shapes.Sheet(size.Size.X * 0.95f, size.Size.Y * 0.9f);
            written.Materials = [plateMaterial];
            PlateTexts.Add(written);
        }
    }
}
