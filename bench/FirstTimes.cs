/*
 * Each step hands an action to Try, which runs it inside a measured frame, watches the frames that
 * follow and prints the longest against the limit in FrameCost. The steps act on one running game,
 * so each starts from what the last one left, and cleanup between them goes unmeasured.
 * FrameCost.Run calls the vehicle's overload first, and the missions' one only where a level has a
 * MissionController.
 */
namespace Vostrane.Bench;

/// <summary>
/// The longest frames of what a player meets for the first time in a visit: whatever is made, read or compiled for it must
/// not halt his drive.
/// </summary>
static class FirstTimes
{
    /// <summary>How long each is watched.</summary>
    const int Frames = 90;

    public static void Run(VehicleInfo vehicle)
    {
        RigidBody body = vehicle.myBody!;
        Try("mud", () => vehicle.Dirt.SetDirty(80));
        Try("lights", vehicle.hlc!.CycleHeadLights);
        Try(
            "winch",
            () =>
                vehicle
                    .Ropes.GetWinch(false)!
                    .ConnectWinch(
                        GameObject.FindAll<TerrainCollider>()[0].Object,
                        vehicle.Object.TransformPoint(new Vector3(0, 0, 9))
                    )
        );
        // Otherwise the rope would still hold the truck in the crash.
        vehicle.Ropes.GetWinch(false)!.Disconnect();
        GameObject wall = new("Wall") { Position = vehicle.Object.TransformPoint(new(0.6f, 1, 7)) };
        wall.Add<BoxCollider>().Size = new Vector3(1.2f, 3, 1.2f);
        // At 20 a second the 7 to the wall take about 0.35 seconds, well within the watched
        // frames.
        Try("crash", () => body.Velocity = vehicle.Object.Forward * 20);
        GameObject.Destroy(wall);
        Try("picture", UIManager.GetInstance()!.ShowPhotoMode);
        Try(
            "way back to the drive",
            () => UIManager.GetInstance()!.ShowMenuEnum(UIManager.MenusEnum.InGameUI)
        );
    }

    public static void Run(MissionController missions)
    {
        RigidBody body = PlayerVehicle.Current!.myBody!;
        // First throws if the level has no such mission.
        Mission mission = missions.missionslist.First(static m =>
            m is { Kind.HasRivals: false } and not SpecialMission
        );
        Try("mission on offer", () => body.Position = mission.Position + Vector3.UnitY);
        missions.Choose(mission);
        Try("mission", missions.startActiveMission);
        mission.FailMission(Mission.Cancelled);
        Try("end of a mission", missions.resetHalos);
        mission.StopMissionObjects();
    }

    static void Try(string what, Action begin)
    {
        // The action counts towards this first frame, so the loop starts at 1 and 90 frames are
        // measured in all.
        double longest = FrameCost.Frame(begin);
        for (int i = 1; i < Frames; i++)
            longest = Math.Max(longest, FrameCost.Frame());
        Console.WriteLine(
            $"  first {what}: the longest frame {Limits.Check((float)longest, 0, FrameCost.Longest)} ms"
        );
    }
}
