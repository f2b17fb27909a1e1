/*
 * Plays missions with simulated drivers and saves pictures of them at telling moments. Run opens
 * the level and hands each chosen mission to Take, which starts it, waits for the go and continues
 * in Race or Fight, then cleans up so that the next mission can start. Race drives in stretches:
 * the callback IsOver ends one when something is worth a picture, and the loop decides which
 * picture it is. Both work on the same time and flags.
 */
using System.Numerics;

namespace Vostrane.Bench;

/// <summary>
/// Pictures of races as a beginner sees them: on the grid, on the first metres, in the first bend, and where he gets stuck.
/// </summary>
static class RacePictures
{
    /// <summary>Degrees by which the road turns within 30 m in a bend that is worth a picture.</summary>
    const float Bend = 35;

    /// <summary>Seconds after which the next race follows.</summary>
    const float Longest = 70;

    /// <summary>"DIR LEVEL MODEL NAME...": only missions with one of the names, if any are given; otherwise all races and derbies.</summary>
    public static int Run(string folder, string[] words)
    {
        Directory.CreateDirectory(folder);
        if (MissionTrials.Open(words, true) is not { } missions)
            return 0;
        Preferences.SetInt("QUAL", 2);
        // Names match as parts of a mission's name, and can also pick special missions, which are
        // left out when no name is given.
        foreach (Mission race in missions.missionslist)
            if (
                words.Length < 3
                    ? race is { Kind.HasRivals: true } and not SpecialMission
                    : words[2..].Any(race.missionName.Contains)
            )
                Take(missions, race, folder);
        Window.Close();
        return 0;
    }

    static void Take(MissionController missions, Mission race, string folder)
    {
        MissionTrials.Choose(missions, race);
        missions.startActiveMission();
        // Made after the start, because a story may lend a vehicle of its own.
        TestDrive drive = new(race.tPlayer!);
        drive.Run(5);
        Save("0-grid");
        // Stories wait for the throttle.
        Keys.Throttle.Written = race is SpecialMission ? 1 : 0;
        drive.Until(() => !drive.Driver.waitToStart, 60);
        Keys.Throttle.Written = 0;
        if (race.Kind.HasWay)
            Race();
        else
            Fight();
        Save("4-late");
        drive.Set();
        // Still set if the pictures were done before the mission ended, which then has to be
        // cancelled.
        if (missions.restrictMissionStarts)
            race.FailMission(Mission.Cancelled);
        missions.resetHalos();
        race.StopMissionObjects();
        PlayerVehicle.Object!.Get<VehicleInfo>()!.Health.RepairVehicle();
        drive.Run(1);

        void Fight()
        {
            Newcomer player = new(HandTrials.Hands.Strangers[1].Hands);
            for (int moment = 0; moment < 8; moment++)
            {
                drive.Run(
                    moment == 0 ? 1.5f : 4,
                    () => player.Steer(drive, DerbyTrials.NearestRival(drive), true)
                );
                Save($"2-fight{moment}");
            }
        }

        void Race()
        {
            List<LevelPoint> road = MissionTrials.RoadOf(race);
            // Searches the indices 3 to Count - 4, so that looking 3 points ahead stays within the
            // road; it needs at least 6 points. Points are 10 m apart, hence 30 m. Without a bend
            // the result is -1, and hasTurned starts as true.
            int bend = road.FindIndex(
                3,
                road.Count - 6,
                point =>
                    MathF.Abs(
                        Engine.Angles.Difference(
                            point.Heading,
                            road[road.IndexOf(point) + 3].Heading
                        )
                    ) > Bend
            );
            float time = 0;
            int stuck = 0;
            bool hasStarted = false;
            bool hasTurned = bend < 0;
            while (missions.restrictMissionStarts && time < Longest)
            {
                HandTrials.Result way = HandTrials.Drive(
                    drive,
                    road[(int)(race.Gone / 10)..],
                    HandTrials.Hands.Strangers[2].Hands,
                    IsOver
                );
                // Having reached the end of the stretch isn't a moment for a picture: the loop
                // goes on from where the race is now, or ends.
                if (way is { IsThere: true, Time: > 5 } || time >= Longest)
                    continue;
                if (!hasStarted)
                {
                    hasStarted = true;
                    Save("1-start");
                }
                else if (!hasTurned)
                {
                    hasTurned = true;
                    Save("2-bend");
                }
                else
                {
                    Save($"3-stuck{stuck++}");
                    // Only after the picture, which would otherwise show him back on the road.
                    drive.Driver.ResetCar();
                    drive.Run(1.5f);
                    Save($"3-stuck{stuck}-back");
                }
            }

            bool IsOver()
            {
                // The clock of the race advances only here, so frames run for pictures and after a
                // reset don't count towards Longest.
                time += ProvingGround.Frame;
                return !missions.restrictMissionStarts
                    || time > Longest
                    || race.HasMissedCheckpoint
                    || race.NeedsWayBack
                    || !hasStarted && time > 2.5f
                    || !hasTurned && race.Gone > 10 * bend + 15;
            }
        }

        void Save(string moment)
        {
            // Each picture adds detail to the one before it.
            Loop.Draw += Renderer.Draw;
            // Drawing is hooked in for these 12 frames only, but the simulation moves on during
            // them too.
            drive.Run(12 * ProvingGround.Frame);
            Loop.Draw -= Renderer.Draw;
            Renderer.SavePicture(Path.Combine(folder, $"{race.missionName}-{moment}.png"));
        }
    }
}
