namespace Vostrane.Game;

/// <summary>A zone across a lane that tells it of wheels. Without a mark it is the stage beam, at which one waits for green.</summary>
public sealed class PreStageTrigger : Component, ITriggerStay
{
    public DragLaneManager myLane = null!;

    /// <summary>A little before the stage beam: nearly there.</summary>
    public bool isPre;
    public bool isFinish;

    /// <summary>The trigger covers the lane from the start on, to tell that it is busy.</summary>
    public bool isBusy;

    bool IsMine => !MultiplayerManager.InRoom || myLane.myLane;

    /// <summary>Clears the lane's busy flag; a vehicle that still stands here sets it again in the same step.</summary>
    protected override void OnPhysicsStep()
    {
        if (isBusy)
            myLane.busy = false;
        else if (isPre && IsMine)
            myLane.preStaged = false;
        else if (!isFinish && IsMine)
            myLane.staged = false;
    }

    public void OnTriggerStay(Collider other)
    {
        if (!other.Name.Contains("rim", StringComparison.OrdinalIgnoreCase))
            return;
        DragLaneManager lane = myLane;
        bool fresh = lane.raceTimer < 1 || !lane.raceOn;
        if (isBusy)
            lane.busy = true;
        else if (isFinish)
            Arrive(other);
        else if (!isPre)
        {
            lane.staged |= fresh && IsMine;
            // A vehicle that was put right onto the stage beam never passed the pre-stage beam.
            if (lane.staged && lane.sender == null)
                lane.sender = other.Body.Living()?.Get<VehicleInfo>();
        }
        else if (fresh || !lane.busy && !lane.staged)
            Enter(other);
    }

    void Enter(Collider rim)
    {
        myLane.preStaged = true;
        if (rim.Body is not { } body || body == null)
            return;
        if (MultiplayerManager.InRoom && body.Get<NetworkView>() is { } view)
            myLane.myLane = view.IsMine;
        if (body.Get<VehicleInfo>() is { } vehicle)
            myLane.sender = vehicle;
    }

    void Arrive(Collider rim)
    {
        bool counts =
            !MultiplayerManager.InRoom
            || myLane.myLane
                && myLane.sender != null
                && rim.Body.Living()?.Get<VehicleInfo>() == myLane.sender;
        if (counts)
            myLane.raceOn = false;
    }
}
