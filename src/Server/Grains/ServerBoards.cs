using Vostrane.Backend;

namespace Vostrane.Server;

/// <summary>Access to the leaderboards of all players, each of which is a grain.</summary>
sealed class ServerBoards(IGrainFactory grains, ServiceRules rules, TimeProvider clock) : IBoards
{
    IBoardGrain Board(string name) => grains.GetGrain<IBoardGrain>(name);

    // Only boards that exist are asked for, because each name that somebody makes up would start another grain.

    public async Task<IReadOnlyList<LeaderboardEntry>> Top(string board, int start, int most) =>
        DragStrip.Boards.Contains(board)
            ? [.. (await Board(board).Top(start, most)).Select(Shown)]
            : [];

    public async Task<LeaderboardEntry?> PlaceOf(string board, string account) =>
        DragStrip.Boards.Contains(board) && await Board(board).PlaceOf(account) is { } place
            ? Shown(place)
            : null;

    static LeaderboardEntry Shown(BoardPlace place) => new(place.Name, place.Position, place.Value);

    public async Task Remove(AccountData account)
    {
        foreach (string figure in account.Statistics.Keys.Where(DragStrip.Boards.Contains))
            await Board(figure).Remove(account.Id);
    }

    public async Task Put(AccountData account, IReadOnlyCollection<string> boards)
    {
        DateOnly today = DateOnly.FromDateTime(clock.GetUtcNow().UtcDateTime);
        // Players' games could report false values. So the leaderboards of all players only include statistics that the
        // server works out itself.
        foreach (string name in boards.Where(name => rules.RuleOf(name).IsChecked))
            if (account.Statistic(name, rules, today) is { } value)
                await Board(name).Put(account.Id, account.DisplayName, value, today.DayNumber);
    }
}
