using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>What all levels offer, without loading them, and how many crawls are done in each.</summary>
public partial class MissionSelectionManager
{
    // Kinds of missions, and the tabs that show them.
    internal const int Runs = 0;
    internal const int Races = 1;
    internal const int Derbies = 2;
    internal const int Crawls = 3;

    /// <summary>Crawls are numbered from 11.</summary>
    const int BeforeCrawls = 10;

    int selectedType;

    int selectedLevel;

    /// <summary>Seconds as minutes and seconds.</summary>
    public static string Minutes(int seconds) => $"{seconds / 60}:{seconds % 60:00}";

    /// <summary>The missions of a kind in a level, with their places in its list.</summary>
    internal IEnumerable<(int Place, MissionOffer Offer)> OffersOf(int level, int kind)
    {
        if ((uint)level >= (uint)allMissionInfos.Length)
            return [];
        SerializedMissionInfoContainer infos = allMissionInfos[level];
        List<SerializedMissionInfo> list = kind switch
        {
            Races => infos.raceInfos,
            Derbies => infos.derbyInfos,
            _ => infos.missionInfos,
        };
        return list.Select(static (info, place) => (place, new MissionOffer(info)))
            .Where(entry =>
                kind switch
                {
                    Runs => entry.Item2.Number < BeforeCrawls,
                    Crawls => list.Count > BeforeCrawls && entry.Item2.Number > BeforeCrawls,
                    _ => true,
                }
            );
    }

    /// <summary>The level, counted from 0, has missions of a kind that menus list.</summary>
    internal bool IsListed(int level, int kind) =>
        !(kind is Runs or Crawls && LevelOf(level + 1).HidesRuns) && OffersOf(level, kind).Any();

    /// <summary>Keeps in mind which mission of which level is to be started.</summary>
    internal void Pick(int level, int kind, int place)
    {
        Log.Info($"setting mission info {place}");
        raceSelected = kind is Races or Derbies;
        (selectedLevel, selectedType, selectedMission) = (level, kind, place);
    }

    /// <summary>How many more crawls of a level must be done before one opens.</summary>
    internal int MissingCompletions(int level, int missionIndex)
    {
        int crawl = missionIndex - BeforeCrawls - 1;
        return (uint)crawl < (uint)completionsRequired.Length
            ? Math.Max(0, completionsRequired[crawl] - completedCrawls[level])
            : 0;
    }

    /// <summary>A race or derby with its number and how hard it is.</summary>
    internal static string NameOf(MissionOffer offer) =>
        $"{T(offer.IsDerby ? "Derby" : "Race")} {offer.Number} - {GetLevelDifficulty(offer.Level, offer.AiLevel)}";

    /// <summary>Makes up for completions that the save missed: a record under a crawl's name proves one.</summary>
    internal void ForceGetCompletions() => Recount(0);

    void Recount(int least)
    {
        RefreshCompletions();
        PlayerProgress progress = NativeManager.playerData3.Progress;
        for (
            int level = 0;
            level < Math.Min(completedCrawls.Length, allMissionInfos.Length);
            level++
        )
        {
            int done = CrawlsOf(level).Count(name => progress.Of(name).isDone);
            SetCompletions(level, Math.Max(completedCrawls[level], Math.Max(done, least)));
        }
        NativeManager.SaveData(false, false);
    }

    IEnumerable<string> CrawlsOf(int level) =>
        allMissionInfos[level]
            .missionInfos.Take(50)
            .Select(static info => info.missionName)
            .Where(static name => name.Contains("Crawl"));

    void SetCompletions(int level, int count) =>
        AuxCell.CrawlRoutes(level + 2).Of(NativeManager.playerData3) = completedCrawls[level] =
            count;
}
