using System.Collections;

namespace Vostrane.Game;

/// <summary>Zone that reacts to vehicles driving into it: a checkpoint of a mission, or a waypoint of the rivals' course.</summary>
public partial class CheckpointTrigger : BaseComponent, ITriggerEnter
{
    /// <summary>The mission that this checkpoint or waypoint belongs to.</summary>
    Mission? Starter;

    /// <summary>True for a waypoint of the rivals' course, which the player needn't drive through.</summary>
    public bool AIOnlyWaypoint;

    /// <summary>The rivals' course to which this waypoint belongs.</summary>
    public AIWaypoints? aiWaypoints { get; private set; }

    /// <summary>Speed in kilometres an hour at which rivals drive through this waypoint.</summary>
    public float targetSpeed = 60;

    /// <summary>How far rivals may keep from the middle of the course here, as a fraction of the usual distance.</summary>
    public float maxSpread = 1;

    /// <summary>Whether rivals use the handbrake to slide round this corner.</summary>
    public bool handbrakeTurn { get; set; }
    public bool derby;

    /// <summary>True once the checkpoint has been set up. Vehicles that drive through it earlier don't count.</summary>
    bool started;

    /// <summary>
    /// True from this checkpoint's first frame on. Only then is the whole level there, so that the checkpoint can find the
    /// mission that it belongs to.
    /// </summary>
    bool isPlaced;

    /// <summary>
    /// Called when a vehicle drives into this zone. A waypoint sends the rival on to the next one and counts the driver's
    /// progress; in a derby, the rival gets a new target.
    /// </summary>
    partial void PassWaypoint(GameObject vehicle, bool isRival);

    protected override void OnFirstFrame()
    {
        isPlaced = true;
        StartRoutine(MakeReady());
    }

    /// <summary>
    /// Starts the checkpoint's setup again if the checkpoint was switched off before the setup was finished. That happens to
    /// story missions, which are switched off while they aren't on offer.
    /// </summary>
    protected override void OnEnabled()
    {
        if (isPlaced && !started)
            StartRoutine(MakeReady());
    }

    IEnumerator MakeReady()
    {
        yield return Wait.Seconds(Chance.Effects.Range(0f, 1f));
        GameObject holder = Object.Parent!;
        if (AIOnlyWaypoint)
        {
            aiWaypoints = holder.Get<AIWaypoints>();
            holder = holder.Parent!;
        }
        Starter = holder.GetInChildren<Mission>();
        derby = Starter is { Kind.HasWay: false };
        if (!AIOnlyWaypoint && Get<CapsuleCollider>() is { } reach)
            reach.Radius = 2;
        started = true;
    }

    public void OnTriggerEnter(Collider other)
    {
        if (!started || Starter is not { started: true } || other.Body is not { } body)
            return;
        GameObject vehicle = body.Object;
        bool isRival = vehicle.Tag == "AiCar";
        if (!isRival && vehicle.Tag != "Car")
            return;
        if (!AIOnlyWaypoint && !derby && Get<CapsuleCollider>() is { } reached)
            Starter!.Reach(reached, vehicle);
        PassWaypoint(vehicle, isRival);
    }
}
