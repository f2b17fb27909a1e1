namespace Vostrane.Game;

/// <summary>Lists the missions of all levels without loading them, and counts the finished crawls of each.</summary>
public partial class MissionSelectionManager
{
    /// <summary>The mission of any level that the menus' list shows, and its place in the definitions.</summary>
    internal (MissionOffer Offer, int Place) Picked { get; private set; }

    /// <summary>Seconds as minutes and seconds.</summary>
    public static string Minutes(int seconds) => $"{seconds / 60}:{seconds % 60:00}";

    /// <summary>The missions of a kind in a level, with their places in its definitions.</summary>
    internal IEnumerable<(MissionOffer Offer, int Place)> OffersOf(int level, MissionKind kind) =>
        (uint)level < (uint)allMissionInfos.Length
            ? allMissionInfos[level]
                .Of(kind.Type)
                .Select(static (info, place) => (new MissionOffer(info), place))
                .Where(entry => entry.Item1.Kind == kind)
            : [];

    /// <summary>The level, counted from 0, has missions of a kind that menus list.</summary>
    internal bool IsListed(int level, MissionKind kind) =>
        (kind.HasRivals || !LevelOf(level + 1).HidesRuns) && OffersOf(level, kind).Any();

    /// <summary>Keeps in mind which mission of which level is to be started.</summary>
    internal void Pick(MissionOffer offer, int place) => Picked = (offer, place);

    /// <summary>The number of crawls of its level that are still missing before a mission opens.</summary>
    internal int MissingCompletions(MissionOffer offer) =>
        (uint)(offer.Level - 1) < (uint)completedCrawls.Length
            ? Math.Max(0, Needs(offer) - completedCrawls[offer.Level - 1])
            : 0;

    /// <summary>The number of crawls of its level that a mission needs before it opens.</summary>
    static int Needs(MissionOffer offer) =>
        offer.Kind.OpensInTurn
        && offer.Kind.NumberOf(offer.Number) - 1 is var place
        && (uint)place < (uint)completionsRequired.Length
            ? completionsRequired[place]
            : 0;

    /// <summary>Makes up for completions that the save missed: a record under a crawl's name proves one.</summary>
    internal void ForceGetCompletions()
    {
        RefreshCompletions();
        for (
            int level = 0;
            level < Math.Min(completedCrawls.Length, allMissionInfos.Length);
            level++
        )
        {
            int done = OffersOf(level, MissionKind.Crawl).Count(static entry => entry.Offer.IsDone);
            AuxCell.CrawlRoutes(level + 2).Of(NativeManager.playerData3) = completedCrawls[level] =
                Math.Max(completedCrawls[level], done);
        }
        NativeManager.SaveData(false, false);
    }
}
