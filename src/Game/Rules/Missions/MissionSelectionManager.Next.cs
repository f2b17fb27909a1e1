namespace Vostrane.Game;

/// <summary>Suggests what to drive next, so that different kinds of drives follow each other.</summary>
public partial class MissionSelectionManager
{
    const string Expedition = "expedition";
    const string Errand = "errand";

    /// <summary>
    /// The kinds of drives that are told apart, in the order in which a new player is led to them. An expedition is a run of
    /// several minutes, an errand a mission for a story's character.
    /// </summary>
    static readonly string[] sorts =
    [
        MissionKind.Race.Word,
        Expedition,
        Errand,
        MissionKind.Crawl.Word,
        MissionKind.Derby.Word,
        MissionKind.Run.Word,
    ];

    /// <summary>The kinds of drives that the player has begun, divided by blanks. The last one comes last.</summary>
    static readonly Setting<string> driven = new("drivenKinds", "");

    static string SortOf(Mission mission) =>
        mission is SpecialMission ? Errand
        : new MissionOffer(mission).IsExpedition ? Expedition
        : mission.Kind.Word;

    /// <summary>Notes what kind of drive has begun, so that another kind is suggested after it.</summary>
    internal static void NoteDriven(Mission mission)
    {
        string sort = SortOf(mission);
        driven.Value = string.Join(' ', driven.Value.Split(' ').Where(s => s != sort).Append(sort));
    }

    /// <summary>
    /// The mission to drive after the last one: the next in this level that isn't done, first of a kind that brings a story's
    /// character what he waits for, then of the one that the player hasn't driven for the longest time. Races and derbies are suggested
    /// only if his engine is strong enough. If everything is done, one of the finished missions; null if there is none.
    /// </summary>
    internal Mission? Following
    {
        get
        {
            if (MissionController.Current is not { lastMission: { } last } || last == null)
                return null;
            // The last mission may have just opened the next one, whose marker doesn't know that yet.
            RefreshCompletions();
            Mission[] all = [.. missions, .. races];
            int place = Array.IndexOf(all, last);
            if (place < 0)
                return null;
            string[] before = driven.Value.Split(' ');
            // A player who lost somebody's mission and drove something else since, perhaps for a better truck, is led back to him.
            if (before is [.., Errand, _] && Errands.FirstOrDefault() is { Failures: > 0 } lost)
                return lost;
            float engine = PlayerVehicle.Upgrader.Living()?.EngUpgradeLevel ?? 0;
            Favour[] wanted = [.. Favour.Open.Select(static wish => wish.Favour)];
            return all[(place + 1)..]
                .Concat(all[..place])
                .Where(IsOpen)
                .Concat(Errands)
                .OrderBy(mission => !IsForStory(mission))
                .ThenBy(static mission =>
                    mission is not SpecialMission && new MissionOffer(mission).IsDone
                )
                .ThenBy(mission => Array.IndexOf(before, SortOf(mission)))
                .ThenBy(static mission => Array.IndexOf(sorts, SortOf(mission)))
                .FirstOrDefault();

            bool IsForStory(Mission mission) =>
                mission is SpecialMission
                || Array.Exists(wanted, favour => favour.Needs(mission.missionName));

            bool IsOpen(Mission mission) =>
                !mission.IsSpent
                // The mud on the way of some expeditions holds trucks as they are bought.
                && (engine > 0 || !new MissionOffer(mission).IsExpedition)
                && MissingCompletions(new MissionOffer(mission)) == 0
                && (
                    !mission.Kind.HasRivals
                    || mission.missionAiLevel <= engine && !MultiplayerManager.InRoom
                );
        }
    }

    /// <summary>
    /// The mission that a character in this level wants to be driven now, if there is one. Nobody new is suggested to a player who is
    /// in the middle of a story.
    /// </summary>
    static IEnumerable<Mission> Errands
    {
        get
        {
            bool isInStory = Enumerable
                .Range(0, SpecialMissionManager.vehicleIds.Length)
                .Any(SpecialMissionManager.IsUnderWay);
            return
                SpecialMissionManager.Find(mission =>
                    !mission.IsWaiting && (mission.Stage > 0 || !isInStory)
                )
                    is { } errand
                ? [errand]
                : [];
        }
    }
}
