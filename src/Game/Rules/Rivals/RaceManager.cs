using System.Collections;

namespace Vostrane.Game;

/// <summary>A race's standings, worked out twice a second.</summary>
public partial class RaceManager : BaseComponent
{
    /// <summary>Progress trackers of all vehicles, by grid slot; the player's is at index randomPlayerPos.</summary>
    public CarTracker?[] allCars = [];
    public int randomPlayerPos;

    /// <summary>The number of vehicles that have finished.</summary>
    public int Arrived { get; private set; }
    public int numberOfLaps;
    public int playerLap { get; private set; } = 1;
    public int playerPosition { get; private set; }
    public float playerDistance;

    /// <summary>
    /// Metres along the course from the player to the vehicle before him. If he leads, it is negative: the metres to the one
    /// behind him. Null if nobody else is on the way.
    /// </summary>
    public float? PlayerGap { get; private set; }
    public Vector3 playerVectorPosition { get; private set; }

    /// <summary>Seconds between two updates of the standings.</summary>
    const float Interval = 0.5f;

    // Waypoints of the race's course.
    public AIWaypoints? waypoints;
    public bool strictPlayerCheckpoints;

    /// <summary>The mission that the player drives, which counts his checkpoints.</summary>
    internal Mission? Run { get; set; }

    CarTracker? Player => allCars[randomPlayerPos].Living();

    public void Init() => StartRoutine(Watch());

    IEnumerator Watch()
    {
        Wait pause = Wait.Seconds(Interval);
        while (true)
        {
            yield return pause;
            ManualUpdate();
        }
    }

    /// <summary>Game time of "GO!", and of the beginning of the player's present lap.</summary>
    double began;
    double lapBegan;

    /// <summary>The pace that the player is expected to drive in this race; 0 in his first one.</summary>
    internal float ExpectedPace { get; set; }

    /// <summary>Seconds after which the player's pace so far tells how well he drives today, and the most that it counts.</summary>
    const float Tells = 20;
    const float BestForm = 1.2f;

    /// <summary>
    /// Part of the time lost by mishaps that his form leaves out: nobody waits for a fast driver who has hit a tree.
    /// </summary>
    const float Excused = 0.9f;

    /// <summary>How much faster the player has driven in this race than usual; 1 if he hasn't.</summary>
    internal float PlayersForm =>
        ExpectedPace > 0 && Elapsed > Tells && Player is { } player
            ? Math.Clamp(
                player.ParDone
                    * player.ParTime
                    / MathF.Max(
                        Tells,
                        Elapsed
                            - RivalPace.Start
                            - Excused * (Run.Living()?.Trouble.LostByMishap ?? 0)
                    )
                    / ExpectedPace,
                1,
                BestForm
            )
            : 1;

    /// <summary>Seconds since "GO!".</summary>
    internal float Elapsed => (float)(Clock.Time - began);

    /// <summary>The player's quickest lap in seconds; null before his first one, and in a sprint.</summary>
    public float? BestLap { get; private set; }

    /// <summary>Starts the clock, at "GO!".</summary>
    public void Begin() => began = lapBegan = Clock.Time;

    /// <summary>Records the time of a lap that the player has completed.</summary>
    internal void EndLap()
    {
        float lap = (float)(Clock.Time - lapBegan);
        BestLap = MathF.Min(BestLap ?? lap, lap);
        lapBegan = Clock.Time;
    }

    /// <summary>Records the final place and time of a vehicle that has crossed the finish line.</summary>
    public void Arrive(CarTracker car)
    {
        if (car.place > 0)
            return;
        car.Finish(++Arrived, Elapsed);
        if (car.playerCar && numberOfLaps > 1)
            EndLap();
        ManualUpdate();
    }

    /// <summary>Least time in seconds between the player's arrival and that of a rival behind him.</summary>
    const float Closest = 0.1f;

    /// <summary>
    /// The drivers with their times, the quickest first. A race ends when the player arrives, so the times of rivals behind
    /// him are estimated: as if they drove the rest as quickly as he did, whatever has held them up before.
    /// </summary>
    public RaceTime[] Times()
    {
        float now = Elapsed;
        float whole = Player is { PartDone: > 0 } player ? player.PartDone : 1;
        return
        [
            .. allCars
                .Where(static car => car != null)
                .Select(car => new RaceTime(
                    car!.Get<VehicleInfo>()!.vehiclePreset!,
                    TimeOf(car),
                    car.playerCar
                ))
                .OrderBy(static time => time.Seconds ?? float.PositiveInfinity),
        ];

        float? TimeOf(CarTracker car) =>
            car.place > 0 ? car.Seconds
            : car.IsWrecked || car.PartDone <= 0 ? null
            : now + MathF.Max((whole - car.PartDone) / whole * now, Closest);
    }

    public void ManualUpdate()
    {
        foreach (CarTracker? car in allCars)
            if (car != null)
                car!.GetCarPosition(allCars);
        if (Player is not { } player)
            return;
        playerPosition = Math.Clamp(player.carPosition, 1, 10);
        playerVectorPosition = player.Position;
        playerLap = player.currentLap;
        foreach (CarTracker? car in allCars)
            if (car != null)
                car!.CompareWithPlayer();
        PlayerGap = GapOf(player);
    }

    float? GapOf(CarTracker player)
    {
        float own = player.GetDistance();
        float? gap = null;
        foreach (CarTracker? other in allCars)
        {
            if (other == null || other == player || other!.place > 0)
                continue;
            float ahead = other.GetDistance() - own;
            if (playerPosition == 1 ? !(ahead < gap) && ahead <= 0 : ahead > 0 && !(ahead > gap))
                gap = ahead;
        }
        return gap;
    }
}
