namespace Vostrane.Game;

/// <summary>The pause menu's actions on a running mission.</summary>
public partial class MissionController
{
    /// <summary>Ends the running mission as failed, but without the screen that says so, and lets others start again.</summary>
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

    /// <summary>Clears away what the chosen mission has put into the level.</summary>
    public void StopObjects()
    {
        Mission? mission = activatedMission != null ? activatedMission : lastMission;
        if (mission != null)
            mission!.StopMissionObjects();
    }
}
