/*
 * Puts the vehicle back at a place that the active mission provides, or fails that mission. Both
 * do nothing unless the current mission controller restricts mission starts.
 */
namespace Vostrane.Game;

/// <summary>What recovering a vehicle means while a mission is driven.</summary>
public partial class MobileCarController
{
    partial void GoToCheckpoint()
    {
        if (
            MissionController.Current
            is not { restrictMissionStarts: true, activatedMission: { } mission }
        )
            return;
        Vector3 place;
        Vector3 ahead;
        if (mission.derbyMode && ResetPositions.Count > 0)
            (place, ahead) = (AnyResetPosition(), AnyResetPosition());
        else if (mission.nextMissionObjective is { } next)
            (place, ahead) = (mission.LastCheckpoint, mission.AheadOf(mission.LastCheckpoint));
        else
            return;
        Object.Position = place;
        body!.Velocity = body.AngularVelocity = Vector3.Zero;
        // The vehicle must already stand at the new place, because LookAt turns it from where it
        // is; afterwards just the heading is kept, without any tilt towards the target.
        Object.LookAt(ahead);
        Object.Rotation = YawOnly();
    }

    Vector3 AnyResetPosition() =>
        ResetPositions[Chance.Game.Range(0, ResetPositions.Count)].Position;

    partial void FailActiveMission()
    {
        if (MissionController.Current is { restrictMissionStarts: true } missions)
            missions.failActiveMission();
    }
}
