namespace Vostrane.Game;

/// <summary>A race's course: its children are the waypoints, in driving order. After the last of a circuit comes the first.</summary>
public class AIWaypoints : BaseComponent
{
    public GameObject[] Waypoints { get; private set; } = [];

    /// <summary>The number of waypoints behind the finish of a sprint, which only lead on from the line.</summary>
    public int RunOut;

    /// <summary>The index of the race's last waypoint.</summary>
    public int Last => Waypoints.Length - 1 - RunOut;

    /// <summary>Metres along the course to each waypoint, and on a circuit back to the first. Heights don't count.</summary>
    float[] gone = [];

    /// <summary>Metres from the line to the end of a sprint, or once round a circuit.</summary>
    public float Length => gone.Length == 0 ? 0 : gone[RunOut > 0 ? Last : ^1];

    /// <summary>Metres to a waypoint.</summary>
    public float To(int waypoint) => gone[Math.Clamp(waypoint, 0, gone.Length - 1)];

    /// <summary>Checkpoints by waypoint; null where there is none.</summary>
    public List<CheckpointTrigger?> Checkpoints { get; private set; } = [];

    protected override void OnFirstFrame()
    {
        GetWaypoints();
        OpenGates(false);
    }

    /// <summary>Gates stand only while there is a race: every vehicle near them costs time in each step.</summary>
    public void OpenGates(bool open)
    {
        foreach (CheckpointTrigger? way in Checkpoints)
            if (way.Living()?.Get<Collider>() is { } gate)
                gate.Enabled = open;
    }

    /// <summary>Lists the course. What lies below a waypoint counts as one too.</summary>
    void GetWaypoints()
    {
        Waypoints = [.. Object.Tree(false).Skip(1)];
        Checkpoints = [.. Waypoints.Select(static point => point.Get<CheckpointTrigger>())];
        gone = new float[Waypoints.Length + 1];
        for (int i = 0; i < Waypoints.Length; i++)
            gone[i + 1] = gone[i] + Flat(End(i) - Waypoints[i].Position).Length();
    }

    /// <summary>The end of the stretch that begins at a waypoint.</summary>
    Vector3 End(int waypoint) => Waypoints[(waypoint + 1) % Waypoints.Length].Position;

    static Vector2 Flat(Vector3 way) => new(way.X, way.Z);

    /// <summary>The cost of a metre along the course against a metre aside, so that a vehicle that strays from a hairpin isn't taken to its other leg.</summary>
    const float Loyalty = 0.15f;

    /// <summary>
    /// How many metres along the course a vehicle has come that was somewhere on it before. Rounds of a circuit add up;
    /// whoever stands behind the line has come less than 0.
    /// </summary>
    public float Follow(Vector3 place, float before, bool isCircuit)
    {
        (float best, float least) = (before, float.PositiveInfinity);
        float rounds = isCircuit ? MathF.Floor(before / Length) * Length : 0;
        for (int i = 0; i < (isCircuit ? Waypoints.Length : Waypoints.Length - 1); i++)
        {
            Vector2 side = Flat(End(i) - Waypoints[i].Position);
            Vector2 off = Flat(place - Waypoints[i].Position);
            // A sprint's grid lies before its first waypoint.
            float from = i == 0 && !isCircuit ? float.NegativeInfinity : 0;
            float part = Math.Clamp(Vector2.Dot(off, side) / side.LengthSquared(), from, 1);
            float aside = (off - part * side).Length();
            float along = rounds + gone[i] + part * (gone[i + 1] - gone[i]);
            if (isCircuit)
                along += MathF.Round((before - along) / Length) * Length;
            float cost = aside + Loyalty * MathF.Abs(along - before);
            if (cost < least)
                (best, least) = (along, cost);
        }
        return best;
    }

    /// <summary>A soft curve that runs from the second point to the third as t goes from 0 to 1.</summary>
    public static Vector3 CalculateCatmullRomSplinePoint(
        float t,
        Vector3 p0,
        Vector3 p1,
        Vector3 p2,
        Vector3 p3
    ) =>
        0.5f
        * (
            2 * p1
            + (p2 - p0) * t
            + (2 * p0 - 5 * p1 + 4 * p2 - p3) * (t * t)
            + (-p0 + 3 * p1 - 3 * p2 + p3) * (t * t * t)
        );
}
