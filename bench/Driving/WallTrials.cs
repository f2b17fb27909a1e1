using System.Numerics;
using Vostrane.Engine;

namespace Vostrane.Bench;

/// <summary>
/// Lets a truck run off the road of races to both sides, as somebody does who misses a bend or is pushed, and drives on: where
/// walls, trees or ditches end the race.
/// </summary>
static class WallTrials
{
    /// <summary>Metres from one try to the next, and how far somebody has to get on afterwards.</summary>
    const float Step = 24;
    const float Away = 45;

    /// <summary>km/h and degrees against the road with which the truck runs off it, and seconds until the driver reacts.</summary>
    const float Kmh = 72;
    static readonly float[] turns = [18, -18, 40, -40];
    const float Startled = 0.7f;

    /// <summary>Seconds after which a driver is held up, and those after which his race is over.</summary>
    const float HeldUp = 9;
    const float Longest = 20;

    static readonly HandTrials.Hands hands = HandTrials.Hands.Strangers[2].Hands with { Away = 0 };

    /// <summary>"LEVEL MODEL NAME...": only races with one of the names, if any are given.</summary>
    public static int Run(string[] words)
    {
        if (MissionTrials.Open(words) is not { } missions)
            return 0;
        foreach (Mission race in missions.missionslist)
            if (
                race is { Kind.IsRace: true, Kind.HasWay: true }
                && (words.Length < 3 || words[2..].Any(race.missionName.Contains))
            )
                Try(missions, race);
        Window.Close();
        return 0;
    }

    static void Try(MissionController missions, Mission race)
    {
        MissionTrials.Choose(missions, race);
        List<LevelPoint> road = MissionTrials.RoadOf(race);
        TestDrive drive = new(PlayerVehicle.Object!);
        int tries = 0;
        int heldUp = 0;
        List<string> lost = [];
        for (float metres = 20; metres < 10 * road.Count - Away - 60; metres += Step)
        {
            float turn = turns[tries++ % turns.Length];
            float time = RunOff(drive, road[(int)(metres / 10)..], turn);
            heldUp += time > HeldUp ? 1 : 0;
            if (time >= Longest)
                lost.Add(
                    $"{metres:0} m {turn:0} at {drive.Body.Position.X:0},{drive.Body.Position.Z:0} tilt {drive.Tilt:0}, {PutBackTrials.Around(drive)}"
                );
        }
        Console.WriteLine(
            $"{race.missionName, -22}{tries} slips, {heldUp} held up, {lost.Count} lost: {string.Join("; ", lost)}"
        );
    }

    /// <summary>Seconds until the driver has got on.</summary>
    static float RunOff(TestDrive drive, List<LevelPoint> road, float turn)
    {
        Vector3 start = road[0].Position;
        Keys.Throttle.Written = 0;
        drive.Set();
        drive.Driver.resetTimeout = false;
        drive.Driver.ResetCar(start);
        drive.Run(0.6f);
        Vector3 place = drive.Body.Position;
        drive.Vehicle.SetPose(place, Angles.ToRotation(0, road[0].Heading + turn, 0));
        drive.Launch(Kmh);
        drive.Run(Startled, () => drive.Set(0.5f));
        drive.Set();
        float time = Startled;
        bool IsOn() => Vector3.Distance(drive.Body.Position, start) > Away;
        while (!IsOn() && time < Longest)
        {
            float still = 0;
            HandTrials.Drive(
                drive,
                road,
                hands,
                () =>
                {
                    time += ProvingGround.Frame;
                    still = drive.Speed < 0.7f ? still + ProvingGround.Frame : 0;
                    return IsOn() || time >= Longest || still > 1.2f;
                }
            );
            if (IsOn() || time >= Longest)
                break;
            // Against a wall everybody backs up.
            (Keys.Throttle.Written, Keys.Brake.Written) = (0, 1);
            drive.Run(1.6f);
            Keys.Brake.Written = 0;
            time += 1.6f;
        }
        return time;
    }
}
