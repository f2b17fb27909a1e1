namespace Vostrane.Game;

/// <summary>
/// Editor tool that selects objects, water and mud, and moves, turns, copies or removes them together. Dragging over free
/// ground selects everything in a rectangle; Shift adds to the selection.
/// </summary>
public sealed class SelectTool(LevelEditor editor) : ITool
{
    const float TurnStep = 15;

    readonly List<LevelItem> chosen = [];

    /// <summary>Items copied with Ctrl+C, for pasting with Ctrl+V.</summary>
    readonly List<LevelItem> copied = [];

    /// <summary>Ground point to which the selected items were last dragged; the next mouse movement is measured from it.</summary>
    Vector3 hold;

    /// <summary>
    /// Corner of the selection rectangle at which the player started to draw it; null if none is being drawn. The next field
    /// is the opposite corner.
    /// </summary>
    Vector3? corner;
    Vector3 other;

    /// <summary>
    /// Water or mud on which the mouse was pressed. A click selects it, but dragging draws a rectangle there, as on other
    /// ground; otherwise a whole lake would move by accident.
    /// </summary>
    LevelItem? area;

    public string Name => "EditorSelect";
    public string Icon => "hand";
    public IReadOnlyList<ToolOption> Options => [];

    static bool Adds => Input.Held(Key.LeftShift) || Input.Held(Key.RightShift);

    LevelItem? At(Spot spot)
    {
        LevelItem? found = null;
        float nearest = float.MaxValue;
        foreach (LevelItem item in LevelItem.In(editor.Draft.Level))
            if (item.DistanceOn(spot.Eye, spot.Way) is { } far)
            {
                // Prefers small items, because they may stand on or in front of large ones.
                float rank = far + item.Radius * 4;
                if (rank < nearest)
                    (found, nearest) = (item, rank);
            }
        return found;
    }

    public void Hover(Spot spot) => Mark(At(spot));

    /// <summary>Highlights the selected items, and also the one under the mouse.</summary>
    void Mark(LevelItem? under = null) =>
        editor.Marks.ShowChosen(under is null ? chosen : [.. chosen, under]);

    public void Press(Spot spot)
    {
        corner = null;
        hold = spot.Ground;
        LevelItem? under = At(spot);
        area = under is { Entry: not LevelPlace } && !chosen.Contains(under) ? under : null;
        if (under is null || area is not null)
            corner = other = spot.Ground;
        if (!Adds && (under is null || !chosen.Contains(under)))
            chosen.Clear();
        if (under is not null && !chosen.Contains(under))
            chosen.Add(under);
        Mark();
    }

    public void Drag(Spot spot, float seconds)
    {
        if (corner is { } first)
        {
            other = spot.Ground;
            if (area is not null && Vector3.Distance(first, other) > 1)
            {
                chosen.Remove(area);
                area = null;
                Mark();
            }
            Vector3 aside = Right * Vector3.Dot(other - first, Right);
            editor.Marks.ShowLine([first, first + aside, other, other - aside, first]);
            return;
        }
        Vector3 way = (spot.Ground - hold) with { Y = 0 };
        if (chosen.Count == 0 || way.Length() < 0.05f)
            return;
        hold = spot.Ground;
        Change(item => item.With(OnGround(item, item.Position + way)));
        editor.ShowThings();
    }

    public void Release()
    {
        editor.Marks.ShowLine([]);
        if (corner is not { } first)
            return;
        corner = null;
        Vector3 ahead = new(-Right.Z, 0, Right.X);
        foreach (LevelItem item in LevelItem.In(editor.Draft.Level))
            if (IsWithin(item, Right) && IsWithin(item, ahead) && !chosen.Contains(item))
                chosen.Add(item);
        Mark();

        // Water and mud must lie in the rectangle as a whole, or a lake would be removed together with the things on its shore.
        bool IsWithin(LevelItem item, Vector3 way)
        {
            float margin = item.Entry is LevelPlace ? 0 : item.Radius;
            float far = Vector3.Dot(other - first, way);
            float at = Vector3.Dot(item.Position - first, way);
            return at - margin > MathF.Min(far, 0) && at + margin < MathF.Max(far, 0);
        }
    }

    /// <summary>Horizontal direction to the right of the view; the selection rectangle is aligned with it.</summary>
    static Vector3 Right => Vector3.Normalize(Camera.Main!.Object.Right with { Y = 0 });

    /// <summary>Changes all selected items: replaces each with what the given function returns for it.</summary>
    void Change(Func<LevelItem, LevelItem> change)
    {
        for (int i = 0; i < chosen.Count; i++)
            chosen[i] = chosen[i].Become(change(chosen[i]));
        Mark();
    }

    /// <summary>Returns the position with its height adjusted, so that the item keeps its current height above the ground.</summary>
    Vector3 OnGround(LevelItem item, Vector3 place)
    {
        Vector3 before = item.Position;
        float above = before.Y - editor.Ground.HeightAt(before.X, before.Z);
        return place with { Y = editor.Ground.HeightAt(place.X, place.Z) + above };
    }

    Vector3 Middle =>
        chosen.Aggregate(Vector3.Zero, static (sum, item) => sum + item.Position) / chosen.Count;

    /// <summary>Turns all selected items around their common centre.</summary>
    /// <param name="steps">Steps of the mouse wheel, each for 15 degrees.</param>
    public void Turn(float steps)
    {
        if (chosen.Count == 0)
            return;
        float degrees = steps * TurnStep;
        Vector3 middle = Middle;
        Quaternion turn = Angles.ToRotation(0, degrees, 0);
        editor.Do(
            Name,
            () =>
                Change(item =>
                    item.With(
                        chosen.Count == 1
                            ? item.Position
                            : OnGround(
                                item,
                                middle + Vector3.Transform(item.Position - middle, turn)
                            ),
                        degrees
                    )
                ),
            true
        );
    }

    public void Delete()
    {
        if (chosen.Count == 0)
            return;
        editor.Do(
            "EditorRemove",
            () => chosen.ForEach(item => item.RemoveFrom(editor.Draft.Level))
        );
        chosen.Clear();
        Mark();
    }

    public void Copy()
    {
        copied.Clear();
        copied.AddRange(chosen.Where(static item => item.Entry is not LevelRiver));
    }

    /// <summary>Pastes copies of the selected items to the right of them.</summary>
    public void Duplicate()
    {
        Copy();
        if (copied.Count == 0)
            return;
        Vector3 middle = Middle;
        float reach = copied.Max(item => item.Radius + Vector3.Distance(item.Position, middle));
        Paste(middle + Camera.Main!.Object.Right * (2.1f * reach));
    }

    /// <summary>Adds the copied items, centred at a position, and selects them.</summary>
    public void Paste(Vector3 place)
    {
        if (copied.Count == 0)
            return;
        Vector3 middle =
            copied.Aggregate(Vector3.Zero, static (sum, item) => sum + item.Position)
            / copied.Count;
        editor.Do(
            "EditorCopy",
            () =>
            {
                chosen.Clear();
                foreach (LevelItem item in copied)
                {
                    Vector3 there = item.Position - middle + place;
                    LevelItem made = item.With(
                        there with
                        {
                            Y = editor.Ground.HeightAt(there.X, there.Z),
                        }
                    );
                    made.List.Add(made.Entry);
                    chosen.Add(made);
                }
            }
        );
        Mark();
    }

    public void Leave()
    {
        // Removes items from the selection that an undo has removed from the level or replaced.
        chosen.RemoveAll(static item => !item.List.Contains(item.Entry));
        Mark();
    }
}
