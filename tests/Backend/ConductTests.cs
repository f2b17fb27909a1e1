/*
 * Checks when blame from other players turns into a ban, and when the ban ends. A real
 * PlayerAccount runs against Host, which supplies the rules above, a clock that moves only when
 * told to, and boards that hold nothing. Reports go in through Blame and the outcome is read from
 * Bans, so the order of the calls is part of the test.
 */
using Vostrane.Backend;

namespace Vostrane.Tests;

/// <summary>Bans for what others report of a player.</summary>
public sealed class ConductTests
{
    const string Rules = """
        [ban GhostMode]
        offence = Bad
        count = 16
        days = 1
        [offences]
        Rammed = Bad
        [statistics]
        Bad = sum daily
        Rammed = sum
        """;

    sealed class Host : IAccountHost
    {
        public StoppedTime Time { get; } = new();
        /// <summary>
        /// Inside Host the plain name Rules means this property, so the text must be reached
        /// through ConductTests.
        /// </summary>
        public ServiceRules Rules { get; } =
            new(
                SectionText.Parse("", "catalogue"),
                SectionText.Parse(ConductTests.Rules, "rules"),
                SectionText.Parse("", "titledata")
            );
        public TimeProvider Clock => Time;
        public IFileStore Files => throw new NotSupportedException();
        public IBoards Boards => new Nobody();
        public IShowEntries ShowEntries => throw new NotSupportedException();
        public bool ChecksPace => true;

        /// <summary>
        /// The lowest value each time, so no chance enters the outcome.
        /// </summary>
        public int Draw(int from, int to) => from;

        public void AllowCharge() { }

        public Task Store() => Task.CompletedTask;
    }

    sealed class Nobody : IBoards
    {
        public Task<IReadOnlyList<LeaderboardEntry>> Top(string board, int start, int most) =>
            Task.FromResult<IReadOnlyList<LeaderboardEntry>>([]);

        public Task<LeaderboardEntry?> PlaceOf(string board, string account) =>
            Task.FromResult<LeaderboardEntry?>(null);

        public Task Remove(AccountData account) => Task.CompletedTask;

        public Task Put(AccountData account, IReadOnlyCollection<string> boards) =>
            Task.CompletedTask;
    }

    [Fact]
    public async Task ItTakesManyPlayersToHaveAnotherBanned()
    {
        Host host = new();
        PlayerAccount account = new(new() { Id = "rammer" }, host);
        // The numbers fit two counted reports per player: seven players give 14, the first valid
        // one from "last" makes 15, and the second reaches the count of 16.
        for (int i = 0; i < 100; i++)
            account.Blame($"player {i % 7}", "Rammed");
        account.Blame("last", "No such offence");
        account.Blame("last", "Rammed");
        Assert.Empty(account.Bans);
        account.Blame("last", "Rammed");
        Assert.Equal(["GhostMode"], account.Bans);
        // A changed game can't take it back.
        await account.UpdateStatistics(new Dictionary<string, int> { ["Bad"] = -100 });
        Assert.Equal(["GhostMode"], account.Bans);
        // Two days, longer than the single day that the rule sets.
        host.Time.Pass(2 * 24 * 3600);
        Assert.Empty(account.Bans);
    }
}
