/*
 * Picks random spots of a given depth in a level's water, puts a truck into each and times how
 * long its winch takes to bring it to a post on dry ground. Places searches the height map for
 * pairs of water and bank, PullOut plays one pair, and Run sums up the results for each model. The
 * level has to be open, and contain water, before Places draws from it.
 */
using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>Sinks trucks in a level's waters, and lets the first winch pull them to a post on the nearest bank.</summary>
static class WinchTrials
{
    const float Patience = 60;

    /// <summary>Metres of water over the ground that stop a stock truck.</summary>
    static readonly (float Least, float Most) depth = (0.7f, 1.8f);

    /// <summary>"LEVEL COUNT MODEL...".</summary>
    public static int Run(string[] words)
    {
        ProvingGround.Open(LevelList.BuildIndexOf(int.Parse(words[0])));
        int count = int.Parse(words[1]);
        foreach (string word in words[2..])
        {
            int model = int.Parse(word);
            int held = 0;
            // Only trucks that got out add to this.
            float time = 0;
            (Vector3 Place, Vector3 Bank)[] places = [.. Places(count)];
            foreach ((Vector3 place, Vector3 bank) in places)
            {
                float seconds = PullOut(model, place, bank);
                if (float.IsNaN(seconds))
                {
                    held++;
                    Console.WriteLine(
                        $"  held at {place.X:0}, {place.Z:0}, the bank {bank.X:0}, {bank.Z:0} is {bank.Y - place.Y:0.0} m higher"
                    );
                }
                else
                    time += seconds;
            }
            // The mean leaves out held trucks: 10 places, 2 held and 160 s give 20 s. The lower
            // bound of 1 avoids dividing by zero when all are held. A single held truck is already
            // outside the limits.
            Console.WriteLine(
                $"{(DefaultAttachmentData.ReadableVehicleNames)model, -12}{places.Length} times in the water, out after {time / Math.Max(places.Length - held, 1):0} s, {Limits.Check(held, 0, 0, "F0")} held"
            );
        }
        return Limits.Result();
    }

    /// <summary>Places in the water, each with the nearest dry ground.</summary>
    static IEnumerable<(Vector3 Place, Vector3 Bank)> Places(int count)
    {
        LevelFile file = LevelInfo.Current!.File;
        WaterPhysicsManager[] waters = [.. GameObject.FindAll<WaterPhysicsManager>()];
        // The fixed seed repeats the same draws for each model, so that their times can be
        // compared.
        Random chance = new(1);
        // Ends after the wanted number of places or 20000 draws, so a level with little suitable
        // water yields fewer.
        for (int tries = 0; tries < 20000 && count > 0; tries++)
        {
            // Each water is equally likely, whatever its size. Its bounding box may also cover dry
            // land, where the depth comes out below the least and the draw is skipped.
            Bounds water = waters[chance.Next(waters.Length)].Get<Collider>()!.Bounds;
            float x = float.Lerp(water.Min.X, water.Max.X, chance.NextSingle());
            float z = float.Lerp(water.Min.Z, water.Max.Z, chance.NextSingle());
            float bed = file.HeightAt(x, z);
            if (water.Max.Y - bed is var deep && (deep < depth.Least || deep > depth.Most))
                continue;
            // Rings of 12 directions, 30 degrees apart, widen from 6 to 24 m, so the first hit is
            // the nearest to within a step. A spot without dry ground on any ring is dropped.
            for (int far = 6; far < 26; far += 2)
            for (int i = 0; i < 12; i++)
            {
                Vector3 way = RoadTrials.Forward(i * 30);
                Vector3 bank = new(x + far * way.X, 0, z + far * way.Z);
                bank.Y = file.HeightAt(bank.X, bank.Z);
                if (bank.Y < water.Max.Y + 0.3f)
                    continue;
                yield return (new Vector3(x, bed, z), bank);
                // Putting both counters past their ends leaves both loops, so a spot is given only
                // once.
                count--;
                (far, i) = (26, 12);
            }
        }
    }

    /// <summary>Seconds until the truck stands by the post, with some gas; NaN if it doesn't get there.</summary>
    static float PullOut(int model, Vector3 place, Vector3 bank)
    {
        VehiclePreset build = new(model);
        build.auxValues[AuxIndex.WinchLevel] = 1;
        Vector3 way = bank - place;
        // The post stands a little inland.
        Vector3 foot = bank + 4 * Vector3.Normalize(way with { Y = 0 });
        foot.Y = LevelInfo.Current!.File.HeightAt(foot.X, foot.Z);
        using TestDrive drive = ProvingGround.Spawn(
            build,
            place.X,
            place.Z,
            MathF.Atan2(way.X, way.Z) * Angles.ToDegrees,
            place.Y + 0.5f
        );
        // Centred 1 m up and 3 m tall, the post reaches from half a metre in the ground to 2.5 m
        // above it.
        GameObject post = new("Post") { Position = foot + new Vector3(0, 1, 0) };
        post.Add<BoxCollider>().Size = new Vector3(0.4f, 3, 0.4f);
        // The truck was spawned half a metre above the bed and needs time to drop.
        drive.Run(1);
        Winch winch = drive.Vehicle.Get<VehicleInfo>()!.Ropes.GetWinch(false)!;
        winch.ConnectWinch(post, post.Position);
        drive.Run(0.1f);
        winch.winchSpeed = 1;
        drive.Set(throttle: 0.4f);
        // Timing starts here, after settling and hooking up. A distance of 0 doesn't count as
        // arrival, and running out of patience gives the NaN that Run counts as held.
        float time = drive.Until(() => winch.actualWinchDistance is > 0 and < 2.5f, Patience);
        winch.Disconnect();
        GameObject.Destroy(post);
        return time;
    }
}
