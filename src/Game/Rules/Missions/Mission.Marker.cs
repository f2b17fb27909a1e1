namespace Vostrane.Game;

/// <summary>The mission's marker: a player who parks in it is offered the mission.</summary>
public partial class Mission : ITriggerStay
{
    const float ActiveRadius = 2;

    /// <summary>The reach of a marker that waits for the player, in sizes of the marker.</summary>
    private protected virtual float IdleRadius => 0.5f;

    static readonly Color closed = new(0.75f, 0.75f, 0.75f, 0.5f);

    /// <summary>The mission may be started; crawls are locked until enough others are done.</summary>
    public bool interactable { get; protected set; } = true;

    /// <summary>The marker has been empty since the last physics step.</summary>
    bool isEmpty;

    /// <summary>The mission's panel is open.</summary>
    bool isShown;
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
        // A story's own vehicle stands beside its marker too.
        if (vehicle != PlayerVehicle.Object)
            return;
        isEmpty = false;
        if (isShown)
            return;
        if (Notices.Current is not { IsAtTheWheel: true, IsAsked: false })
            return;
        mControl.Choose(this);
        isShown = true;
        if (interactable)
            Offer();
    }

    /// <summary>Opens the window with which the mission can be started.</summary>
    private protected virtual void Offer()
    {
        missionSelectionManager!.Choose(this);
        Notices.Current?.Ask(Kind.HasRivals ? Invitation.Race : Invitation.Run);
    }

    /// <summary>Closes the mission's panel when the player leaves the marker. A menu hides it too; it opens again after that.</summary>
    protected override void OnAfterFrame()
    {
        // The panel says the same, and from so near the sign would only hang into the picture.
        if (isShown)
            MissionTextScript.Living()?.ShowHide(false);
        if (isEmpty || Notices.Current is not { IsAtTheWheel: true })
            CloseOffer();
    }

    /// <summary>Closes this mission's panel when another mission begins, or it would stay open to that one's end.</summary>
    protected override void OnDisabled() => CloseOffer();

    void CloseOffer()
    {
        if (!isShown)
            return;
        isShown = false;
        Notices.Current?.Withdraw(Invitation.Run);
    }

    protected override void OnFrame()
    {
        if (!IsRunning || nextMissionObjective == null)
            return;
        eligibleforDamageBonus &= SettingsDataManager.realisticMechanicalDamageInFreeRoam.Value;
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

    /// <summary>Looks up whether enough other crawls of the level are done to open this one.</summary>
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

    /// <summary>Dims the marker and hides its label while nobody looks at them.</summary>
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

    /// <summary>Shows or hides the marker's label, which stands only while nobody drives a mission.</summary>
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
