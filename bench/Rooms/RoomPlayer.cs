using System.Diagnostics;

namespace Vostrane.Bench;

/// <summary>A player with a whole game of his own but no picture, in a room with at least one other.</summary>
sealed class RoomPlayer
{
    readonly Stopwatch clock = Stopwatch.StartNew();
    double last;

    public double Seconds => clock.Elapsed.TotalSeconds;

    public VehicleInfo Truck => MultiplayerManager.instance.GetRegisteredSender()!;

    /// <summary>The vehicle of the other player, as this game shows it.</summary>
    public VehicleInfo Other =>
        GameObject.FindAll<VehicleInfo>().Find(vehicle => vehicle != Truck && !vehicle.aiCar)!;

    /// <summary>Enters a room, and waits until another player's vehicle is there and all stand on their wheels.</summary>
    public RoomPlayer(string name, string folder, string room, int level, VehiclePreset build)
    {
        DataFolder.Path = folder;
        Console.SetOut(TextWriter.Null);
        OpenGame.WithoutPicture();
        VehicleSpawner.presetForNextLevel = build;
        MultiplayerManager rooms = MultiplayerManager.instance;
        rooms.Naming.SetName(name, out _);
        rooms.Search.GoTo(room, level);
        while (
            rooms.Places.mySlot < 0
            || GameObject.FindAll<VehicleInfo>() is not { Count: > 1 } there
            || there.Exists(static vehicle => vehicle.spawning)
        )
            Frame();
        Wait(12);
    }

    /// <summary>Runs a frame, and answers how many milliseconds it took.</summary>
    public double Frame()
    {
        long begun = Stopwatch.GetTimestamp();
        double now = Seconds;
        Input.BeginFrame();
        Loop.RunFrame((float)Math.Clamp(now - last, 0.001, 0.1));
        last = now;
        double took = Seconds - now;
        Pace.Keep(begun, 1 / 60.0);
        return 1000 * took;
    }

    public void Wait(double seconds) => Until(static () => false, seconds);

    /// <summary>Plays on until something is true, or for so many seconds; answers whether it was.</summary>
    public bool Until(Func<bool> isTrue, double longest)
    {
        for (double begun = Seconds; Seconds < begun + longest; )
        {
            if (isTrue())
                return true;
            Frame();
        }
        return isTrue();
    }
}
