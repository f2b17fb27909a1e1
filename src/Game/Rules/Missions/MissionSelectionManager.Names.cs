namespace Vostrane.Game;

/// <summary>What players are told of levels and of how hard their rivals are.</summary>
public partial class MissionSelectionManager
{
    /// <summary>For each level the rivals' best skill that is still easy, and still middling.</summary>
    static readonly (int Easy, int Med)[] bands =
    [
        (0, 1),
        (1, 2),
        (2, 3),
        (3, 4),
        (1, 3),
        (1, 3),
        (1, 3),
    ];

    static readonly string[] levelNames =
    [
        "1Forest",
        "2Desert",
        "3Tundra",
        "4Hills",
        "5Arena",
        "5Swamp",
        "7Badlands",
    ];

    public static string GetLevelName(int id) =>
        id is >= 1 and <= Levels ? TextManager.GetText(levelNames[id - 1]) : "";

    /// <summary>How hard rivals of some skill are in a level, in words and as a colour.</summary>
    public static string GetLevelDifficulty(int level, int missionAiLevel, out Color colour)
    {
        colour = Color.White;
        if (level is < 1 or > Levels || missionAiLevel is < 0 or > 5)
            return "";
        (int easy, int med) = bands[level - 1];
        (string id, colour) =
            missionAiLevel <= easy ? ("Easy", new Color(0, 1, 0))
            : missionAiLevel <= med ? ("Med", new Color(1, 0.92156863f, 0.015686275f))
            : ("Hard", new Color(1, 0, 0));
        return TextManager.GetText(id);
    }

    public static string GetLevelDifficulty(int level, int missionAiLevel) =>
        GetLevelDifficulty(level, missionAiLevel, out _);
}
