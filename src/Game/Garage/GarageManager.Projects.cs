namespace Vostrane.Game;

/// <summary>Restoration projects: vehicles that the player owns only in part until he has completed their missions.</summary>
public partial class GarageManager
{
    /// <summary>The number of missions that a player must finish to complete a restoration project.</summary>
    public const int ProjectSteps = 10;

    /// <summary>
    /// Percentage taken off the sale price of a vehicle that the player got by restoring it, because he didn't pay for it.
    /// </summary>
    const int ProjectSaleCut = 60;

    public void AddProjectVehicleToGarage(VehiclePreset veh, string finalizerId, int projectId)
    {
        veh.RaiseMigrationStage();
        veh.HandleNewParts();
        veh.BeginRestoration(projectId, ProjectSteps);
        veh.CutResale(ProjectSaleCut);
        veh.ShiftBy(ShiftingOfNewBuild(veh.modelId));
        garageData.AddProject(veh, finalizerId);
        GameEventLogger.LogEvent(GameEventLogger.eventType.VehBuy, $"Project {projectId}");
        NativeManager.SaveData(false, false);
    }

    /// <summary>
    /// Index of the restoration project that belongs to a series of story missions; -1 if there is none. If there are several
    /// for the same series, it is the oldest.
    /// </summary>
    int GetGarageProjectIdByTrackId(int trackId) =>
        garageData.ownedProjects?.FindLastIndex(p => p.auxValues[AuxIndex.ProjectTrack] == trackId)
        ?? -1;

    /// <summary>
    /// Completes a restoration project and removes it from the player's projects. If <c>addToGarage</c>, the restored vehicle
    /// moves into the garage. It is false if the player gets a better vehicle instead, which the caller adds.
    /// <c>paid</c> is the price paid for it, converted to points; 0 if the player has earned the vehicle by driving.
    /// </summary>
    public void CompleteProjectVehicle(int projectTrackId, bool addToGarage, int paid = 0)
    {
        int index = GetGarageProjectIdByTrackId(projectTrackId);
        if (index < 0)
            return;
        VehiclePreset project = garageData.ownedProjects![index];
        project.Restore(0);
        if (paid > 0)
        {
            project.CutResale(0);
            project.NotePaid(paid);
        }
        else
            project.MarkAsEarned();
        if (addToGarage)
            AddCustomVehicleToGarage(project);
        garageData.RemoveProject(index);
        GameEventLogger.LogEvent(GameEventLogger.eventType.VehBuy, $"Project bought {index}");
        NativeManager.SaveData(false, false);
    }
}
