namespace Vostrane.Game;

/// <summary>The mission's route, and the player's progress along it.</summary>
public partial class Mission
{
    internal MissionWay Way { get; } = new();

    /// <summary>Length of the mission in metres: of its whole route or, on a circuit, of a lap.</summary>
    public float missionDistance => Way.ToStop(Checkpoints.Length + (IsCircuit ? 1 : 0));

    /// <summary>Arrows on the ground along the route.</summary>
    WaySigns? waySigns;

    /// <summary>Distance in metres that the player has covered along the route, counted anew in each lap.</summary>
    public float Gone => Way.Nearest(tPlayer!.Position, checkNo);

    /// <summary>Distance in metres to the next objective along the route.</summary>
    internal virtual float ToObjective =>
        MathF.Max(
            Way.ToStop(checkNo) - Gone,
            Flat(nextMissionObjective!.Position - tPlayer!.Position).Length()
        );

    /// <summary>Distance in metres to the end of the route; on a circuit, to the end of the lap.</summary>
    internal float ToFinish =>
        MathF.Max(0, Way.ToStop(Checkpoints.Length + (IsCircuit ? 1 : 0)) - Gone);

    /// <summary>
    /// A player has missed a checkpoint if he is this many metres past it, and not farther than <see cref="BesideTheWay"/>
    /// from the route that follows it.
    /// </summary>
    const float Past = 18;
    const float BesideTheWay = 30;

    /// <summary>
    /// Distance in metres from the route at which the player is lost: he no longer sees the road there. Beside a crawl's trail, a
    /// hollow may hold him much sooner.
    /// </summary>
    const float Lost = 45;
    const float LostInCrawl = 14;

    /// <summary>Metres below the route from which on the player has fallen off its road, and finds no way up again.</summary>
    const float Fallen = 4;

    /// <summary>
    /// Metres beside a crawl's trail from which on its player is put back on the trail itself. Nearer to him there may be free
    /// ground, too, but at the edge from which he has just fallen.
    /// </summary>
    const float BesideTheTrail = 2.5f;

    /// <summary>The same for other routes: who has flown off a bend looks for the road, not for more room among the bushes.</summary>
    const float BesideTheRoad = 9;

    /// <summary>
    /// The place to which a player who has lost the route is put back: on the road before the checkpoint that he has driven
    /// past, or on the nearest part of the route if he is beside it or below it.
    /// Null if he is on his way.
    /// </summary>
    internal Vector3? WayBack =>
        HasMissedCheckpoint ? BeforeObjective
        : IsHeldAgain ? Way.At(Gone + PastObstacle)
        : Way.Length > 0
        && (
            Trouble.HasSlipped
            || HasFallen
            || Aside > (Kind.IsSlow ? BesideTheTrail : BesideTheRoad)
        )
            ? Way.At(Gone)
        : null;

    /// <summary>
    /// Metres behind the vehicle between which it may be put back on its route, and from one place to the next. Right below it,
    /// its wheels have dug a hole.
    /// </summary>
    const float Behind = 4;
    const float FarBehind = 60;
    const float BetweenPlaces = 3;

    /// <summary>Places on the route behind the player, the nearest first.</summary>
    internal IEnumerable<Vector3> WayBehind
    {
        get
        {
            float gone = ShowsWay ? Gone : 0;
            for (float back = Behind; back <= FarBehind && back <= gone; back += BetweenPlaces)
                yield return Way.At(gone - back);
        }
    }

    /// <summary>
    /// Metres that a player may gain along the route when he is put back, because free ground isn't always behind him.
    /// </summary>
    const float Gain = 12;

    /// <summary>
    /// A player who is put back twice within <see cref="SameObstacle"/> metres of a run's route hangs at the same thing. He goes on
    /// beyond it, between <see cref="BehindObstacle"/> and <see cref="FarthestGain"/> metres ahead. In a crawl, obstacles are what he came for.
    /// </summary>
    const float SameObstacle = 15;
    const float BehindObstacle = 8;
    const float PastObstacle = 14;
    const float FarthestGain = 35;

    /// <summary>Metres along the route at which the player was in the last frame, and when he was last put back.</summary>
    float lastGone;
    float putBackAt = float.MinValue;
    bool wasPutBack;

    bool IsHeldAgain =>
        ShowsWay
        && Kind is { IsRace: false, IsSlow: false }
        && MathF.Abs(Gone - putBackAt) < SameObstacle
        && Way.ToStop(checkNo) > Gone + PastObstacle + RunUp;

    void NotePutBack(bool isPutBack)
    {
        if (isPutBack && !wasPutBack)
            putBackAt = lastGone;
        (wasPutBack, lastGone) = (isPutBack, Gone);
    }

    /// <summary>Metres beside the route within which a player who is put back still finds himself on it.</summary>
    const float OnWay = 8;

    /// <summary>Whether a place lies beside the route, or so far ahead on it that nobody should be put there.</summary>
    internal bool IsAstray(Vector3 place)
    {
        if (!ShowsWay || Way.Length == 0)
            return false;
        float there = Way.Nearest(place, checkNo);
        (float least, float most) = IsHeldAgain
            ? (Gone + BehindObstacle, Gone + FarthestGain)
            : (float.MinValue, Gone + Gain);
        return there < least || there > most || Flat(Way.At(there) - place).Length() > OnWay;
    }

    /// <summary>Metres of road between a vehicle that is put back before a checkpoint and the checkpoint's edge.</summary>
    const float RunUp = 8;

    /// <summary>
    /// A place on the road shortly before the next objective. The player still has to drive through that, so nobody can use
    /// the key to skip a part of the route.
    /// </summary>
    Vector3 BeforeObjective
    {
        get
        {
            CapsuleCollider next = nextMissionObjective!;
            float reach = next.Radius * next.Object.WorldScale.X;
            return Way.At(MathF.Max(Way.ToStop(checkNo) - reach - RunUp, Way.ToStop(checkNo - 1)));
        }
    }

    /// <summary>Whether the player is so far from the route that he no longer sees the road.</summary>
    internal bool IsLost => Way.Length > 0 && Aside > (Kind.IsSlow ? LostInCrawl : Lost);

    /// <summary>Whether the player has fallen off a bridge, or into a gorge beside the road.</summary>
    bool HasFallen => Way.Length > 0 && Way.At(Gone).Y - tPlayer!.Position.Y > Fallen;

    /// <summary>
    /// Whether the player should be told how he gets back on the route. In a race that is soon after he has slipped off the road:
    /// farther out a river may wait for him.
    /// </summary>
    internal bool NeedsWayBack => IsLost || HasFallen || Trouble.HasLeftRoad;

    /// <summary>
    /// Metres between the player and the route. A checkpoint counts as soon as he drives into its circle, which is well before
    /// its middle, so the road that leads up to it is still right for him.
    /// </summary>
    float Aside
    {
        get
        {
            int before =
                checkNo > 0 ? checkNo - 1
                : IsCircuit ? Checkpoints.Length + 1
                : 0;
            return MathF.Min(AsideOf(checkNo), AsideOf(before));

            float AsideOf(int stop) =>
                Flat(Way.At(Way.Nearest(tPlayer!.Position, stop)) - tPlayer.Position).Length();
        }
    }

    /// <summary>What holds the player up in this drive, or in the last one if the mission isn't driven now.</summary>
    internal Trouble Trouble { get; private set; } = new();

    void WatchForTrouble()
    {
        // On the grid, which may reach some metres behind the route's beginning, the vehicle still drops on to its wheels.
        if (mobileCarController is { waitToStart: true })
            return;
        if (Way.Length > 0)
            NotePutBack(mobileCarController!.resetTimeout);
        Differentials wheels = drivetrain!.Differentials;
        Trouble.Step(
            Kind.IsRace && Way.Length > 0 ? Aside : null,
            drivetrain.body!.Velocity.Length(),
            MathF.Abs(wheels.wheelTireVelo),
            mobileCarController!.resetTimeout,
            drivetrain.Engine.IsDrowned,
            drivetrain.body.Object.Up.Y,
            HasMissedCheckpoint
        );
        if (ShowsWay && Way.Length > 0 && mayRecover && !waitingToFailMission)
            HelpBack(mobileCarController!);
    }

    /// <summary>
    /// Metres beside the route, and above or below it, from which on a vehicle that is held up is clearly off it. A ditch beside a
    /// dyke is no deeper than a truck is high. A crawl's trail is narrow, and leads over rocks of that height.
    /// </summary>
    const float Off = 10;
    const float OffTrail = 6;
    const float OffInHeight = 1;
    const float OffTrailInHeight = 2.5f;

    bool IsOffWay
    {
        get
        {
            float aside = Aside;
            float height = MathF.Abs(Way.At(Gone).Y - tPlayer!.Position.Y);
            return HasFallen
                || aside > (Kind.IsSlow ? OffTrail : Off)
                || aside > BesideTheTrail
                    && height > (Kind.IsSlow ? OffTrailInHeight : OffInHeight);
        }
    }

    readonly Rescue rescue = new();

    /// <summary>Speed in metres a second below which a vehicle is held up. Whoever creeps over rocks is faster.</summary>
    const float Halting = 0.7f;

    /// <summary>Puts a player back on the route who doesn't get there by himself, and doesn't use a winch either.</summary>
    void HelpBack(MobileCarController driver)
    {
        VehicleInfo vehicle = driver.vehicleInfo!;
        if (driver.resetTimeout || vehicle.winchedOrWinching || vehicle.Ropes.IsAimed)
            rescue.Rest();
        else if (
            rescue.Step(tPlayer!.Position, drivetrain!.Engine.IsDrowned, IsOffWay || IsHeld(driver))
        )
        {
            rescue.Rest();
            // Close beside the route the nearest dry ground may be an island in the same pond.
            driver.ResetCar(WayBack is null ? Way.At(Gone) : null);
            Notices.Current?.TellInPassing(Labels.T("BackOnWay"));
        }
    }

    /// <summary>Whether the vehicle stands although the player presses the throttle.</summary>
    bool IsHeld(MobileCarController driver) =>
        driver.throttleInput > Pressed && drivetrain!.body!.Velocity.Length() < Halting;

    /// <summary>
    /// Speed in metres a second that a vehicle gets when it is put back at a place on a race's road, so that the slip costs
    /// no more than it has to. In other missions it stands.
    /// </summary>
    internal float SpeedAt(Vector3 place) => Kind.IsRace && aiWP != null ? aiWP!.SpeedAt(place) : 0;

    /// <summary>Whether the player has driven past his next checkpoint without reaching it.</summary>
    internal bool HasMissedCheckpoint
    {
        get
        {
            if (Way.Length == 0 || nextMissionObjective == null)
                return false;
            Vector3 place = tPlayer!.Position;
            float stop = Way.ToStop(checkNo);
            if (nextMissionObjective == (IsCircuit ? MissionStart : MissionEndPoint))
            {
                // No route follows the finish, so what counts is how far the player has driven on in its direction.
                Vector2 on = Flat(place - Way.At(stop));
                Vector2 ahead = Vector2.Normalize(Flat(Way.At(stop) - Way.At(stop - 5)));
                return on.Length() < 2 * BesideTheWay && Vector2.Dot(on, ahead) > Past;
            }
            // On a road that is driven twice, a later leg leads up to the checkpoint that he has just reached.
            float fromOwn = Aside;
            // He may have driven past several checkpoints, but not past all: the grid stands on a circuit's last leg.
            int last = Checkpoints.Length + (IsCircuit && checkNo > 0 ? 1 : 0);
            for (int leg = checkNo + 1; leg <= last; leg++)
            {
                float beyond = Way.Nearest(place, leg);
                float aside = Flat(place - Way.At(beyond)).Length();
                // On a road that doubles back, the player may still be on his way to the checkpoint.
                if (beyond - stop > Past && aside < BesideTheWay && aside + Past / 2 < fromOwn)
                    return true;
            }
            return false;
        }
    }

    static Vector2 Flat(Vector3 way) => new(way.X, way.Z);

    /// <summary>The point on the route that is this many metres ahead of the player, but not beyond the next objective.</summary>
    internal Vector3 Ahead(float metres) =>
        Way.Length > 0 && Gone + metres is var there && there < Way.ToStop(checkNo)
            ? Way.At(there)
            : nextMissionObjective!.Position;

    /// <summary>
    /// Returns the point on the route 10 m past a checkpoint. A vehicle that is put back at the checkpoint is turned towards
    /// this point.
    /// </summary>
    internal Vector3 AheadOf(Vector3 checkpoint) =>
        Way.ToStop(checkNo) > 0
            ? Way.At(Way.Nearest(checkpoint, checkNo) + 10)
            : nextMissionObjective!.Position;

    /// <summary>
    /// The point on the route at this distance in metres from its start. After the end a circuit starts again; for other
    /// routes the result is null.
    /// </summary>
    public Vector3? PlaceOnWay(float metres)
    {
        float end = Way.ToStop(Checkpoints.Length + (IsCircuit ? 1 : 0));
        if (metres > end && IsCircuit)
            metres -= end;
        return metres <= end ? Way.At(metres) : null;
    }

    /// <summary>Adds the remaining part of the route to a line on a map.</summary>
    internal void TraceWay(List<Vector2> line)
    {
        if (nextMissionObjective == null || tPlayer == null || Way.Length == 0)
            return;
        Way.Trace(line, Gone, Way.ToStop(Checkpoints.Length + (IsCircuit ? 1 : 0)));
    }
}
