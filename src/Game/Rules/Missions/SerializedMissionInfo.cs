using System.Globalization;

namespace Vostrane.Game;

/// <summary>
/// Definition of a mission: its times, rewards and rivals. It comes from the level's missions.txt, or from the account
/// service as JSON with the fields in this order.
/// </summary>
public sealed class SerializedMissionInfo
{
    /// <summary>The kind of mission: 0 run or crawl, 1 race, 2 derby.</summary>
    public int missionType;
    public int missionIndex;

    /// <summary>Number of the level, 1 to 7.</summary>
    public int levelIndex;
    public string missionName = "";

    /// <summary>The time limit in seconds.</summary>
    public int timeLimit = 120;

    /// <summary>Length of the mission in metres, only for display.</summary>
    public int distance;
    public int aiOpponents;
    public int aiLevel;
    public int missionReward = 1000;

    /// <summary>Type of the race course: 0 for a circuit, 1 for a sprint.</summary>
    public int raceType = 1;
    public int laps;

    /// <summary>
    /// Seconds in which a crawl earns its bonus. In a race, those that a quick driver needs with nobody in his way: rivals'
    /// times follow from them.
    /// </summary>
    public int targetTime;

    /// <summary>The time limit in seconds of a run for monster trucks. 0 if it follows from the usual one.</summary>
    public int monsterLimit;

    /// <summary>Whether snow tyres save much time. Most ways through snow are firm enough for any tyre.</summary>
    public bool wantsSnowTyres;

    /// <summary>Whether a run's target can be reached with a truck as it is bought.</summary>
    public bool isForStock;

    /// <summary>The time limit for the vehicle that the player has now.</summary>
    internal int Limit => Kind.LimitOf(timeLimit, monsterLimit);

    internal MissionKind Kind => MissionKind.Of(missionType, missionIndex);

    /// <summary>
    /// Reads the settings from a mission's section in the level's missions file. Its other lines are positions; of these only
    /// the route matters here, for its length.
    /// </summary>
    internal static SerializedMissionInfo Read(MissionKind kind, TextSection section)
    {
        SerializedMissionInfo info = new() { missionType = kind.Type };
        List<Vector2> route = [];
        Vector2 marker = default;
        foreach ((_, string line) in section.Lines)
        {
            if (info.Take(line))
                continue;
            string[] parts = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (parts[0] == "marker")
                marker = PlaceAt(parts, 1);
            else if (parts[0] is "check" or "end")
                route.Add(PlaceAt(parts, 1));
            else if (parts[0] == "way")
                for (int i = 1; i < parts.Length; i += 2)
                    route.Add(PlaceAt(parts, i));
        }
        if (!kind.HasWay || route.Count < 2)
            return info;
        // A circuit ends where it began.
        if (info.laps > 1)
            route.Add(marker);
        info.distance = Maths.Round(
            route.Zip(route.Skip(1), static (from, to) => Vector2.Distance(from, to)).Sum()
        );
        return info;
    }

    /// <summary>
    /// The position that two words of a line give. Words that aren't numbers count as 0; they are reported when the level loads.
    /// </summary>
    static Vector2 PlaceAt(string[] parts, int first)
    {
        return new Vector2(Number(first), Number(first + 1));

        float Number(int i) =>
            float.TryParse(
                parts.ElementAtOrDefault(i),
                NumberStyles.Float,
                CultureInfo.InvariantCulture,
                out float number
            )
                ? number
                : 0;
    }

    /// <summary>Reads a setting from a line such as "time 60". Returns false if the line is something else.</summary>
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
            case "monster":
                monsterLimit = value;
                break;
            case "stock":
                isForStock = value > 0;
                break;
            case "snowtyres":
                wantsSnowTyres = value > 0;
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
