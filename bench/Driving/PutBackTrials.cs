/*
 * Checks the key that puts a stuck vehicle back: at random places of four kinds it strands a
 * vehicle, resets it and sees whether it can then drive clear. Run opens a level first, because
 * Places, Try and Steering all read the level that is current. Places yields lazily, so each trial
 * is over, and its vehicle disposed of, before the next place is drawn. Try measures the move and
 * the drive, with Steering called for the wheel and Around for the report of a failure. The
 * stopwatch is shared: Run resets it for each level, and Try runs it only during the reset.
 */
using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>
/// Strands a truck beside roads, on bridges, in waters and in the wild of each level, puts it back with the key for it,
/// and drives off with a full throttle.
/// </summary>
static class PutBackTrials
{
    /// <summary>Metres that the driver has to get away, and seconds that he has for it.</summary>
    const float Away = 20;
    const float Patience = 14;

    static readonly System.Diagnostics.Stopwatch searching = new();

    /// <summary>"COUNT LEVEL...": so many places of each kind, in all levels unless some are named.</summary>
    public static int Run(string[] words)
    {
        int count = words.Length > 0 ? int.Parse(words[0]) : 12;
        int[] levels =
            words.Length > 1 ? [.. words[1..].Select(int.Parse)] : [.. Enumerable.Range(1, 8)];
        foreach (int level in levels)
        {
            ProvingGround.Open(LevelList.BuildIndexOf(level));
            int stranded = 0;
            int tried = 0;
            float moved = 0;
            searching.Reset();
            // Seeded with the level's number, so the same count draws the same sequence again and
            // a reported place can be repeated. An added or removed draw in Places shifts all that
            // follow it.
            foreach ((string kind, Vector3 place) in Places(new Random(level), count))
            {
                tried++;
                (string? fault, float far) = Try(place, tried);
                moved += far;
                if (fault is null)
                    continue;
                stranded++;
                Console.WriteLine($"  {kind} at {place.X:0}, {place.Y:0}, {place.Z:0}: {fault}");
            }
            Console.WriteLine(
                $"{LevelList.Current.Folder, -10}{tried, 4} places, moved {moved / tried, 4:0} m and searched {searching.ElapsedMilliseconds / tried} ms on average, {Limits.Check(stranded, 0, 0, "F0")} stranded"
            );
        }
        return Limits.Result();
    }

    static IEnumerable<(string Kind, Vector3 Place)> Places(Random chance, int count)
    {
        LevelFile file = LevelInfo.Current!.File;
        List<LevelPoint>[] roads =
        [
            .. file.Points.Where(static p => p.Key.StartsWith("road")).Select(static p => p.Value),
        ];
        // One flat list of points, so a road with many points is drawn more often than a short
        // one.
        List<Vector3> all =
        [
            .. roads.SelectMany(static road => road).Select(static p => p.Position),
        ];
        // The upper bound of Next is exclusive: the offsets are whole metres from -9 to 9, which
        // puts the truck up to about 12.7 m from the point, on the road or beside it.
        for (int i = 0; i < count && all.Count > 0; i++)
            yield return (
                "road",
                all[chance.Next(all.Count)]
                    + new Vector3(chance.Next(-9, 10), 1, chance.Next(-9, 10))
            );
        // The name may be on the collider's own object or on its parent. A bridge of several solid
        // colliders is listed once for each.
        GameObject[] bridges =
        [
            .. GameObject
                .FindAll<Collider>()
                .Where(static part => !part.IsTrigger)
                .Select(static part => part.Object)
                .Where(static part =>
                    part.Name.Contains("Bridge")
                    || part.Parent.Living()?.Name.Contains("Bridge") == true
                ),
        ];
        for (int i = 0; i < count && bridges.Length > 0; i++)
        {
            Bounds bridge = bridges[chance.Next(bridges.Length)].Get<Collider>()!.Bounds;
            yield return (
                "bridge",
                new Vector3(
                    float.Lerp(bridge.Min.X, bridge.Max.X, chance.NextSingle()),
                    bridge.Max.Y + 0.5f,
                    float.Lerp(bridge.Min.Z, bridge.Max.Z, chance.NextSingle())
                )
            );
        }
        WaterPhysicsManager[] waters = [.. GameObject.FindAll<WaterPhysicsManager>()];
        for (int i = 0; i < count && waters.Length > 0; i++)
        {
            Bounds water = waters[chance.Next(waters.Length)].Get<Collider>()!.Bounds;
            Vector3 place = new(
                float.Lerp(water.Min.X, water.Max.X, chance.NextSingle()),
                water.Max.Y,
                float.Lerp(water.Min.Z, water.Max.Z, chance.NextSingle())
            );
            // Clamp gives back the same number only within the range, so this keeps places at
            // least 5 m inside the level. Others are dropped and not drawn again: water may yield
            // fewer than count.
            if (
                Math.Clamp(place.X, 5, file.Size - 5) == place.X
                && Math.Clamp(place.Z, 5, file.Size - 5) == place.Z
            )
                yield return ("water", place);
        }
        for (int i = 0; i < count; i++)
        {
            // Keeps a tenth of the level free at each edge: with a size of 1000, places lie
            // between 100 and 900.
            Vector3 place = new(
                file.Size * (0.1f + 0.8f * chance.NextSingle()),
                0,
                file.Size * (0.1f + 0.8f * chance.NextSingle())
            );
            yield return ("wild", place with { Y = HeightOfLand(place) + 1 });
        }
    }

    static float HeightOfLand(Vector3 place) => LevelInfo.Current!.File.HeightAt(place.X, place.Z);

    /// <summary>Strands a truck there and puts it back. Answers what held it then, and how far it was moved.</summary>
    static (string? Fault, float Moved) Try(Vector3 place, int number)
    {
        using TestDrive drive = ProvingGround.Spawn(
            number % 3 == 0 ? 11 : 1,
            place.X,
            place.Z,
            number * 67,
            place.Y
        );
        // It lies on its side, as whoever asks for help often does.
        if (number % 2 == 0)
            drive.Vehicle.SetPose(place, Angles.ToRotation(0, number * 67, 80));
        // Lets the truck drop and settle, so that the move is measured from where it really lay.
        drive.Run(0.5f);
        drive.Driver.resetTimeout = false;
        Vector3 stranded = drive.Body.Position;
        searching.Start();
        drive.Driver.ResetCar();
        searching.Stop();
        // Taken right after the reset: moved holds only what the reset did, and the drive below is
        // measured from here.
        Vector3 start = drive.Body.Position;
        float moved = Vector3.Distance(stranded, start);
        float heading = drive.Vehicle.EulerAngles.Y;
        drive.Run(1);
        // The distance is a straight line from the start, so driving in circles doesn't count as
        // getting away. NaN stands for patience that ran out.
        float time = drive.Until(
            () => Vector3.Distance(start, drive.Body.Position) > Away,
            Patience,
            () => drive.Set(throttle: 1, steer: Steering(drive))
        );
        return (
            float.IsNaN(time)
                ? $"put to {start.X:0.0}, {start.Y:0.0}, {start.Z:0.0}, heading {heading:0}, got {Vector3.Distance(start, drive.Body.Position):0.0} m away, tilt {drive.Tilt:0}, {Around(drive)}"
                : null,
            moved
        );
    }

    /// <summary>What touches the truck, and what its wheels stand on.</summary>
    internal static string Around(TestDrive drive)
    {
        // Parts of vehicles are left out, the truck's own among them. The surfaces under the
        // wheels follow in the same list, and equal words are told once.
        List<Collider> touched = [];
        Physics.OverlapSphere(drive.Body.Position, 3, uint.MaxValue, touched);
        return string.Join(
            ' ',
            touched
                .Where(thing => thing.GetInParents<VehicleInfo>(true) == null)
                .Select(static thing => thing.Name)
                .Concat(drive.Axles.allWheels.Select(static w => $"{w.surfaceType}"))
                .Distinct()
        );
    }

    /// <summary>Steers along the road, where there is one.</summary>
    static float Steering(TestDrive drive)
    {
        Vector3 at = drive.Body.Position;
        Vector3? ahead = null;
        // Roads farther away than this are ignored. It shrinks with each closer stretch, so the
        // last one accepted is the nearest.
        float nearest = 5;
        foreach ((string name, List<LevelPoint> road) in LevelInfo.Current!.File.Points)
            for (int i = 1; name.StartsWith("road") && i < road.Count; i++)
            {
                (Vector3 a, Vector3 b) = (road[i - 1].Position, road[i].Position);
                Vector3 way = b - a;
                // How far along the stretch the closest point lies, held between its ends: 4 m
                // along one of 10 m gives 0.4.
                float part = Math.Clamp(Vector3.Dot(at - a, way) / way.LengthSquared(), 0, 1);
                float far = Vector3.Distance(a + part * way, at);
                if (far >= nearest)
                    continue;
                bool on = Vector3.Dot(way, drive.Vehicle.Forward) > 0;
                Vector3 next = on ? b : a;
                // The point beyond next in the direction of travel. At either end of the road the
                // clamp makes it next itself, so the aim stays on the last point.
                Vector3 after = road[Math.Clamp(on ? i + 1 : i - 2, 0, road.Count - 1)].Position;
                // The aim lies 8 m ahead along the road. With 20 m left it is 0.4 of the way to
                // next; with 3 m left, the other 5 m reach 0.2 into a following stretch of 25 m.
                // The lower limit of 8 for the divisor keeps that part at 1 or less and avoids a
                // division by zero.
                float left = Vector3.Distance(a + part * way, next);
                (nearest, ahead) = (
                    far,
                    left > 8
                        ? Vector3.Lerp(a + part * way, next, 8 / left)
                        : Vector3.Lerp(
                            next,
                            after,
                            (8 - left) / MathF.Max(Vector3.Distance(next, after), 8)
                        )
                );
            }
        if (ahead is not { } to)
            return 0;
        Vector3 off = to - at;
        float wanted = MathF.Atan2(off.X, off.Z) * Angles.ToDegrees;
        // Full lock from 25 degrees off; 10 degrees give 0.4.
        return Math.Clamp(Angles.Difference(drive.Vehicle.EulerAngles.Y, wanted) * 0.04f, -1, 1);
    }
}
