/*
 * Takes repeatable photos: the words of the command line choose vehicle, place, speed and views,
 * and nothing is random. The level is opened once, then each spot spawns a vehicle, drives it for
 * its seconds, hands it to Photos.Take and disposes of it before the next. A place in words is
 * turned into a position and heading by looking at the level's roads and water.
 */
using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>Photos, as photo mode takes them, of vehicles that drive at chosen places of a level.</summary>
static class PhotoSpots
{
    /// <summary>
    /// "DIR LEVEL SPOT...": each spot is NAME:MODEL:PLACE:KMH:SECONDS:VIEWS, such as "wet:3:ford2:40:1:03". The place is
    /// "X,Z,HEADING", or "road3.40" for a point of a road, or "ford2" for the second place where a road enters shallow water.
    /// </summary>
    public static int Run(string[] words)
    {
        (string folder, int level) = (words[0], int.Parse(words[1]));
        Photos.Open(folder, level, 640, 360);
        foreach (string[] spot in words[2..].Select(static word => word.Split(':')))
        {
            (Vector3 place, float heading) = Find(LevelInfo.Current!.File!, spot[2]);
            using TestDrive drive = ProvingGround.Spawn(
                int.Parse(spot[1]),
                place.X,
                place.Z,
                heading,
                place.Y
            );
            // The camera has to be given each new vehicle, since the one it followed for the last
            // spot is gone.
            CarCameras chase = GameObject.FindAll<CarCameras>(true)[0];
            chase.UpdateTarget(drive.Vehicle);
            chase.ResetCamera();
            float kmh = float.Parse(spot[3]);
            if (kmh > 0)
                drive.Launch(kmh);
            // Holds the speed by full gas below it and none above. At 0 km/h there is no launch
            // and no gas, and the handbrake keeps the vehicle in place.
            drive.Run(
                float.Parse(spot[4]),
                () => drive.Set(throttle: drive.Kmh < kmh ? 1 : 0, handbrake: kmh > 0 ? 0 : 1)
            );
            Photos.Take(drive, Path.Combine(folder, spot[0]), spot[5]);
        }
        Window.Close();
        return 0;
    }

    static (Vector3 Place, float Heading) Find(LevelFile land, string place)
    {
        // Short roads are left out, so the number in "road3" is an index from 0 into this list and
        // not the number in a road's name.
        List<LevelPoint>[] roads =
        [
            .. land
                .Points.Where(static p => p.Key.StartsWith("road") && p.Value.Count > 8)
                .Select(static p => p.Value),
        ];
        if (place.StartsWith("ford"))
        {
            // Takes the last nearly dry point before water of 0.12 to 0.7 m. Depths of 0, 0.3, 0.2
            // and 0 along a road give one ford, at the first point; driving out doesn't count.
            LevelPoint[] fords =
            [
                .. roads.SelectMany(road =>
                    road.Zip(road.Skip(1))
                        .Where(pair =>
                            Deep(pair.First) < 0.05f && Deep(pair.Second) is > 0.12f and < 0.7f
                        )
                        .Select(static pair => pair.First)
                ),
            ];
            // Fords count from 1, across the roads in their order, while roads and their points
            // count from 0.
            LevelPoint ford = fords[int.Parse(place[4..]) - 1];
            return (ford.Position, ford.Heading);
        }
        if (place.StartsWith("road"))
        {
            // Both numbers are needed: "road3.40" is point 40 of road 3.
            int[] where = [.. place[4..].Split('.').Select(int.Parse)];
            LevelPoint point = roads[where[0]][where[1]];
            return (point.Position, point.Heading);
        }
        float[] at = [.. place.Split(',').Select(float.Parse)];
        return (new Vector3(at[0], land.HeightAt(at[0], at[1]), at[1]), at[2]);

        // No water counts as 0, and ground above the water gives a negative depth, which passes as
        // dry, too.
        float Deep(LevelPoint p) =>
            land.WaterAt(p.Position.X, p.Position.Z) is { } water
                ? water - land.HeightAt(p.Position.X, p.Position.Z)
                : 0;
    }
}
