namespace Vostrane.Game;

/// <summary>Measures how far one vehicle has come in a race, and how far a rival is from the player.</summary>
public class CarTracker : Component
{
    public bool playerCar;
    public bool isCircuit => manager.Living() is { numberOfLaps: > 1 };
    public int currentLap { get; private set; } = 1;

    /// <summary>
    /// newWaypointIndex: index of the waypoint that the vehicle crossed last. oldWaypointIndex: index of the last one that it
    /// crossed in the right order.
    /// </summary>
    public int newWaypointIndex { get; private set; }
    public int oldWaypointIndex { get; private set; }

    public int finalWaypointOfLapIndex { get; private set; }
    public RaceManager? manager { get; private set; }

    /// <summary>Registers the vehicle in a race, so that its progress is measured.</summary>
    internal void Enter(RaceManager race)
    {
        manager = race;
        finalWaypointOfLapIndex = race.waypoints!.Last;
    }

    /// <summary>The vehicle's present place in the race, from 1.</summary>
    public int carPosition { get; private set; }

    /// <summary>The place in which the vehicle has finished; 0 while it is under way.</summary>
    public int place;

    /// <summary>Seconds from "GO!" to the finish; 0 while the vehicle is under way.</summary>
    public float Seconds { get; private set; }

    /// <summary>Records that the vehicle has finished.</summary>
    internal void Finish(int inPlace, float after) => (place, Seconds) = (inPlace, after);

    /// <summary>Whether this vehicle is a rival that is wrecked.</summary>
    public bool IsWrecked => aiCarController.Living() is { deadCar: true };
    SimpleAICarController? aiCarController;
    public MobileCarController? mcc { get; private set; }
    public Drivetrain? drivetrain { get; private set; }

    /// <summary>Whether this vehicle is a rival who is overtaking.</summary>
    public bool Overtakes => aiCarController.Living() is { Overtakes: true };

    protected override void OnCreated()
    {
        aiCarController = Get<SimpleAICarController>();
        mcc = Get<MobileCarController>();
        GameStateManager.Releaser += ReleaseReferences;
    }

    protected override void OnFirstFrame()
    {
        oldWaypointIndex = newWaypointIndex = 0;
        currentLap = 1;
        drivetrain = Get<Drivetrain>();
        aiCarController = Get<SimpleAICarController>();
    }

    void ReleaseReferences()
    {
        GameStateManager.Releaser -= ReleaseReferences;
        mcc = null;
    }

    protected override void OnDestroyed() => ReleaseReferences();

    /// <summary>
    /// Whether the vehicle is between two laps of a circuit: it has crossed the first waypoint again, but its new lap hasn't
    /// been counted yet.
    /// </summary>
    bool ClosesLap =>
        isCircuit && newWaypointIndex == 0 && oldWaypointIndex > finalWaypointOfLapIndex / 2;

    /// <summary>Metres driven along the course since the start line, over all laps.</summary>
    float gone;

    /// <summary>Length of the whole race in metres, over all laps.</summary>
    public float RaceLength => manager!.waypoints!.Length * Math.Max(manager.numberOfLaps, 1);

    /// <summary>The part of the whole race that the vehicle has finished, 0 to 1.</summary>
    public float PartDone => gone / RaceLength;

    /// <summary>The number of laps that the vehicle has driven, or the part of a sprint.</summary>
    public float Laps => gone / manager!.waypoints!.Length;

    /// <summary>
    /// The pace that the vehicle is expected to drive: a rival's own, and the player's usual one, or the quick driver's if nobody knows it.
    /// </summary>
    float Expected =>
        !playerCar && aiCarController.Living() is { } rival ? rival.Pace.Drawn
        : manager!.Meeting.Usual > 0 ? manager.Meeting.Usual
        : 1;

    /// <summary>The whole race's par time in seconds, and the part of the driver's time that belongs to the way driven so far, 0 to 1.</summary>
    public float ParTime => manager!.waypoints!.ParTo(RaceLength);
    public float ParDone => manager!.waypoints!.PartOfPar(gone, RaceLength, Expected);

    /// <summary>Metres a second that he may reach on this part of the way; 0 if nobody has measured it.</summary>
    public float ParSpeed => manager!.waypoints!.ParSpeed(gone, RaceLength, Expected);

    /// <summary>Returns the distance in metres that the vehicle has covered in the race.</summary>
    public float GetDistance()
    {
        if (manager is not { waypoints: { Length: > 0 } course })
            return 0;
        gone = course.Follow(Position, gone, isCircuit);
        float counted =
            playerCar && manager.Run.Living() is { } run
                ? run.DistanceThatCounts(gone, currentLap)
                : gone;
        // If the player has left out a part of the course, his counted distance stays there until he drives through it.
        if (playerCar && manager.strictPlayerCheckpoints)
            counted = MathF.Min(
                counted,
                (currentLap - 1) * course.Length + course.To(oldWaypointIndex + 2)
            );
        if (playerCar)
            manager.playerDistance = counted;
        return counted;
    }

    /// <summary>The skill of a rival's driver, 0 to 5.</summary>
    public int aiLevel;

    /// <summary>Metres along the course by which the rival is ahead of the player; negative if it is behind him.</summary>
    public float Lead { get; private set; }

    /// <summary>Metres from the rival to the player in a straight line.</summary>
    public float FromPlayer { get; private set; }

    /// <summary>Whether the player can't see the rival, because it is far away or behind his back.</summary>
    public bool IsOutOfSight =>
        FromPlayer > 100 || FromPlayer > 25 && aiCarController!.CamAngle < 90;

    /// <summary>Compares a rival with the player, twice a second.</summary>
    public void CompareWithPlayer()
    {
        if (playerCar || drivetrain == null || manager == null)
            return;
        Lead = GetDistance() - manager!.playerDistance;
        FromPlayer = Vector3.Distance(Position, manager.playerVectorPosition);
        aiCarController!.Pace.Step();
        drivetrain!.HelpRival(aiCarController.Pace.Help);
        // A rival that has finished disappears once nobody sees it, so that it doesn't block the road.
        if (place > 0 && IsOutOfSight)
            Object.Active = false;
    }

    /// <summary>The vehicle's place in the race. Finished vehicles keep theirs, and all others come after them.</summary>
    public int GetCarPosition(CarTracker?[] allCars)
    {
        float own = GetDistance();
        if (place > 0)
            return carPosition = place;
        carPosition = 1;
        foreach (CarTracker? other in allCars)
            if (other != null && (other!.place > 0 || other.GetDistance() > own))
                carPosition++;
        return carPosition;
    }

    /// <summary>
    /// A rival that crosses the finish line has only finished if at most this many metres of the race were left for it.
    /// Otherwise it has just begun the race or another lap.
    /// </summary>
    const float LastMetres = 40;

    /// <summary>Whether the vehicle has driven the whole race but for the last metres before the line.</summary>
    public bool IsAtTheEnd => gone > RaceLength - LastMetres;

    /// <summary>Counts a waypoint that the vehicle has crossed, given by its index on the course.</summary>
    public void AnalyzeCheckpoint(int index)
    {
        bool isNext = index == oldWaypointIndex + 1;
        if (playerCar)
        {
            // For a moment after the player was put back on the road, the waypoints that he crosses are ignored. If he must
            // pass all of them in order, the next one counts even then, or he would have to turn back for it.
            bool isStrict = manager is { strictPlayerCheckpoints: true };
            if (mcc is { resetTimeout: true } && !(isStrict && isNext))
                return;
            isNext |= !isStrict;
        }
        else if (index == 1 && oldWaypointIndex == finalWaypointOfLapIndex)
        {
            currentLap++;
            isNext = true;
        }
        newWaypointIndex = index;
        if (isNext && !ClosesLap)
            oldWaypointIndex = index;
    }

    /// <summary>Counts a lap that the player has completed.</summary>
    public void NewLap()
    {
        if (!playerCar)
            return;
        oldWaypointIndex = newWaypointIndex = 0;
        currentLap++;
        manager.Living()?.EndLap();
    }
}
