namespace Vostrane.Game;

/// <summary>The player's progress along the way of a run, and the way ahead.</summary>
public partial class Mission
{
    internal MissionWay Way { get; } = new();

    /// <summary>Arrows on the ground along the way.</summary>
    WaySigns? waySigns;

    /// <summary>Metres of the way behind the player, counted anew in each lap.</summary>
    public float Gone => Way.Nearest(tPlayer!.Position, checkNo);

    /// <summary>Metres to the next objective along the way.</summary>
    internal float ToObjective =>
        MathF.Max(
            Way.ToStop(checkNo) - Gone,
            Flat(nextMissionObjective!.Position - tPlayer!.Position).Length()
        );

    static Vector2 Flat(Vector3 way) => new(way.X, way.Z);

    /// <summary>The point on the way so many metres ahead of the player, but not past the next objective.</summary>
    internal Vector3 Ahead(float metres) =>
        Way.Length > 0 && Gone + metres is var there && there < Way.ToStop(checkNo)
            ? Way.At(there)
            : nextMissionObjective!.Position;

    /// <summary>A point on the way just past a checkpoint, for a player who is put back there.</summary>
    internal Vector3 AheadOf(Vector3 checkpoint) =>
        Way.Length > 0 && checkNo > 0
            ? Way.At(Way.Nearest(checkpoint, checkNo) + 10)
            : nextMissionObjective!.Position;

    /// <summary>The place on the way that many metres after its beginning. A circuit begins again at its end, other ways have nothing there.</summary>
    public Vector3? PlaceOnWay(float metres)
    {
        float end = Way.ToStop(Checkpoints.Length + (IsCircuit ? 1 : 0));
        if (metres > end && IsCircuit)
            metres -= end;
        return metres <= end ? Way.At(metres) : null;
    }

    /// <summary>Shows a map what of the way is still to be driven.</summary>
    internal void TraceWay(List<Vector2> line)
    {
        if (nextMissionObjective == null || tPlayer == null || Way.Length == 0)
            return;
        Way.Trace(line, Gone, Way.ToStop(Checkpoints.Length + (IsCircuit ? 1 : 0)));
    }
}
