namespace Vostrane.Game;

/// <summary>Names of levels and difficulties as shown to players.</summary>
public partial class MissionSelectionManager
{
    public static string GetLevelName(int id) =>
        id is >= 1 and <= Levels && LevelOf(id) is { Folder: not "" } level
            ? TextManager.GetText(level.TextId)
            : "";

    static LevelTraits LevelOf(int number) => LevelList.Of(LevelList.BuildIndexOf(number));

    /// <summary>
    /// Returns the word for the difficulty of a race or derby (easy, medium or hard) and its colour. It depends on the
    /// rivals' skill (<c>missionAiLevel</c>, 0 to 5), and on up to which skill rivals count as easy or medium in that level.
    /// </summary>
    public static string GetLevelDifficulty(int level, int missionAiLevel, out Color colour)
    {
        colour = Color.White;
        if (level is < 1 or > Levels || missionAiLevel is < 0 or > 5)
            return "";
        LevelTraits traits = LevelOf(level);
        (string id, colour) =
            missionAiLevel <= traits.EasyRivals ? ("Easy", new Color(0, 1, 0))
            : missionAiLevel <= traits.MediumRivals
                ? ("Med", new Color(1, 0.92156863f, 0.015686275f))
            : ("Hard", new Color(1, 0, 0));
        return TextManager.GetText(id);
    }

    public static string GetLevelDifficulty(int level, int missionAiLevel) =>
        GetLevelDifficulty(level, missionAiLevel, out _);
}
