namespace Vostrane.Game;

/// <summary>What the pause menu can do with a running mission.</summary>
public partial class MissionController
{
    /// <summary>Ends the running mission as failed without showing a result, so that another one can be started.</summary>
    public void CancelMission()
    {
        if (activatedMission != null)
            activatedMission!.FailMission(Mission.Cancelled);
        restrictMissionStarts = false;
        resetHalos();
        StopObjects();
    }

    /// <summary>Restarts the running mission, in a repaired vehicle.</summary>
    public void RestartMission()
    {
        CancelMission();
        selCar.Living()?.Get<VehicleInfo>()?.Health.RepairVehicle();
        startActiveMission();
    }

    /// <summary>
    /// Removes what the chosen or running mission has added to the level, such as rivals. If there is none, this is done for
    /// the mission that was driven last.
    /// </summary>
    public void StopObjects()
    {
        Mission? mission = activatedMission != null ? activatedMission : lastMission;
        if (mission != null)
            mission!.StopMissionObjects();
    }
}
