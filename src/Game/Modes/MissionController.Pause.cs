namespace Vostrane.Game;

/// <summary>What the pause menu does to a running mission.</summary>
public partial class MissionController
{
    /// <summary>Ends the running mission as failed, but without the screen that says so, and lets others start again.</summary>
    public void CancelMission()
    {
        FailQuietly();
        StopObjects();
        restrictMissionStarts = false;
    }

    /// <summary>The running mission begins again.</summary>
    public void RestartMission()
    {
        CancelMission();
        startActiveMission();
    }

    /// <summary>Clears away what the chosen mission has put into the level.</summary>
    public void StopObjects() => StopMissionObjects();

    // The work of the missions themselves.
    partial void FailQuietly();

    partial void StopMissionObjects();

    partial void startActiveMission();
}
