namespace Vostrane.Game;

/// <summary>The mission's objectives: each checkpoint in turn, then the end.</summary>
public partial class Mission
{
    /// <summary>
    /// The mission's checkpoints, in driving order. A derby has no route: there, these are the places where the vehicles
    /// start.
    /// </summary>
    public CapsuleCollider[] Checkpoints = [];
    public CapsuleCollider? MissionEndPoint;

    /// <summary>Collider of the mission's marker, where the laps of a circuit end.</summary>
    CapsuleCollider? MissionStart;
    public CapsuleCollider? nextMissionObjective { get; private set; }

    /// <summary>The index of the next checkpoint.</summary>
    public int checkNo { get; private set; }

    /// <summary>At the start, the vehicle is turned towards the point that is this many metres ahead on the route.</summary>
    const float FirstSight = 20;

    /// <summary>Arrow on the ground at the next objective. It points to the one after it.</summary>
    GameObject? ArrowObject;

    /// <summary>Marker that floats above the next objective, visible from far away.</summary>
    public GameObject? ObjectiveMarker;

    private protected static void ShowMesh(CapsuleCollider checkpoint, bool show)
    {
        if (checkpoint.Get<MeshRenderer>() is { } mesh)
            mesh.Visible = show;
    }

    /// <summary>Whether lights, arrows and maps show the player where he has to go.</summary>
    internal virtual bool ShowsWay => Kind.HasWay;

    /// <summary>Whether the next objective is marked in the level, and the checkpoints on maps. The route is shown all the same.</summary>
    private protected virtual bool MarksObjective => ShowsWay;

    /// <summary>The time at which the player got his present objective.</summary>
    private protected double objectiveSince;

    void SetFirstObjective()
    {
        (checkNo, objectiveSince) = (0, Clock.Time);
        nextMissionObjective = Checkpoints.Length > 0 ? Checkpoints[0] : MissionEndPoint;
        if (nextMissionObjective == null)
            return;
        // The vehicle faces down the road, which may well bend before the first checkpoint.
        tPlayer!.LookAt(Ahead(FirstSight) with { Y = tPlayer.Position.Y });
        MarkObjective();
        if (ShowsWay)
            waySigns = WaySigns.Add(this);
    }

    /// <summary>Places the ground arrow at an objective, pointing to the next one.</summary>
    void AimArrow(CapsuleCollider objective)
    {
        if (ArrowObject == null)
            ArrowObject = MissionLooks.GroundArrow.Copy(Object.Parent);
        ArrowObject!.Position = objective.Position;
        CapsuleCollider? after =
            objective == MissionStart ? Checkpoints.FirstOrDefault()
            : objective == MissionEndPoint ? (IsCircuit ? MissionStart : null)
            : checkNo + 1 < Checkpoints.Length ? Checkpoints[checkNo + 1]
            : MissionEndPoint;
        if (after != null)
            ArrowObject.LookAt(after!.Position);
        ArrowObject.Active = after != null && MarksObjective;
    }

    void HideArrow()
    {
        if (ArrowObject != null)
            ArrowObject!.Active = false;
    }

    /// <summary>Marks the next objective with a light, a pin above it and an arrow, or takes them away if it has to be found without.</summary>
    private protected void MarkObjective()
    {
        AimArrow(nextMissionObjective!);
        ShowMesh(nextMissionObjective!, MarksObjective);
        if (ObjectiveMarker == null && MarksObjective)
            ObjectiveMarker = MissionLooks.ObjectiveMarker.Copy(Object.Parent);
        if (ObjectiveMarker == null)
            return;
        ObjectiveMarker!.Position = nextMissionObjective!.Position;
        ObjectiveMarker.Active = MarksObjective;
    }

    /// <summary>
    /// Called when a vehicle drives into a checkpoint, the finish, or the mission's marker, where the laps of a circuit end.
    /// The player gets his next objective; for a rival, only crossing the finish counts.
    /// </summary>
    internal void Reach(CapsuleCollider checkpoint, GameObject vehicle)
    {
        if (vehicle == tPlayer)
            UpdateObjective(checkpoint);
        else if (IsRunning && checkpoint == (IsCircuit ? MissionStart : MissionEndPoint))
            LetArrive(vehicle);
    }

    /// <summary>Gives the player his next objective if he has reached the present one, or ends the mission after the last.</summary>
    void UpdateObjective(CapsuleCollider checkpoint)
    {
        if (!IsRunning || checkpoint != nextMissionObjective)
            return;
        UISoundManager.Current.Living()?.PlayBeep();
        Trouble.ReachCheckpoint();
        ShowMesh(checkpoint, false);
        if (ResettableObject != null)
            LostPart.LoadUp(
                ResettableObject!,
                checkpoint.Position,
                ResettableObjectPrefab!.GetAllInChildren<LostPart>(true).Count
            );
        if (checkpoint == MissionEndPoint && !IsCircuit)
        {
            EndMission(timeLeft);
            return;
        }
        if (checkpoint == MissionStart)
        {
            if (!BeginLap())
            {
                EndMission(timeLeft);
                return;
            }
            (checkNo, passed) = (0, 1);
        }
        else
        {
            passed = ++checkNo;
        }
        SetObjective(
            checkpoint == MissionEndPoint ? MissionStart!
            : checkNo < Checkpoints.Length ? Checkpoints[checkNo]
            : MissionEndPoint!
        );
    }

    /// <summary>
    /// Adds signs to a map for the end and the checkpoints that the player hasn't reached yet. The sign of his next objective
    /// is added last, so that it is drawn on top.
    /// </summary>
    internal virtual void AddWay(List<MapSign> signs, Color ofChecks, Color ofEnd)
    {
        if (nextMissionObjective == null || !ShowsWay)
            return;
        CapsuleCollider next = nextMissionObjective!;
        CapsuleCollider? last = IsCircuit ? MissionStart : MissionEndPoint;
        if (last != null && last != next)
            signs.Add(Sign(last!, false));
        if (!MarksObjective)
            return;
        for (int i = Checkpoints.Length - 1; i > checkNo; i--)
            signs.Add(Sign(Checkpoints[i], false));
        signs.Add(Sign(next, true));

        MapSign Sign(CapsuleCollider place, bool isNext) =>
            new(
                new Vector2(place.Position.X, place.Position.Z),
                place == last ? "flag" : "pin",
                place == last ? ofEnd : ofChecks,
                isNext
            );
    }

    void SetObjective(CapsuleCollider objective)
    {
        (nextMissionObjective, objectiveSince) = (objective, Clock.Time);
        MarkObjective();
        Log.Info($"{missionName} OBJECTIVE UPDATED TO {objective.Name}");
    }

    /// <summary>Activates or deactivates the arenas of all derbies in the level.</summary>
    static void EnableDerbyAllowed(bool state)
    {
        foreach (DerbyAllowedArea area in GameObject.FindAll<DerbyAllowedArea>(true))
            area.Object.Active = state;
    }
}
