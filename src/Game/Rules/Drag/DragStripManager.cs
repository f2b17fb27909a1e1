namespace Vostrane.Game;

/// <summary>Drag strip with two lanes side by side. If vehicles line up in both, they get the green light together.</summary>
public sealed class DragStripManager : Component
{
    /// <summary>Seconds until the lights start when two vehicles have lined up.</summary>
    const float DelayForTwo = 5;

    public DragLaneManager LeftLane = null!;
    public DragLaneManager RightLane = null!;

    protected override void OnFirstFrame() => LeftLane.myManager = RightLane.myManager = this;

    protected override void OnFrame()
    {
        if (!LeftLane.IsTaken || !RightLane.IsTaken || LeftLane.raceOn || RightLane.raceOn)
            return;
        LeftLane.StartTogether();
        RightLane.StartTogether();
        if (!LeftLane.staged || !RightLane.staged)
            return;
        LeftLane.StartCountDown(DelayForTwo);
        RightLane.StartCountDown(DelayForTwo);
    }
}
