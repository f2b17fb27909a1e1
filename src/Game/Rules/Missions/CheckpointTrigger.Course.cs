namespace Vostrane.Game;

/// <summary>
/// Waypoints of the rivals' course: each sends rivals on to the next one, and tracks how far every driver has come.
/// </summary>
public partial class CheckpointTrigger
{
    partial void PassWaypoint(GameObject vehicle, bool isRival)
    {
        SimpleAICarController? driver = isRival ? vehicle.Get<SimpleAICarController>() : null;
        if (derby)
        {
            if (driver != null)
                driver!.PickRandomTarget();
            return;
        }
        if (!AIOnlyWaypoint || aiWaypoints is not { } course)
            return;
        GameObject[] way = course.Waypoints;
        int at = Array.IndexOf(way, Object);
        if (at < 0)
            return;
        if (driver != null && driver!.currentTarget == Object)
        {
            int next = (at + 1) % way.Length;
            // In a sprint, the last waypoint is the end of the route; only in a circuit do rivals go on to the first one.
            if (next == 0 && course.RunOut > 0)
            {
                driver.EndRoute();
                if (Starter is { MissionEndPoint: { } end })
                    Starter.Reach(end, vehicle);
            }
            driver.UpdateTarget(way[next]);
            if (handbrakeTurn)
                driver.HandBrake();
        }
        if (
            Starter is { mControl: { restrictMissionStarts: true } control }
            && control.activatedMission == Starter
        )
            vehicle.Get<CarTracker>()?.AnalyzeCheckpoint(at);
    }
}
