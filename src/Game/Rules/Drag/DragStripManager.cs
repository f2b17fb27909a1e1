namespace Vostrane.Game;

/// <summary>Two lanes side by side. Vehicles that line up in both get their green together.</summary>
public sealed class DragStripManager : Component
{
    /// <summary>Seconds until the lights begin for two.</summary>
    const float DelayForTwo = 5;

    public DragLaneManager LeftLane = null!;
    public DragLaneManager RightLane = null!;

    protected override void OnFirstFrame() => LeftLane.myManager = RightLane.myManager = this;

    protected override void OnFrame()
    {
        if (!LeftLane.IsTaken || !RightLane.IsTaken || LeftLane.raceOn || RightLane.raceOn)
            return;
        LeftLane.forced = RightLane.forced = true;
        if (!LeftLane.staged || !RightLane.staged)
            return;
        LeftLane.StartCountDown(DelayForTwo);
        RightLane.StartCountDown(DelayForTwo);
    }
}
