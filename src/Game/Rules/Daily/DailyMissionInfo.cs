namespace Vostrane.Game;

/// <summary>A prepared daily event: a mission of some level, and the vehicle that it is driven in.</summary>
public sealed class DailyMissionInfo
{
    public enum MissionTypes
    {
        /// <summary>A run or a crawl.</summary>
        Mission = 0,
        Race = 1,
        Derby = 2,
    }

    public MissionTypes dailyMissionType;

    /// <summary>The level's number, 1 to 7.</summary>
    public int dailyMissionLevel;

    /// <summary>Place in that level's list of the kind.</summary>
    public int dailyMissionIndex;

    /// <summary>Name of the stored build.</summary>
    public string presetName = "";

    /// <summary>The stored build, read when the event's day has come.</summary>
    public TextAsset? vehiclePreset => Resources.Load<TextAsset>("Daily/" + presetName);
}
