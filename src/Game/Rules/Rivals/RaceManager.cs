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
    internal const float Interval = 0.5f;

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

    /// <summary>
    /// The player's usual pace and the rivals who race for it. Whoever starts the same race again meets the same ones with nearly the same
    /// times, until he has won.
    /// </summary>
    internal Meeting Meeting { get; set; } = new("", 0, 0, 0, 0, 0);

    /// <summary>
    /// How much faster or slower the player drives in this race than usual, without his mishaps. The rivals find that out in the first
    /// part of it. From then on everybody drives his own time.
    /// </summary>
    internal float PlayersForm => Meeting.Form;

    /// <summary>The part of the race in which it is found out, and the seconds from which his driving tells something.</summary>
    const float Finding = 0.5f;
    const float Tells = 8;

    /// <summary>Seconds that the crowd after the start costs everybody, which par times don't contain.</summary>
    const float InTheCrowd = 1.2f;

    /// <summary>How much of the difference counts: who is quick at the beginning isn't always as quick in the rest.</summary>
    const float Telling = 0.95f;

    /// <summary>Limits of the form, and the most by which it changes in a second.</summary>
    const float WorstForm = 0.82f;
    const float BestForm = 1.3f;
    const float Changing = 0.04f;

    void FindForm(CarTracker player)
    {
        if (Meeting.IsKnown || Meeting.Usual <= 0 || Driven < Tells || player.place > 0)
            return;
        float part = player.ParDone;
        if (part > Finding)
        {
            Meeting.IsKnown = true;
            return;
        }
        float form =
            1 + Telling * (part * player.ParTime / (Driven - InTheCrowd) / Meeting.Usual - 1);
        Meeting.Form = Maths.MoveTowards(
            Meeting.Form,
            Math.Clamp(form, WorstForm, BestForm),
            Changing * Interval
        );
    }

    /// <summary>Seconds that the player has driven since the start, without what he lost by mishaps.</summary>
    float Driven =>
        MathF.Max(Elapsed - waypoints!.Start - (Run.Living()?.Trouble.LostByMishap ?? 0), 1);

    /// <summary>The least part of their pace that rivals keep after the player has lost to them: they are met again, not replaced.</summary>
    const float Kept = 0.95f;

    /// <summary>
    /// Remembers how a lost race was driven: the rivals aren't too fast for that the next time, so that a clean drive wins it.
    /// </summary>
    void RememberLoss(CarTracker player)
    {
        Meeting.Losses++;
        if (Meeting.Usual > 0)
            Meeting.Form = Math.Clamp(
                player.ParTime / Driven / Meeting.Usual,
                Kept * Meeting.Form,
                Meeting.Form
            );
    }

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
        if (car.playerCar)
        {
            Meeting.IsWon = car.place == 1;
            if (!Meeting.IsWon)
                RememberLoss(car);
            if (numberOfLaps > 1)
                EndLap();
        }
        ManualUpdate();
    }

    /// <summary>Least time in seconds between the player's arrival and that of a rival behind him.</summary>
    const float Closest = 0.1f;

    /// <summary>
    /// The drivers with their times, the quickest first. A race ends when the player arrives, so the times of rivals behind
    /// him are estimated: as if they drove the rest as quickly as he did, whatever has held them up before. Metres on a fast stretch
    /// take less time than those in hairpins.
    /// </summary>
    public RaceTime[] Times()
    {
        float now = Elapsed;
        float whole = Player is { ParDone: > 0 } player ? player.ParDone : 1;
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
            : car.IsWrecked || car.ParDone <= 0 ? null
            : now + MathF.Max((whole - car.ParDone) / whole * now, Closest);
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
        FindForm(player);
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
