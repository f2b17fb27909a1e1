/*
 * Record turns a kind of ground into the surfaces to look for, Find draws random places until
 * IsOpen accepts one, and Drive rolls a truck over it at a steady speed while Listener records.
 * Drive answers null if the truck left its ground or got stuck, and Record then tries another
 * stretch. Water and planks are laid for one try and destroyed after it.
 */
namespace Vostrane.Bench;

using SurfaceType = CarDynamics.SurfaceType;

/// <summary>Finds straight, open stretches of each kind of ground in a level, and records trucks that roll over them.</summary>
sealed class GroundDrives(LevelFile level)
{
    public static readonly string[] Kinds =
    [
        "asphalt",
        "gravel",
        "grass",
        "mud",
        "sand",
        "snow",
        "water",
        "wood",
    ];

    const float Kmh = 32;
    const float Seconds = 4;
    /// <summary>
    /// At 32 km/h, or 8.9 m/s, the 0.4 s of run-up and 4 s of recording take about 39 m, which
    /// leaves some 9 m to spare.
    /// </summary>
    const float Length = 48;

    /// <summary>Mud is found in short stretches, and nobody gets far in it within the recording.</summary>
    const float MudLength = 24;

    /// <summary>Metres of one piece of plank road.</summary>
    const float Planks = 5.95f;

    /// <summary>Tries at a stretch on which the truck stays on its ground.</summary>
    const int Tries = 6;

    /// <summary>
    /// The fixed seed repeats the same places for a level as long as Record is called in the same
    /// order, because all calls draw from this one sequence.
    /// </summary>
    readonly Random random = new(level.Name.Length);

    /// <summary>Squares of 4 m in which something stands.</summary>
    readonly HashSet<(int, int)> blocked =
    [
        .. level
            .Scatter.Where(static kind =>
                LevelMap.IsTree(kind) || kind.Path.Contains("Rock") || kind.Path.Contains("Boulder")
            )
            .SelectMany(static kind => kind.Pieces)
            .Select(static piece => piece.Position)
            .Concat(level.Places.Select(static place => place.Position))
            .Select(static p => ((int)p.X / 4, (int)p.Z / 4)),
    ];

    /// <summary>What is heard of a truck on a kind of ground; null if the level has no place for it.</summary>
    public float[]? Record(string ground, int model)
    {
        // Water and planks are laid out on firm ground.
        string[] surfaces = ground switch
        {
            "asphalt" => ["track"],
            "gravel" => ["offroad"],
            "water" or "wood" => ["offroad", "grass", "sand", "snow"],
            _ => [ground],
        };
        for (int n = 0; n < Tries; n++)
        {
            // No place in 40000 draws ends the search at once; the tries are for trucks that fail
            // on a place that was found.
            if (Find(surfaces, ground == "mud" ? MudLength : Length) is not var (start, heading))
                return null;
            GameObject? laid = ground switch
            {
                "water" => WaterTrials.Flood(
                    start + RoadTrials.Forward(heading) * Length / 2,
                    0.45f
                ),
                "wood" => LayPlanks(start, heading),
                _ => null,
            };
            float[]? heard = Drive(ground, model, start, heading);
            if (laid != null)
                GameObject.Destroy(laid);
            if (heard is not null)
                return heard;
        }
        return null;
    }

    (Vector3 Start, float Heading)? Find(string[] surfaces, float length)
    {
        for (int n = 0; n < 40000; n++)
        {
            float heading = random.Next(24) * 15;
            Vector3 forward = RoadTrials.Forward(heading);
            Vector3 start = new(random.Next(90, 930), 0, random.Next(90, 930));
            // The height is filled in on success, since IsOpen reads X and Z alone.
            if (IsOpen(start, forward, length, surfaces))
                return (start with { Y = level.HeightAt(start.X, start.Z) }, heading);
        }
        return null;
    }

    bool IsOpen(Vector3 start, Vector3 forward, float length, string[] surfaces)
    {
        float first = level.HeightAt(start.X, start.Z);
        Vector3 end = start + forward * length;
        // The line from the first to the last point may rise or fall by 6 %, 2.9 m over 48 m, and
        // the ground may stray 0.6 m from it, so dips and humps are out as well.
        float slope = (level.HeightAt(end.X, end.Z) - first) / length;
        if (MathF.Abs(slope) > 0.06f)
            return false;
        // Starts 4 m behind the truck. The square of each point and its eight neighbours must be
        // free, which leaves at least 4 m to every side. Coordinates stay positive here, so the
        // cast to int rounds down evenly.
        for (float at = -4; at < length; at += 4)
        {
            Vector3 p = start + forward * at;
            float height = level.HeightAt(p.X, p.Z);
            if (
                !surfaces.Contains(level.LayerAt(p.X, p.Z).Surface)
                || MathF.Abs(height - first - slope * at) > 0.6f
                || level.Waters.Any(water => IsIn(water, p, height))
            )
                return false;
            for (int i = -1; i <= 1; i++)
            for (int k = -1; k <= 1; k++)
                if (blocked.Contains(((int)p.X / 4 + i, (int)p.Z / 4 + k)))
                    return false;
        }
        return true;
    }

    /// <summary>
    /// Takes the water as a circle with half its longer side as radius: 40 by 10 m gives 20 m.
    /// Ground at or above its Position.Y is dry.
    /// </summary>
    static bool IsIn(LevelVolume water, Vector3 p, float height) =>
        height < water.Position.Y
        && ((p - water.Position) with { Y = 0 }).Length()
            < MathF.Max(water.Size.X, water.Size.Z) / 2;

    GameObject LayPlanks(Vector3 start, float heading)
    {
        GameObject road = new("Planks");
        GameObject piece = ModelTemplates.LoadOrStandIn("Props/PlankRoad");
        Vector3 forward = RoadTrials.Forward(heading);
        // Begins one piece behind the truck and runs 20 m past the stretch, all at one height,
        // even where the ground slopes.
        for (float at = -Planks; at < Length + 20; at += Planks)
        {
            Vector3 p = start + forward * at;
            GameObject laid = piece.Copy(road);
            laid.Position = p with { Y = start.Y + 0.3f };
            laid.EulerAngles = new Vector3(0, heading, 0);
            laid.Active = true;
        }
        return road;
    }

    static float[]? Drive(string ground, int model, Vector3 start, float heading)
    {
        using TestDrive drive = ProvingGround.Spawn(
            model,
            start.X,
            start.Z,
            heading,
            start.Y + 0.4f
        );
        // The truck is set down 0.4 m above the ground and needs this time to settle before it is
        // launched.
        Listener.Run(drive, 0.5f);
        drive.Launch(Kmh);
        int wheels = 0;
        int there = 0;
        float slowest = Kmh;
        // This recording is dropped, so that the jolt of the launch is not heard in the one that
        // counts.
        Listener.Run(drive, 0.4f, KeepSpeed);
        float[] heard = Listener.Run(
            drive,
            Seconds,
            () =>
            {
                KeepSpeed();
                slowest = MathF.Min(slowest, drive.Kmh);
                foreach (Wheel wheel in drive.Axles.allWheels)
                {
                    wheels++;
                    there += IsOn(ground, wheel) ? 1 : 0;
                }
            }
        );
        // Counts every wheel at every call: of 400 such samples more than 300 must be on the
        // ground asked for. A truck that fell to 3 km/h would be heard standing, not rolling.
        return there > wheels * 0.75f && slowest > 3 ? heard : null;

        // Gives 0.2 at the wanted speed, full throttle at 24 km/h and none from 34 km/h.
        void KeepSpeed() => drive.Set(throttle: Math.Clamp(0.2f + (Kmh - drive.Kmh) * 0.1f, 0, 1));
    }

    /// <summary>
    /// Planks are known by their box collider, whatever lies beneath. A kind without a case of its
    /// own must be spelled like its SurfaceType.
    /// </summary>
    static bool IsOn(string ground, Wheel wheel) =>
        ground switch
        {
            "water" => wheel.waterDetector is { inWater: true },
            "wood" => wheel.hitDown.Collider is BoxCollider,
            "asphalt" => wheel.surfaceType == SurfaceType.track,
            "gravel" => wheel.surfaceType == SurfaceType.offroad,
            "mud" => wheel.mudding || wheel.surfaceType == SurfaceType.mud,
            _ => wheel.surfaceType.ToString() == ground,
        };
}
