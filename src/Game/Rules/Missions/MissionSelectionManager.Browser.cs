namespace Vostrane.Game;

/// <summary>Lists the missions of all levels without loading them, and counts the finished crawls of each.</summary>
public partial class MissionSelectionManager
{
    /// <summary>
    /// The mission that the player has selected in a menu's list. <c>Place</c> is the mission's index among the level's
    /// missions of the same type.
    /// </summary>
    internal (MissionOffer Offer, int Place) Picked { get; private set; }

    /// <summary>Formats a time in seconds as minutes and seconds.</summary>
    public static string Minutes(int seconds) => $"{seconds / 60}:{seconds % 60:00}";

    /// <summary>
    /// All missions of one kind in a level. <c>Place</c> is each mission's index among the level's missions of the same type.
    /// </summary>
    internal IEnumerable<(MissionOffer Offer, int Place)> OffersOf(int level, MissionKind kind) =>
        (uint)level < (uint)allMissionInfos.Length
            ? allMissionInfos[level]
                .Of(kind.Type)
                .Select(static (info, place) => (new MissionOffer(info), place))
                .Where(entry => entry.Item1.Kind == kind)
            : [];

    /// <summary>Whether menus list missions of this kind for a level. Levels are counted from 0.</summary>
    internal bool IsListed(int level, MissionKind kind) => OffersOf(level, kind).Any();

    /// <summary>
    /// Stores which mission the player has selected in the menus' list. <c>place</c> is its index among the level's missions
    /// of the same type, where runs and crawls are one type.
    /// </summary>
    internal void Pick(MissionOffer offer, int place) => Picked = (offer, place);

    /// <summary>Number of crawls that the player must still complete in the level before this mission is unlocked.</summary>
    internal int MissingCompletions(MissionOffer offer) =>
        (uint)(offer.Level - 1) < (uint)completedCrawls.Length
            ? Math.Max(0, Needs(offer) - completedCrawls[offer.Level - 1])
            : 0;

    /// <summary>Number of crawls that must be completed in the level to unlock this mission.</summary>
    static int Needs(MissionOffer offer) =>
        offer.Kind.OpensInTurn
        && offer.Kind.NumberOf(offer.Number) - 1 is var place
        && (uint)place < (uint)completionsRequired.Length
            ? completionsRequired[place]
            : 0;

    /// <summary>
    /// Reads from the save how many crawls are completed in each level. If the records show more completed crawls in a level,
    /// that number is used instead.
    /// </summary>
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
            completedCrawls[level] = Math.Max(completedCrawls[level], done);
            NativeManager.playerData3.KeepCrawls(level + 2, completedCrawls[level]);
        }
        NativeManager.SaveData(false, false);
    }
}
