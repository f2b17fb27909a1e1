using System.Numerics;
using Vostrane.Engine;

namespace Vostrane.Bench;

/// <summary>
/// Solid things and banks that stand on or close beside the ways of a level's races and missions. Things that a mission hides
/// at its start are listed, too.
/// </summary>
static class WayRoom
{
    /// <summary>Metres to each side of the way that have to be free, and metres between two looks at it.</summary>
    const float Beside = 3;
    const float Step = 2;

    /// <summary>Metres above the ground between which things hold a vehicle.</summary>
    const float Lowest = 0.5f;
    const float Highest = 2;

    /// <summary>Metres by which the ground beside the way may be higher than its middle.</summary>
    const float Bank = 1.2f;

    /// <summary>Height in metres above the way's points from which the road's surface is searched: bridges lie above them.</summary>
    const float Above = 9;

    /// <summary>"LEVEL MODEL NAME...": only missions with one of the names, if any are given.</summary>
    public static int Run(string[] words)
    {
        if (MissionTrials.Open(words) is not { } missions)
            return 0;
        int found = 0;
        foreach (Mission mission in missions.missionslist)
            if (
                mission.Kind is { HasWay: true, IsSlow: false }
                && (words.Length < 3 || words[2..].Any(mission.missionName.Contains))
            )
                found += Look(missions, mission);
        Console.WriteLine($"{found} places in the way");
        Window.Close();
        return 0;
    }

    static int Look(MissionController missions, Mission mission)
    {
        MissionTrials.Choose(missions, mission);
        Dictionary<string, string> found = [];
        List<Collider> near = [];
        float longest = mission.missionDistance * 3;
        for (float gone = 0; gone < longest; gone += Step)
        {
            if (
                mission.PlaceOnWay(gone) is not { } here
                || mission.PlaceOnWay(gone + Step) is not { } next
            )
                break;
            Vector3 ahead = Vector3.Normalize((next - here) with { Y = 0 });
            Vector3 right = new(ahead.Z, 0, -ahead.X);
            here = OnGround(here);
            Physics.OverlapBox(
                here + new Vector3(0, (Lowest + Highest) / 2, 0),
                new Vector3(Beside, (Highest - Lowest) / 2, Step / 2),
                Angles.LookRotation(ahead, Vector3.UnitY),
                Layers.Solid,
                near
            );
            foreach (Collider thing in near)
                if (
                    !thing.IsTrigger
                    && thing is not TerrainCollider
                    && thing.GetInParents<VehicleInfo>(true) == null
                )
                    found.TryAdd(
                        $"{thing.Object.Parent.Living()?.Name}/{thing.Name} at {thing.Object.Position:0}",
                        At(here)
                    );
            for (float aside = -Beside; aside <= Beside; aside += 1)
            {
                Vector3 spot = here + aside * right;
                if (LevelInfo.Current!.IsOvergrown(spot, 0.5f))
                    found.TryAdd($"tree or rock at {spot.X:0},{spot.Z:0}", At(here));
                float rise = OnGround(spot).Y - here.Y;
                if (rise > Bank)
                    found.TryAdd($"bank {rise:0.0} m at {spot.X:0},{spot.Z:0}", At(here));
            }
        }
        Console.WriteLine($"{mission.missionName}: {found.Count}");
        foreach ((string thing, string at) in found)
            Console.WriteLine($"   {at}: {thing}");
        return found.Count;
    }

    static string At(Vector3 place) => $"{place.X:0},{place.Z:0}";

    static Vector3 OnGround(Vector3 point) =>
        Physics.RayCast(
            point + new Vector3(0, Above, 0),
            -Vector3.UnitY,
            2 * Above,
            GroundKinds.LayerMask,
            out Hit ground
        )
            ? ground.Point
            : point;
}
