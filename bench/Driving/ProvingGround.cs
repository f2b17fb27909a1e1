using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>The proving ground without a window, on which one vehicle after another is driven by program.</summary>
static class ProvingGround
{
    public const float Frame = 1 / 60f;

    /// <summary>Middle of each strip, in the order in which they lie.</summary>
    public static readonly (string Name, float X)[] Strips =
    [
        ("tarmac", 100),
        ("gravel", 140),
        ("dirt", 180),
        ("grass", 220),
        ("mud", 260),
        ("sand", 300),
        ("snow", 340),
        ("ice", 380),
    ];

    /// <summary>Opens the proving ground, or another level by its build index.</summary>
    public static void Open(int level = LevelList.ProvingGround)
    {
        OpenGame.TellOnlyErrors();
        Loop.Reset();
        ImageTexture.Install();
        ModelTemplates.Install();
        NativeManager.isUnsaved = true;
        Managers.CreateWithoutInterface();
        LevelList.Register();
        Loading loading = Scenes.Load(level);
        while (!loading.IsDone)
            Loop.RunFrame(Frame);
        if (StartGame.Current == null)
            throw new InvalidOperationException("the level has no controller");
        // The level starts with the player's own vehicle, which would stand in the way.
        for (int frame = 0; frame < 10; frame++)
            Loop.RunFrame(Frame);
        GameObject.Destroy(PlayerVehicle.Object);
        Loop.RunFrame(Frame);
    }

    /// <summary>The stock build of a model, or of one of its further bodies, such as "14_2".</summary>
    public static VehiclePreset Stock(string name)
    {
        string[] numbers = name.Split('_');
        return new VehiclePreset(
            int.Parse(numbers[0]),
            true,
            numbers.Length > 1 ? int.Parse(numbers[1]) : 0
        );
    }

    /// <summary>
    /// The build that a word names: "2" is the stock one of model 2, "2:39.5" has tyres of 39.5 inches, "2:39.5:1.6" springs
    /// 1.6 times as long as stock ones, too, and "2:39.5:CrawlerPro" a set-up that the workshop offers; "2:39.5:1.6:3" has an engine of level 3. Wheels and suspension
    /// have the lowest upgrade level that allows it.
    /// </summary>
    public static VehiclePreset Build(string word)
    {
        string[] parts = word.Split(':');
        VehiclePreset build = new(int.Parse(parts[0]));
        if (parts.Length > 3)
            build.Upgrade(0, int.Parse(parts[3]));
        if (parts.Length == 1)
            return build;
        // A build gets the values of its wheels and springs when it is first driven.
        using TestDrive drive = Spawn(build, 800, 500);
        CarUpgrader upgrader = drive.Vehicle.Get<CarUpgrader>()!;
        float inches = float.Parse(parts[1]);
        build.frontWheelSetup[WheelSetupSliders.WheelRadius] = inches;
        build.rearWheelSetup[WheelSetupSliders.WheelRadius] = inches;
        Raise(2, level => upgrader.WheelFitting.LargestTyre(level) >= inches);
        if (parts.Length == 2)
            return build;
        if (float.TryParse(parts[2], out float longer))
        {
            build.frontSuspensionSetup[0] *= longer;
            build.rearSuspensionSetup[0] *= longer;
        }
        else
        {
            SuspensionPrebuilt offer = SuspensionStyles
                .For(upgrader.Stock)
                .First(style => style.BuildStyle.ToString() == parts[2] || style.name == parts[2]);
            build.FitAxles(offer.frontSuspensionType, offer.rearSuspensionType);
            build.SetSuspension(offer.frontSuspensionValues!, offer.rearSuspensionValues!);
            build.RaiseSuspension(offer.requiredSuspensionLevel);
        }
        float travel = build.frontSuspensionSetup[0];
        Raise(1, level => upgrader.SuspensionFitting.LongestTravel(level) >= travel);
        return build;

        void Raise(int upgrade, Func<int, bool> isEnough)
        {
            while (!isEnough(build.UpgradeLevel(upgrade)) && build.UpgradeLevel(upgrade) < 10)
                build.Upgrade(upgrade, build.UpgradeLevel(upgrade) + 1);
        }
    }

    /// <summary>The model's name, followed by what <see cref="Build"/> changes.</summary>
    public static string NameOf(string word)
    {
        string[] parts = word.Split(':', 2);
        string name = ((DefaultAttachmentData.ReadableVehicleNames)int.Parse(parts[0])).ToString();
        return parts.Length > 1 ? $"{name} {parts[1]}" : name;
    }

    /// <summary>A vehicle that has settled with its engine running.</summary>
    public static TestDrive Spawn(int model, float x, float z, float heading = 0, float y = 0) =>
        Spawn(new VehiclePreset(model), x, z, heading, y);

    public static TestDrive Spawn(
        VehiclePreset build,
        float x,
        float z,
        float heading = 0,
        float y = 0
    )
    {
        GameObject vehicle = VehicleFactory.Create(build, new Vector3(x, y, z), heading).Object;
        while (vehicle.Get<VehicleInfo>()!.spawning)
            Loop.RunFrame(Frame);
        PlayerVehicle.Select(vehicle);
        vehicle.Get<CarDynamics>()!.SetController("axis");
        return new TestDrive(vehicle);
    }
}
