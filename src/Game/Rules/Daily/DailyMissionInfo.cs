namespace Vostrane.Game;

/// <summary>A daily event: a mission in one of the levels, and the vehicle to drive it in.</summary>
public sealed class DailyMissionInfo
{
    public enum MissionTypes
    {
        /// <summary>A mission without rivals: a drive against the clock or a crawl.</summary>
        Mission = 0,
        Race = 1,
        Derby = 2,
    }

    public MissionTypes dailyMissionType;

    /// <summary>Number of the event's level, 1 to 7.</summary>
    public int dailyMissionLevel;

    /// <summary>Index of the mission in the level's list of missions of this type.</summary>
    public int dailyMissionIndex;

    /// <summary>Name of the file that describes the event's vehicle: its model, parts and colours.</summary>
    public string presetName = "";

    /// <summary>File with the vehicle's build, read only when it is needed.</summary>
    public TextAsset? vehiclePreset => Resources.Load<TextAsset>("Daily/" + presetName);
}
