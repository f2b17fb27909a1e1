namespace Vostrane.Game;

public sealed partial class VehiclePaint
{
    /// <summary>
    /// A surface counts as a number plate if its width, height and depth in metres lie between those of smallestPlate and
    /// largestPlate.
    /// </summary>
    static readonly Vector3 smallestPlate = new(0.25f, 0.06f, 0);
    static readonly Vector3 largestPlate = new(0.75f, 0.25f, 0.12f);

    static readonly Color plateInk = new(0.09f, 0.1f, 0.13f);
    static readonly Color plateGround = new(0.9f, 0.9f, 0.86f);

    readonly List<MeshRenderer> PlateTexts = [];
    Material? plateMaterial;
    string? plateName;

    /// <summary>Middle of the number plate that a front bumper carries, in the vehicle's own space; null if none does.</summary>
    internal Vector3? PlateOnBumper =>
        PlateTexts
            .Where(static text =>
                text != null && text.Object.GetInParents<Attachment>(true) != null
            )
            .Select(text =>
                (Vector3?)
                    vehicle.Object.InverseTransformPoint(
                        text.Object.TransformPoint(text.LocalBounds.Centre)
                    )
            )
            .FirstOrDefault(static middle => middle!.Value.Z > 0);

    /// <summary>Writes the vehicle's name on its number plates, including those of newly fitted parts.</summary>
    public void SetPlate()
    {
        if (vehicle.vehiclePreset is not { } build || vehicle.permaBlack)
            return;
        plateMaterial ??= new Material("PlateText", "Matte");
        if (plateName != build.vehicleName)
        {
            plateName = build.vehicleName;
            plateMaterial.SetTexture(
                "_MainTex",
                // The names of rivals' builds start with "AI_", which is not shown.
                WrittenPicture.Of(plateName.Replace("AI_", ""), 256, 64, plateInk, plateGround)
            );
        }
        PlateTexts.RemoveAll(static text => text == null);
        foreach (MeshRenderer renderer in vehicle.Object.GetAllInChildren<MeshRenderer>())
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

    /// <summary>Finds number plates in a mesh, which may hold both the front and the rear one.</summary>
    void AddPlates(MeshRenderer renderer, Mesh mesh, int[] corners)
    {
        foreach (int side in (int[])[1, -1])
        {
            Bounds size = Bounds.Empty;
            foreach (int corner in corners)
                if (mesh.Positions[corner].Z * side > 0)
                    size.Include(mesh.Positions[corner]);
            if (
                size.IsEmpty
                || Vector3.Min(size.Size, smallestPlate) != smallestPlate
                || Vector3.Max(size.Size, largestPlate) != largestPlate
            )
                continue;
            GameObject text = new("PlateText", renderer.Object) { Layer = renderer.Object.Layer };
            MeshRenderer written = text.Add<MeshRenderer>();
            written.Mesh = FaceOf(mesh, corners, side, size);
            written.Materials = [plateMaterial];
            PlateTexts.Add(written);
        }
    }

    /// <summary>
    /// Creates the mesh for the plate's text: a copy of the plate's face, slightly in front of it. A dent bends both in the
    /// same way, so the text never sinks in.
    /// </summary>
    static Mesh FaceOf(Mesh plate, int[] corners, int side, Bounds size)
    {
        const float before = 0.004f;
        List<int> taken = [];
        Dictionary<int, int> places = [];
        List<int> face = [];
        for (int i = 0; i < corners.Length; i += 3)
        {
            int[] triangle = corners[i..(i + 3)];
            if (
                triangle.All(c =>
                    plate.Normals[c].Z * side > 0.5f && plate.Positions[c].Z * side > 0
                )
            )
                face.AddRange(triangle.Select(PlaceOf));
        }
        Vector3[] positions = [.. taken.Select(c => plate.Positions[c])];
        Mesh made = new()
        {
            Name = "PlateText",
            Positions = [.. positions.Select(p => p + new Vector3(0, 0, before * side))],
            Normals = [.. taken.Select(c => plate.Normals[c])],
            // Seen from the front, the vehicle's x axis runs to the left, so the text is mirrored on a front plate.
            Coordinates =
            [
                .. positions.Select(p => new Vector2(
                    (side > 0 ? size.Max.X - p.X : p.X - size.Min.X) / size.Size.X,
                    (size.Max.Y - p.Y) / size.Size.Y
                )),
            ],
            Parts =
            [
                [.. face],
            ],
        };
        made.RecalculateBounds();
        return made;

        int PlaceOf(int corner)
        {
            if (places.TryAdd(corner, taken.Count))
                taken.Add(corner);
            return places[corner];
        }
    }
}
