using System.Diagnostics;
using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>Drives vehicles into a wall: what comes of them, and whether the step in which it happens takes long.</summary>
static class Crashes
{
    /// <summary>"DIR MODEL...": each at rising speeds, with pictures.</summary>
    public static int Run(string[] words)
    {
        Window.Open(1440, 900, "Crashes", true);
        Renderer.ShadowDistance = 40;
        ProvingGround.Open();
        // Nothing breaks in the first seconds of a level.
        while (GameStateManager.timeSinceLastSceneLoad < 8)
            Loop.RunFrame(ProvingGround.Frame);
        foreach (string model in words[1..])
        foreach (float kmh in (float[])[2, 15, 40, 80, 110])
            Crash(int.Parse(model), kmh, words[0]);
        Window.Close();
        return 0;
    }

    static void Crash(int model, float kmh, string folder)
    {
        TestDrive drive = ProvingGround.Spawn(model, 100, 292);
        VehicleInfo vehicle = drive.Drivetrain.vehicleInfo!;
        // Nor in the first after it was put down.
        for (int frame = 0; frame < 200; frame++)
            Loop.RunFrame(ProvingGround.Frame);
        GameObject wall = new("Wall") { Position = new Vector3(100.6f, 1, 300) };
        wall.Add<BoxCollider>().Size = new Vector3(1.2f, 2, 1);
        drive.Drivetrain.controllingFreeze = vehicle.myBody!.Kinematic = false;
        vehicle.myBody.Velocity = new Vector3(0, 0, kmh / 3.6f);
        double longest = 0;
        for (int step = 0; step < 240; step++)
        {
            // The slowest goes on pushing against the wall.
            if (kmh < 5 && vehicle.myBody.Velocity.Z < kmh / 3.6f)
                vehicle.myBody.AddForce(vehicle.Object.Forward * (vehicle.myBody.Mass * 4));
            long start = Stopwatch.GetTimestamp();
            Loop.RunStep();
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            Loop.RunFrame(0);
        }
        List<SavedHitInfo> hits = vehicle.vehiclePreset!.savedHits;
        Attachment? loose = vehicle.carDamage!.DetachedAttachments.Find(part => part.detached);
        Console.WriteLine(
            $"{model} at {kmh} km/h: {hits.Count} hits, strongest {hits.Select(hit => hit.impulseMagnitude).DefaultIfEmpty().Max():F0} Ns, hanging: {(loose == null ? "nothing" : loose!.Name)}, longest step {longest:F1} ms"
        );
        GameObject.Destroy(wall);
        foreach (CarCameras rig in GameObject.FindAll<CarCameras>(true))
            rig.Enabled = false;
        string name = Path.Combine(folder, $"crash{model}-{kmh}");
        Take(vehicle, new Vector3(0.55f, 0.35f, 0.85f), name + ".png");
        if (loose != null)
            TearOff(vehicle, loose!, name);
        GameObject.Destroy(vehicle.Object);
        Loop.RunFrame(ProvingGround.Frame);
    }

    static void TearOff(VehicleInfo vehicle, Attachment loose, string name)
    {
        Take(vehicle, new Vector3(0, 0.15f, 1.1f), name + "-hangs.png");
        for (int blow = 0; blow < 4; blow++)
            loose.Damage(500);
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
        float size = vehicle.vCom!.dimensions.Z;
        camera.Position = vehicle.Object.TransformPoint(from * size);
        camera.LookAt(vehicle.Object.TransformPoint(new Vector3(0, 0.7f, size * 0.25f)));
        Loop.RunFrame(ProvingGround.Frame);
        Loop.Draw += Renderer.Draw;
        Loop.RunFrame(ProvingGround.Frame);
        Loop.Draw -= Renderer.Draw;
        Renderer.SavePicture(file);
    }
}
