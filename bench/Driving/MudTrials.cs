/*
 * Measures how far one model gets through soft ground on the tyres named, in three passes that
 * print a line per attempt. The first starts in the middle of a mud patch and tries to get out.
 * The second goes through soft stretches in several manners, and the third gives a stretch sixty
 * seconds and then carries on with a winch. Vehicles are spawned, driven by a callback that runs
 * as simulated time passes, and disposed before the next one. The winch part keeps its state in
 * static fields, so drives must follow one another.
 */
using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>Drives into every mud patch and every soft stretch of a level on each kind of tyre and says how far a vehicle gets.</summary>
static class MudTrials
{
    /// <summary>"LEVEL MODEL TYRE...".</summary>
    public static int Run(string[] words)
    {
        ProvingGround.Open(LevelList.BuildIndexOf(int.Parse(words[0])));
        // This pass shares one opening of the level among its tyres and patches, unlike the two
        // passes below.
        foreach (string tyre in words[2..])
        foreach (LevelVolume mud in LevelInfo.Current!.File.Muds)
        {
            VehiclePreset build = new(int.Parse(words[1]));
            build.installedTires = build.installedRearTires = int.Parse(tyre);
            Vector3 start = mud.Position;
            using TestDrive drive = ProvingGround.Spawn(
                build,
                start.X,
                start.Z,
                mud.Heading,
                LevelInfo.Current.File.HeightAt(start.X, start.Z) + 0.2f
            );
            drive.Run(2);
            // Distance counts from where the vehicle has settled after two seconds, not from where
            // it was put down.
            start = drive.Body.Position;
            // Out means half the patch's X size plus 3 m from the start, so a patch of 20 m asks
            // for 13 m. If 25 seconds aren't enough, the time is NaN, which the line below prints
            // as held.
            float time = drive.Until(
                () => Vector3.Distance(start, drive.Body.Position) > mud.Size.X / 2 + 3,
                25,
                () => drive.Set(throttle: 1)
            );
            Console.WriteLine(
                $"tyre {tyre}, mud at {mud.Position.X:F0}, {mud.Position.Z:F0}: {(float.IsNaN(time) ? $"held after {Vector3.Distance(start, drive.Body.Position):F1} m" : $"out after {time:F1} s")}"
            );
        }
        foreach (string tyre in words[2..])
        foreach (Manner manner in Manners)
        {
            // Opened again for each pair of tyre and manner, so that one run doesn't go through
            // what another has dug up.
            ProvingGround.Open(LevelList.BuildIndexOf(int.Parse(words[0])));
            foreach ((string name, List<LevelPoint> stretch) in LevelInfo.Current!.File!.Points)
                if (name.StartsWith("soft"))
                    Wade(name, stretch, int.Parse(words[1]), int.Parse(tyre), manner);
        }
        foreach (string tyre in words[2..])
        foreach (bool locked in (ReadOnlySpan<bool>)[false, true])
        {
            // On ground that nobody has dug up yet.
            ProvingGround.Open(LevelList.BuildIndexOf(int.Parse(words[0])));
            foreach ((string name, List<LevelPoint> stretch) in LevelInfo.Current!.File.Points)
                if (name.StartsWith("soft"))
                    Cross(name, stretch, int.Parse(words[1]), int.Parse(tyre), locked);
        }
        return 0;
    }

    /// <summary>
    /// How somebody goes through mud: km/h at which he comes and which he wants to keep, what he has switched on, and whether
    /// he stops in the middle of it.
    /// </summary>
    readonly record struct Manner(
        string Name,
        float Kmh,
        bool IsLow,
        bool IsLocked,
        bool Halts = false
    );

    /// <summary>
    /// Each entry costs another opening of the level per tyre. The last three repeat a steady 14
    /// km/h with a stop, to show whether the vehicle can start again from a standstill in mud.
    /// </summary>
    static readonly Manner[] Manners =
    [
        new("creeps", 12, false, false),
        new("comes fast", 40, false, false),
        new("low range", 14, true, false),
        new("low, locked", 14, true, true),
        new("halts in it", 14, false, false, true),
        new("halts, locked", 14, false, true, true),
        new("halts, both", 14, true, true, true),
    ];

    /// <summary>Goes through a soft stretch in one manner, without ever backing up, and prints how that goes.</summary>
    static void Wade(string name, List<LevelPoint> stretch, int model, int tyre, Manner manner)
    {
        VehiclePreset build = new(model);
        build.installedTires = build.installedRearTires = tyre;
        LevelPoint first = stretch[0];
        using TestDrive drive = ProvingGround.Spawn(
            build,
            first.Position.X,
            first.Position.Z,
            first.Heading,
            first.Position.Y + 0.2f
        );
        if (manner.IsLow)
            drive.Driver.ToggleRange(true);
        // Settles before the launch, so that it enters the stretch at the manner's speed and not
        // while still dropping from 0.2 m.
        drive.Run(1.5f);
        drive.Launch(manner.Kmh);
        WayDriver driver = new(drive, [.. stretch.Select(static p => p.Position)], manner.Kmh);
        // Stays infinite if no wheel gets mired, and is then printed like that.
        float slowest = float.PositiveInfinity;
        float deepest = 0;
        float way = 0;
        float inMud = 0;
        float still = 0;
        // Ends on arrival, after more than 5 seconds of standing, or after 60 seconds. Because
        // standing ends it too, the report asks the driver whether he is there and not whether the
        // time is NaN.
        float time = drive.Until(
            () => driver.IsThere || still > 5,
            60,
            () =>
            {
                // Has to come first: the pedals set below replace the driver's own, and only his
                // steering is taken over.
                driver.Steer();
                if (drive.Drivetrain.Gearbox.lowGearEngaged != manner.IsLow)
                    drive.Driver.ToggleRange(manner.IsLow);
                drive.Drivetrain.Differentials.Lock(manner.IsLocked);
                // The clock runs only while a wheel is mired, so the stop begins after 4 seconds
                // in mud and ends once 6 have been counted.
                bool halts = manner.Halts && inMud is > 4 and < 6;
                // Gas fades over the last 3 km/h: for a wish of 14 km/h it is full up to 11, half
                // at 12.5 and none from 14 on.
                drive.Set(
                    brake: halts ? 1 : 0,
                    throttle: halts ? 0 : Math.Clamp((manner.Kmh - drive.Kmh) / 3, 0, 1),
                    steer: drive.Driver.uiSteerInput
                );
                float deep = drive.Axles.allWheels.Max(static wheel => wheel.Effects.Mired);
                deepest = MathF.Max(deepest, deep);
                way += drive.Speed * ProvingGround.Frame;
                if (deep > 0)
                    (slowest, inMud) = (MathF.Min(slowest, drive.Kmh), inMud + ProvingGround.Frame);
                // Counts standing without a break: one frame at 1 km/h or more, or the planned
                // stop, sets it back to 0.
                still = drive.Kmh < 1 && !halts ? still + ProvingGround.Frame : 0;
            }
        );
        // Points count as 10 m apart, so 7 of them make a stretch of 60 m.
        Console.WriteLine(
            $"{name} of {10 * (stretch.Count - 1)} m, tyre {build.installedTires}, {manner.Name, -14}{(driver.IsThere ? $"through in {time, 4:F1} s" : $"held after {way, 4:F0} m")}, {inMud:F1} s in mud, {slowest:F1} km/h at least, mired {deepest:P0}, {drive.Vehicle.Get<VehicleInfo>()!.vehiclePreset!.dirtiness:P0} dirty"
        );
    }

    /// <summary>Sixty seconds for a stretch, at no more than 30 km/h, with full gas where it holds.</summary>
    static void Cross(string name, List<LevelPoint> stretch, int model, int tyre, bool locked)
    {
        VehiclePreset build = new(model);
        build.installedTires = build.installedRearTires = tyre;
        // The level must match the rope length in Reach, with which PullOn looks for trunks.
        build.auxValues[AuxIndex.WinchLevel] = 2;
        LevelPoint first = stretch[0];
        using TestDrive drive = ProvingGround.Spawn(
            build,
            first.Position.X,
            first.Position.Z,
            first.Heading,
            first.Position.Y + 0.2f
        );
        WayDriver driver = new(drive, [.. stretch.Select(static p => p.Position)], 30);
        float deepest = 0;
        float time = drive.Until(
            () => driver.IsThere,
            60,
            () =>
            {
                // The driver sets pedals and steering first. Below 12 km/h full gas replaces his
                // pedals, but only while SinceProgress is under 3; after that his own way of
                // getting free stands.
                driver.Steer();
                drive.Drivetrain.Differentials.Lock(locked);
                if (driver.SinceProgress < 3 && drive.Kmh < 12)
                    drive.Set(throttle: 1, steer: drive.Driver.uiSteerInput);
                foreach (Wheel wheel in drive.Axles.allWheels)
                    deepest = MathF.Max(deepest, wheel.Effects.Mired);
            }
        );
        string result = $"through in {time:F0} s";
        // The same vehicle goes on from where it got stuck, with 240 more seconds and the winch.
        // The depth printed at the end covers only the first attempt.
        if (float.IsNaN(time))
        {
            // Counts from the point the driver heads for: with 12 points and Next at 7, 50 m are
            // left. The same sum after winching shows what that gained.
            float left = 10 * (stretch.Count - driver.Next);
            time = drive.Until(() => driver.IsThere, 240, () => PullOn(drive, driver));
            result =
                $"held {left:F0} m before its end, "
                + (
                    float.IsNaN(time)
                        ? $"with the winch {10 * (stretch.Count - driver.Next):F0} m"
                        : $"with the winch out after {time:F0} s"
                );
        }
        Console.WriteLine(
            $"{name} of {10 * (stretch.Count - 1)} m, tyre {tyre}, {(locked ? "locked" : "open  ")}: {result}, mired {deepest:P0}"
        );
    }

    /// <summary>
    /// Filled anew for each search, to spare a list per frame.
    /// </summary>
    static readonly List<RopeHold> trunks = [];
    /// <summary>
    /// Seconds since the last rope was fastened; it also runs on while there is none, and fastening
    /// the next sets it to 0.
    /// </summary>
    static float pulling;

    /// <summary>Metres of rope on a winch of the second level.</summary>
    const float Reach = 40;

    /// <summary>Winds itself towards a trunk ahead with half gas, lets go before it and takes the next one; tail first if a rope has turned it round.</summary>
    static void PullOn(TestDrive drive, WayDriver driver)
    {
        VehicleInfo vehicle = drive.Vehicle.Get<VehicleInfo>()!;
        driver.Steer();
        // Negative when the next place lies behind the vehicle. Then the winch at the other end is
        // used, the first one lets go so that they don't pull against each other, and gas is left
        // off, as it would push the wrong way.
        bool isBehind = Vector3.Dot(drive.Vehicle.Forward, driver.Ahead - drive.Body.Position) < 0;
        Winch winch = vehicle.Ropes.GetWinch(isBehind)!;
        if (vehicle.Ropes.GetWinch(!isBehind) is { hasWinchTarget: true } other)
            other.Disconnect();
        drive.Set(throttle: isBehind ? 0 : 0.5f, steer: drive.Driver.uiSteerInput);
        pulling += ProvingGround.Frame;
        if (winch.hasWinchTarget)
        {
            winch.winchSpeed = 1;
            // One that fell, one that is reached and one that doesn't help.
            if (winch.actualWinchDistance < 4 || pulling > 45)
                winch.Disconnect();
            return;
        }
        // Without this, a new rope could be fastened after the end is reached.
        if (driver.IsThere)
            return;
        Vector3 from = winch.WinchPos!.Position;
        Vector3 ahead = driver.Ahead - from;
        trunks.Clear();
        LevelInfo.Current!.CollectAnchors(from, Reach, 0.9f, trunks);
        // Drops trunks nearer than 7 m, which would soon be let go at 4 m, and those more than
        // about 41 degrees off the way, whose cosine is below 0.75.
        trunks.RemoveAll(t =>
            Vector3.Distance(t.Place, from) < 7
            || Vector3.Dot(Maths.Normal(t.Place - from), Maths.Normal(ahead)) < 0.75f
        );
        trunks.Sort((a, b) => Off(a).CompareTo(Off(b)));
        foreach (RopeHold trunk in trunks)
        {
            Vector3 way = Maths.Normal(trunk.Place - from);
            LevelInfo.Current!.Solidify(from, way, Reach);
            // The rope needs a real collider in a clear line. Ground, the vehicle itself, a hit
            // under 6 m or no hit at all leads to the next trunk; anything else in between is
            // accepted and takes the hook. If none will do, the next frame searches again.
            if (
                !Physics.SphereCast(
                    from,
                    0.03f,
                    way,
                    Reach,
                    ~(1u << Layers.IgnoreRays),
                    out Hit hit
                )
                || hit.Collider is TerrainCollider
                || hit.Body == drive.Body
                || hit.Distance < 6
            )
                continue;
            winch.ConnectWinch(hit.Collider.Object, hit.Point);
            pulling = 0;
            return;
        }

        // 0 for a trunk straight ahead, about 0.09 at 25 degrees and 0.25 at the limit of the
        // filter, so sorting puts the straightest pull first.
        float Off(RopeHold trunk) =>
            1 - Vector3.Dot(Maths.Normal(trunk.Place - from), Maths.Normal(ahead));
    }
}
