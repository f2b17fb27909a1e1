using System.Diagnostics;

namespace Vostrane.Bench;

/// <summary>A new player's visit to the yard and to one level after another, each with a drive along its first road.</summary>
static class Tour
{
    /// <summary>Game seconds between two frames. Few frames show as much of a level as many.</summary>
    public const float Between = 0.1f;

    static readonly int[] vehicles = [1, 4, 7, 12, 17, 23];

    /// <summary>Begins in the yard, in an open window, with six vehicles.</summary>
    public static void Begin()
    {
        // Sounds that play are unpacked into memory.
        Sound.Open();
        Loop.Draw += Renderer.Draw;
        // As for a player: slow work may be put off to a later frame.
        Clock.IsStepped = false;
        Go(LevelList.Menu);
        // The first menu gives a new player his first garage, so ours comes after it.
        GarageManager garage = GarageManager.Instance;
        garage.garageData.ownedVehicles = [];
        foreach (int vehicle in vehicles)
            garage.AddStockVehicleToGarage(vehicle, 0);
        Go(LevelList.Menu);
    }

    /// <summary>Takes one of the vehicles for the next level.</summary>
    public static void Choose(int vehicle) =>
        GarageManager.Instance.Select(vehicle % vehicles.Length);

    /// <summary>Loads a scene by its build index and stays there for a moment.</summary>
    public static void Go(int scene)
    {
        // Behind the loading screen everything gets ready for the first picture.
        UIManager.ShowMenuS(UIManager.MenusEnum.LoadingPanel);
        GameStateManager.Instance.LoadSceneConservatively(scene);
        do Frame();
        while (
            GameStateManager.Instance.IsLoading
            || UIManager.GetInstance() is not { Opening.firstMenuShown: true }
        );
        Stay(4);
    }

    public static void Stay(float seconds)
    {
        for (int i = 0; i < seconds / Between; i++)
            PlayFrame();
    }

    /// <summary>Drives along the level's first road.</summary>
    public static void Drive(float seconds, Action<int> afterFrame)
    {
        TestDrive drive = new(PlayerVehicle.Object!);
        Stay(1);
        WayDriver driver = new(
            drive,
            [.. LevelInfo.Current!.File!.Points["road0"].Select(static point => point.Position)]
        );
        for (int frame = 0; frame < seconds / Between; frame++)
        {
            if (!driver.IsThere)
                driver.Steer();
            PlayFrame();
            afterFrame(frame);
        }
    }

    /// <summary>Runs a frame in real time, because some memory is given back only seconds after loading.</summary>
    static void PlayFrame()
    {
        long begun = Stopwatch.GetTimestamp();
        Frame();
        Pace.Keep(begun, Between);
    }

    static void Frame()
    {
        Loop.RunFrame(Between);
        Window.Present();
    }
}
