namespace Vostrane.Game;

/// <summary>The mission's marker: a player who parks in it is offered the mission.</summary>
public partial class Mission : ITriggerStay
{
    const float ActiveRadius = 2;

    /// <summary>
    /// Radius of the marker's trigger while the mission isn't driven, before the marker's scale of 5 is applied: 1.4 is 7 m in
    /// the level, so that a player can also stop beside the marker.
    /// </summary>
    private protected virtual float IdleRadius => 1.4f;

    /// <summary>
    /// Distance in metres from the marker's middle beyond which the mission is offered only to a player who drives at most at
    /// FastestBeside, in metres a second. Everybody else is just passing on the road.
    /// </summary>
    const float Inside = 4;
    private protected virtual float FastestBeside => 1.5f;

    static readonly Color closed = new(0.75f, 0.75f, 0.75f, 0.5f);

    /// <summary>Whether the mission can be started. Crawls are locked until enough other crawls are completed.</summary>
    public bool interactable { get; protected set; } = true;

    /// <summary>
    /// Whether the mission's marker is empty, which means that the player's vehicle is outside it. Determined anew in each
    /// physics step.
    /// </summary>
    bool isEmpty;

    /// <summary>
    /// isShown: whether the panel that offers the mission is open. shownAt: the game time at which it opened. leftAt: the last
    /// time at which the player was in the marker.
    /// </summary>
    bool isShown;
    double shownAt;
    double leftAt;

    /// <summary>Seconds for which the panel stays open after the player has left the marker.</summary>
    private protected virtual double Lingering => 0;

    /// <summary>
    /// A player who leaves the marker within this many seconds has driven through it, and is told that he has to stop there.
    /// </summary>
    const double Passing = 3;
    MeshRenderer? haloRenderer;
    Color defColor;

    /// <summary>The sign above the marker.</summary>
    public LookAtCamera? MissionTextScript { get; private set; }

    private protected virtual void MakeLabel()
    {
        MissionTextScript = LookAtCamera.Make(Object);
        MissionTextScript.SetMissionText(new MissionOffer(this));
    }

    void ReadyMarker()
    {
        haloRenderer = Get<MeshRenderer>();
        if (haloRenderer != null)
            defColor = haloRenderer!.Material.Colour;
        MissionStart!.Radius = IdleRadius;
        RefreshInteractable();
        HideRenderer();
    }

    protected override void OnPhysicsStep() => isEmpty = true;

    public void OnTriggerStay(Collider other)
    {
        if (!started || other.Body is not { Object: { Tag: "Car" or "AiCar" } vehicle })
            return;
        if (mControl!.restrictMissionStarts)
        {
            Reach(MissionStart!, vehicle);
            return;
        }
        // Other vehicles can stand in the marker too, such as the one that belongs to a story mission.
        if (vehicle != PlayerVehicle.Object)
            return;
        isEmpty = false;
        if (
            isShown
            || other.Body!.Velocity.Length() > FastestBeside && DistanceTo(vehicle) > Inside
        )
            return;
        // Two markers can overlap, because people call from afar. The same key answers both, so only the nearer one asks.
        if (mControl.activatedMission is { isShown: true } caller && caller != this)
        {
            if (
                DistanceTo(vehicle) * DistanceWeight
                >= caller.DistanceTo(vehicle) * caller.DistanceWeight
            )
                return;
            caller.CloseOffer();
        }
        if (Notices.Current is not { IsAtTheWheel: true, IsAsked: false })
            return;
        mControl.Choose(this);
        (isShown, shownAt) = (true, Clock.Time);
        if (interactable)
            Offer();
    }

    /// <summary>
    /// Factor on the distance to the marker when another mission's marker overlaps it. Below 1 the mission is preferred.
    /// </summary>
    private protected virtual float DistanceWeight => 1;

    float DistanceTo(GameObject vehicle) => Vector3.Distance(vehicle.Position, Position);

    /// <summary>Opens the panel in which the player can start the mission.</summary>
    private protected virtual void Offer()
    {
        missionSelectionManager!.Choose(this);
        Notices.Current?.Ask(Kind.HasRivals ? Invitation.Race : Invitation.Run);
    }

    /// <summary>Closes the panel that offers the mission when the player has left the marker or opened a menu.</summary>
    protected override void OnAfterFrame()
    {
        // Hides the sign while the panel is open: both say the same, and the sign would cover the view from so near.
        if (isShown)
            MissionTextScript.Living()?.ShowHide(false);
        if (Notices.Current is not { IsAtTheWheel: true } notices)
            CloseOffer();
        else if (!isEmpty)
            leftAt = Clock.Time;
        else if (Clock.Time > leftAt + Lingering)
        {
            if (isShown && interactable && Clock.Time < shownAt + Passing)
                notices.TellInPassing(Labels.T("MissionStop"));
            CloseOffer();
        }
    }

    /// <summary>Closes the mission's panel when another mission starts. Otherwise it would stay open until that one ends.</summary>
    protected override void OnDisabled() => CloseOffer();

    internal void CloseOffer()
    {
        if (!isShown)
            return;
        isShown = false;
        Notices.Current?.Withdraw(Invitation.Run);
    }

    protected override void OnFrame()
    {
        // A vehicle that somebody lends for the mission may still be on its way.
        if (!IsRunning || nextMissionObjective == null || drivetrain == null)
            return;
        eligibleforDamageBonus &= SettingsDataManager.realisticMechanicalDamageInFreeRoam.Value;
        WatchForTrouble();
        if (!mobileCarController!.waitToStart)
            Tally.Step(
                drivetrain!.body!.Velocity.Length(),
                MathF.Max(mobileCarController.throttleInput, mobileCarController.brakeInput) > 0.1f
            );
        if (mControl!.hitPoints < 1)
            Wreck();
    }

    void Wreck()
    {
        if (waitingToFailMission || waitingToEndDerby)
            return;
        mControl!.Explode();
        Kind.Wreck(this);
    }

    /// <summary>Determines whether the mission can be started. If not, its marker turns grey, and its sign shows a lock.</summary>
    public virtual void RefreshInteractable()
    {
        if (missionSelectionManager == null)
            return;
        MissionSelectionManager offers = missionSelectionManager!;
        offers.RefreshCompletions();
        interactable = !IsSpent && offers.MissingCompletions(new MissionOffer(this)) == 0;
        SetHalo(interactable ? defColor : closed);
        MissionTextScript.Living()?.SetLocked(!interactable);
    }

    void SetHalo(Color colour)
    {
        if (haloRenderer != null)
            haloRenderer!.Material.Colour = colour;
    }

    /// <summary>Dims the marker's light and hides its sign.</summary>
    void HideRenderer()
    {
        SetHalo((interactable ? defColor : closed).WithAlpha(0.05f));
        MissionTextScript.Living()?.ShowHide(false);
    }

    void ShowMarker(bool show)
    {
        if (haloRenderer != null)
            haloRenderer!.Visible = show;
    }

    /// <summary>Shows or hides the marker's sign, which is only visible while no mission is driven.</summary>
    void ShowSignage(bool show)
    {
        if (show)
            MissionTextScript.Living()?.MissionShow();
        else
            MissionTextScript.Living()?.MissionHide();
    }

    /// <summary>Hides the marker while another mission is driven.</summary>
    public void DisableHalo()
    {
        if (Object.ActiveInHierarchy)
            StartRoutine(DisableHaloWhenReady());
        else if (started)
            DoDisableHalo();
    }

    System.Collections.IEnumerator DisableHaloWhenReady()
    {
        while (!started)
            yield return null;
        DoDisableHalo();
    }

    void DoDisableHalo()
    {
        ShowMarker(false);
        ShowSignage(false);
    }

    public void EnableHalo()
    {
        ShowMarker(true);
        ShowSignage(true);
    }
}
