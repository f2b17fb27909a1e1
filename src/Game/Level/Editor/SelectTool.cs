namespace Vostrane.Game;

/// <summary>Chooses things, waters and mud, and moves, turns, copies or removes them.</summary>
public sealed class SelectTool(LevelEditor editor) : ITool
{
    const float TurnStep = 15;

    LevelItem? chosen;

    /// <summary>Offset from the point where the mouse took hold to the item's own place.</summary>
    Vector3 hold;

    /// <summary>Ctrl+C keeps an item for Ctrl+V.</summary>
    LevelItem? copied;

    public string Name => "EditorSelect";
    public string Icon => "hand";
    public IReadOnlyList<ToolOption> Options => [];

    LevelItem? At(Spot spot)
    {
        LevelItem? found = null;
        float nearest = float.MaxValue;
        foreach (LevelItem item in LevelItem.In(editor.Draft.Level))
            if (item.DistanceOn(spot.Eye, spot.Way) is { } far)
            {
                // Small things stand on large ones.
                float rank = far + item.Radius * 4;
                if (rank < nearest)
                    (found, nearest) = (item, rank);
            }
        return found;
    }

    public void Hover(Spot spot) => Mark(chosen ?? At(spot));

    void Mark(LevelItem? item) =>
        editor.Marks.ShowChosen(item?.Position ?? default, item?.Radius ?? 0);

    public void Press(Spot spot)
    {
        chosen = At(spot);
        if (chosen is not null)
            hold = chosen.Position - spot.Ground;
        Mark(chosen);
    }

    public void Drag(Spot spot, float seconds)
    {
        if (chosen is null)
            return;
        Vector3 place = spot.Ground + hold;
        Vector3 before = chosen.Position;
        if (Vector2.Distance(new(place.X, place.Z), new(before.X, before.Z)) < 0.05f)
            return;
        Move(place);
        editor.ShowThings();
    }

    /// <summary>The item keeps its height above the ground.</summary>
    void Move(Vector3 place)
    {
        Vector3 before = chosen!.Position;
        float above = before.Y - editor.Ground.HeightAt(before.X, before.Z);
        place.Y = editor.Ground.HeightAt(place.X, place.Z) + above;
        chosen = chosen.Become(chosen.With(place));
        Mark(chosen);
    }

    public void Turn(float steps)
    {
        if (chosen is not null)
            editor.Do(
                Name,
                () => chosen = chosen.Become(chosen.With(chosen.Position, steps * TurnStep)),
                true
            );
    }

    public void Delete()
    {
        if (chosen is null)
            return;
        editor.Do("EditorRemove", () => chosen.List.Remove(chosen.Entry));
        chosen = null;
        Mark(null);
    }

    public void Copy() => copied = chosen;

    /// <summary>Puts a copy beside what is chosen.</summary>
    public void Duplicate()
    {
        copied = chosen;
        if (chosen is not null)
            Paste(chosen.Position + Camera.Main!.Object.Right * (2.1f * chosen.Radius));
    }

    public void Paste(Vector3 place)
    {
        if (copied is null)
            return;
        editor.Do(
            "EditorCopy",
            () =>
            {
                LevelItem made = copied.With(
                    place with
                    {
                        Y = editor.Ground.HeightAt(place.X, place.Z),
                    }
                );
                made.List.Add(made.Entry);
                chosen = made;
            }
        );
    }

    public void Leave()
    {
        // An undo may have removed or replaced the chosen item.
        if (chosen is not null && !chosen.List.Contains(chosen.Entry))
            chosen = null;
        Mark(chosen);
    }
}
