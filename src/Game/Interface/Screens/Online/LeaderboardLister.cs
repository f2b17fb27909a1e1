using System.Collections;
using System.Text;
using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>
/// A leaderboard that stands in a level: the ten best players by one statistic, and the player's own best. It updates itself.
/// </summary>
public sealed class LeaderboardLister : Component
{
    const int Places = 10;
    const float Interval = 18;
    const string cyan = "#00DFFF";

    /// <summary>
    /// Largest factor by which letters grow while the board has few names, so that they can be read from farther away.
    /// </summary>
    const float Largest = 1.35f;
    float height;

    [LevelValue]
    public WorldText? myText;

    [LevelValue]
    public LeaderboardType myType;

    /// <summary>Text that says what the board ranks; null if the board has no title.</summary>
    [LevelValue]
    public WorldText? title;

    [LevelValue]
    string leaderboardName = "QuarterTimeFastest";

    /// <summary>Random seconds added to the update interval, so that a level's boards don't all send requests at once.</summary>
    int randToAdd;

    /// <summary>The player's rank, counted from 1; -1 if he has none.</summary>
    int myLeaderPos = -1;

    /// <summary>The player's own best value in the statistic that this leaderboard ranks; 0 if he has none.</summary>
    int myStat;

    protected override void OnFirstFrame()
    {
        if (myText == null)
            myText = Object.GetOrAdd<WorldText>();
        (myText.OnBoard, height) = (true, myText.Height);
        if (title != null)
            (title!.Content, title.OnBoard) = (TextManager.GetText(leaderboardName), true);
        RequestLeaderboard();
        StartRoutine(Updater());
        randToAdd = Chance.Effects.Range(-2, 3);
    }

    IEnumerator Updater()
    {
        while (true)
        {
            yield return Wait.RealSeconds(Interval + randToAdd);
            RequestLeaderboard();
        }
    }

    void RequestLeaderboard()
    {
        BackendLogin backend = BackendLogin.Instance;
        backend.Client.Ask(
            player => player.OwnPlace(leaderboardName),
            place =>
                (myLeaderPos, myStat) =
                    place == null ? (-1, 0) : (place.Position + 1, place.StatValue)
        );
        backend.Client.Ask(
            player => player.Leaderboard(leaderboardName, 0, Places),
            UpdateBoard,
            static error => Log.Warning($"Something went wrong with your API call. {error.Report}")
        );
    }

    void UpdateBoard(IReadOnlyList<LeaderboardEntry> entries)
    {
        if (myText == null)
            return;
        StringBuilder text = new(entries.Count == 0 ? Labels.T("NobodyYet") : "");
        foreach (LeaderboardEntry entry in entries)
            text.Append($"<color=green>{entry.Position + 1}</color> ")
                .Append(NameOf(entry.DisplayName))
                .Append(' ')
                .Append(Written(entry.StatValue))
                .Append('\n');
        if (myStat != 0)
            text.Append("\n\n")
                .Append(
                    Labels.T(myType == LeaderboardType.Value ? "BoardOwnFigure" : "BoardOwnBest")
                )
                .Append($" <color=green>{myLeaderPos} </color>")
                .Append(Written(myStat));
        myText!.Content = text.ToString();
        int lines = myText.Content.Count(static letter => letter == '\n') + 1;
        myText.Height = height * Math.Clamp((float)Places / lines, 1, Largest);
    }

    static string NameOf(string? displayName) =>
        Leaderboards.NameOf(displayName, 7) is { } name
            ? $"<color=white>{name}</color>"
            : Labels.T("Playername");

    string Written(int value) =>
        $"<color={cyan}>{Leaderboards.Format(value, myType)}{(myType == LeaderboardType.Speed ? "MPH" : "")}</color>";
}
