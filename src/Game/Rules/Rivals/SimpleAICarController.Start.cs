using System.Collections;

namespace Vostrane.Game;

/// <summary>Holds a rival on the grid until "GO!", or makes it follow another vehicle instead of racing.</summary>
public partial class SimpleAICarController
{
    /// <summary>True from the vehicle's creation until its wheels touch the ground. It can't drive yet.</summary>
    public bool nonStart { get; private set; }

    /// <summary>True while the vehicle is held for the countdown.</summary>
    public bool waitToStart { get; private set; }

    /// <summary>True during the first two seconds of driving.</summary>
    public bool starting { get; private set; }

    public bool followPlayerMode { get; private set; }
    public GameObject? dummyToFollow { get; private set; }
    GameObject? myFollowTarget;
    RigidBody? leader;
    Routine? settling;

    /// <summary>
    /// Makes the vehicle follow another one instead of racing: <c>ahead</c>, or the player if that is null. Call this right
    /// after adding the component.
    /// </summary>
    internal void Follow(GameObject? ahead)
    {
        StopRoutine(settling);
        body!.MaxAngularVelocity = BodyLimits.GetMaxAngVelo(body.Mass);
        Countdown.Finished -= FinishCountdown;
        (followPlayerMode, dummyToFollow) = (true, ahead);
        nonStart = waitToStart = false;
    }

    IEnumerator StartCountDown()
    {
        nonStart = true;
        // Limit the rotation, so that the vehicle can't tumble while it drops on its wheels.
        body!.MaxAngularVelocity = 0.05f;
        Countdown.Finished += FinishCountdown;
        crashed = false;
        do
        {
            yield return Wait.Seconds(0.15f);
            crashed = crashReverse = needReverse = false;
            waitToStart = true;
            nonStart = !drivetrain!.AnyOnGround();
        } while (nonStart);
        while (
            GameStateManager.Instance != null
            && Session.Current.ftueActive
            && Session.Current.ftueMissionPause
        )
            yield return null;
        crashed = crashReverse = needReverse = starting = false;
        waitToStart = true;
    }

    void FinishCountdown() => StartRoutine(DoFinishCountdown());

    IEnumerator DoFinishCountdown()
    {
        body!.MaxAngularVelocity = BodyLimits.GetMaxAngVelo(body.Mass);
        waitToStart = false;
        prevTarget = currentTarget;
        currentTargetCheckpoint = WaypointAt(currentTarget);
        starting = true;
        yield return Wait.Seconds(2);
        starting = false;
    }

    /// <summary>Releases the vehicle from its start slot.</summary>
    public void StartDriving() => waitToStart = false;

    /// <summary>Follows the vehicle ahead, or the player, seven metres behind.</summary>
    void StartFollowing()
    {
        waitToStart = false;
        GameObject? ahead = dummyToFollow != null ? dummyToFollow : PlayerVehicle.Object;
        leader = ahead.Living()?.Get<RigidBody>();
        myFollowTarget = new GameObject($"{Name}_target", ahead)
        {
            LocalPosition = new Vector3(0, 0, -7),
        };
        currentTarget = myFollowTarget;
    }
}
