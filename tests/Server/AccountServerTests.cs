/*
 * Calls a running server as the game does and checks what it grants, refuses and still knows after
 * a restart. One ServerFixture serves the whole class, so accounts and published items stay for
 * the tests that follow; tests therefore make their own machines and search for their own titles.
 * LogIn on a machine gives an account and its items, while Open gives the bare line for logins,
 * rooms and machine links. A refusal is a BackendException in some calls and a false, null or
 * flagged answer in others, and a caller has to tell them apart. Room clients receive news only
 * while Dispatch is called.
 */
using System.Text.Json.Nodes;
using Vostrane.Backend;
using Vostrane.Rooms;

namespace Vostrane.Tests;

/// <summary>Accounts on a server: the same rules as inside the game, and nobody gets what isn't his.</summary>
public sealed class AccountServerTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    /// <summary>
    /// Asks the server afresh at each call. A currency missing from the inventory counts as 0.
    /// </summary>
    static async Task<int> Gold(IAccount account) =>
        (await account.Inventory()).Currencies.GetValueOrDefault("GD");

    /// <summary>
    /// The order names the payment: sent twice with the same order, it is charged once. Too little
    /// gold gives an answer with NotEnoughGold, not an exception.
    /// </summary>
    static Task<JsonObject?> Spend(IAccount account, int gold, string order) =>
        account.Run(
            "spendArbitraryVc",
            new()
            {
                ["tg"] = gold,
                ["tr"] = 0,
                ["order"] = order,
            }
        );

    /// <summary>Takes the gold that every new player is given.</summary>
    static Task TakeFirstGold(IAccount account) =>
        account.Run("rewardSpecialItem", new() { ["itemId"] = "InitialGoldOffering" });

    [Fact]
    public async Task WhatWasPaidIsPaidOnceAlsoAfterARestart()
    {
        ServerFixture.Machine machine = server.NewMachine();
        (LoginResult who, IAccount account, _) = await machine.LogIn();
        await TakeFirstGold(account);
        int gold = await Gold(account);
        await Spend(account, 10, "one");
        // The same order again, as after a lost answer. The balance must fall by 10, not by 20.
        await Spend(account, 10, "one");
        Assert.Equal(gold - 10, await Gold(account));
        JsonObject? refused = await Spend(account, 100_000, "two");
        Assert.True((bool)refused!["NotEnoughGold"]!);
        // The same machine logs in again afterwards, so the account, its balance and the paid
        // order must all come from what the server has stored.
        await server.Restart();
        (LoginResult again, account, _) = await machine.LogIn();
        Assert.Equal(who.EntityId, again.EntityId);
        Assert.True(await account.HasPaid("one"));
        Assert.Equal(gold - 10, await Gold(account));
    }

    [Fact]
    public async Task ARunIsPaidOnceAndNobodyDrivesFasterThanTheClock()
    {
        (_, IAccount account, _) = await server.NewMachine().LogIn();
        // Measured before the first run, so that the last check can show that one reward was added
        // and not two.
        int before = await Gold(account);
        int paid = (int)(await Win("one"))!["Reward"]!;
        Assert.InRange(paid, 1, 100);
        // The same number brings the same answer again, without a second payment.
        Assert.Equal(paid, (int)(await Win("one"))!["Reward"]!);
        // Another number makes it another run. It claims a duration of 6000 right after the first,
        // which can't have passed, so it is refused.
        await Assert.ThrowsAsync<BackendException>(() => Win("two"));
        Assert.Equal(before + paid, await Gold(account));

        // The runs differ only in their number, so that alone decides between a repeated answer
        // and a refusal.
        Task<JsonObject?> Win(string number) =>
            account.Run(
                "completeMissionRew",
                new()
                {
                    ["run"] = new FinishedRun(RunKind.Race, 6000) { Place = 1 }.Write(),
                    ["premiumMult"] = 2,
                    ["number"] = number,
                }
            );
    }

    [Fact]
    public async Task WhoeverRunsTheServerGivesAndForbids()
    {
        using ServerLine line = server.NewMachine().Open();
        string player = (await line.LogIn("")).EntityId;
        RemoteAccount account = new(line);
        Assert.Equal(0, await server.Tell("gift", player, "points", "500"));
        // A gift waits in a queue until the game asks for it.
        JsonObject? gifts = await account.Run("getQueuedModifications", []);
        // Turned into text first, so the comparison holds whether the server sends a number or a
        // string.
        Assert.Equal("500", $"{gifts!["QueuedPoints"]}");
        // Rooms open before the ban, so the null that follows can only come from the ban.
        Assert.NotNull(await line.OpenRooms(new([], "")));
        await server.Tell("ban", player, "rooms", "2", "Rammed", "everybody");
        Assert.Null(await line.OpenRooms(new([], "")));
        JsonObject? bans = await account.Run("checkBans", []);
        // The words after the number are joined with a space to make the reason.
        Assert.Equal("Rammed everybody", $"{bans!["BanReason"]}");
        // Zero lifts the ban, and rooms open again on the same line without a new login.
        await server.Tell("ban", player, "rooms", "0");
        Assert.NotNull(await line.OpenRooms(new([], "")));
    }

    [Fact]
    public async Task AShowEntryIsPaidForOnceAndOthersSeeIt()
    {
        (_, IAccount account, IPlayerItems maker) = await server.NewMachine("builder").LogIn();
        (_, _, IPlayerItems other) = await server.NewMachine("visitor").LogIn();
        ItemDraft draft = new("VehiclePreset")
        {
            Title = "MINE",
            Files = new Dictionary<string, byte[]> { ["compressedPreset"] = [1, 2] },
            IsPublished = true,
        };
        ItemSearch search = new("VehiclePreset") { Text = "MINE" };
        // A published entry can't be stored directly, past the payment: it has to go through
        // EnterShow.
        await Assert.ThrowsAsync<BackendException>(() => maker.Store(draft));
        // The game names the price, but the server compares it with its own and refuses 0.
        await Assert.ThrowsAsync<BackendException>(() => account.EnterShow("cheap", 0, draft));
        await TakeFirstGold(account);
        int gold = await Gold(account);
        Assert.True(await account.EnterShow("one", ServerFixture.PriceOfPlace, draft));
        // The answer was lost, and the game asks again.
        Assert.True(await account.EnterShow("one", ServerFixture.PriceOfPlace, draft));
        // Two calls with the order "one" cost one place.
        Assert.Equal(gold - ServerFixture.PriceOfPlace, await Gold(account));
        PlayerItem seen = (await other.Find(search)).Single();
        Assert.Equal([1, 2], await other.Download(seen.Id, "compressedPreset"));
        // Another entry takes its place, and for one there isn't enough gold.
        Assert.True(await account.EnterShow("two", ServerFixture.PriceOfPlace, draft));
        // Too little gold is a plain false here, not an exception. The first gold thus covers two
        // places but not a third.
        Assert.False(await account.EnterShow("three", ServerFixture.PriceOfPlace, draft));
        // The order serves as the item's id, so it shows which entry is on view. The earlier one
        // is gone from the search and from the maker's own list.
        Assert.Equal("two", (await other.Find(search)).Single().Id);
        Assert.Single(await maker.Mine("VehiclePreset"));
        // Shown is what was entered: it doesn't change while others vote, nor move to another show.
        await Assert.ThrowsAsync<BackendException>(() =>
            maker.Store(draft with { Id = "two", IsPublished = false })
        );
    }

    [Fact]
    public async Task ASignInOpensTheAccountOnAnotherMachine()
    {
        using HttpClient browser = new();
        using ServerLine first = server.NewMachine("home").Open();
        using ServerLine second = server.NewMachine("away").Open();
        string player = (await first.LogIn("")).EntityId;
        string other = (await second.LogIn("")).EntityId;
        RemoteMachines machines = new(first);
        // A sign-in that isn't linked to any account opens none.
        await Assert.ThrowsAsync<BackendException>(async () =>
            await second.Enter(await SignIn(second))
        );
        Assert.True(await machines.Link(await SignIn(first)));
        // Linked with another account it opens that one only, and leaves this one as it is.
        Assert.False(await new RemoteMachines(second).Link(await SignIn(second)));
        // The refused link must not have moved the second machine: it still gets its own account.
        Assert.Equal(other, (await second.LogIn("")).EntityId);
        // Enter binds the machine to the linked account; the next LogIn then returns that
        // account's id.
        Assert.True(await second.Enter(await SignIn(second)));
        Assert.Equal(player, (await second.LogIn("")).EntityId);
        Assert.True(await machines.Unlink());
        Assert.False(await machines.IsLinked());
        // After unlinking, the same sign-in is refused even on the machine that had linked it.
        await Assert.ThrowsAsync<BackendException>(async () =>
            await first.Enter(await SignIn(first))
        );
        await Assert.ThrowsAsync<BackendException>(() => machines.Link("made up"));

        // An HTTP client takes the place of the browser. Its request is started without being
        // awaited, while Ask goes on to the sign-in text that Link and Enter take.
        Task<string> SignIn(ServerLine line) =>
            ProviderSignIn.Ask(line, page => _ = browser.GetAsync(page), "Done");
    }

    /// <summary>Positions that nobody reads in time are dropped, so that a friend's message behind them comes soon.</summary>
    [Fact]
    public async Task OutdatedPositionsDelayNothingOnASlowLineToTheServer()
    {
        // Five talkers and one listener make six players. Player 0 listens, and he alone has the
        // slow link.
        const int talkers = 5;
        SlowLink? slow = null;
        List<ServerLine> lines = [];
        List<TestPlayer> players = [];
        for (int i = 0; i <= talkers; i++)
        {
            ServerFixture.Machine machine = server.NewMachine($"slow{i}");
            ServerLine line = machine.Open();
            // Must come before the player is made, because Slowly reaches for lines[0] when that
            // player connects.
            lines.Add(line);
            await line.LogIn("");
            players.Add(new($"player {i}", i == 0 ? Slowly : line.OpenRooms, null, machine.Key));
            await Hears(players[i], "ready");
            if (i == 0)
                players[0]
                    .Client.Create(
                        new RoomOptions { Name = "slow" },
                        new Dictionary<string, object?>()
                    );
            else
                players[i].Client.Join("slow");
            // Waits up to 200 times 20 ms, or 4 seconds. The room must exist before the next
            // player joins it, and without Dispatch the client wouldn't notice its own entry.
            for (int j = 0; j < 200 && players[i].Client.Room is null; j++)
            {
                await Task.Delay(20);
                players[i].Client.Dispatch();
            }
        }
        // From here the listener's link stands still, and whatever is meant for him has to wait or
        // be dropped.
        slow!.IsOpen.Reset();
        long before = slow.Read;
        // Sends 100 times 5 times 8 messages of 480 bytes, 1,920,000 bytes in all, over at least a
        // second.
        for (int i = 0; i < 100; i++)
        {
            foreach (TestPlayer talker in players.Skip(1))
                for (int j = 0; j < 8; j++)
                    talker.Client.Raise(9, new byte[480], To.Others, Caching.Momentary);
            await Task.Delay(10);
        }
        // Sent last and without Momentary, so it stands behind the positions and must not be
        // dropped with them.
        players[^1].Client.Raise(7, "hello", To.Others);
        players[^1].Client.Flush();
        // Gives the server time to take in everything while the link is still closed. Otherwise
        // the messages could drain as they come.
        await Task.Delay(500);
        slow.IsOpen.Set();
        await Hears(players[0], $"{players[^1].Client.Room!.LocalNumber}:7:hello");
        // At most 500,000 of the 1,920,000 bytes may arrive, so most positions must have been
        // dropped. The lower bound shows that traffic did pass through the measured link.
        Assert.InRange(slow.Read - before, 10_000, 500_000);
        foreach (TestPlayer player in players)
            player.Client.Dispose();
        foreach (ServerLine line in lines)
            line.Dispose();

        // Wraps the real link and keeps it in slow for the test to close and measure. Null is
        // passed on when the server opens no rooms.
        async Task<Link?> Slowly(Destination to) =>
            await lines[0].OpenRooms(to) is { } real ? slow = new SlowLink(real) : null;
    }

    [Fact]
    public async Task PlayersMeetInARoomOfTheServer()
    {
        List<ServerLine> lines = [];
        List<TestPlayer> players = [];
        for (int i = 0; i < 2; i++)
        {
            ServerFixture.Machine machine = server.NewMachine($"room{i}");
            lines.Add(machine.Open());
            await lines[i].LogIn("");
            players.Add(new($"player {i}", lines[i].OpenRooms, null, machine.Key));
            await Hears(players[i], "ready");
        }
        players[0]
            .Client.Create(new RoomOptions { Name = "trail" }, new Dictionary<string, object?>());
        // The room has to exist before the second player joins it by name.
        await Until(() => players[0].Client.Room != null);
        players[1].Client.Join("trail");
        await Until(() => players[1].Client.Room != null);
        players[1].Client.Raise(7, "hello", To.Others);
        // News of an event reads as the sender's number in the room, the event's code and its
        // content.
        await Hears(players[0], $"{players[1].Client.Room!.LocalNumber}:7:hello");
        foreach (TestPlayer player in players)
            player.Client.Dispose();
        foreach (ServerLine line in lines)
            line.Dispose();

        // Dispatches both clients in each round, as either may have news to handle before the
        // condition comes true. It gives up after 200 times 50 ms, about 10 seconds.
        async Task Until(Func<bool> isTrue)
        {
            for (int i = 0; i < 200 && !isTrue(); i++)
            {
                await Task.Delay(50);
                players.ForEach(static player => player.Client.Dispatch());
            }
            Assert.True(isTrue());
        }
    }

    /// <summary>
    /// Polls for up to 10 seconds, dispatching in each round. The final Assert.Contains also lists
    /// what was heard instead when the news is missing.
    /// </summary>
    static async Task Hears(TestPlayer player, string news)
    {
        for (int i = 0; i < 200 && !player.Heard.Contains(news); i++)
        {
            await Task.Delay(50);
            player.Client.Dispatch();
        }
        Assert.Contains(news, player.Heard);
    }

    [Fact]
    public async Task FoulWordsInARoomCountWithoutAnyReport()
    {
        ServerFixture.Machine machine = server.NewMachine();
        using ServerLine line = machine.Open();
        await line.LogIn("");
        TestPlayer player = new("player", line.OpenRooms, null, machine.Key);
        await Hears(player, "ready");
        player.Client.Create(new RoomOptions { Name = "foul" }, new Dictionary<string, object?>());
        await Hears(player, "created");
        // Taken from the server's own list, so the test follows when the list changes.
        string slur = WordLists.Read()["slurs"].First();
        // Two messages, one of them harmless: the count must end at 1, not 2.
        foreach (string said in (string[])["nice hill", $"what a {slur}"])
            player.Client.Raise(
                200,
                new object?[] { 1001, RoomServer.ChatCall, new object?[] { "", said, 1 } },
                To.Others
            );
        RemoteAccount account = new(line);
        // Nobody answers a chat message, so the count is polled. The statistic may be null until
        // the first foul word, which also counts as not 1.
        for (int i = 0; i < 100 && await account.Statistic("Racist") != 1; i++)
            await Task.Delay(50);
        Assert.Equal(1, await account.Statistic("Racist"));
        player.Client.Dispose();
    }

    [Fact]
    public async Task ACodeBringsAnotherMachineToTheAccountOnce()
    {
        using ServerLine first = server.NewMachine("first").Open();
        using ServerLine second = server.NewMachine("second").Open();
        string player = (await first.LogIn("")).EntityId;
        Assert.NotEqual(player, (await second.LogIn("")).EntityId);
        string code = await new RemoteMachines(first).NewCode();
        // Like a sign-in, the code takes effect with the next LogIn on that machine.
        Assert.True(await second.Join(code));
        Assert.Equal(player, (await second.LogIn("")).EntityId);
        // The code is used up by the first machine that joins with it.
        await Assert.ThrowsAsync<BackendException>(() => second.Join(code));
        RemoteMachines machines = new(first);
        // The list keeps the order in which the machines came to the account.
        Assert.Equal([first.Key, second.Key], (await machines.List()).Select(m => m.Key));
        Assert.True(await machines.Forget(second.Key));
        // What that machine was allowed to do ends at once, and it is given an account of its own.
        JsonObject? self = await new RemoteAccount(second).Run("helloWorld");
        // No new login comes before this call: the line that is still open must already answer for
        // another account.
        Assert.NotEqual(player, $"{self!["messageValue"]}");
        Assert.True(await machines.DeleteAccount());
        // The machine keeps its key, yet after the deletion it is given a new account.
        Assert.NotEqual(player, (await first.LogIn("")).EntityId);
    }

    [Fact]
    public async Task FilesValuesAndFiguresComeBackAsTheyWere()
    {
        (_, IAccount account, _) = await server.NewMachine().LogIn();
        // Includes 0 and 255, which would not survive being handled as text.
        byte[] save = [0, 1, 2, 255];
        // An upload has three steps: Begin gives an address for each name, Send fills it, and
        // Finish makes it appear among the account's files.
        IReadOnlyList<string> addresses = await account.BeginUpload(["garageData"]);
        await account.Send(addresses[0], save);
        await account.FinishUpload(["garageData"]);
        Assert.Equal(save, await account.Download((await account.Files())["garageData"]));
        await account.SetObjects(
            new Dictionary<string, JsonNode> { ["Dates"] = new JsonObject { ["a"] = 1 } }
        );
        Assert.Equal(1, (int)(await account.Objects())["Dates"]!["a"]!);
        await account.SetDisplayName("Mudlark");
        await account.UpdateStatistics(new Dictionary<string, int> { ["Richest"] = 700 });
        Assert.Equal(700, await account.Statistic("Richest"));
        // A figure that was never set is null, not 0.
        Assert.Null(await account.Statistic("Unknown"));
        // Boards of all players hold only what the server has checked.
        Assert.Empty(await account.Leaderboard("Richest", 0, 10));
        const string board = "QuarterTimeFastestMotor";
        // The server takes the call without an exception but gives no place for it. Only a run
        // that it has checked, as below, leads onto this board.
        await account.UpdateStatistics(new Dictionary<string, int> { [board] = -1 });
        Assert.Null(await account.OwnPlace(board));
        await account.Run("dragRun", new() { ["run"] = DragRunTests.Steady(12).Write() });
        LeaderboardEntry best = (await account.Leaderboard(board, 0, 10)).Single();
        // A time of 12 is kept as minus 12,000 thousandths, so that the shorter time is the
        // greater value and ranks higher.
        Assert.Equal(-12_000, best.StatValue);
        // Only the beginning is compared, as the server may add to a chosen name.
        Assert.StartsWith("Mudlark", best.DisplayName);
        // Places count from 0.
        Assert.Equal(0, (await account.OwnPlace(board))!.Position);
        // Nobody has driven a second one in this moment.
        await Assert.ThrowsAsync<BackendException>(() =>
            account.Run("dragRun", new() { ["run"] = DragRunTests.Steady(11).Write() })
        );
    }

    [Fact]
    public async Task ARecordOutlivesACrashRightAfterIt()
    {
        ServerFixture.Machine machine = server.NewMachine();
        (_, IAccount account, _) = await machine.LogIn();
        // A sprayed run belongs to another board than the plain one: QuarterTimeFastest instead of
        // QuarterTimeFastestMotor.
        DragRun run = DragRunTests.Steady(10) with { IsSprayed = true };
        await account.Run("dragRun", new() { ["run"] = run.Write() });
        // Follows the answer without a pause, so a record that was answered must already be
        // stored, not just held in memory.
        await server.Restart();
        (_, account, _) = await machine.LogIn();
        // A missing place gives null here and fails as a wrong value instead of a
        // NullReferenceException.
        Assert.Equal(-10_000, (await account.OwnPlace("QuarterTimeFastest"))?.StatValue);
    }

    [Fact]
    public async Task PlayersOfOneServerShareTheirLevels()
    {
        (_, _, IPlayerItems maker) = await server.NewMachine("maker").LogIn();
        (_, _, IPlayerItems other) = await server.NewMachine("other").LogIn();
        // 3 << 20 is 3,145,728 bytes. Random content can't be shrunk, and a piece lost or swapped
        // on the way shows in the comparison.
        byte[] land = new byte[3 << 20];
        Random.Shared.NextBytes(land);
        PlayerItem level = await maker.Store(
            new("CustomMap")
            {
                Title = "Gorge",
                Files = new Dictionary<string, byte[]> { ["land"] = land },
                IsPublished = true,
            }
        );
        // Single holds only while no other test leaves a published CustomMap on the shared server.
        // That is also why the level is deleted at the end.
        PlayerItem found = (await other.Find(new("CustomMap"))).Single();
        Assert.Equal(land, await other.Download(found.Id, "land"));
        Assert.Equal(4, (await other.Rate(found.Id, 4)).Rating);
        // Finding and rating are open to others, publishing only to the maker.
        await Assert.ThrowsAsync<BackendException>(() => other.Publish(found.Id));
        await server.Restart();
        // The vote and the maker's claim to the level both have to outlast the restart.
        Assert.Equal(1, (await maker.Mine("CustomMap")).Single().Votes);
        Assert.True(await maker.Delete(level.Id));
    }

    [Fact]
    public async Task AServerWithAnotherCertificateIsRefused()
    {
        ServerFixture.Machine machine = server.NewMachine();
        // The first login writes down which server this machine has met. The next one compares
        // with it.
        await machine.LogIn();
        string note = File.ReadAllText(machine.ServersFile);
        char last = note.TrimEnd()[^1];
        // Changes just the last character, and surely to another one: 0 becomes 1, anything else
        // becomes 0. To the machine, the unchanged server now looks like a different one.
        File.WriteAllText(machine.ServersFile, note.TrimEnd()[..^1] + (last == '0' ? '1' : '0'));
        await Assert.ThrowsAsync<BackendException>(machine.LogIn);
    }

    [Fact]
    public async Task WithoutALoginNothingIsAnswered()
    {
        using ServerLine line = server.NewMachine().Open();
        // The line is open and works, but nobody has logged in on it, so even reading the
        // inventory is refused.
        await Assert.ThrowsAsync<BackendException>(() =>
            line.Call<Inventory>("account", "Inventory", [], false)
        );
    }

    [Fact]
    public async Task AChangedGameGetsNothingThatIsntItsOwn()
    {
        (_, IAccount victim, _) = await server.NewMachine("victim").LogIn();
        // The victim really has a file of this name, so a mix-up of accounts would hand it out
        // below.
        await victim.BeginUpload(["garageData"]);
        await victim.Send("garageData", [1, 2, 3]);
        await victim.FinishUpload(["garageData"]);
        ServerFixture.Machine machine = server.NewMachine("thief");
        (_, IAccount thief, IPlayerItems thiefItems) = await machine.LogIn();

        // Gold.
        int gold = await Gold(thief);
        // Spending a negative amount would add gold.
        await Refused(() => Spend(thief, -500, "order"));
        await Refused(() => Earn(new FinishedRun(RunKind.Race, 100) { Place = 1, Kills = 999 }, 2));
        // The factor comes from the game, so the server has to bound it: 2 is accepted in the test
        // of a paid run, 50 is not.
        await Refused(() => Earn(new FinishedRun(RunKind.Race, 100) { Place = 1 }, 50));
        await Refused(() => thief.BuyOnce("", "1", "gold_small", "RM", 99));
        // A refusal must also leave no trace: not one of the calls above may have changed the
        // balance.
        Assert.Equal(gold, await Gold(thief));

        // Another's save, and files beside the accounts.
        await Refused(() => thief.Download("garageData"));
        // Names that climb out of a folder, contain a separator of either kind or are empty. Both
        // uploading and downloading must refuse them.
        foreach (string name in (string[])["../victim/garageData", "..", "a/b", "a\\b", ""])
        {
            await Refused(() => thief.BeginUpload([name]));
            await Refused(() => thief.Download(name));
        }

        // Memory and time of everybody: longer texts than any game sends.
        string text = new('x', 100_000);
        // The amount is 0, so it's the length of the order that has to cause the refusal.
        await Refused(() => Spend(thief, 0, text));
        await Refused(() => thief.BeginUpload([text]));
        await Refused(() => thiefItems.Store(new(text[..50])));
        await Refused(() => thiefItems.Find(new("CustomMap") { Text = text }));
        await thief.BeginUpload([.. Enumerable.Range(0, 40).Select(static i => $"a{i}")]);
        // Forty names are accepted and forty more are not, so the limit counts what an account has
        // begun over several calls, not the names in one call.
        await Refused(() => thief.BeginUpload([.. Enumerable.Range(0, 40).Select(i => $"b{i}")]));

        // Another's seat in rooms: his own ticket with a key that isn't his.
        using ServerLine line = machine.Open();
        await line.LogIn("");
        // The login is valid, but the new key differs from the machine's. The client must
        // therefore hear "refused" where others hear "ready".
        await Hears(new("thief", line.OpenRooms, null, PlayerKey.Create()), "refused");

        // A thousand calls at once: most are refused, and others are served meanwhile.
        Task<bool>[] calls =
        [
            .. Enumerable
                .Range(0, 1000)
                .Select(async _ =>
                {
                    try
                    {
                        // Refusals become false, so that WhenAll can count the calls that were
                        // served instead of throwing.
                        await thief.HasPaid("order");
                        return true;
                    }
                    catch (BackendException)
                    {
                        return false;
                    }
                }),
        ];
        // Awaited while the thousand calls are under way. It would throw if the victim were
        // refused because of them.
        await Gold(victim);
        // At most half may be served, but at least one, as a limit that shuts the account out
        // entirely would be wrong too.
        Assert.InRange((await Task.WhenAll(calls)).Count(static served => served), 1, 500);

        Task<JsonObject?> Earn(FinishedRun run, int factor) =>
            thief.Run(
                "completeMissionRew",
                new() { ["run"] = run.Write(), ["premiumMult"] = factor }
            );

        // ThrowsAsync wants exactly this type: a call that succeeds or fails in another way, such
        // as a timeout, fails the test.
        static Task Refused(Func<Task> call) => Assert.ThrowsAsync<BackendException>(call);
    }

    [Fact]
    public async Task WhoStartsAnewHasWhatANewPlayerHas()
    {
        ServerFixture.Machine machine = server.NewMachine();
        (LoginResult who, IAccount account, _) = await machine.LogIn();
        // The gold of a fresh account, taken before anything is spent, is the measure for the last
        // check.
        int gold = await Gold(account);
        await Spend(account, 10, "one");
        await account.SetDisplayName("Mudlark");
        // Resets what the account owns but not who it is: after a new login the id and the chosen
        // name are the same, and the gold is that of a new player.
        Assert.True(await account.StartAnew());
        (LoginResult again, account, _) = await machine.LogIn();
        Assert.Equal(who.EntityId, again.EntityId);
        Assert.StartsWith("Mudlark", again.DisplayName);
        Assert.Equal(gold, await Gold(account));
    }
}
