/*
 * Takes one vehicle per model through a fixed series of changes that build on each other, and
 * checks after each that one chosen figure moved within its limits. Show lists the steps. Its
 * local Apply carries a step out, lets the vehicle settle, compares the new Figures with those in
 * the shared variable last, prints a line and saves a picture. Because last is overwritten each
 * time, a step is judged against the one before it, not against the vehicle as spawned. Run
 * returns the verdict that Limits has gathered.
 */
using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;
using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Bench;

/// <summary>Changes a standing vehicle piece by piece and shows what comes of it, in figures with limits and in pictures.</summary>
static class Changes
{
    /// <summary>Horsepower, kilograms, metres, and how many corners all that shows has.</summary>
    readonly record struct Figures(
        float Power,
        float Mass,
        float Height,
        float Track,
        float Tyre,
        float Mud,
        float Corners
    );

    /// <summary>"DIR MODEL...".</summary>
    public static int Run(string[] words)
    {
        Window.Open(960, 600, "Changes", true);
        Renderer.ShadowDistance = 40;
        ProvingGround.Open();
        foreach (string model in words[1..])
            Show(int.Parse(model), words[0]);
        Window.Close();
        return Limits.Result();
    }

    static void Show(int model, string folder)
    {
        VehiclePreset build = new(model);
        TestDrive drive = ProvingGround.Spawn(build, 150, 300);
        VehicleInfo vehicle = drive.Drivetrain.vehicleInfo!;
        int number = 0;
        // All zeros, so the first step, which changes nothing, is checked on its whole mass:
        // between 500 and 9000 kg.
        Figures last = default;
        Apply("as it is", () => { }, static f => f.Mass, 500, 9000);
        Apply("engine 5", () => build.engineUpgradeLevel = 5, static f => f.Power, 50, 2000);
        Apply(
            "tyres",
            () =>
            {
                // The wheels are reset inside the change itself, so they already follow the new
                // numbers when Apply refreshes and measures.
                build.installedTires = build.installedRearTires = 4;
                vehicle.Get<WheelManager>()!.ResetWheels();
            },
            static f => f.Mud,
            -0.6f,
            0.6f
        );
        Apply(
            "rims",
            () =>
            {
                build.installedRim = build.installedRearRim = new(5, 0);
                vehicle.Get<WheelManager>()!.ResetWheels();
            },
            static f => f.Corners,
            -1e6f,
            1e6f
        );
        // A wheel of 40 inches has a radius of 20 × 0.0254 = 0.508 m. The limits are worked out
        // before Apply runs, so last still holds the previous step: from 0.40 m the radius must
        // grow by 0.108 m, give or take 0.02.
        Apply(
            "wheels of 40 inches",
            () => build.frontWheelSetup[0] = build.rearWheelSetup[0] = 40,
            static f => f.Tyre,
            0.508f - last.Tyre - 0.02f,
            0.508f - last.Tyre + 0.02f
        );
        Apply(
            "axles with coilovers",
            () =>
                build.frontSuspensionType = build.rearSuspensionType =
                    SuspensionTypes.CompSolidAxleCoilover,
            static f => f.Corners,
            -1e6f,
            1e6f
        );
        Apply(
            "higher",
            () => Both(SuspensionSetupCategories.SpringLength, 0.15f),
            static f => f.Height,
            0.02f,
            0.2f
        );
        // If each wheel moves out by the added 0.15 m, the track grows by 0.3 m, the middle of the
        // allowed range.
        Apply(
            "wider",
            () => Both(SuspensionSetupCategories.TrackW, 0.15f),
            static f => f.Track,
            0.2f,
            0.4f
        );
        Apply(
            "front bumper",
            () => Fit(AttachmentCategories.Front, 1),
            static f => f.Corners,
            -1e6f,
            1e6f
        );
        Apply(
            "spare wheel",
            () => build.bedSpare = build.roofSpare = true,
            static f => f.Corners,
            -1e6f,
            1e6f
        );
        Apply(
            "luggage",
            () => build.bedGear = build.roofGear = true,
            static f => f.Corners,
            -1e6f,
            1e6f
        );
        // Without a bed part there would be nothing to swap, and a figure that stays the same is
        // held against limits that exclude it, so the step is left out for such vehicles.
        if (
            vehicle
                .Object.GetAllInChildren<Attachment>()
                .Exists(static part => part.myCategory == AttachmentCategories.Beds)
        )
            Apply(
                "bed",
                () => Fit(AttachmentCategories.Beds, 1),
                static f => f.Corners,
                -1e6f,
                1e6f
            );
        Apply(
            "dual wheels behind",
            () => build.rearWheelSetup[WheelSetupSliders.Dually] = 1,
            static f => f.Mass,
            50,
            600
        );
        GameObject.Destroy(vehicle.Object);
        Loop.RunFrame(ProvingGround.Frame);

        void Both(SuspensionSetupCategories value, float more)
        {
            build.frontSuspensionSetup[(int)value] += more;
            build.rearSuspensionSetup[(int)value] += more;
        }

        void Fit(AttachmentCategories category, int id)
        {
            // Goes through the ids 0 to 99 so that the wanted one is marked as installed and the
            // others of the category are not. What the build owns is passed back as it was.
            for (int i = 0; i < 100; i++)
                build.SetPart((int)category, i, build.Owns((int)category, i), i == id);
            vehicle.attachmentManager!.LoadInstalledAttachments();
        }

        // Whatever is changed must show in its figure, by at least and at most so much.
        void Apply(string what, Action change, Func<Figures, float> figure, float least, float most)
        {
            // The order matters: the build is changed first, then the vehicle, its spare wheel and
            // its rack gear are brought into line, and three seconds of driving time let the
            // springs settle before height and track are read.
            change();
            vehicle.carUpgrader!.Refresh();
            vehicle.carUpgrader.WheelFitting.RefreshSpare();
            foreach (Attachment part in vehicle.Object.GetAllInChildren<Attachment>())
                part.InitRackGear();
            drive.Run(3);
            // Wheels are looked up again in every step instead of being kept, since a step may
            // have changed the axles or wheels.
            Wheel wheel = vehicle.axles!.frontAxle.leftWheel!;
            Wheel rear = vehicle.axles.rearAxle.leftWheel!;
            // The left wheel sits at a negative X, so -0.8 m gives a track of 1.6 m. Only visible
            // parts add to the corners, and a part without a mesh adds none.
            Figures now = new(
                drive.Drivetrain.Engine.maxPower,
                drive.Body.Mass,
                vehicle.Position.Y,
                -2 * wheel.Object.LocalPosition.X,
                wheel.radius,
                wheel.tireRef!.myFrictions.mudGripMult,
                vehicle
                    .Object.GetAllInChildren<MeshRenderer>()
                    .Where(static part => part.Visible)
                    .Sum(static part => part.Mesh?.Positions.Length ?? 0)
            );
            float by = figure(now) - figure(last);
            // Limits such as -1e6 to 1e6 contain 0, so they alone would accept a change without
            // effect. An unchanged figure is therefore checked as 0 against 0.001 to 1, which it
            // cannot meet.
            string changed =
                by == 0 ? Limits.Check(0, 1e-3f, 1) : Limits.Check(by, least, most, "0.##");
            last = now;
            Console.WriteLine(
                $"{model} {what, -22} by {changed, 7}; {drive.Drivetrain.Engine.maxPower, 4:F0} hp, {drive.Body.Mass, 5:F0} kg, body {vehicle.Object.Position.Y, 6:F3} m up, track {-2 * wheel.Object.LocalPosition.X:F2} m, wheelbase {wheel.Object.LocalPosition.Z - rear.Object.LocalPosition.Z:F2} m, tyre {wheel.radius:F3} m, grip in mud {wheel.tireRef!.myFrictions.mudGripMult:F2}"
            );
            // The vehicle's own camera rigs are switched off before the main camera is placed by
            // hand.
            foreach (CarCameras rig in GameObject.FindAll<CarCameras>(true))
                rig.Enabled = false;
            GameObject camera = Camera.Main!.Object;
            camera.Position = vehicle.Position + new Vector3(-5.4f, 2.8f, 1.4f);
            camera.LookAt(vehicle.Position + new Vector3(0, 0.8f, -0.2f));
            // Drawing is hooked in for this single frame, so the seconds of settling run without
            // this handler and the picture shows the settled vehicle.
            Loop.Draw += Renderer.Draw;
            Loop.RunFrame(ProvingGround.Frame);
            Loop.Draw -= Renderer.Draw;
            // Numbers count the steps actually taken: the dual wheels are picture 12 for a vehicle
            // with a bed and 11 for one without.
            Renderer.SavePicture(Path.Combine(folder, $"change{model}-{number++:D2}.png"));
        }
    }
}
