namespace Vostrane.Game;

/// <summary>Derby tactics of a rival: whom to ram, and when to flee.</summary>
public partial class SimpleAICarController
{
    public bool derbyMode { get; private set; }

    /// <summary>Makes the vehicle fight in a derby instead of racing, and gives it <c>points</c> hit points.</summary>
    internal void Fight(float points)
    {
        derbyMode = true;
        hitPoints = maxHitPoints = points;
    }

    /// <summary>Vehicles to attack; the player is listed twice, which makes him the favourite.</summary>
    public List<GameObject> chaseTargets { get; private set; } = [];

    /// <summary>The arena's start places; a damaged rival flees to one of them.</summary>
    public List<GameObject> fleeTargets { get; private set; } = [];
    bool chasing;
    bool fleeing;
    float derbyDistanceToTarget;
    float previousDistanceToTarget;
    int countOfNotCatchingUp;
    int pickingMaxRecursion;

    /// <summary>
    /// Picks a random vehicle to attack, or a place to flee to. The more hit points this vehicle has left, the more likely it
    /// attacks.
    /// </summary>
    public void PickRandomTarget()
    {
        if (!derbyMode)
            return;
        if (Math.Clamp(hitPoints, 0, 100) <= Chance.Game.Range(0, 100))
        {
            (chasing, fleeing, pickingMaxRecursion) = (false, true, 0);
            currentTarget = AnyOf(fleeTargets);
            return;
        }
        (chasing, fleeing) = (true, false);
        currentTarget = AnyOf(chaseTargets);
        // The nearest rival hunts the player, so that he needn't search for them. In easy derbies the others fight each other.
        if (aiCarCol.Living() is { } field && PlayerVehicle.Object != null)
        {
            if (!field.IsPlayerHunted(this))
                currentTarget = PlayerVehicle.Object;
            else if (field.SparesPlayer && currentTarget == PlayerVehicle.Object)
                currentTarget = AnyOf([
                    .. chaseTargets.Where(static target => target != PlayerVehicle.Object),
                ]);
        }
        if (pickingMaxRecursion > 4)
        {
            pickingMaxRecursion = 0;
            Retreat();
        }
        else if (currentTarget.Living()?.Get<SimpleAICarController>() is { deadCar: true })
        {
            PickRandomTarget();
            pickingMaxRecursion++;
        }
    }

    void Retreat() => currentTarget = AnyOf(fleeTargets);

    static GameObject? AnyOf(List<GameObject> targets) =>
        targets.Count == 0 ? null : targets[Chance.Game.Range(0, targets.Count)];

    /// <summary>
    /// Distance in metres within which a rival counts as pushing another vehicle. It backs off after <see cref="Patient"/>
    /// checks, of which there are two a second, and stays away for <see cref="RunUp"/> seconds to take a new run: only speed
    /// does damage, and nobody is held against the wall.
    /// </summary>
    const float Pushing = 6;
    const int Patient = 3;
    const float RunUp = 5;

    /// <summary>Game time until which the vehicle keeps driving to its retreat, without choosing another target.</summary>
    double retreatsUntil;

    /// <summary>The number of checks in a row at which the vehicle pushed another one.</summary>
    int pushes;

    /// <summary>A vehicle of the derby that is close enough to be pushed.</summary>
    GameObject? Pushed =>
        chaseTargets.Find(other =>
            other != null && Vector3.Distance(Position, other.Position) < Pushing
        );

    /// <summary>Backs off from a vehicle that is ahead, or drives on if it is behind, to the start place farthest from it.</summary>
    void LetGo(GameObject pushed)
    {
        pushes = countOfNotCatchingUp = 0;
        retreatsUntil = Clock.Time + RunUp;
        currentTarget = fleeTargets.MaxBy(place =>
            Vector3.Distance(place.Position, pushed.Position)
        );
        bool isAhead = Vector3.Dot(pushed.Position - Position, Object.Forward) > 0;
        if (isAhead && !crashReverse && !pushesOn)
            freeing = StartRoutine(CrashReverse());
    }

    /// <summary>
    /// Lets the rival drive away from his target if he has pushed against it or chased it for too long. Called twice a
    /// second.
    /// </summary>
    public void EvaluateDistanceToTarget()
    {
        if (Clock.Time < retreatsUntil)
            return;
        GameObject? pushed = Pushed;
        pushes = pushed == null ? 0 : pushes + 1;
        if (pushes >= Patient)
        {
            LetGo(pushed!);
            return;
        }
        previousDistanceToTarget = derbyDistanceToTarget;
        if (currentTarget != null)
            derbyDistanceToTarget = Vector3.Distance(Position, currentTarget!.Position);
        if (derbyDistanceToTarget < previousDistanceToTarget || drivetrain!.velo < 3)
        {
            ++countOfNotCatchingUp;
            if (countOfNotCatchingUp >= 11)
            {
                countOfNotCatchingUp = 0;
                Retreat();
            }
        }
        else
            countOfNotCatchingUp = 0;
        if (currentTarget != null && fleeTargets.Contains(currentTarget!))
            PickRandomTarget();
    }

    /// <summary>
    /// A stuck vehicle that the player can see is only put back at a start place if it is at least this many metres away from
    /// him.
    /// </summary>
    const float Near = 20;

    /// <summary>Puts a stuck vehicle back at a free start place.</summary>
    void ReturnToFight()
    {
        if (
            PlayerVehicle.Object == null
            || aiCarCol == null
            || Vector3.Distance(PlayerVehicle.Object!.Position, Position) < Near && CamAngle >= 90
        )
            return;
        foreach (GameObject place in fleeTargets)
        {
            if (
                aiCarCol!.cars.Exists(car =>
                    car != null && Vector3.Distance(car!.Position, place.Position) < 9
                )
            )
                continue;
            counter = 0;
            PutDown(place.Position, 1, 2);
            PickRandomTarget();
            if (currentTarget != null)
                Object.LookAt(currentTarget!.Position with { Y = Position.Y });
            body!.Velocity = body.AngularVelocity = Vector3.Zero;
            vehicleInfo!.Moved();
            return;
        }
    }
}
