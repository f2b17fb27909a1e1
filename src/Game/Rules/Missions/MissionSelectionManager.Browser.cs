using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The menu from which missions of all levels are chosen, without loading them.</summary>
public partial class MissionSelectionManager
{
    // Kinds of missions, and the tabs that show them.
    const int Runs = 0;
    internal const int Races = 1;
    internal const int Derbies = 2;
    internal const int Crawls = 3;

    /// <summary>Crawls are numbered from 11.</summary>
    const int BeforeCrawls = 10;

    /// <summary>The kind shown, and that of the mission in the panel.</summary>
    int mainMenuMissionType;
    int selectedType;

    // Levels by number less one.
    public int mainMenuCurrentLevel;
    int minLevelForMissionType;
    int maxLevelForMissionType = 5;
    int selectedLevel;

    /// <summary>The open menu of all levels' missions.</summary>
    internal MissionBrowser? MainMenu { get; set; }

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

    public void SelectMainMenuTab(int tab)
    {
        ForceGetCompletions();
        mainMenuMissionType = selectedType = tab;
        SetMainMenuLevel(Math.Max(0, GameStateManager.loadedLevelS - 2));
        selectedType = tab;
    }

    /// <summary>From the first level that has missions of the kind to the last.</summary>
    void SetRange()
    {
        int[] having = [.. Enumerable.Range(0, Levels).Where(IsListed)];
        (minLevelForMissionType, maxLevelForMissionType) =
            having.Length == 0 ? (0, 0) : (having[0], having[^1]);
    }

    /// <summary>The level has missions of the kind shown. Runs and crawls leave out the arena and the swamp.</summary>
    bool IsListed(int level) =>
        !(mainMenuMissionType is Runs or Crawls && level is 4 or 5)
        && OffersOf(level, mainMenuMissionType).Any();

    /// <summary>Shows a level, if the tab has it, and else its first.</summary>
    public void SetMainMenuLevel(int levelToSet)
    {
        SetRange();
        mainMenuCurrentLevel = IsListed(levelToSet) ? levelToSet : minLevelForMissionType;
        PopulateMainMenuMissions(mainMenuCurrentLevel);
    }

    public void CycleMainMenuLevels(bool forwards)
    {
        SetRange();
        int step = forwards ? 1 : -1;
        int tries = Levels;
        do
        {
            mainMenuCurrentLevel += step;
            if (mainMenuCurrentLevel > maxLevelForMissionType)
                mainMenuCurrentLevel = minLevelForMissionType;
            else if (mainMenuCurrentLevel < minLevelForMissionType)
                mainMenuCurrentLevel = maxLevelForMissionType;
        } while (!IsListed(mainMenuCurrentLevel) && --tries > 0);
        PopulateMainMenuMissions(mainMenuCurrentLevel);
    }

    /// <summary>Lists the chosen kind's missions of a level, and shows the first in the panel.</summary>
    void PopulateMainMenuMissions(int level)
    {
        if (!inited || MainMenu is not { } menu)
            return;
        RefreshCompletions();
        menu.Clear(GetLevelName(level + 1));
        int kind = mainMenuMissionType;
        foreach ((int place, MissionOffer offer) in OffersOf(level, kind))
            menu.Add(
                offer,
                kind is Races or Derbies,
                kind == Crawls ? MissingCompletions(level, offer.Number) : 0,
                () => SetMainMenuInfo(level, place)
            );
        menu.ChooseFirst();
    }

    /// <summary>How many more crawls of a level must be done before one opens.</summary>
    int MissingCompletions(int level, int missionIndex)
    {
        int crawl = missionIndex - BeforeCrawls - 1;
        return (uint)crawl < (uint)completionsRequired.Length
            ? Math.Max(0, completionsRequired[crawl] - completedCrawls[level])
            : 0;
    }

    void SetMainMenuInfo(int level, int index)
    {
        if (mainMenuMissionType == Races)
            SetMainMenuRaceInfo(level, index);
        else if (mainMenuMissionType == Derbies)
            SetMainMenuDerbyInfo(level, index);
        else
            SetMainMenuMissionInfo(level, index);
    }

    /// <summary>Shows a run or crawl in the panel, by its place in the level's list.</summary>
    public void SetMainMenuMissionInfo(int level, int index)
    {
        if (!inited || allMissionInfos[level].missionInfos is not { Count: > 0 } infos)
            return;
        Log.Info($"setting mission info {index}");
        MissionOffer offer = new(infos[index]);
        string name =
            selectedType == Runs
                ? $"{T("MISSION")} {offer.Number}"
                : $"{T("CrawlTrail")} {offer.Number - BeforeCrawls}";
        MainMenu?.Panel.ShowRun(offer, $"{GetLevelName(level + 1)} - {name}", "-:--");
        raceSelected = false;
        (selectedLevel, selectedMission) = (level, index);
    }

    void SetMainMenuRaceInfo(int level, int index) => SetMainMenuRivalsInfo(level, index, Races);

    void SetMainMenuDerbyInfo(int level, int index) => SetMainMenuRivalsInfo(level, index, Derbies);

    void SetMainMenuRivalsInfo(int level, int index, int kind)
    {
        SerializedMissionInfoContainer infos = allMissionInfos[level];
        List<SerializedMissionInfo> list = kind == Races ? infos.raceInfos : infos.derbyInfos;
        if (!inited || list.Count == 0)
            return;
        Log.Info($"setting race info {index}");
        MissionOffer offer = new(list[index]);
        MainMenu?.Panel.ShowRace(offer, $"{GetLevelName(level + 1)} - {NameOf(offer)}");
        raceSelected = true;
        (selectedLevel, selectedType, selectedMission) = (level, kind, index);
    }

    /// <summary>A race or derby with its number and how hard it is.</summary>
    static string NameOf(MissionOffer offer) =>
        $"{T(offer.IsDerby ? "Derby" : "Race")} {offer.Number} - {GetLevelDifficulty(offer.Level, offer.AiLevel)}";

    /// <summary>Makes up for completions that the save missed: a record under a crawl's name proves one.</summary>
    void ForceGetCompletions() => Recount(0);

    /// <summary>For developers: opens most crawls of all levels.</summary>
    public void ForceSetCompletions() => Recount(25);

    void Recount(int least)
    {
        RefreshCompletions();
        for (
            int level = 0;
            level < Math.Min(completedCrawls.Length, allMissionInfos.Length);
            level++
        )
        {
            int done = CrawlsOf(level).Count(static name => Preferences.Has(name + "_highscore"));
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

    /// <summary>For developers: no crawl has ever been done.</summary>
    public void ForceResetCompletions()
    {
        for (int level = 0; level < completedCrawls.Length; level++)
        {
            if (level < allMissionInfos.Length)
                foreach (string name in CrawlsOf(level))
                    Preferences.Delete(name + "_highscore");
            SetCompletions(level, 0);
        }
        Preferences.Save();
        NativeManager.SaveData(false, false);
    }

    /// <summary>For developers: leaves a count in the save that is too low.</summary>
    public void DebugForceBreakCompletions()
    {
        for (int level = 0; level < completedCrawls.Length; level++)
            AuxCell.CrawlRoutes(level + 2).Of(NativeManager.playerData3) = 2;
        NativeManager.SaveData(false, false);
    }
}
