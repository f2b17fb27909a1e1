/*
 * Tests the account service through its client, without the game's menus. Each test logs in on a
 * small catalogue and set of rules, sends requests and calls Answer to have the replies delivered.
 * Held puts the whole inventory into one string, such as "GD20 RP3", so that one comparison also
 * shows what must not have changed. Disposing of the client and calling Start again on the same
 * folder plays a restart of the game, which shows what was really stored.
 */
using System.Text.Json.Nodes;
using Vostrane.Backend;

namespace Vostrane.Tests;

/// <summary>The account service by itself: it keeps balances, refuses what isn't paid for, and finds it all again.</summary>
public sealed class BackendServiceTests : EngineTest
{
    /// <summary>
    /// The heading names the catalogue and then the item, the same pair that BuyOnce takes. Wax has
    /// no price and Present is a gift, so neither can be bought; Gorge has no uses and therefore
    /// stays once it is owned.
    /// </summary>
    const string Catalogue = """
        [1 Wax]
        uses = 1
        [1 Box]
        price = GD 20
        holds = Wax 5
        uses = 1
        [1 Present]
        holds = GD 70, Wax 1
        gift = true
        [Missions Gorge]
        price = RP 4
        """;

    /// <summary>
    /// Most ranges have equal ends, so that the tests can expect exact balances; only a crate's
    /// points vary, from 1000 to 1500.
    /// </summary>
    const string Rules = """
        [new account]
        holds = GD 30, RP 5
        [crate Common]
        points = 1000 1500
        gold = 2 2
        parts = 1 1
        kinds = 1 1
        [finds]
        any = Wax 1
        [statistics]
        Bought = sum
        Today = sum daily
        Best = highest
        """;

    /// <summary>
    /// Not readonly, as some tests replace it to play a restart.
    /// </summary>
    BackendClient client;

    public BackendServiceTests() => client = Start();

    /// <summary>
    /// Reads the same folder each time, so a later call finds the accounts that an earlier client
    /// stored. Problems go to the log, where the tests that provoke them expect or ignore them.
    /// </summary>
    static BackendClient Start() =>
        new(
            new BackendService(
                new(
                    SectionText.Parse(Catalogue, "catalogue"),
                    SectionText.Parse(Rules, "rules"),
                    SectionText.Parse("[title data]\nLimit = 10", "titledata")
                ),
                Path.Combine(DataFolder.Path, "backend"),
                TimeProvider.System,
                Chance.Game.Range,
                static problem => Log.Error(problem)
            )
        );

    /// <summary>
    /// The device name selects the account: "a" and "b" have separate balances. A failed login
    /// fails the test at once.
    /// </summary>
    void LogIn(string device)
    {
        client.LogIn(device, "", static _ => { }, error => Assert.Fail(error.Report));
        client.Answer();
    }

    /// <summary>What the service answers, or null if it refuses.</summary>
    T? Ask<T>(Func<IAccount, Task<T>> request)
    {
        T? answer = default;
        client.Ask(request, result => answer = result);
        // The answer must not arrive within the request itself, only with Answer.
        Assert.Equal(default, answer);
        client.Answer();
        // A refusal leaves the default, which is null only for types that have it: a bool comes
        // back as false and an int as 0. The tests rely on both.
        return answer;
    }

    /// <summary>
    /// Currencies come first, then items with their remaining uses. An item that has no count shows
    /// its name alone, as in "Gorge".
    /// </summary>
    string Held()
    {
        Inventory inventory = Ask(static player => player.Inventory())!;
        return string.Join(
            " ",
            inventory
                .Currencies.Select(static held => $"{held.Key}{held.Value}")
                .Concat(inventory.Items.Select(static item => $"{item.Id}{item.RemainingUses}"))
        );
    }

    /// <summary>
    /// True only if there is an answer and it reports success, so a refused request and an
    /// unsuccessful one both count as false.
    /// </summary>
    bool Spend(int gold, int parts) =>
        Ask(player => player.Run("spendArbitraryVc", new() { ["tg"] = gold, ["tr"] = parts }))
            is { } result
        && (bool)result["OperationSuccessful"]!;

    [Fact]
    public void WhatIsSpentIsGoneAndWhatIsNotThereCannotBeSpent()
    {
        // A new account holds GD 30 and RP 5, so spending 10 and 2 leaves 20 and 3.
        LogIn("a");
        Assert.True(Spend(10, 2));
        Assert.Equal("GD20 RP3", Held());
        // Both or neither.
        Assert.False(Spend(5, 4));
        // One more than there is. The negative amount after it would otherwise add money.
        Assert.False(Spend(21, 0));
        Assert.False(Spend(-100, 0));
        Assert.Equal("GD20 RP3", Held());
        client.RefusesCharges = true;
        Assert.False(Spend(1, 0));
        // The 20 gold would be just enough for the box, so only the switch can be the reason for
        // the refusal.
        Assert.False(Ask(static player => player.BuyOnce("", "1", "Box", "GD", 20)));
        Assert.Equal("GD20 RP3", Held());
    }

    [Fact]
    public void TheFiftyFirstValueIsRefusedAndTheOthersStillChange()
    {
        LogIn("a");
        // Fills the 50 places; SetObjects answers with something other than 0 when it has stored a
        // value.
        for (int i = 0; i < 50; i++)
            Assert.NotEqual(0, Set($"{i}", i));
        Assert.Equal(0, Set("one more", 1));
        // The name "0" is already there, so a change needs no new place and works even when all
        // are taken.
        Assert.NotEqual(0, Set("0", 7));
        IReadOnlyDictionary<string, JsonNode?> all = Ask(static player => player.Objects())!;
        Assert.Equal((50, 7), (all.Count, (int)all["0"]!));

        int Set(string name, int value) =>
            Ask(player => player.SetObjects(new Dictionary<string, JsonNode> { [name] = value }));
    }

    [Fact]
    public void ThingsHaveTheirPriceAndAreUsedUp()
    {
        LogIn("a");
        // The price the game names must match the catalogue, which asks for 20. The next two have
        // no price there, and naming 0 doesn't make them free.
        Assert.False(Ask(static player => player.BuyOnce("", "1", "Box", "GD", 1)));
        Assert.False(Ask(static player => player.BuyOnce("", "1", "Wax", "GD", 0)));
        Assert.False(Ask(static player => player.BuyOnce("", "1", "Present", "RM", 0)));
        Assert.True(Ask(static player => player.BuyOnce("", "1", "Box", "GD", 20)));
        // The box is opened on purchase: 30 - 20 leaves 10 gold, and its 5 Wax are listed in its
        // stead.
        Assert.Equal("GD10 RP5 Wax5", Held());
        string wax = Ask(static player => player.Inventory())!.Items[0].InstanceId;
        // Using up 6 of 5 is refused as a whole, and -1 must not add any; so only the 3 count, and
        // 2 are left.
        Ask(player => player.Consume(wax, 6));
        Ask(player => player.Consume(wax, -1));
        Ask(player => player.Consume(wax, 3));
        Assert.Equal("GD10 RP5 Wax2", Held());
        // With the last use the item itself disappears, which is why Wax is missing from the final
        // list.
        Ask(player => player.Consume(wax, 2));
        Assert.True(Ask(static player => player.BuyOnce("", "Missions", "Gorge", "RP", 4)));
        Assert.False(Ask(static player => player.BuyOnce("", "Missions", "Gorge", "RP", 4)));
        Assert.Equal("GD10 RP1 Gorge", Held());
    }

    [Fact]
    public void AGiftIsHadOnceAndMissionsPayWithinReason()
    {
        LogIn("a");
        JsonObject gift = new() { ["itemId"] = "Present" };
        Assert.NotNull(Ask(player => player.Run("rewardSpecialItem", gift)));
        // The Present stays in the inventory after the first time, and a second request gets
        // nothing.
        Assert.Null(Ask(player => player.Run("rewardSpecialItem", gift)));
        // An item that isn't marked as a gift can't be had in this way.
        Assert.Null(
            Ask(static player => player.Run("rewardSpecialItem", new() { ["itemId"] = "Box" }))
        );
        // 30 gold from the start and 70 from the gift make 100.
        Assert.Equal("GD100 RP5 Wax1 Present", Held());
        FinishedRun won = new(RunKind.Race, 6000) { Place = 1 };
        Assert.NotNull(Reward(won));
        // The same run with an impossible number of kills, far too many or below zero, earns
        // nothing at all.
        Assert.Null(Reward(won with { Kills = 100_000 }));
        Assert.Null(Reward(won with { Kills = -5 }));
        JsonObject crate = Ask(static player =>
            player.Run(
                "rewardCrate",
                new()
                {
                    ["crateRarity"] = 0,
                    ["isMultiplayer"] = false,
                    ["premiumMult"] = 2,
                }
            )
        )!;
        // The points stay within the range of the rules even with a premiumMult of 2.
        Assert.InRange((int)crate["Reward"]!, 1000, 1500);
        // The run and the crate together have brought 34 gold and 2 parts, and Wax has gone from 1
        // to 2.
        Assert.Equal("GD134 RP7 Wax2 Present", Held());
        // Whoever opens one after the other earns less and less.
        for (int i = 0; i < 20; i++)
            crate = Ask(static player =>
                player.Run(
                    "rewardCrate",
                    new()
                    {
                        ["crateRarity"] = 0,
                        ["isMultiplayer"] = false,
                        ["premiumMult"] = 1,
                    }
                )
            )!;
        // After 20 more crates the last one gives a tenth of the full range: 100 to 150 in place
        // of 1000 to 1500.
        Assert.InRange((int)crate["Reward"]!, 100, 150);

        JsonObject? Reward(FinishedRun run) =>
            Ask(player =>
                player.Run(
                    "completeMissionRew",
                    new() { ["run"] = run.Write(), ["premiumMult"] = 2 }
                )
            );
    }

    [Fact]
    public void EveryAccountIsFoundAgain()
    {
        LogIn("a");
        Spend(10, 0);
        LogIn("b");
        Spend(0, 5);
        // Asked for in the last frame: nobody hears the answer, but it is given.
        client.Ask(static player =>
            player.Run("rewardSpecialItem", new() { ["itemId"] = "Present" })
        );
        // The game can't hand over any more what this one pays for.
        client.Ask(static player =>
            player.Run("spendArbitraryVc", new() { ["tg"] = 10, ["tr"] = 0 })
        );
        // No Answer comes before this, so both requests are still waiting. Closing carries out the
        // gift but not the charge.
        client.Dispose();
        client = Start();
        LogIn("a");
        Assert.Equal("GD20 RP5", Held());
        LogIn("b");
        // 30 + 70 makes 100, and the 10 gold of the last request are still there; the 5 parts were
        // spent before.
        Assert.Equal("GD100 RP0 Wax1 Present", Held());
    }

    [Fact]
    public void AStoreThatWasDamagedComesBackFromItsLastGoodState()
    {
        LogIn("a");
        Spend(10, 0);
        client.Dispose();
        // Opens and closes the store once more before it is damaged, so that the state to fall
        // back on already contains the spending.
        client = Start();
        client.Dispose();
        string file = Path.Combine(DataFolder.Path, "backend", "accounts.json");
        // JSON that breaks off in the middle, as after an interrupted write.
        File.WriteAllText(file, "[{\"Id\":");
        client = Start();
        ExpectError("can't be read");
        LogIn("a");
        // 20 and not 30: the account was recovered, not created anew.
        Assert.Equal("GD20 RP5", Held());
    }

    [Fact]
    public void AFlippedBitChangesNothingButAGiftArrives()
    {
        LogIn("a");
        Spend(10, 0);
        client.Dispose();
        string file = Path.Combine(DataFolder.Path, "backend", "accounts.json");
        byte[] whole = File.ReadAllBytes(file);
        int expected = 0;
        // Damages one byte in seven, starting at the fourth, with a complete restart for each.
        for (int at = 3; at < whole.Length; at += 7)
        {
            // Starts from the whole file each time, so there is never more than one damaged byte
            // and rounds don't affect each other.
            byte[] damaged = [.. whole];
            damaged[at] ^= (byte)(1 << at % 7);
            File.WriteAllBytes(file, damaged);
            client = Start();
            LogIn("a");
            Assert.Equal("GD20 RP5", Held());
            client.Dispose();
            expected++;
        }
        // Makes sure that the loop has tested something: 60 rounds need a file of at least 417
        // bytes. The upper limit keeps the number of restarts bounded.
        Assert.InRange(expected, 60, 1000);
        string text = File.ReadAllText(file);
        // Puts a gift into the queue by editing the stored text. If the text no longer contained
        // an empty queue in this form, nothing would be replaced and the check for "500" would
        // fail.
        File.WriteAllText(
            file,
            text.Replace("\"Queue\": {}", "\"Queue\": { \"QueuedPoints\": \"500\" }")
        );
        client = Start();
        LogIn("a");
        JsonObject? gifts = Ask(static player => player.Run("getQueuedModifications", []));
        Assert.Equal("500", $"{gifts!["QueuedPoints"]}");
        // A game that couldn't save them gets them again, and only that one.
        JsonObject? again = Ask(static player =>
            player.Run("getQueuedModifications", new() { ["had"] = 0 })
        );
        Assert.Equal("500", $"{again!["QueuedPoints"]}");
        // With had at 0 the gift came again; with 1 it counts as received, and the answer is empty
        // but not a refusal.
        Assert.Empty(
            Ask(static player => player.Run("getQueuedModifications", new() { ["had"] = 1 }))!
        );
        // Some of the damage can't even be read.
        IgnoreErrors("can't be read");
    }

    [Fact]
    public void AnswersKeepTheirOrderAndTakeTheirTime()
    {
        List<string> heard = [];
        // The delay is set for the login alone and is back at 0 for the request that follows.
        client.Delay = 0.5f;
        client.LogIn("a", "", _ => heard.Add("in"), _ => heard.Add("failed"));
        client.Delay = 0;
        client.Ask(static player => player.Inventory(), _ => heard.Add("inventory"));
        client.Answer();
        // The inventory has no delay of its own, but it must wait behind the login, or the answers
        // would change places.
        Assert.Empty(heard);
        // Enough frames for the half second to pass.
        Frames(31);
        client.Answer();
        Assert.Equal(["in", "inventory"], heard);
        client.IsReachable = false;
        client.Ask(static player => player.Inventory(), null, error => heard.Add(error.Request));
        client.Answer();
        // The error names the method that made the request, which here is this test.
        Assert.Equal(nameof(AnswersKeepTheirOrderAndTakeTheirTime), heard[^1]);
        client.IsReachable = true;
        // The type has to be given, since a lambda that only throws offers nothing to infer it
        // from. An exception in the service must reach the caller as an error and also be logged.
        client.Ask<int>(static _ => throw new FormatException(), null, _ => heard.Add("told"));
        client.Answer();
        Assert.Equal("told", heard[^1]);
        ExpectError("The account service failed");
    }

    /// <summary>
    /// The cases cover the winter range, which runs across the turn of the year, and its last day,
    /// which still belongs to it; then a weekend and an ordinary weekday, where the general section
    /// counts and &lt;week&gt; is replaced by a number.
    /// </summary>
    [Theory]
    [InlineData("2026-12-24", "winter")]
    [InlineData("2027-01-08", "winter")]
    [InlineData("2027-01-09", "weekend")]
    [InlineData("2027-01-11", "2976")]
    public void PlayersAreToldWhatCountsToday(string day, string expected)
    {
        ServiceRules rules = new(
            SectionText.Parse("", "catalogue"),
            SectionText.Parse("", "rules"),
            SectionText.Parse(
                """
                [title data]
                Show = <week>
                [title data Saturday Sunday]
                Show = weekend
                [title data 12-20 to 01-08]
                Show = winter
                [title data Someday]
                Show = never
                """,
                "titledata"
            )
        );
        Assert.Equal(expected, rules.TitleDataOn(DateTime.Parse(day))["Show"]);
        // The seventh line of the text is the heading with "Someday", which is no day. Single also
        // proves that the other headings are accepted.
        Assert.Contains("titledata(7)", rules.Problems.Single());
    }

    [Fact]
    public void FiguresAreKeptAsTheRulesSay()
    {
        LogIn("a");
        Report(("Bought", 2), ("Today", 2), ("Best", -900), ("Other", 7));
        Report(("Bought", 3), ("Today", 1), ("Best", -950), ("Other", 5));
        // Sums: 2 + 3 and, within the same day, 2 + 1.
        Assert.Equal((5, 3), (Read("Bought"), Read("Today")));
        // The highest of -900 and -950 is -900, so a value below zero isn't measured against 0.
        // "Other" has no rule, and there the latest value replaces the one before.
        Assert.Equal((-900, 5), (Read("Best"), Read("Other")));
        // A figure that was never reported is null, not 0.
        Assert.Null(Read("Unknown"));

        void Report(params (string, int)[] values) =>
            Ask(player =>
                player.UpdateStatistics(values.ToDictionary(v => v.Item1, static v => v.Item2))
            );

        int? Read(string name) => Ask(player => player.Statistic(name));
    }

    /// <summary>
    /// The client goes first, because closing it can still carry out waiting requests and needs its
    /// surroundings intact.
    /// </summary>
    public override void Dispose()
    {
        client.Dispose();
        base.Dispose();
    }
}
