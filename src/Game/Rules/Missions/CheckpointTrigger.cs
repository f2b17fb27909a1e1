using System.Collections;

namespace Vostrane.Game;

/// <summary>Reacts to vehicles that drive into it: a checkpoint of a mission, or a waypoint of the rivals' course.</summary>
public partial class CheckpointTrigger : BaseComponent, ITriggerEnter
{
    /// <summary>The mission that the checkpoint belongs to.</summary>
    Mission? Starter;

    /// <summary>A waypoint of a course; the player need not drive through it.</summary>
    public bool AIOnlyWaypoint;

    /// <summary>The course of a waypoint.</summary>
    public AIWaypoints? aiWaypoints { get; private set; }

    /// <summary>Kilometres an hour of a rival that is set back to this waypoint.</summary>
    public float targetSpeed = 60;

    /// <summary>The share of the usual distance that rivals may keep from the course's middle here.</summary>
    public float maxSpread = 1;

    /// <summary>Rivals slide round the corner.</summary>
    public bool handbrakeTurn { get; set; }
    public bool derby;

    /// <summary>The checkpoint is ready; vehicles that drive through earlier don't count.</summary>
    bool started;

    /// <summary>The level is complete, so the checkpoint can be made ready.</summary>
    bool isPlaced;

    /// <summary>Called when a rival, or the player in a race, passes this waypoint.</summary>
    partial void PassWaypoint(GameObject vehicle, bool isRival);

    protected override void OnFirstFrame()
    {
        isPlaced = true;
        StartRoutine(MakeReady());
    }

    /// <summary>A story's checkpoints may have been put away while they were still waiting.</summary>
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
