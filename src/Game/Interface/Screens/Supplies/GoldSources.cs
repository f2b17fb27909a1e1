using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Tells a player who lacks gold or rare parts where they are won, and how much the easiest missions pay.</summary>
static class GoldSources
{
    /// <summary>
    /// Returns a sentence about a currency's sources, with the amounts that they pay. Nothing brings gold more quickly than the
    /// event of the day, so until that is over, it comes first.
    /// </summary>
    public static string Tell(UIManager ui, Currency currency) =>
        currency == Currency.RareParts
            ? T("RarePartsFrom", Amounts.Amount(AccountRewards.CurrencyMultiplier, currency))
        : DailyEvent.Current.dailyRacePending
        && ui.Get<MissionSelectionManager>()!.DailyMission is var (mission, _)
            ? T(
                "GoldFromEvent",
                Amounts.Amount(mission.GoldForWin, Currency.Gold),
                ForEasiest(ui, MissionKind.Race)
            )
        : T(
            "GoldFrom",
            ForEasiest(ui, MissionKind.Race),
            ForEasiest(ui, MissionKind.Derby),
            ForEasiest(ui, MissionKind.Run)
        );

    /// <summary>
    /// Returns a text about gold, and adds that nothing in the game costs real money. A second currency makes players suspect
    /// that. Where a store sells gold, the text stands alone.
    /// </summary>
    public static string Explain(string text) =>
        StoreService.Current == null ? $"{T(text)} {T("NoRealMoney")}" : T(text);

    /// <summary>The gold for winning the easiest mission of a kind, in whichever level that is.</summary>
    static string ForEasiest(UIManager ui, MissionKind kind)
    {
        MissionSelectionManager missions = ui.Get<MissionSelectionManager>()!;
        int gold = Enumerable
            .Range(0, missions.allMissionInfos.Length)
            .SelectMany(level => missions.OffersOf(level, kind))
            .Select(static entry => entry.Offer)
            .OrderBy(static offer => offer.AiLevel)
            .ThenBy(static offer => offer.Reward)
            .Select(static offer => offer.GoldForWin)
            .FirstOrDefault();
        return Amounts.Amount(gold, Currency.Gold);
    }
}
