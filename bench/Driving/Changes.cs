using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;
using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Bench;

/// <summary>Changes a standing vehicle piece by piece and shows what comes of it, in figures and pictures.</summary>
static class Changes
{
    /// <summary>"DIR MODEL...".</summary>
    public static int Run(string[] words)
    {
        Window.Open(960, 600, "Changes", true);
        Renderer.ShadowDistance = 40;
        ProvingGround.Open();
        foreach (string model in words[1..])
            Show(int.Parse(model), words[0]);
        Window.Close();
        return 0;
    }

    static void Show(int model, string folder)
    {
        VehiclePreset build = new(model);
        TestDrive drive = ProvingGround.Spawn(build, 150, 300);
        VehicleInfo vehicle = drive.Drivetrain.vehicleInfo!;
        int number = 0;
        Apply("as it is", () => { });
        Apply("engine 5", () => build.engineUpgradeLevel = 5);
        Apply(
            "tyres",
            () =>
            {
                build.installedTires = build.installedRearTires = 4;
                vehicle.Get<WheelManager>()!.ResetWheels();
            }
        );
        Apply(
            "rims",
            () =>
            {
                build.installedRim = build.installedRearRim = new(5, 0);
                vehicle.Get<WheelManager>()!.ResetWheels();
            }
        );
        Apply("wheels of 40 inches", () => build.frontWheelSetup[0] = build.rearWheelSetup[0] = 40);
        Apply(
            "axles with coilovers",
            () =>
                build.frontSuspensionType = build.rearSuspensionType =
                    SuspensionTypes.CompSolidAxleCoilover
        );
        Apply("higher", () => Both(SuspensionSetupCategories.SpringLength, 0.15f));
        Apply("wider", () => Both(SuspensionSetupCategories.TrackW, 0.15f));
        Apply("front bumper", () => Fit(AttachmentCategories.Front, 1));
        Apply("spare wheel", () => build.bedSpare = build.roofSpare = true);
        Apply("luggage", () => build.bedGear = build.roofGear = true);
        Apply("bed", () => Fit(AttachmentCategories.Beds, 1));
        Apply("dual wheels behind", () => build.rearWheelSetup[WheelSetupSliders.Dually] = 1);
        GameObject.Destroy(vehicle.Object);
        Loop.RunFrame(ProvingGround.Frame);

        void Both(SuspensionSetupCategories value, float more)
        {
            build.frontSuspensionSetup[(int)value] += more;
            build.rearSuspensionSetup[(int)value] += more;
        }

        void Fit(AttachmentCategories category, int id)
        {
            for (int i = 0; i < build.installedAttachmentsExtensible.GetLength(1); i++)
                build.installedAttachmentsExtensible[(int)category, i] = i == id;
            vehicle.attachmentManager!.LoadInstalledAttachments();
        }

        void Apply(string what, Action change)
        {
            change();
            vehicle.carUpgrader!.Refresh();
            vehicle.carUpgrader.RefreshSpare();
            foreach (Attachment part in vehicle.Object.GetAllInChildren<Attachment>())
                part.InitRackGear();
            drive.Run(3);
            Wheel wheel = vehicle.axles!.frontAxle.leftWheel!;
            Wheel rear = vehicle.axles.rearAxle.leftWheel!;
            Console.WriteLine(
                $"{model} {what, -22} {drive.Drivetrain.maxPower, 4:F0} hp, {drive.Body.Mass, 5:F0} kg, body {vehicle.Object.Position.Y, 6:F3} m up, track {-2 * wheel.Object.LocalPosition.X:F2} m, wheelbase {wheel.Object.LocalPosition.Z - rear.Object.LocalPosition.Z:F2} m, tyre {wheel.radius:F3} m, grip in mud {wheel.tireRef!.myFrictions.mudGripMult:F2}"
            );
            foreach (CarCameras rig in GameObject.FindAll<CarCameras>(true))
                rig.Enabled = false;
            GameObject camera = Camera.Main!.Object;
            camera.Position = vehicle.Position + new Vector3(-5.4f, 2.8f, 1.4f);
            camera.LookAt(vehicle.Position + new Vector3(0, 0.8f, -0.2f));
            Loop.Draw += Renderer.Draw;
            Loop.RunFrame(ProvingGround.Frame);
            Loop.Draw -= Renderer.Draw;
            Renderer.SavePicture(Path.Combine(folder, $"change{model}-{number++:D2}.png"));
        }
    }
}
