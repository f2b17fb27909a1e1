namespace Vostrane.Game;

/// <summary>Editor tool that copies a round area of the level, with its terrain, objects and plants, to other places.</summary>
public sealed class CloneTool(LevelEditor editor) : ITool
{
    float size = 20;

    /// <summary>True if the next click copies an area, false if it pastes the last one.</summary>
    bool takes = true;

    /// <summary>
    /// Copy of the level from the moment when the area was copied, so that later changes don't affect what is pasted. The
    /// next field is the area's centre.
    /// </summary>
    LevelFile? source;
    Vector3 from;

    public string Name => "EditorClone";
    public string Icon => "copy";
    public float Reach => size;

    public IReadOnlyList<ToolOption> Options =>
        field ??= [
            ToolOption.Choice(
                "EditorShape",
                ["EditorTake", "EditorStamp"],
                () => takes ? 0 : 1,
                value => takes = value == 0
            ),
            new("EditorSize", 3, 80, () => size, value => size = value),
        ];

    public void Turn(float steps) => size = Math.Clamp(size * MathF.Pow(1.15f, steps), 3, 80);

    public void Press(Spot spot)
    {
        if (takes || source is null)
            (source, from, takes) = (editor.Draft.Level.Copy(), spot.Ground, false);
        else
            Stamp(source, spot.Ground);
    }

    void Stamp(LevelFile piece, Vector3 to)
    {
        Vector3 way = to - from;
        float rise = to.Y - piece.HeightAt(from.X, from.Z);
        editor.Ground.Shape(
            to,
            size,
            (x, z, height, share) =>
                height + (piece.HeightAt(x - way.X, z - way.Z) + rise - height) * share
        );
        editor.Ground.CopySurfaces(piece, way, to, size);
        LevelFile level = editor.Draft.Level;
        foreach (LevelPlace place in piece.Places)
            if (IsInside(place.Position))
                level.Places.Add(place with { Position = Moved(place.Position) });
        foreach (LevelVolume mud in piece.Muds)
            if (IsInside(mud.Position))
                level.Muds.Add(mud with { Position = Moved(mud.Position) });
        foreach (ScatterKind kind in piece.Scatter)
        {
            ScatterPiece[] copies =
            [
                .. kind
                    .Pieces.Where(plant => IsInside(plant.Position))
                    .Select(plant => plant with { Position = Moved(plant.Position) }),
            ];
            if (copies.Length > 0)
                editor.AddPlants(kind.Path, copies);
        }

        bool IsInside(Vector3 place) =>
            Vector2.Distance(new(place.X, place.Z), new(from.X, from.Z)) < size;

        // Returns the position of a pasted object or plant, which is as high above the ground as the original.
        Vector3 Moved(Vector3 place)
        {
            float above = place.Y - piece.HeightAt(place.X, place.Z);
            Vector3 there = place + way;
            return there with { Y = level.HeightAt(there.X, there.Z) + above };
        }
    }
}
