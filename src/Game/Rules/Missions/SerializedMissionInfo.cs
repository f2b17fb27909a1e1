using System.Globalization;

namespace Vostrane.Game;

/// <summary>
/// The figures of one mission. They come from its section in the level's missions.txt, or from the account service as JSON
/// with the fields in this order.
/// </summary>
public sealed class SerializedMissionInfo
{
    /// <summary>The kind of mission: 0 run or crawl, 1 race, 2 derby.</summary>
    public int missionType;
    public int missionIndex;

    /// <summary>The level's number, 1 to 7.</summary>
    public int levelIndex;
    public string missionName = "";

    /// <summary>The time limit in seconds.</summary>
    public int timeLimit = 120;

    /// <summary>Metres, to be shown.</summary>
    public int distance;
    public int aiOpponents;
    public int aiLevel;
    public int missionReward = 1000;

    /// <summary>The kind of course: 0 circuit, 1 sprint.</summary>
    public int raceType = 1;
    public int laps;
    public int targetTime;

    internal MissionKind Kind => MissionKind.Of(missionType, missionIndex);

    /// <summary>The figures in a mission's section; its other lines are places.</summary>
    internal static SerializedMissionInfo Read(MissionKind kind, TextSection section)
    {
        SerializedMissionInfo info = new() { missionType = kind.Type };
        foreach ((_, string line) in section.Lines)
            info.Take(line);
        return info;
    }

    /// <summary>Takes a line such as "time 60"; false if it is no figure of a mission.</summary>
    internal bool Take(ReadOnlySpan<char> line)
    {
        int blank = line.IndexOf(' ');
        if (
            blank < 0
            || !int.TryParse(
                line[(blank + 1)..],
                NumberStyles.AllowLeadingSign,
                CultureInfo.InvariantCulture,
                out int value
            )
        )
            return false;
        switch (line[..blank])
        {
            case "number":
                missionIndex = value;
                break;
            case "time":
                timeLimit = value;
                break;
            case "par":
                targetTime = value;
                break;
            case "reward":
                missionReward = value;
                break;
            case "distance":
                distance = value;
                break;
            case "rivals":
                aiOpponents = value;
                break;
            case "skill":
                aiLevel = value;
                break;
            case "laps":
                (laps, raceType) = (value, value > 1 ? 0 : 1);
                break;
            default:
                return false;
        }
        return true;
    }
}
