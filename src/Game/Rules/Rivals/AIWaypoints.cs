namespace Vostrane.Game;

/// <summary>A race's course: its children are the waypoints, in driving order. After the last of a circuit comes the first.</summary>
public class AIWaypoints : BaseComponent
{
    public GameObject[] Waypoints { get; private set; } = [];

    /// <summary>How many of them, at the end of a sprint, only lead on from the line.</summary>
    public int RunOut;

    /// <summary>Place of the last one of the race.</summary>
    public int Last => Waypoints.Length - 1 - RunOut;

    /// <summary>Of each waypoint; null where there is none.</summary>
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
