namespace Vostrane.Game;

/// <summary>
/// The level editor's undo history. Tools can change the level in any way between <see cref="Begin"/> and <see cref="End"/>.
/// Only before they change heights or ground layers, they must call <see cref="KeepHeights"/> or <see cref="KeepSurfaces"/>,
/// which store the old ones.
/// </summary>
public sealed class History(LevelFile level)
{
    /// <summary>Memory limit in bytes for all undo steps together; the oldest steps are dropped first.</summary>
    const long Most = 200 << 20;

    readonly List<EditStep> steps = [];

    /// <summary>Number of undo steps currently applied to the level; the steps after them can be redone.</summary>
    int done;

    /// <summary>Number of applied undo steps when the level was last saved; -1 if that state can't be reached any more.</summary>
    int saved;

    string? open;
    bool joins;
    LevelLists things = null!;
    KeptHeights? heights;
    LayerWeights[]? surfaces;
    GridArea heightArea;
    GridArea surfaceArea;

    public bool CanUndo => done > 0;
    public bool CanRedo => done < steps.Count;
    public bool IsSaved => done == saved;

    /// <summary>Names of the applied undo steps, the latest first.</summary>
    public IEnumerable<string> Names => steps.Take(done).Reverse().Select(static step => step.Name);

    public void MarkSaved() => saved = done;

    /// <summary>Marks the level as changed since it was last saved.</summary>
    public void MarkUnsaved() => saved = -1;

    /// <summary>Begins an undo step.</summary>
    /// <param name="name">The text id of the action's name.</param>
    /// <param name="joins">
    /// Whether to merge this step with the previous one if both have the same name, so that moving a slider makes only one
    /// step.
    /// </param>
    public void Begin(string name, bool joins = false)
    {
        if (open is not null)
            End();
        (open, this.joins) = (name, joins);
        things = new LevelLists(level);
        (heights, surfaces) = (null, null);
        (heightArea, surfaceArea) = (GridArea.Nothing, GridArea.Nothing);
    }

    /// <summary>Remembers the heights of an area. Call it before they change.</summary>
    internal void KeepHeights(GridArea area)
    {
        if (area.IsEmpty)
            return;
        heights ??= new KeptHeights(level.Heights);
        heights.Keep(area.X0, area.Z0, area.X1, area.Z1);
        heightArea = heightArea.With(area);
    }

    /// <summary>Stores the ground layers of an area for undo. Call this before they change.</summary>
    internal void KeepSurfaces(GridArea area)
    {
        if (area.IsEmpty)
            return;
        surfaces ??= [.. level.Surfaces.Select(static layer => layer.Copy())];
        surfaceArea = surfaceArea.With(area);
    }

    /// <summary>Ends an undo step. Returns false if nothing has changed; then no step is added.</summary>
    public bool End()
    {
        if (open is not { } name)
            return false;
        open = null;
        if (heights is not null)
            GroundFollowers.Carry(level, RiseAt, things);
        EditStep step = new(name)
        {
            Things = things.Fits(level) ? null : things,
            HeightArea = heightArea,
            Heights = OldHeights(),
            SurfaceArea = surfaceArea,
            Surfaces = OldSurfaces(),
        };
        (heights, surfaces) = (null, null);
        if (step is { Things: null, Size: 0 })
            return false;
        steps.RemoveRange(done, steps.Count - done);
        if (saved > done)
            saved = -1;
        // Merges this undo step with the previous one, which already contains the state from before both steps.
        if (
            joins
            && step.Size == 0
            && done > 0
            && steps[^1] is { Size: 0 } last
            && last.Name == name
        )
        {
            if (saved == done)
                saved = -1;
            return true;
        }
        steps.Add(step);
        done++;
        for (long size = steps.Sum(static s => s.Size); size > Most && done > 1; done--, saved--)
        {
            size -= steps[0].Size;
            steps.RemoveAt(0);
        }
        return true;
    }

    /// <summary>Metres by which the current undo step has raised the ground at a position.</summary>
    float RiseAt(float x, float z)
    {
        float cell = level.Size / (level.HeightSide - 1);
        int column = Math.Clamp((int)MathF.Round(x / cell), 0, level.HeightSide - 1);
        int row = Math.Clamp((int)MathF.Round(z / cell), 0, level.HeightSide - 1);
        return level.Heights[row * level.Heights.Row + column] - heights![column, row];
    }

    float[] OldHeights()
    {
        if (heights is null)
            return [];
        float[] old = new float[heightArea.Width * heightArea.Length];
        for (int z = heightArea.Z0, i = 0; z <= heightArea.Z1; z++)
        for (int x = heightArea.X0; x <= heightArea.X1; x++, i++)
            old[i] = heights[x, z];
        return old;
    }

    byte[][] OldSurfaces() =>
        surfaces is null ? [] : [.. surfaces.Select(layer => Cut(layer, surfaceArea))];

    byte[] Cut(LayerWeights layer, GridArea area)
    {
        byte[] cut = new byte[area.Width * area.Length];
        for (int z = area.Z0, i = 0; z <= area.Z1; z++)
        for (int x = area.X0; x <= area.X1; x++, i++)
            cut[i] = layer[z * level.SurfaceSide + x];
        return cut;
    }

    /// <summary>Undoes the last step. Returns its name, or null if there is nothing to undo.</summary>
    public string? Undo()
    {
        End();
        if (!CanUndo)
            return null;
        EditStep step = steps[--done];
        step.Exchange(level);
        return step.Name;
    }

    /// <summary>Repeats the step that was undone last. Returns its name, or null if there is none.</summary>
    public string? Redo()
    {
        End();
        if (!CanRedo)
            return null;
        EditStep step = steps[done++];
        step.Exchange(level);
        return step.Name;
    }
}
