namespace Vostrane.Game;

/// <summary>The mission's route, and the player's progress along it.</summary>
public partial class Mission
{
    internal MissionWay Way { get; } = new();

    /// <summary>Arrows on the ground along the route.</summary>
    WaySigns? waySigns;

    /// <summary>Distance in metres that the player has covered along the route, counted anew in each lap.</summary>
    public float Gone => Way.Nearest(tPlayer!.Position, checkNo);

    /// <summary>Distance in metres to the next objective along the route.</summary>
    internal float ToObjective =>
        MathF.Max(
            Way.ToStop(checkNo) - Gone,
            Flat(nextMissionObjective!.Position - tPlayer!.Position).Length()
        );

    static Vector2 Flat(Vector3 way) => new(way.X, way.Z);

    /// <summary>The point on the route that is this many metres ahead of the player, but not beyond the next objective.</summary>
    internal Vector3 Ahead(float metres) =>
        Way.Length > 0 && Gone + metres is var there && there < Way.ToStop(checkNo)
            ? Way.At(there)
            : nextMissionObjective!.Position;

    /// <summary>
    /// Returns the point on the route 10 m past a checkpoint. A vehicle that is put back at the checkpoint is turned towards
    /// this point.
    /// </summary>
    internal Vector3 AheadOf(Vector3 checkpoint) =>
        Way.Length > 0 && checkNo > 0
            ? Way.At(Way.Nearest(checkpoint, checkNo) + 10)
            : nextMissionObjective!.Position;

    /// <summary>
    /// The point on the route at this distance in metres from its start. After the end a circuit starts again; for other
    /// routes the result is null.
    /// </summary>
    public Vector3? PlaceOnWay(float metres)
    {
        float end = Way.ToStop(Checkpoints.Length + (IsCircuit ? 1 : 0));
        if (metres > end && IsCircuit)
            metres -= end;
        return metres <= end ? Way.At(metres) : null;
    }

    /// <summary>Adds the remaining part of the route to a line on a map.</summary>
    internal void TraceWay(List<Vector2> line)
    {
        if (nextMissionObjective == null || tPlayer == null || Way.Length == 0)
            return;
        Way.Trace(line, Gone, Way.ToStop(Checkpoints.Length + (IsCircuit ? 1 : 0)));
    }
}
