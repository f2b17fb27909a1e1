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

    /// <summary>All other vehicles of the derby, including the player's.</summary>
    public List<GameObject> chaseTargets { get; private set; } = [];

    /// <summary>The arena's start places; a rival drives to one of them to get away from others.</summary>
    public List<GameObject> fleeTargets { get; private set; } = [];

    /// <summary>Whether the vehicle is after another one, or on its way to a start place.</summary>
    bool chasing;
    bool fleeing;
    float derbyDistanceToTarget;
    float previousDistanceToTarget;
    int countOfNotCatchingUp;

    /// <summary>Hit points below which a rival sometimes stays away from others for a while instead of attacking.</summary>
    const int Brave = 40;

    /// <summary>
    /// Metres that a vehicle needs to get fast enough for a hard blow. A rival prefers targets at this distance to those that
    /// are nearer.
    /// </summary>
    const float Run = 16;

    /// <summary>
    /// Chooses the vehicle to attack, which is the nearest one that allows a good run. A rival with few hit points left may
    /// drive to a start place instead.
    /// </summary>
    public void PickRandomTarget()
    {
        if (!derbyMode)
            return;
        bool isMissed = IsMissed;
        // Nobody flees from his last opponent, or while the player has to look for somebody.
        GameObject? prey =
            IsDuel || isMissed || Chance.Game.Range(0, Brave) < hitPoints ? FindPrey() : null;
        if (prey == null)
        {
            Retreat();
            return;
        }
        (chasing, fleeing, currentTarget, retreatsUntil) = (true, false, prey, 0);
        if (isMissed)
            aiCarCol!.TakeOver(this);
    }

    /// <summary>Whether the player would have to look for somebody if this rival didn't come to him.</summary>
    bool IsMissed => aiCarCol.Living()?.NearestToLonelyPlayer == Object;

    /// <summary>Whether only two vehicles still run.</summary>
    bool IsDuel => aiCarCol.Living() is { Running: <= 2 };

    /// <summary>
    /// Seconds of a duel after which each hit hurts the player's last opponent twice as much, and the same for a derby after its
    /// first <see cref="Fair"/> seconds.
    /// </summary>
    const float WornOut = 15;
    const float Tired = 40;
    const float Fair = 50;

    /// <summary>Game times at which the fight began, and at which only this vehicle and one other were left; null before.</summary>
    double? foughtSince;
    double? duelSince;

    /// <summary>Factor on damage. It grows while the fight lasts, or careful drivers would bump into each other for minutes.</summary>
    float Weariness =>
        1 + MathF.Max(0, (Since(foughtSince) - Fair) / Tired) + Since(duelSince) / WornOut;

    static float Since(double? time) => time is { } began ? (float)(Clock.Time - began) : 0;

    /// <summary>
    /// Whether the rival shoves nobody for long, but backs off just far enough for a new run. In derbies for beginners only the
    /// last one does, so that the player needn't chase him.
    /// </summary>
    bool FightsHard => derbyMode && (aiCarCol.Living() is { SparesPlayer: false } || IsDuel);

    /// <summary>Vehicles that this one has rammed, the latest at the end. Not noted in hard derbies.</summary>
    readonly List<GameObject> rammed = [];

    /// <summary>
    /// Chooses whom to attack. Somebody always hunts the player, and everybody does if he is an easy target. Except in hard
    /// derbies nobody joins in, and whoever has rammed him goes for another one first.
    /// </summary>
    GameObject? FindPrey()
    {
        GameObject? player = PlayerVehicle.Object;
        AICarCollection? field = aiCarCol.Living();
        if (player != null && (field is { IsPlayerEasyTarget: true } || IsMissed))
            return player;
        bool takesTurns = field is { IsForNewcomers: true };
        bool isHunted = field != null && field.IsPlayerHunted(this);
        bool hasHadTurn = takesTurns && rammed.LastOrDefault() == player;
        if (!isHunted && player != null && !hasHadTurn)
            return player;
        return chaseTargets
            .Where(StillRuns)
            .OrderBy(other => takesTurns && isHunted && other == player)
            .ThenBy(rammed.IndexOf)
            .ThenBy(other =>
                MathF.Abs(Vector3.Distance(Position, other.Position) - Run)
                - Fresh * HealthOf(other)
                + Sociable * MetresToPlayer(other)
            )
            .FirstOrDefault();
    }

    /// <summary>
    /// Metres by which a target may be farther away for each metre that it is nearer to the player. So rivals also fight each other
    /// where he sees them and can join in.
    /// </summary>
    const float Sociable = 0.5f;

    static float MetresToPlayer(GameObject other) =>
        PlayerVehicle.Object is { } player ? Vector3.Distance(other.Position, player.Position) : 0;

    /// <summary>
    /// Metres by which an undamaged vehicle may be farther away than one that is nearly wrecked, and still be attacked first. So
    /// nobody stays fresh until the end.
    /// </summary>
    const float Fresh = 12;

    /// <summary>Share of its hit points, 0 to 1, that a vehicle of the derby still has.</summary>
    static float HealthOf(GameObject other) =>
        other.Get<SimpleAICarController>() is { } rival ? rival.DerbyHealth ?? 1
        : MissionController.Current is { maxHp: > 0 } player ? player.hitPoints / player.maxHp
        : 1;

    /// <summary>
    /// Drives towards the start place nearest to the player that is far enough from here for a good run, for at most
    /// <see cref="RunUp"/> seconds. The last opponent turns back sooner, or the player would have to chase him round the arena.
    /// </summary>
    void Retreat()
    {
        (chasing, fleeing) = (false, true);
        retreatsUntil = Clock.Time + (IsDuel ? LastRunUp : RunUp);
        currentTarget = fleeTargets
            .OrderBy(place => Vector3.Distance(place.Position, Position) < Run)
            .ThenBy(MetresToPlayer)
            .FirstOrDefault();
    }

    /// <summary>
    /// Speed in km/h of a rival in a derby that has to turn round towards his target. Faster, he would run wide and leave the player
    /// alone for long.
    /// </summary>
    const float RoundTurn = 22;

    /// <summary>Whether the target of a derby's rival lies beside him or behind.</summary>
    bool TurnsRound =>
        derbyMode
        && chasing
        && Vector3.Dot(Maths.Normal(finalTargetPos - Position), Object.Forward) < 0.5f;

    /// <summary>Whether nobody who still runs is near, so that this vehicle needn't drive any farther away for a good run.</summary>
    bool HasRoom =>
        !chaseTargets.Exists(other =>
            StillRuns(other) && Vector3.Distance(Position, other.Position) < Run
        );

    static bool StillRuns(GameObject other) =>
        other != null && other.Get<SimpleAICarController>() is not { deadCar: true };

    /// <summary>
    /// Distance in metres within which a rival counts as pushing another vehicle. It backs off after <see cref="Patient"/>
    /// checks, of which there are two a second, to take a new run: only speed does damage, and nobody is held against the wall.
    /// </summary>
    const float Pushing = 6;
    const int Patient = 2;

    /// <summary>Most seconds for which a rival drives away from others, and from his last opponent.</summary>
    const float RunUp = 3;
    const float LastRunUp = 1.2f;

    /// <summary>Game time until which the vehicle keeps driving to its retreat, without choosing another target.</summary>
    double retreatsUntil;

    /// <summary>The number of checks in a row at which the vehicle pushed another one.</summary>
    int pushes;

    /// <summary>Speed in metres a second from which on a rival rams or passes others instead of shoving them.</summary>
    const float Ramming = 4;

    /// <summary>
    /// A vehicle of the derby that is close enough to be pushed. The player comes first: driving away from a wreck behind, a rival
    /// would press him against the wall.
    /// </summary>
    GameObject? Pushed =>
        FightsHard && body!.Velocity.Length() > Ramming ? null
        : IsPushed(PlayerVehicle.Object) ? PlayerVehicle.Object
        : chaseTargets.Find(IsPushed);

    bool IsPushed(GameObject? other) =>
        other != null && Vector3.Distance(Position, other.Position) < Pushing;

    /// <summary>
    /// Checks in a row at which the rival is close to a player who doesn't get on. From <see cref="Caught"/> on he jolts free, and
    /// again after <see cref="Again"/> more: their bodies may have caught in each other, so that no engine parts them.
    /// </summary>
    int jams;
    const int Caught = 4;
    const int Again = 2;

    /// <summary>The player's place when that began, and metres from it within which he hasn't got on.</summary>
    Vector3 heldAt;
    const float InPlace = 1;

    /// <summary>Speeds in metres a second with which a rival jolts free, away from the player and up.</summary>
    const float Jolt = 3;
    const float JoltUp = 2.5f;

    /// <summary>Parts the rival from a player whom he has held in place for too long.</summary>
    void FreePlayer()
    {
        if (deadCar || PlayerVehicle.Object is not { } player)
            return;
        if (!IsPushed(player) || Vector3.Distance(player.Position, heldAt) > InPlace)
            (heldAt, jams) = (player.Position, 0);
        else if (++jams >= Caught)
        {
            jams -= Again;
            Vector3 away = Maths.Normal((Position - player.Position) with { Y = 0 });
            body!.AddForce(Jolt * away + JoltUp * Vector3.UnitY, ForceKind.VelocityChange);
        }
    }

    /// <summary>Ends the vehicle's turn at another one that it has rammed: the next check chooses anew whom to attack.</summary>
    internal void EndTurn(GameObject other)
    {
        if (aiCarCol.Living() is { IsForNewcomers: true })
        {
            rammed.Remove(other);
            rammed.Add(other);
        }
        chasing = false;
    }

    /// <summary>Backs off from a vehicle that is ahead, or drives away from one that is behind.</summary>
    void LetGo(GameObject pushed)
    {
        pushes = countOfNotCatchingUp = 0;
        EndTurn(pushed);
        bool isBehind = Vector3.Dot(pushed.Position - Position, Object.Forward) <= 0;
        if (isBehind)
            Retreat();
        bool isFreeing = isBehind ? pushesOn : crashReverse;
        if (isFreeing)
            return;
        StopRoutine(freeing);
        crashReverse = pushesOn = false;
        freeing = StartRoutine(isBehind ? PushOn() : CrashReverse());
    }

    /// <summary>
    /// Metres that a rival in a derby backs off for a new run, and seconds after which he gives up if something behind
    /// holds him.
    /// </summary>
    const float BackOff = 7;
    const float Held = 1.2f;

    /// <summary>Whether a rival who has backed off since a time and from a place should drive forwards again.</summary>
    bool HasBackedOff(double since, Vector3 from) =>
        Clock.Time - since > 3
        || FightsHard
            && (
                Vector3.Distance(Position, from) > BackOff
                || Clock.Time - since > Held && body!.Velocity.Length() < StuckSpeed
            );

    /// <summary>
    /// Lets the rival take a new run if he has pushed against somebody or chased him for too long, and otherwise attack whoever
    /// is best to reach now. Called twice a second.
    /// </summary>
    public void EvaluateDistanceToTarget()
    {
        if (waitToStart)
            return;
        if (derbyMode)
            foughtSince ??= Clock.Time;
        if (derbyMode && !deadCar && IsDuel)
            duelSince ??= Clock.Time;
        if (derbyMode)
            FreePlayer();
        GameObject? pushed = Pushed;
        pushes = pushed == null ? 0 : pushes + 1;
        if (pushes >= Patient)
        {
            LetGo(pushed!);
            return;
        }
        if (Clock.Time < retreatsUntil && !HasRoom)
            return;
        previousDistanceToTarget = derbyDistanceToTarget;
        if (currentTarget != null)
            derbyDistanceToTarget = Vector3.Distance(Position, currentTarget!.Position);
        bool gainsOn = derbyDistanceToTarget < previousDistanceToTarget;
        countOfNotCatchingUp = gainsOn ? 0 : countOfNotCatchingUp + 1;
        scrapes = Scrapes(currentTarget) ? scrapes + 1 : 0;
        if (countOfNotCatchingUp >= Vain || scrapes >= Dull)
        {
            countOfNotCatchingUp = scrapes = 0;
            Retreat();
        }
        else if (
            !chasing
            || currentTarget.Living()?.Get<SimpleAICarController>() is { deadCar: true }
            || IsMissed
        )
            PickRandomTarget();
    }

    /// <summary>Checks in a row without getting nearer to the target after which the rival gives up and takes a new run.</summary>
    const int Vain = 5;

    /// <summary>
    /// Metres to a target, and difference of the speeds in metres a second, below which two vehicles only scrape along together. After
    /// so many checks of that the rival turns away for a new run, or a whole field would go round along the wall, one behind the other.
    /// </summary>
    const float Touching = 9;
    const float Alike = 3.5f;
    const int Dull = 4;

    /// <summary>The number of checks in a row at which this vehicle scraped along with its target.</summary>
    int scrapes;

    bool Scrapes(GameObject? target) =>
        chasing
        && derbyDistanceToTarget < Touching
        && body!.Velocity.Length() > Ramming
        && target.Living()?.Get<RigidBody>() is { } other
        && Vector3.Distance(other.Velocity, body.Velocity) < Alike;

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
