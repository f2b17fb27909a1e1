using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Measures how far one vehicle has come in a race. It also keeps a rival near the player: ahead of him it drives slower,
/// behind him it gets stronger, and far behind and unseen it is moved closer.
/// </summary>
public partial class CarTracker : Component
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

    /// <summary>
    /// The waypoint before the one that the vehicle crossed last (so the name is misleading). A rival that is put back on the
    /// course starts there.
    /// </summary>
    public GameObject? lastRecordedWaypointTransform { get; private set; }
    public int finalWaypointOfLapIndex { get; private set; }
    public RaceManager? manager { get; private set; }

    /// <summary>Registers the vehicle in a race, so that its progress is measured.</summary>
    /// <param name="race">The race's standings.</param>
    /// <param name="start">
    /// The place at which the vehicle is put back on the course as long as it hasn't crossed any waypoint.
    /// </param>
    internal void Enter(RaceManager race, GameObject start)
    {
        (manager, lastRecordedWaypointTransform) = (race, start);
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
        StartRoutine(ResetTimer());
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

    /// <summary>Returns the distance in metres that the vehicle has covered in the race.</summary>
    public float GetDistance()
    {
        if (manager is not { waypoints: { Length: > 0 } course })
            return 0;
        gone = course.Follow(Position, gone, isCircuit);
        float counted = gone;
        // If the player has left out a part of the course, his counted distance stays there until he drives through it.
        if (playerCar && manager.strictPlayerCheckpoints)
            counted = MathF.Min(
                gone,
                (currentLap - 1) * course.Length + course.To(oldWaypointIndex + 2)
            );
        if (playerCar)
            manager.playerDistance = counted;
        return counted;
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

    /// <summary>
    /// Counts a waypoint that the vehicle has crossed. <c>index</c> is its index on the course, and
    /// <c>listedPreviousWaypoint</c> is the waypoint before it on the course.
    /// </summary>
    public void AnalyzeCheckpoint(int index, GameObject listedPreviousWaypoint)
    {
        if (!playerCar)
        {
            newWaypointIndex = index;
            if (index == 1 && oldWaypointIndex == finalWaypointOfLapIndex)
            {
                currentLap++;
                oldWaypointIndex = 0;
            }
            if (ClosesLap)
                lastRecordedWaypointTransform = listedPreviousWaypoint;
            else if (index == oldWaypointIndex + 1)
                Accept(index, listedPreviousWaypoint);
            return;
        }
        if (manager == null)
            return;
        // For a moment after the player was put back on the road, the waypoints that he crosses are ignored. If he must pass
        // all of them in order, the next one counts even then, or he would have to turn back for it.
        bool isNext = manager!.strictPlayerCheckpoints && index == oldWaypointIndex + 1;
        if (mcc is { resetTimeout: true } && !isNext)
            return;
        newWaypointIndex = index;
        if (lastRecordedWaypointTransform != listedPreviousWaypoint)
            manager.playerSecondToLastWaypoint = lastRecordedWaypointTransform;
        if (ClosesLap)
            lastRecordedWaypointTransform = listedPreviousWaypoint;
        else if (!manager.strictPlayerCheckpoints || isNext)
            Accept(index, listedPreviousWaypoint);
        manager.playerLastWaypoint = lastRecordedWaypointTransform;
    }

    void Accept(int index, GameObject previous) =>
        (oldWaypointIndex, lastRecordedWaypointTransform) = (index, previous);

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
