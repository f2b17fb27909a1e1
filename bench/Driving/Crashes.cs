/*
 * Throws vehicles at an obstacle on the proving ground and prints hits, loose parts and timings,
 * with pictures saved to a folder. Run reads the obstacle, the heading and the models from its
 * words and calls Crash once for each model and speed. Crash spawns both parties, sets the body's
 * velocity directly instead of driving, and steps the simulation by hand so that physics and
 * drawing are timed apart. Renderer.Draw is subscribed to Loop.Draw only around the frames that
 * DrawFrame and Take want drawn.
 */
using System.Diagnostics;
using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>Drives vehicles into a wall: what comes of them, and whether the step in which it happens takes long.</summary>
static class Crashes
{
    /// <summary>"DIR [wall|post|truck] [front|side|rear] MODEL...": each at rising speeds, with pictures. 14_2 is a further body.</summary>
    public static int Run(string[] words)
    {
        Window.Open(1440, 900, "Crashes", true);
        Renderer.ShadowDistance = 40;
        ProvingGround.Open();
        // Nothing breaks in the first seconds of a level.
        while (GameStateManager.timeSinceLastSceneLoad < 8)
            Loop.RunFrame(ProvingGround.Frame);
        (string into, string[] models) = words switch
        {
            [_, "wall" or "post" or "truck", .. var others] => (words[1], others),
            _ => ("wall", words[1..]),
        };
        (float heading, models) = models switch
        {
            ["front", .. var others] => (0, others),
            ["side", .. var others] => (90, others),
            ["rear", .. var others] => (180, others),
            _ => (0f, models),
        };
        // Head-on crashes run at five speeds, those into a side or the rear at only two.
        foreach (string model in models)
        foreach (float kmh in heading == 0 ? (float[])[2, 15, 40, 80, 110] : [15, 60])
            Crash(model, kmh, into, heading, words[0]);
        Window.Close();
        return 0;
    }

    static void Crash(string model, float kmh, string into, float heading, string folder)
    {
        // The start is 8 m short of the obstacle's z of 300. The heading turns only the vehicle;
        // it travels along +Z whichever side leads.
        TestDrive drive = ProvingGround.Spawn(ProvingGround.Stock(model), 100, 292, heading);
        VehicleInfo vehicle = drive.Drivetrain.vehicleInfo!;
        GameObject obstacle = Obstacle(into);
        // Nor in the first after it was put down.
        for (int frame = 0; frame < 200; frame++)
            Loop.RunFrame(ProvingGround.Frame);
        drive.Drivetrain.AllowParking(false);
        vehicle.myBody!.Kinematic = false;
        // The division turns km/h into m/s: 40 becomes 11.1.
        vehicle.myBody.Velocity = new Vector3(0, 0, kmh / 3.6f);
        double longest = 0;
        double longestFrame = 0;
        // The median of nine pictures taken before the crash, so that one slow frame can't spoil
        // the comparison.
        double usualFrame = Enumerable.Range(0, 9).Select(_ => DrawFrame()).Order().ElementAt(4);
        int drawn = 0;
        for (int step = 0; step < 240; step++)
        {
            // The slowest goes on pushing against the wall.
            if (kmh < 5 && vehicle.myBody.Velocity.Z < kmh / 3.6f)
                vehicle.myBody.AddForce(vehicle.Object.Forward * (vehicle.myBody.Mass * 4));
            long start = Stopwatch.GetTimestamp();
            Loop.RunStep();
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            // A queued recalculation sets the count to 10, so pictures are timed in that step and
            // the nine after it. Other steps run an undrawn frame.
            drawn = vehicle.carDamage!.recalcQueued ? 10 : drawn - 1;
            if (drawn > 0)
                longestFrame = Math.Max(longestFrame, DrawFrame());
            else
                Loop.RunFrame(0);
        }
        List<SavedHitInfo> hits = vehicle.vehiclePreset!.savedHits;
        Attachment? loose = vehicle.carDamage!.DetachedAttachments.Find(part => part.detached);
        // DefaultIfEmpty gives a strongest hit of 0 where nothing was hit, since Max would throw
        // on an empty list.
        Console.WriteLine(
            $"{model} at {kmh} km/h: {hits.Count} hits, strongest {hits.Select(hit => hit.impulseMagnitude).DefaultIfEmpty().Max():F0} Ns, hanging: {(loose == null ? "nothing" : loose!.Name)}, longest step {longest:F1} ms, longest picture {longestFrame:F0} ms (usual {usualFrame:F0})"
        );
        GameObject.Destroy(obstacle);
        // The camera rigs are switched off because Take places the camera itself and then runs
        // frames, in which a rig could move it again.
        foreach (CarCameras rig in GameObject.FindAll<CarCameras>(true))
            rig.Enabled = false;
        string name = Path.Combine(folder, $"crash{model}-{heading}-{kmh}");
        Vector3 from = heading switch
        {
            90 => new Vector3(-1, 0.35f, 0.2f),
            180 => new Vector3(-0.55f, 0.35f, -0.85f),
            _ => new Vector3(0.55f, 0.35f, 0.85f),
        };
        Take(vehicle, from, name + ".png");
        if (loose != null)
            TearOff(vehicle, loose!, name);
        GameObject.Destroy(vehicle.Object);
        Loop.RunFrame(ProvingGround.Frame);
    }

    /// <summary>In the way of a vehicle's right half, or one that stands across it.</summary>
    static GameObject Obstacle(string kind)
    {
        if (kind == "truck")
            return ProvingGround.Spawn(17, 100.5f, 301, 90).Vehicle;
        GameObject obstacle = new(kind) { Position = new Vector3(100.6f, 1, 300) };
        obstacle.Add<BoxCollider>().Size =
            kind == "post" ? new Vector3(0.25f, 3, 0.25f) : new Vector3(1.2f, 2, 1);
        return obstacle;
    }

    /// <summary>Milliseconds that a picture takes while the game stands still.</summary>
    static double DrawFrame()
    {
        // The handler is attached for this one frame and taken off again, or later frames would
        // draw too and falsify the step loop.
        Loop.Draw += Renderer.Draw;
        long start = Stopwatch.GetTimestamp();
        Loop.RunFrame(0);
        Loop.Draw -= Renderer.Draw;
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    static void TearOff(VehicleInfo vehicle, Attachment loose, string name)
    {
        Take(vehicle, new Vector3(0, 0.15f, 1.1f), name + "-hangs.png");
        for (int blow = 0; blow < 4; blow++)
            loose.Damage(500);
        // The body is drawn back at 2 m/s for 60 frames, then held still for 120 while the part
        // can fall.
        for (int frame = 0; frame < 180; frame++)
        {
            vehicle.myBody!.Velocity = new Vector3(0, 0, frame < 60 ? -2 : 0);
            Loop.RunFrame(ProvingGround.Frame);
        }
        Take(vehicle, new Vector3(0.55f, 0.35f, 1.1f), name + "-torn.png");
    }

    static void Take(VehicleInfo vehicle, Vector3 from, string file)
    {
        GameObject camera = Camera.Main!.Object;
        float size = vehicle.vCom.dimensions.Z;
        // The offset is in vehicle lengths and in the vehicle's own axes: at a length of 4 m, 0.85
        // ahead means 3.4 m.
        camera.Position = vehicle.Object.TransformPoint(from * size);
        // Aims a quarter of the length towards the end that the camera stands at, so that the
        // damaged end fills the picture.
        camera.LookAt(
            vehicle.Object.TransformPoint(new Vector3(0, 0.7f, size * 0.25f * MathF.Sign(from.Z)))
        );
        Loop.RunFrame(ProvingGround.Frame);
        Loop.Draw += Renderer.Draw;
        Loop.RunFrame(ProvingGround.Frame);
        Loop.Draw -= Renderer.Draw;
        Renderer.SavePicture(file);
    }
}
