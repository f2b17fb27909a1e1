namespace Vostrane.Bench;

/// <summary>Pictures of models as they leave the factory, for the dealership's cards.</summary>
static class VehiclePictures
{
    const int Desert = 2;

    /// <summary>Its nose to the sun.</summary>
    const float Heading = 285;

    /// <summary>"DIR MODEL...": DIR/MODEL.png each.</summary>
    public static int Run(string[] words)
    {
        Window.Open(800, 450, "Cards", true);
        ProvingGround.Open(LevelList.BuildIndexOf(Desert));
        Quality.Current!.Apply(true, 2, 3, 1);
        LevelInfo level = LevelInfo.Current!;
        level.ShowLight(false);
        // On the sand beside the road.
        Vector3 place = level.File!.Starts[0].Position + new Vector3(-70, 0, -10);
        place.Y = level.File.HeightAt(place.X, place.Z);
        Directory.CreateDirectory(words[0]);
        foreach (string model in words[1..])
        {
            TestDrive drive = ProvingGround.Spawn(
                int.Parse(model),
                place.X,
                place.Z,
                Heading,
                place.Y + 0.5f
            );
            drive.Run(2);
            foreach (CarCameras rig in GameObject.FindAll<CarCameras>(true))
                rig.Enabled = false;
            VehicleInfo vehicle = drive.Drivetrain.vehicleInfo!;
            if (vehicle.GetInChildren<DriverFigure>(true) is { } driver)
                driver.Object.Active = false;
            Camera camera = Camera.Main!;
            camera.FieldOfView = 26;
            Vector3 way = Vector3.Transform(
                Vector3.Normalize(new Vector3(0.66f, 0.3f, 1)),
                Angles.ToRotation(0, Heading, 0)
            );
            camera.Position = vehicle.Size.Middle + 1.55f * vehicle.Size.Dimensions.Length() * way;
            camera.Object.LookAt(vehicle.Size.Middle);
            Loop.RunFrame(ProvingGround.Frame);
            // The first ones fill what mirrors show, and each adds to the picture.
            for (int i = 0; i < 20; i++)
                Renderer.Draw();
            Renderer.SavePicture(Path.Combine(words[0], $"{model}.png"));
            GameObject.Destroy(vehicle.Object);
            Loop.RunFrame(ProvingGround.Frame);
        }
        Window.Close();
        return 0;
    }
}
