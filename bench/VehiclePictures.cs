using System.Globalization;

namespace Vostrane.Bench;

/// <summary>
/// Pictures of vehicles for the dealership, as a graphics card draws them: one of each model and ready build for its card, and a
/// scene for each list.
/// </summary>
static class VehiclePictures
{
    const int Desert = 2;

    /// <summary>A vehicle in a level, as somebody sees it who stands there.</summary>
    /// <param name="Vehicle">A model's number or a ready build's name.</param>
    /// <param name="Level">Its number.</param>
    /// <param name="Place">Where the vehicle is in the picture.</param>
    /// <param name="Heading">Where one looks.</param>
    /// <param name="Away">Metres from the eye to the vehicle; 0: as far as it takes to fill the picture.</param>
    /// <param name="Turn">How far its nose is turned from that heading.</param>
    /// <param name="Height">Metres from the ground to the eye.</param>
    /// <param name="Field">Degrees from the picture's lower to its upper edge.</param>
    /// <param name="Kmh">How fast it goes by.</param>
    sealed record Scene(
        string Vehicle,
        int Level,
        Vector2 Place,
        float Heading,
        float Away,
        float Turn,
        float Height,
        float Field,
        float Kmh = 0
    );

    /// <summary>What stands for each of the dealership's lists. Cards show their middle, upright or wide.</summary>
    static readonly Dictionary<string, Scene> scenes = new()
    {
        ["Stock"] = new("9", 4, new(491, 346), 300, 8.5f, 215, 1.3f, 34),
        ["Premium"] = new("GRAND TOUR", 8, new(683.9f, 709.8f), 128, 10, 145, 1.2f, 34),
        ["OwnedShowroom"] = new("15", 1, new(554.6f, 405.7f), 344, 10, 215, 1.3f, 34),
        ["Crawlers"] = new("GRANITE", 7, new(624, 541), 209, 9, 150, 0.9f, 38),
        ["Allrounders"] = new("WANDERER", 8, new(451.8f, 535.3f), 332, 10, 205, 1.1f, 36, 22),
        ["Racers"] = new("COMET", 2, new(301, 127), 110, 9, 160, 0.8f, 36, 70),
        ["Brawlers"] = new("ANVIL", 5, new(505, 868), 18, 9, 202, 0.9f, 38, 30),
    };

    /// <summary>"DIR MODEL|BUILD...": DIR/MODEL.png each.</summary>
    public static int Cards(string[] words)
    {
        Window.Open(800, 450, "Cards", true, true);
        Open(Desert);
        foreach (string vehicle in words[1..])
            Take(
                new(vehicle, Desert, new(320, 100), 105, 0, 147, 1.8f, 26),
                Path.Combine(words[0], $"{vehicle}.png")
            );
        Window.Close();
        return 0;
    }

    /// <summary>"DIR LIST": DIR/ShopLIST.png.</summary>
    public static int Scenes(string[] words)
    {
        Window.Open(1440, 1200, "Scenes", true, true);
        Open(scenes[words[1]].Level);
        Take(scenes[words[1]], Path.Combine(words[0], $"Shop{words[1]}.png"));
        Window.Close();
        return 0;
    }

    static void Open(int level)
    {
        ProvingGround.Open(LevelList.BuildIndexOf(level));
        Quality.Current!.Apply(2, 3, 1);
        foreach (Mission mission in GameObject.FindAll<Mission>())
            mission.Object.Active = false;
    }

    static void Take(Scene scene, string file)
    {
        const float seconds = 2;
        LevelFile level = LevelInfo.Current!.File!;
        LevelInfo.Current.ShowLight(false);
        Vector3 sight = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(0, scene.Heading, 0));
        float heading = scene.Heading + scene.Turn;
        Vector3 start =
            new Vector3(scene.Place.X, 0, scene.Place.Y)
            - scene.Kmh
                / 3.6f
                * seconds
                * Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(0, heading, 0));
        TestDrive drive = ProvingGround.Spawn(
            BuildOf(scene.Vehicle),
            start.X,
            start.Z,
            heading,
            level.HeightAt(start.X, start.Z) + 0.5f
        );
        if (scene.Kmh > 0)
        {
            drive.Run(1);
            drive.Launch(scene.Kmh);
            drive.Set(throttle: 1);
        }
        drive.Run(seconds);
        foreach (CarCameras rig in GameObject.FindAll<CarCameras>(true))
            rig.Enabled = false;
        VehicleInfo vehicle = drive.Drivetrain.vehicleInfo!;
        if (scene.Kmh == 0 && vehicle.GetInChildren<DriverFigure>(true) is { } driver)
            driver.Object.Active = false;
        // The vehicle was dropped from half a metre: nobody wants to see the dust of that, nor a sheep that hides the wheels.
        if (scene.Kmh == 0)
            foreach (ParticleSystem dust in GameObject.FindAll<ParticleSystem>())
                dust.Visible = false;
        foreach (Animal animal in GameObject.FindAll<Animal>())
            animal.Object.Active = false;
        Camera camera = Camera.Main!;
        camera.FieldOfView = scene.Field;
        float away = scene.Away > 0 ? scene.Away : 1.55f * vehicle.Size.Dimensions.Length();
        Vector3 eye = vehicle.Size.Middle - away * sight;
        eye.Y = level.HeightAt(eye.X, eye.Z) + scene.Height;
        camera.Position = eye;
        camera.Object.LookAt(vehicle.Size.Middle);
        Loop.RunFrame(ProvingGround.Frame);
        OpenGame.DrawWell();
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        Renderer.SavePicture(file);
        GameObject.Destroy(vehicle.Object);
        Loop.RunFrame(ProvingGround.Frame);
    }

    /// <summary>A model as it leaves the factory, or a ready build by its name.</summary>
    static VehiclePreset BuildOf(string vehicle)
    {
        if (int.TryParse(vehicle, CultureInfo.InvariantCulture, out int model))
            return new VehiclePreset(model);
        TextAsset? build = Resources.Load<TextAsset>($"Shop/{vehicle}");
        return (build is null ? null : GarageManager.Instance.DeserializeJsonPreset(build))
            ?? throw new ArgumentException($"There is no build {vehicle}");
    }
}
