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
