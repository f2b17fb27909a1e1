using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// How far one vehicle has come in a race. A rival's also keeps it near the player: ahead of him it goes slower, behind him
/// it gets stronger, and far behind, where nobody sees it, it is set back closer to him.
/// </summary>
public partial class CarTracker : Component
{
    public bool playerCar;
    public bool isCircuit => manager.Living() is { numberOfLaps: > 1 };
    public int currentLap { get; private set; } = 1;

    /// <summary>The waypoint crossed last, and the last that was crossed in its order.</summary>
    public int newWaypointIndex { get; private set; }
    public int oldWaypointIndex { get; private set; }

    /// <summary>The waypoint before the last: rivals who are set back come from there.</summary>
    public GameObject? lastRecordedWaypointTransform;
    public int finalWaypointOfLapIndex;
    public RaceManager? manager;

    /// <summary>The vehicle's present place in the race, from 1.</summary>
    public int carPosition { get; private set; }

    /// <summary>The place in which the vehicle has finished; 0 while it is under way.</summary>
    public int place;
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

    /// <summary>The first waypoint was reached again, but the next lap isn't counted yet: the player's begins at the line, a rival's at the second waypoint.</summary>
    bool ClosesLap =>
        isCircuit && newWaypointIndex == 0 && oldWaypointIndex > finalWaypointOfLapIndex / 2;

    /// <summary>Metres along the course since the line, over all rounds.</summary>
    float gone;

    /// <summary>Metres from the first start to the last line.</summary>
    float RaceLength => manager!.waypoints!.Length * Math.Max(manager.numberOfLaps, 1);

    /// <summary>The finished share of the whole race, 0 to 1.</summary>
    public float PartDone => gone / RaceLength;

    /// <summary>Metres of the race that a vehicle has behind it.</summary>
    public float GetDistance()
    {
        if (manager is not { waypoints: { Length: > 0 } course })
            return 0;
        gone = course.Follow(Position, gone, isCircuit);
        float counted = gone;
        // The player's distance stops counting where he left out a part of the course, until he has been there.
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

    /// <summary>Metres before the last line from which on a vehicle that crosses it has arrived.</summary>
    const float LastMetres = 40;

    /// <summary>The vehicle has done the whole way but for the last metres to the line.</summary>
    public bool IsAtTheEnd => gone > RaceLength - LastMetres;

    /// <summary>Counts a waypoint that the vehicle has crossed.</summary>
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
        // With strict checkpoints, a player who was just put upright still has to pass his next waypoint, so it counts.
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
    }
}
