/*
 * Measures how vehicles behave in a flooded square of the proving ground and prints each figure
 * against its limits. Every measurement lays its own water, spawns a vehicle, drives it for a set
 * time, destroys the water and returns one number. They share the spot at 900, 700 and the static
 * keys, so water and held keys have to be gone before the next one begins.
 */
using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>What water on the proving ground does to vehicles that drive into it, and to one that swims.</summary>
static class WaterTrials
{
    /// <summary>Metres of water over the ground.</summary>
    const float Ford = 0.7f;
    const float Lake = 4;

    /// <summary>"MODEL...".</summary>
    public static int Run(string[] words)
    {
        ProvingGround.Open();
        foreach (string word in words)
        {
            int model = int.Parse(word);
            float[] speeds = [.. new float[] { 0, 90, 180, 270 }.Select(way => Wade(model, way))];
            // The limits come from the four speeds themselves, so this looks for a heading that
            // differs from the others, not for a right speed: 40, 40, 40 and 52 average 43, and 52
            // lies outside 35 to 51.
            Console.WriteLine(
                $"{(DefaultAttachmentData.ReadableVehicleNames)model, -12} at 100 km/h into {Ford} m of water, a second later going north, east, south, west: {string.Join(", ", speeds.Select(s => Limits.Check(s, speeds.Average() - 8, speeds.Average() + 8, "F0")))} km/h"
            );
        }
        const int swimmer = (int)DefaultAttachmentData.ReadableVehicleNames.Derp;
        Console.WriteLine(
            $"Derp turns at {Limits.Check(Turn(swimmer, 0), 20, 110, "F0")} degrees a second on land and {Limits.Check(Turn(swimmer, Lake), 15, 110, "F0")} in water, bobs by {Limits.Check(Bob(swimmer, 0), 0, 0.05f, "F2")} m at rest and {Limits.Check(Bob(swimmer, 1), 0, 0.15f, "F2")} under way"
        );
        return Limits.Result();
    }

    static GameObject Flood(float depth) => Flood(new Vector3(900, 0, 700), depth);

    /// <summary>Puts 120 m square of ground under water.</summary>
    public static GameObject Flood(Vector3 ground, float depth)
    {
        GameObject water = new("Flood")
        {
            Layer = Layers.Water,
            Position = ground + new Vector3(0, depth, 0),
        };
        // The object lies at the surface and the box hangs from it to half a metre below the
        // ground: for 0.7 m of water it is 1.2 m high, its centre 0.6 m down. A depth of 0 leaves
        // the box wholly under the ground, which gives Turn its run on land.
        BoxCollider box = water.Add<BoxCollider>();
        (box.IsTrigger, box.Size, box.Centre) = (
            true,
            new Vector3(120, depth + 0.5f, 120),
            new Vector3(0, -(depth + 0.5f) / 2, 0)
        );
        water.Add<WaterPhysicsManager>();
        return water;
    }

    static float Wade(int model, float heading)
    {
        GameObject water = Flood(Ford);
        Vector3 forward = RoadTrials.Forward(heading);
        // The water reaches 60 m from its centre, so starting 90 m back leaves the 30 m of dry
        // run-up awaited below. That holds only for headings square to the box.
        Vector3 start = new Vector3(900, 0, 700) - forward * 90;
        using TestDrive drive = ProvingGround.Spawn(model, start.X, start.Z, heading);
        drive.Run(1);
        drive.Launch(100);
        drive.Set(throttle: 1);
        drive.Until(() => Vector3.Dot(drive.Body.Position - start, forward) > 30, 4);
        drive.Run(1);
        // Only the velocity along the first heading counts, so a vehicle that is turned aside
        // shows a lower figure.
        float speed = Vector3.Dot(drive.Body.Velocity, forward) * 3.6f;
        GameObject.Destroy(water);
        return speed;
    }

    /// <summary>Degrees a second at which a held key turns it at most.</summary>
    static float Turn(int model, float depth)
    {
        GameObject water = Flood(depth);
        using TestDrive drive = ProvingGround.Spawn(model, 900, 700, y: depth * 0.8f);
        drive.Set(throttle: 1);
        drive.Run(4);
        drive.Set();
        float fastest = 0;
        (Keys.Throttle.Written, Keys.SteerRight.Written) = (1, 1);
        // Keeps the highest yaw rate of these five seconds, whichever its sign, in radians a
        // second; 1 is returned as 57.3 degrees.
        drive.Run(5, () => fastest = MathF.Max(fastest, MathF.Abs(drive.Body.AngularVelocity.Y)));
        (Keys.Throttle.Written, Keys.SteerRight.Written) = (0, 0);
        GameObject.Destroy(water);
        return fastest * Angles.ToDegrees;
    }

    /// <summary>Metres between the highest and the lowest that it swims, once it had time to settle.</summary>
    static float Bob(int model, float throttle)
    {
        GameObject water = Flood(Lake);
        using TestDrive drive = ProvingGround.Spawn(model, 900, 700, y: Lake);
        drive.Set(throttle: throttle);
        drive.Run(7);
        // Starting from the opposite extremes lets the first sample set both.
        float low = float.MaxValue;
        float high = float.MinValue;
        drive.Run(
            4,
            () =>
            {
                low = MathF.Min(low, drive.Body.Position.Y);
                high = MathF.Max(high, drive.Body.Position.Y);
            }
        );
        GameObject.Destroy(water);
        return high - low;
    }
}
