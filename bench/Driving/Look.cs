using System.Globalization;
using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>Pictures of vehicles from all sides, without a display.</summary>
static class Look
{
    /// <summary>
    /// "DIR SIDES MODEL...": sides are letters out of front, rear, left, top, bottom, under the tail, wheel, and k for full lock;
    /// n and h are the nose and the hind end from near, i is the inside, s a wheel at speed.
    /// m and d show where the middle and the distant form take over, each beside the finer one.
    /// </summary>
    public static int Run(string[] words)
    {
        Window.Open(960, 600, "Look", true);
        Renderer.ShadowDistance = 40;
        ProvingGround.Open();
        foreach (string word in words[2..])
            Show(word, words[1], words[0]);
        Window.Close();
        return 0;
    }

    static void AddBump()
    {
        GameObject bump = new("Bump") { Position = new Vector3(149, 0, 301.5f) };
        bump.Add<BoxCollider>().Size = new Vector3(1.1f, 0.5f, 1.6f);
        MeshRenderer renderer = bump.Add<MeshRenderer>();
        renderer.Mesh = Shapes.Box(new Vector3(1.1f, 0.5f, 1.6f));
        renderer.Materials = [MaterialLibrary.Get("medGrey")];
    }

    /// <summary>A model's number, or one with changes to its build, such as "11:suspensionUpgradeLevel=5", "11:parts=Top5,Front6" or "11_2"; "wheels=20,3,5" are rims, tyres and their size, "mainColor=#c2271db0" ends with the gloss; "moved=1" drives moving parts to their ends.</summary>
    static void Show(string word, string sides, string folder)
    {
        string[] changes = word.Split(':');
        VehiclePreset build = ProvingGround.Stock(changes[0]);
        foreach (string change in changes[1..])
        {
            string[] words = change.Split('=');
            string? problem =
                words[0] == "parts" ? AttachmentManager.FitTo(build, words[1].Split(','))
                : words[0] == "wheels" ? PutOnWheels(build, words[1].Split(','))
                : words[1].StartsWith('#') ? Paint(build, words[0], words[1])
                : words[0] == "moved" ? null
                : ObjectText.Set(build, words[0], words[1]);
            if (problem is not null)
                Console.WriteLine(problem);
        }
        // Something under the left front wheel shows how the axles move.
        if (sides.Contains('b'))
            AddBump();
        TestDrive drive = ProvingGround.Spawn(build, 150, 300);
        VehicleInfo vehicle = drive.Drivetrain.vehicleInfo!;
        drive.Run(1.5f);
        if (Array.Find(changes, static change => change.StartsWith("moved=")) is { } moved)
            foreach (AuxControl control in vehicle.RefreshAuxControls())
                control.SetPercentage(float.Parse(moved[6..], CultureInfo.InvariantCulture));
        foreach (CarCameras rig in GameObject.FindAll<CarCameras>(true))
            rig.Enabled = false;
        Vector3 middle = vehicle.Position + new Vector3(0, 0.8f, 0);
        float size = vehicle.vCom.dimensions.Z;
        foreach (char side in sides)
        {
            if (side is 'm' or 'd')
            {
                Compare(
                    vehicle,
                    Path.Combine(folder, $"{word.Replace('/', '_')}{side}"),
                    side == 'm' ? 0.4f : 0.12f
                );
                continue;
            }
            if (side == 's')
            {
                drive.Set(throttle: 1);
                drive.Run(9);
                middle = vehicle.Position + new Vector3(0, 0.8f, 0);
            }
            Vector3 from = side switch
            {
                'f' => new Vector3(0.75f, 0.25f, 1),
                'r' => new Vector3(-0.75f, 0.35f, -1),
                'l' => new Vector3(-1.25f, 0.05f, 0),
                'n' => new Vector3(0.42f, 0.12f, 0.72f),
                'h' => new Vector3(-0.42f, 0.16f, -0.72f),
                't' => new Vector3(-0.3f, 1.1f, 0.2f),
                'b' => new Vector3(0.35f, -0.08f, 1),
                'u' => new Vector3(-0.35f, -0.08f, -1),
                _ => new Vector3(-0.6f, 0, 0.55f),
            };
            Camera.Main!.Near = 0.08f;
            GameObject camera = Camera.Main.Object;
            camera.Position = middle + from * size;
            camera.LookAt(middle);
            if (side is 'w' or 'k' or 's')
            {
                Vector3 wheel = vehicle.axles!.frontAxle.leftWheel!.newContavo.wheel.worldPosition;
                camera.Position = wheel + new Vector3(-1.5f, 0.25f, 0.9f);
                camera.LookAt(wheel);
            }
            if (side == 'i')
            {
                GameObject eye = vehicle.Object.Find("Fixed_Camera_Driver_View")!;
                camera.SetPose(eye.Position, eye.Rotation);
            }
            if (side == 'k')
            {
                drive.Set(steer: 1);
                drive.Run(1.5f);
            }
            Loop.Draw += Renderer.Draw;
            Loop.RunFrame(ProvingGround.Frame);
            Loop.Draw -= Renderer.Draw;
            Renderer.SavePicture(Path.Combine(folder, $"{word.Replace('/', '_')}{side}.png"));
        }
        GameObject.Destroy(vehicle.Object);
        Loop.RunFrame(ProvingGround.Frame);
    }

    static string? PutOnWheels(VehiclePreset build, string[] numbers)
    {
        int[] n = [.. numbers.Select(int.Parse)];
        build.installedRims = build.installedRearRims = n[0];
        build.installedTires = build.installedRearTires = n[1];
        build.tireLevel = build.tireRearLevel = n[2];
        build.installedRim = build.installedRearRim = new(n[0], 0);
        return null;
    }

    static string? Paint(VehiclePreset build, string field, string colour)
    {
        if (typeof(VehiclePreset).GetField(field) is not { } known)
            return $"There is no colour {field}";
        known.SetValue(build, new SerializableColor(Color.Parse(colour)));
        return null;
    }

    /// <summary>Pictures from where a vehicle is just as large as that part of the picture, with the finer and the plainer form.</summary>
    static void Compare(VehicleInfo vehicle, string path, float size)
    {
        GameObject camera = Camera.Main!.Object;
        float radius = vehicle.vCom.dimensions.Length() / 2;
        float away = radius / size / MathF.Tan(Camera.Main.FieldOfView * Angles.ToRadians / 2);
        camera.Position = vehicle.Position + Vector3.Normalize(new Vector3(0.75f, 0.25f, 1)) * away;
        camera.LookAt(vehicle.Position + new Vector3(0, 0.8f, 0));
        foreach (
            (float bias, string name) in ((float, string)[])[(1.3f, "finer"), (0.7f, "plainer")]
        )
        {
            Renderer.DetailBias = Renderer.GroupDetailBias = bias;
            Loop.Draw += Renderer.Draw;
            Loop.RunFrame(ProvingGround.Frame);
            Loop.Draw -= Renderer.Draw;
            Renderer.SavePicture($"{path}-{name}.png");
        }
        Renderer.DetailBias = Renderer.GroupDetailBias = 1;
    }
}
