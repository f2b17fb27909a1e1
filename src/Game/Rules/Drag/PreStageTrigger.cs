namespace Vostrane.Game;

/// <summary>
/// Zone across a drag lane that detects wheels. If none of the flags below is set, it is the start line, where the driver
/// waits for the green light.
/// </summary>
public sealed class PreStageTrigger : Component, ITriggerStay
{
    public DragLaneManager myLane = null!;

    /// <summary>True for the beam just before the start line, which shows the driver that he is nearly there.</summary>
    public bool isPre;
    public bool isFinish;

    /// <summary>True for the zone between the start line and the finish, which detects that the lane is in use.</summary>
    public bool isBusy;

    bool IsMine => !MultiplayerManager.InRoom || myLane.myLane;

    /// <summary>
    /// Clears the lane's flag for this zone (such as staged). If a vehicle is still inside, the flag is set again in the same
    /// physics step.
    /// </summary>
    protected override void OnPhysicsStep()
    {
        if (isBusy)
            myLane.SetBusy(false);
        else if (isPre && IsMine)
            myLane.SetPreStaged(false);
        else if (!isFinish && IsMine)
            myLane.SetStaged(false);
    }

    public void OnTriggerStay(Collider other)
    {
        if (!other.Name.Contains("rim", StringComparison.OrdinalIgnoreCase))
            return;
        DragLaneManager lane = myLane;
        VehicleInfo? vehicle = other.Body.Living()?.Get<VehicleInfo>();
        if (!lane.Heeds(vehicle))
            return;
        bool fresh =
            lane.raceTimer < 1
            || !lane.raceOn
            || MultiplayerManager.InRoom && vehicle != lane.sender;
        if (isBusy)
            lane.SetBusy(true);
        else if (isFinish)
            Arrive(other);
        else if (!isPre)
        {
            if (fresh && IsMine)
                lane.SetStaged(true);
            // A vehicle that was placed right on the start line never passed the beam before it, so it is registered here.
            if (lane.staged && lane.sender == null)
                lane.TakeIn(vehicle);
        }
        else if (fresh || !lane.busy && !lane.staged)
            Enter(other);
    }

    void Enter(Collider rim)
    {
        myLane.SetPreStaged(true);
        myLane.TakeIn(rim.Body.Living()?.Get<VehicleInfo>());
    }

    void Arrive(Collider rim)
    {
        bool counts =
            !MultiplayerManager.InRoom
            || myLane.myLane
                && myLane.sender != null
                && rim.Body.Living()?.Get<VehicleInfo>() == myLane.sender;
        if (counts)
            myLane.EndRun();
    }
}
