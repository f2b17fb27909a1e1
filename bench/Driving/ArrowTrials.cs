using System.Numerics;

namespace Vostrane.Bench;

/// <summary>
/// Follows the arrow to a place that was chosen on the map, as a newcomer would, and says where he was held up.
/// </summary>
static class ArrowTrials
{
    /// <summary>Metres ahead to which the arrow on the driving screen points.</summary>
    const float Ahead = 15;

    const float Longest = 300;

    /// <summary>Seconds without coming nearer that are worth a word.</summary>
    const float HeldUp = 6;

    /// <summary>"LEVEL MODEL X,Z [FROM,Z,HEADING...]": from the level's start, or from each of these places.</summary>
    public static int Run(string[] words)
    {
        if (MissionTrials.Open(words) is null)
            return 0;
        float[] to = Numbers(words[2]);
        GameObject truck = PlayerVehicle.Object!;
        Follow(new TestDrive(truck), to);
        foreach (string from in words[3..])
        {
            float[] place = Numbers(from);
            truck.SetPose(
                new Vector3(
                    place[0],
                    LevelInfo.Current!.File!.HeightAt(place[0], place[1]) + 1,
                    place[1]
                ),
                Angles.ToRotation(0, place[2], 0)
            );
            truck.Get<RigidBody>()!.Velocity = Vector3.Zero;
            truck.Get<VehicleInfo>()!.Moved();
            Follow(new TestDrive(truck), to);
        }
        Window.Close();
        return 0;

        static float[] Numbers(string word) => [.. word.Split(',').Select(float.Parse)];
    }

    static void Follow(TestDrive drive, float[] to)
    {
        drive.Run(3);
        Vector3 start = drive.Body.Position;
        Waypoint map = UIManager.GetInstance()!.Waypoint;
        map.Choose(null);
        map.Choose(new Vector2(to[0], to[1]));
        Newcomer hands = new(HandTrials.Hands.Strangers[1].Hands);
        float time = 0;
        float least = float.PositiveInfinity;
        float held = 0;
        string report = "";
        string by = "";
        for (; time < Longest; time += ProvingGround.Frame)
        {
            Vector2 at = new(drive.Body.Position.X, drive.Body.Position.Z);
            if (map.Lead(drive.Body.Object, Ahead) is not { } lead)
                break;
            hands.Steer(drive, new Vector3(lead.Point.X, 0, lead.Point.Y), true);
            Loop.RunFrame(ProvingGround.Frame);
            held += ProvingGround.Frame;
            if (held > HeldUp && by == "")
                by = MissionTrials.Touching(drive.Body);
            if (lead.Metres > least - 2)
                continue;
            if (held > HeldUp)
                report += $", held up for {held:0} s near {at.X:0},{at.Y:0}{by}";
            (least, held, by) = (lead.Metres, 0, "");
        }
        HandTrials.Press(0, 1, 0, 0);
        drive.Run(2);
        HandTrials.Press(0, 0, 0, 0);
        Vector3 end = drive.Body.Position;
        Console.WriteLine(
            $"from {start.X:0},{start.Z:0}: {(time < Longest ? "there" : $"gave up {least:0} m before it")} after {time:0} s at {end.X:0},{end.Z:0}{report}{(time < Longest ? "" : MissionTrials.Touching(drive.Body))}; {(SpecialMissionManager.Offered is { } who ? who.characterName : "nobody")} speaks to him"
        );
    }
}
