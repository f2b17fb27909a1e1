namespace Vostrane.Game;

/// <summary>
/// Reshapes a part that was made for a model's first body to fit another one, by stretching it between the edges of the
/// bodies.
/// </summary>
static class PartBender
{
    static readonly Dictionary<(Mesh, BodyMeasures, Matrix4x4), Mesh> bent = [];

    public static void Bend(GameObject part, int model, int variant)
    {
        if (
            BodyMeasures.Of(model, 0) is not { } from
            || BodyMeasures.Of(model, variant) is not { } to
        )
            return;
        List<(GameObject Piece, Vector3 Position)> pieces =
        [
            .. part.Tree()
                .Where(piece => piece != part && piece.LocalPosition != Vector3.Zero)
                .Select(piece => (piece, part.InverseTransformPoint(piece.Position))),
        ];
        // Models that several parts share, such as a crane, keep their shape: they are only moved along with the part.
        HashSet<GameObject> whole =
        [
            .. part.GetAllInChildren<CommonModel>(true)
                .SelectMany(static mount => mount.Object.Children)
                .SelectMany(static model => model.Tree()),
        ];
        Dictionary<MeshRenderer, Matrix4x4> before = part.GetAllInChildren<MeshRenderer>(true)
            .Where(piece => !whole.Contains(piece.Object))
            .ToDictionary(static piece => piece, piece => PoseWithin(part, piece.Object));
        foreach ((GameObject piece, Vector3 position) in pieces)
            if (!whole.Contains(piece) || !whole.Contains(piece.Parent!))
                piece.Position = part.TransformPoint(from.At(to, position));
        foreach ((MeshRenderer piece, Matrix4x4 old) in before)
        {
            Matrix4x4.Invert(PoseWithin(part, piece.Object), out Matrix4x4 back);
            piece.Mesh = Bent(piece.Mesh);
            piece.MiddleMesh = Bent(piece.MiddleMesh);
            piece.FarMesh = Bent(piece.FarMesh);

            Mesh? Bent(Mesh? mesh)
            {
                if (mesh is null || mesh == MeshRenderer.Nothing)
                    return mesh;
                if (bent.TryGetValue((mesh, to, old), out Mesh? made))
                    return made;
                made = mesh.Copy();
                for (int i = 0; i < made.Positions.Length; i++)
                    made.Positions[i] = Vector3.Transform(
                        from.At(to, Vector3.Transform(made.Positions[i], old)),
                        back
                    );
                made.RecalculateBounds();
                return bent[(mesh, to, old)] = made;
            }
        }
    }

    /// <summary>
    /// Returns an object's pose relative to its part. It is calculated from the local values, so that the result is exactly
    /// the same for each copy.
    /// </summary>
    static Matrix4x4 PoseWithin(GameObject part, GameObject piece)
    {
        Matrix4x4 pose = Matrix4x4.Identity;
        for (GameObject at = piece; at != part; at = at.Parent!)
            pose *=
                Matrix4x4.CreateScale(at.LocalScale)
                * Matrix4x4.CreateFromQuaternion(at.LocalRotation)
                * Matrix4x4.CreateTranslation(at.LocalPosition);
        return pose;
    }
}
