namespace Vostrane.Game;

/// <summary>Drag strip with two lanes side by side. If vehicles line up in both, they get the green light together.</summary>
public sealed class DragStripManager : Component
{
    /// <summary>Seconds until the lights start when two vehicles have lined up.</summary>
    const float DelayForTwo = 5;

    /// <summary>
    /// Seconds that a vehicle on one start line waits in a room for its neighbour to reach the other. Then it starts alone.
    /// </summary>
    const float LongestWait = 10;
    double waitsSince;

    public DragLaneManager LeftLane = null!;
    public DragLaneManager RightLane = null!;

    protected override void OnFirstFrame() => LeftLane.myManager = RightLane.myManager = this;

    protected override void OnFrame()
    {
        if (LeftLane.staged == RightLane.staged)
            waitsSince = Clock.Time;
        if (!LeftLane.IsTaken || !RightLane.IsTaken || LeftLane.raceOn || RightLane.raceOn)
            return;
        LeftLane.StartTogether();
        RightLane.StartTogether();
        if (!LeftLane.staged || !RightLane.staged)
        {
            if (MultiplayerManager.InRoom && Clock.Time > waitsSince + LongestWait)
                (LeftLane.staged ? LeftLane : RightLane).StartCountDown(-1);
            return;
        }
        LeftLane.StartCountDown(DelayForTwo);
        RightLane.StartCountDown(DelayForTwo);
    }
}
