/*
 * Runs a RoomServer and several clients in one process and checks what each player hears, which
 * place he holds and who is master. Most tests use in-memory links and a clock that moves only
 * when a test passes time, so timeouts and reconnections happen at chosen moments. TestPlayer
 * collects news as short strings, and reading News empties it, so a test first discards what it
 * doesn't care about and then compares the rest exactly. Stranger speaks the protocol directly, to
 * send what a normal client wouldn't. Tests may replace the server field midway, and clients then
 * reconnect to whatever it holds. The last two tests use real sockets and real time.
 */
using System.Net;
using System.Net.Sockets;
using Vostrane.Rooms;

namespace Vostrane.Tests;

public sealed class RoomServerTests : IDisposable
{
    /// <summary>
    /// Server and in-memory clients share this clock. Without Pass no timeout runs out, however
    /// long a test takes.
    /// </summary>
    readonly StoppedTime time = new();
    /// <summary>
    /// In order of connection, which some tests compare with the order of player numbers. Dispose
    /// goes through this list, so a client made by hand must be added too.
    /// </summary>
    readonly List<TestPlayer> players = [];
    /// <summary>
    /// Null stands for a server that can't be reached.
    /// </summary>
    RoomServer? server;

    /// <summary>
    /// The 20 seconds pass before anybody connects, so tests begin with a settled server. A server
    /// that a test creates later skips this wait, because there the players of the old one are
    /// meant to return.
    /// </summary>
    public RoomServerTests()
    {
        server = new RoomServer(time);
        // Nobody returns from an earlier server any more.
        time.Pass(20);
    }

    public void Dispose()
    {
        // Clients go first, so that they don't try to reconnect when the server closes.
        foreach (TestPlayer player in players)
            player.Client.Dispose();
        server?.Dispose();
    }

    TestPlayer Connect(string name)
    {
        // The lambda reads the field at each attempt. Passing the server itself would tie the
        // client to the first one and break the tests that replace it.
        TestPlayer player = new(name, time, () => server);
        players.Add(player);
        return player;
    }

    /// <summary>
    /// Joins the room, or creates it if the answer is that it doesn't exist. Afterwards the news of
    /// all players is thrown away, so a test sees only what happens after the last Enter. To check
    /// the news of joining itself, use Connect and Join.
    /// </summary>
    TestPlayer Enter(string name, string room = "trail")
    {
        TestPlayer player = Connect(name);
        player.Client.Join(room);
        if (player.News.Contains("not joined: Game does not exist"))
            player.Client.Create(
                new RoomOptions { Name = room },
                new Dictionary<string, object?>()
            );
        foreach (TestPlayer other in players)
            _ = other.News;
        return player;
    }

    /// <summary>
    /// An empty filter matches. True equals 1 but is no number for BETWEEN, and a missing property
    /// fails even "!=", so "C9 != 1" is false. The AND inside BETWEEN belongs to the range, and a
    /// further AND starts the next condition.
    /// </summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("C0 = 3 AND C5 != 1", true)]
    [InlineData("C0 = 4 AND C5 != 1", false)]
    [InlineData("C0 = 3 AND C5 = 1", false)]
    [InlineData("C0 BETWEEN 0 AND 10 AND C5 != 1", true)]
    [InlineData("C0 BETWEEN 4 AND 10", false)]
    [InlineData("C2 = 'id 7'", true)]
    [InlineData("C2 = 'id 8'", false)]
    [InlineData("C1 = 1", true)]
    [InlineData("C1 BETWEEN 1 AND 8", false)]
    [InlineData("C9 != 1", false)]
    public void A_filter_chooses_rooms_by_their_properties(string filter, bool matches)
    {
        Dictionary<string, object?> room = new()
        {
            ["C0"] = 3,
            ["C1"] = true,
            ["C2"] = "id 7",
            ["C5"] = false,
        };

        Assert.Equal(matches, RoomFilter.Parse(filter).Matches(room));
    }

    /// <summary>
    /// A dangling AND, text after a complete condition and a name without an operator throw, rather
    /// than matching everything or nothing.
    /// </summary>
    [Theory]
    [InlineData("C0 = 3 AND")]
    [InlineData("C0 = 3; DROP")]
    [InlineData("C0")]
    public void Another_language_is_no_filter(string filter) =>
        Assert.Throws<FormatException>(() => RoomFilter.Parse(filter));

    [Fact]
    public void Random_players_fill_up_rooms_of_their_size()
    {
        TestPlayer a = Connect("a");
        a.Client.JoinRandom("C0 = 1", 6);
        Assert.Equal(["ready", "no match"], a.News);
        RoomOptions options = new() { Name = "1234", LobbyProperties = ["C0"] };
        // Only C0 is listed as a lobby property, so "hidden" is stored in the room but can't be
        // searched for.
        a.Client.Create(options, new Dictionary<string, object?> { ["C0"] = 1, ["hidden"] = 2 });
        Assert.Equal(["created", "joined 1234 as 1"], a.News);

        TestPlayer b = Connect("b");
        // The first attempt fails on the size, 8 against the default of 6, the second on the
        // property that isn't listed. Only the third meets both conditions.
        b.Client.JoinRandom("C0 = 1", 8);
        b.Client.JoinRandom("hidden = 2", 6);
        b.Client.JoinRandom("C0 = 1", 6);

        Assert.Equal(["ready", "no match", "no match", "joined 1234 as 2"], b.News);
        Assert.Equal(["+b"], a.News);
        Assert.Equal(["a", "b"], b.Client.Room!.Players.Select(p => p.Name));
    }

    [Fact]
    public void The_lobby_hears_of_all_rooms_each_time()
    {
        TestPlayer watcher = Connect("watcher");
        watcher.Client.JoinLobby();
        Enter("a", "one");
        TestPlayer b = Connect("b");
        b.Client.Create(new RoomOptions { Name = "two" }, new Dictionary<string, object?>());
        time.Pass(1);

        // The list is complete, not a list of changes. Only the last news counts, as earlier lists
        // may have come while the rooms were being made.
        Assert.Equal("rooms one:1,two:1", watcher.News[^1]);

        b.Client.Disconnect();
        time.Pass(5);

        // The room "two" has lost its only player and is missing from the next list, without a
        // separate notice of its end.
        Assert.Equal("rooms one:1", watcher.News[^1]);
    }

    [Fact]
    public void Events_reach_whom_they_are_for_and_kept_ones_who_comes_later()
    {
        TestPlayer a = Enter("a");
        TestPlayer b = Enter("b");
        TestPlayer c = Enter("c");
        // News reads as sender, code and content. To.Others leaves out the sender, To.All includes
        // him, and a plain number addresses that one player.
        a.Client.Raise(1, "others", To.Others);
        a.Client.Raise(1, "all", To.All);
        a.Client.Raise(1, "third", 3);
        a.Client.Raise(2, "kept", To.Others, Caching.Keep);
        a.Client.Raise(2, "forgotten", To.Others, Caching.Keep);
        // Forget removes the kept event with the same code and content. It goes to nobody, so b
        // and c, who have already heard "forgotten", notice nothing.
        a.Client.Raise(2, "forgotten", To.Nobody, Caching.Forget);
        time.Pass(1);

        Assert.Equal(["1:1:all"], a.News);
        Assert.Equal(["1:1:others", "1:1:all", "1:2:kept", "1:2:forgotten"], b.News);
        Assert.Equal(["1:1:others", "1:1:all", "1:1:third", "1:2:kept", "1:2:forgotten"], c.News);

        TestPlayer late = Connect("late");
        late.Client.Join("trail");
        Assert.Equal(["ready", "joined trail as 4", "1:2:kept"], late.News);

        // Nobody keeps what belongs to somebody who has gone.
        a.Client.Disconnect();
        TestPlayer later = Connect("later");
        later.Client.Join("trail");
        // Numbers aren't given again: player 1 has gone, yet the newcomer is 5.
        Assert.Equal(["ready", "joined trail as 5"], later.News);
    }

    [Fact]
    public void Properties_are_known_here_at_once_and_there_by_their_changes()
    {
        TestPlayer a = Enter("a");
        TestPlayer b = Enter("b");

        a.Client.SetProperties(new Dictionary<string, object?> { ["x"] = 1, ["y"] = "two" });
        // The sender's own copy changes before any time passes. The news comes only later, to him
        // as to the others.
        Assert.Equal(1, a.Client.Room!.Properties["x"]);
        time.Pass(1);
        a.Client.SetProperties(new Dictionary<string, object?> { ["x"] = 3 });
        time.Pass(1);

        // The second news names x alone, so only changes travel. That y is still "two" shows that
        // they are merged into what is there.
        Assert.Equal(["properties x=1,y=two", "properties x=3"], a.News);
        Assert.Equal(["properties x=1,y=two", "properties x=3"], b.News);
        Assert.Equal("two", b.Client.Room!.Properties["y"]);
    }

    [Fact]
    public void A_level_that_loads_holds_everything_back_in_its_order()
    {
        TestPlayer a = Enter("a");
        TestPlayer b = Connect("b");
        // The client pauses itself once it has joined, as a game does while it loads a level. The
        // news of joining still gets through, as it is what starts the loading.
        b.LoadsLevels = true;
        b.Client.Join("trail");
        Assert.Equal(["ready", "joined trail as 2"], b.News);
        // This takes 30 seconds, far longer than the seven for which a lost player's place is
        // kept. A paused player must not count as lost.
        for (int i = 0; i < 30; i++)
        {
            a.Client.Raise(1, i, To.Others);
            time.Pass(1);
        }
        a.Client.SetProperties(new Dictionary<string, object?> { ["x"] = 1 });
        Connect("c").Client.Join("trail");
        time.Pass(1);
        a.Client.Disconnect();

        Assert.Empty(b.News);
        // Properties wait as well. If they changed early, the level would see a state whose events
        // it hasn't heard yet.
        Assert.False(b.Client.Room!.Properties.ContainsKey("x"));
        b.Client.IsPaused = false;

        string[] events = [.. Enumerable.Range(0, 30).Select(i => $"1:1:{i}")];
        // The new master is announced before the old one leaves, so the room isn't without a
        // master in between. The news of c precedes the properties although he joined after they
        // were set.
        Assert.Equal([.. events, "+c", "properties x=1", "master b", "-a"], b.News);
    }

    [Fact]
    public void Who_drops_out_keeps_his_place_for_seven_seconds()
    {
        TestPlayer a = Enter("a");
        TestPlayer b = Enter("b");
        bool reachable = true;
        // Made by hand instead of with Connect, so that c alone can be cut off while a and b keep
        // the server.
        TestPlayer c = new("c", time, () => reachable ? server : null);
        players.Add(c);
        c.Client.Join("trail");
        _ = (a.News, b.News, c.News);
        reachable = false;
        c.Client.Break();
        a.Client.Raise(1, "missed", To.Others);
        // Six seconds are within the seven: a hears of no departure, and c is still listed but
        // inactive.
        time.Pass(6);
        Assert.Empty(a.News);
        Assert.False(a.Client.Room!.Find(3)!.Active);

        reachable = true;
        time.Pass(0.5);

        // c comes back by himself within half a second and receives what was raised while he was
        // away.
        Assert.Equal(["1:1:missed"], c.News);
        _ = a.News;
        Assert.True(a.Client.Room.Find(3)!.Active);

        reachable = false;
        c.Client.Break();
        // Eight seconds are too many. The others hear that c has left, and c learns that his own
        // attempts have ended.
        time.Pass(8);
        Assert.Equal(["-c"], a.News);
        Assert.Equal(["disconnected ServerTimeout"], c.News);
        Assert.False(c.Client.IsReady);
    }

    [Fact]
    public void Everybody_gets_the_lowest_free_place()
    {
        TestPlayer[] all = [.. Enumerable.Range(1, 3).Select(n => Enter($"{n}"))];
        // Places lists number and place, both for the players in the room: "2:1" is player 2 in
        // place 1.
        Assert.Equal("1:0 2:1 3:2", all[0].Places);

        all[1].Client.Disconnect();
        Enter("4");
        Enter("5");

        // Player 2 left place 1, so 4 gets it, and 5 gets the next free one, 3. Player 3 doesn't
        // move up.
        Assert.Equal("1:0 3:2 4:1 5:3", all[0].Places);
        // Three entries, one departure and two more entries make six changes, and each raises the
        // version by one.
        Assert.Equal(6, all[2].Client.Room!.Properties["SlotMapVersion"]);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_broken_line_leaves_one_master_and_all_places(bool serverChanges)
    {
        TestPlayer a = Enter("a");
        TestPlayer b = Enter("b");
        TestPlayer c = Enter("c");
        for (int i = 0; i < 3; i++)
        {
            // Either everybody loses the server at once and must rebuild the room on a new one, or
            // only the master's line breaks. The outcome must be the same.
            if (serverChanges)
            {
                server!.Dispose();
                server = new RoomServer(time);
            }
            else
                a.Client.Break();
            time.Pass(1);
            _ = (a.News, b.News, c.News);
            int[] masters = [.. players.Select(p => p.Client.Room!.MasterNumber)];
            // Who is master isn't fixed here, only that the players agree on it.
            Assert.Single(masters.Distinct());
            Assert.All(players, p => Assert.Equal("1:0 2:1 3:2", p.Places));
        }

        // The newcomer gets the fourth place, which shows that the three others still count as
        // taken and that no returned player holds two.
        Assert.Contains(":3", Enter("late").Places);
    }

    [Fact]
    public void A_thousand_broken_lines_leave_no_ghost_and_no_closed_room()
    {
        // The fixed seed makes a failure repeatable.
        Random chance = new(7);
        for (int i = 0; i < 1000; i++)
        {
            switch (chance.Next(30))
            {
                // With four players the guard fails and the draw falls to default, which breaks a
                // line instead. The same happens to case 2 with a single player, so the room never
                // empties once somebody is in.
                case 0 or 1 when players.Count < 4:
                    Enter($"{i}");
                    break;
                case 2 when players.Count > 1:
                    TestPlayer leaver = players[chance.Next(players.Count)];
                    // Whoever leaves on purpose is taken out of the list, because the checks at
                    // the end are about those who should still be there.
                    players.Remove(leaver);
                    leaver.Client.Disconnect();
                    break;
                case 3:
                    server!.Dispose();
                    server = new RoomServer(time);
                    break;
                default:
                    if (players.Count > 0)
                        players[chance.Next(players.Count)].Client.Break();
                    break;
            }
            // Less than a second, so a player who reconnects promptly stays within his seven
            // seconds.
            time.Pass(chance.NextDouble());
        }
        // Long enough for a place without a player behind it to run out. A ghost that remains
        // after this would show up below.
        time.Pass(10);
        Enter("last");

        Assert.All(players, p => Assert.DoesNotContain("disconnected", string.Concat(p.News)));
        // The list is in order of entry, so its numbers rise. Each client must know exactly these
        // players in this order, which rules out both ghosts and missing ones.
        int[] numbers = [.. players.Select(p => p.Client.Room!.LocalNumber)];
        Assert.All(
            players,
            p => Assert.Equal(numbers, p.Client.Room!.Players.Select(q => q.Number))
        );
        // After all the changes the player with the lowest number, the one longest in the room, is
        // master.
        Assert.All(players, p => Assert.Equal(numbers[0], p.Client.Room!.MasterNumber));
        Assert.Single(players.Select(p => p.Places).Distinct());
        Assert.Equal(numbers.Length, players[0].Places.Split(' ').Length);
    }

    /// <summary>A connection often dies with messages on their way, and neither end knows which.</summary>
    [Fact]
    public void Nothing_is_lost_or_heard_twice_when_lines_die()
    {
        Random chance = new(3);
        TestPlayer a = Enter("a");
        MemoryLink? line = null;
        TestPlayer b = new(
            "b",
            _ =>
            {
                (line, MemoryLink its) = MemoryLink.Pair();
                server!.Admit(its);
                return Task.FromResult<Link?>(line);
            },
            time
        );
        players.Add(b);
        b.Client.Join("trail");
        _ = (a.News, b.News);
        List<string> heardByA = [];
        List<string> heardByB = [];
        for (int i = 0; i < 300; i++)
        {
            a.Client.Raise(1, i, To.Others);
            // Every fifth event is kept, 60 of the 300, for the player who joins at the end.
            b.Client.Raise(1, i, To.Others, i % 5 == 0 ? Caching.Keep : Caching.None);
            time.Pass(chance.NextDouble() / 4);
            // A dead line swallows messages without telling either end. It stays so for one round,
            // in which both players raise an event, and only then does b break it and reconnect.
            // What was lost must then be sent again, and only that.
            if (line!.IsDead)
                b.Client.Break();
            else
                line.IsDead = chance.Next(6) == 0;
            heardByA.AddRange(a.News);
            heardByB.AddRange(b.News);
        }
        // The last line may have died in the final round. One more reconnection fetches what is
        // still missing before the lists are compared.
        line!.IsDead = false;
        b.Client.Break();
        time.Pass(2);
        heardByA.AddRange(a.News);
        heardByB.AddRange(b.News);
        // Comparing the whole sequence catches a gap, a repetition and a wrong order at once.
        Assert.Equal(Enumerable.Range(0, 300).Select(static i => $"2:1:{i}"), heardByA);
        Assert.Equal(Enumerable.Range(0, 300).Select(static i => $"1:1:{i}"), heardByB);
        // Later players hear once what was kept.
        TestPlayer late = Connect("late");
        late.Client.Join("trail");
        string[] kept = [.. late.News.Where(static n => n.StartsWith("2:1:"))];
        // Equal only if nothing occurs twice. The count below then shows that nothing is missing
        // either.
        Assert.Equal(kept.Distinct().Order(), kept.Order());
        Assert.Equal(60, kept.Length);
    }

    [Fact]
    public void What_was_said_before_a_line_broke_brings_nobody_back()
    {
        Enter("a");
        Stranger late = new Stranger(server!).SignIn();
        late.Leave();
        // Handed straight to the server's end after the stranger has left, like a message that was
        // still on its way.
        late.Its.Received(Packer.Pack((byte)Op.Join, "trail"));
        time.Pass(1);

        // b gets number 2 and place 1, so the late request used up neither.
        Assert.Equal("1:0 2:1", Enter("b").Places);
    }

    [Fact]
    public void Players_change_only_what_is_theirs()
    {
        TestPlayer a = Connect("a");
        a.Client.Create(
            new RoomOptions { Name = "trail", LobbyProperties = ["C0"] },
            new Dictionary<string, object?> { ["C0"] = 1 }
        );
        TestPlayer b = Enter("b");
        b.Client.SetProperties(new Dictionary<string, object?> { ["next"] = 5.0 });
        // a created the room and is its master, yet he may change neither a property shown in the
        // lobby nor the map of places, which the server manages.
        a.Client.SetProperties(new Dictionary<string, object?> { ["C0"] = 2, ["SlotMap"] = null });
        time.Pass(1);
        _ = (a.News, b.News);

        Assert.All(players, p => Assert.Equal("1:0 2:1", p.Places));
        // Looks at each player's own copy, the sender's included, since a client could otherwise
        // go on with a value that nobody else has.
        Assert.All(players, p => Assert.Equal(1, p.Client.Room!.Properties["C0"]));
        Assert.False(b.Client.Room!.Properties.ContainsKey("next"));
    }

    [Fact]
    public void A_room_moves_on_when_its_server_goes()
    {
        TestPlayer a = Enter("a");
        TestPlayer b = Enter("b");
        TestPlayer c = Enter("c");
        b.Client.Raise(2, "kept", To.Others, Caching.Keep);
        a.Client.SetProperties(new Dictionary<string, object?> { ["x"] = 1 });
        time.Pass(1);
        _ = (a.News, b.News, c.News);

        // The game that ran it was ended: its player is gone too.
        RoomServer old = server!;
        // Set to null before the old server closes, so that clients who reconnect at once find
        // none, rather than the one that is closing.
        server = null;
        old.Dispose();
        a.Client.Dispose();
        // Raised while there is no server. The client has to hold it and send it after the
        // reconnection.
        b.Client.Raise(1, "in between", To.Others);
        // It gets nothing but the clock, so what it knows of the room comes from the players who
        // return.
        server = new RoomServer(time);
        time.Pass(1);

        _ = b.News;
        // The replacement turns the expected text into "2:1:in between", as the sender is b,
        // number 2.
        Assert.Contains("1:1:in between".Replace("1:1", "2:1"), c.News);
        Assert.Equal(2, b.Client.Room!.MasterNumber);
        Assert.Equal(2, c.Client.Room!.MasterNumber);
        // The first player's place is kept for its seven seconds on the new server too, and only
        // then is he reported as gone.
        time.Pass(8);
        Assert.Equal(["-a"], b.News);
        Assert.Equal(["-a"], c.News);
        TestPlayer late = Connect("late");
        late.Client.Join("trail");
        // The count of numbers, the kept event and the property have outlived the old server.
        Assert.Equal(["ready", "joined trail as 4", "2:2:kept"], late.News);
        Assert.Equal(1, late.Client.Room!.Properties["x"]);
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, true)]
    [InlineData(false, false)]
    [InlineData(true, false)]
    public void The_first_at_a_new_server_cannot_change_the_room(bool forges, bool isOldKnown)
    {
        // A stranger who was there alone once has a true record of that; or he signs one himself.
        PlayerKey his = PlayerKey.Create();
        Stranger stranger = new Stranger(server!).SignIn(his);
        stranger.Send(
            (byte)Op.Create,
            new RoomOptions { Name = "trail" }.ToValues(),
            new Dictionary<string, object?>()
        );
        // Taken while the stranger is alone in the room. The record is valid, but it is out of
        // date as soon as a and b enter.
        object? old = stranger.Properties![ServerRoom.RecordKey];
        // The forged record claims a single seat and far higher numbers than a real one, and names
        // only him. It is sealed with a fresh key instead of the server's, which must count for
        // more than its contents.
        if (forges)
            old = new RoomRecord(
                new RoomOptions { Name = "trail", MaxPlayers = 1 },
                999,
                1e10,
                3,
                [(new Player(1, his.Id, "x"), 1), (new Player(2, his.Id, "x"), 0)],
                new Dictionary<string, object?>()
            ).Seal(PlayerKey.Create());
        TestPlayer a = Enter("a");
        TestPlayer b = Enter("b");
        // With isOldKnown the new server is told the old one's identity. Without it the server
        // can't recognise the old seal beforehand and must still end up with the right room.
        RoomServer next = new(time, null, isOldKnown ? [stranger.Server] : null);
        server!.Dispose();
        server = next;
        // He resumes before the clock moves on, so his record is there when a and b return.
        new Stranger(server)
            .SignIn(his)
            .Send(
                (byte)Op.Resume,
                "trail",
                new Dictionary<string, object?> { [ServerRoom.RecordKey] = old },
                1,
                0
            );
        time.Pass(2);

        Assert.Equal("1:0 2:1 3:2", a.Places);
        Assert.Equal("1:0 2:1 3:2", b.Places);
        // Six is the default. One would mean that the forged options had been taken over.
        Assert.Equal(6, b.Client.Room!.Options.MaxPlayers);
        Assert.Contains(":3", Enter("late").Places);
    }

    [Fact]
    public void Two_games_with_one_key_have_a_place_and_a_name_each()
    {
        TestPlayer a = Enter("a");
        PlayerKey key = PlayerKey.Create();
        new Stranger(server!).SignIn(key).Send((byte)Op.Join, "trail");
        new Stranger(server!).SignIn(key).Send((byte)Op.Join, "trail");

        // The key doesn't identify a seat: both connections get their own number and place, and
        // the second name is made distinct with a 2.
        Assert.Equal(["+stranger", "+stranger 2"], a.News);
        Assert.Equal("1:0 2:1 3:2", a.Places);
    }

    [Fact]
    public void Who_breaks_the_rules_goes_when_those_before_him_say_so()
    {
        TestPlayer a = Enter("a");
        TestPlayer b = Enter("b");
        TestPlayer c = Enter("c");
        // Two complaints against a have no effect, as b and c came after him. The one against c
        // comes from a alone, while b, who was also there before c, hasn't spoken yet.
        c.Client.Complain(1);
        b.Client.Complain(1);
        a.Client.Complain(3);
        time.Pass(1);
        Assert.Equal("1:0 2:1 3:2", a.Places);

        // Now both players who were there before c agree, and he goes at once, without the seven
        // seconds. Joining again doesn't help him.
        b.Client.Complain(3);
        time.Pass(1);
        Assert.Equal("1:0 2:1", a.Places);
        Assert.Contains("disconnected ClientTimeout", c.News);
        c.Client.Join("trail");
        Assert.Equal("1:0 2:1", a.Places);
    }

    [Fact]
    public void Nonsense_ends_only_the_connection_it_came_from()
    {
        TestPlayer a = Enter("a");
        byte[][] nonsense =
        [
            [],
            [255, 1, 2],
            [11, 255, 255, 255, 127],
            [7, 255, 255, 255, 255, 15],
            Packer.Pack((byte)Op.Raise, (byte)1, (byte)0, 0, new byte[3]),
            Packer.Pack((byte)Op.Hello, 99, "x", "x", "eu"),
        ];
        // A new connection for each message, as one that has been ended couldn't show how the next
        // is received.
        foreach (byte[] message in nonsense)
        {
            Stranger stranger = new(server!);
            stranger.SendRaw(message);
            Assert.True(stranger.IsOut);
        }
        Stranger inside = new Stranger(server!).SignIn();
        inside.Send((byte)Op.Join, "trail");
        // This one has signed in and is in the room, and the Raise itself is in order. Only its
        // content can't be read, and the server refuses it instead of passing it on to a.
        inside.Send((byte)Op.Raise, (byte)1, (byte)0, To.Others, new byte[] { 255 });
        Assert.True(inside.IsOut);
        Assert.Equal(["+stranger"], a.News);
        a.Client.Raise(1, "still here", To.All);
        time.Pass(1);

        Assert.Equal(["1:1:still here"], a.News);
    }

    [Fact]
    public void Nobody_comes_in_the_name_of_another()
    {
        PlayerKey known = PlayerKey.Create();
        // A key works again, also when read back from its stored secret. The third attempt names
        // the known key but brings a different one along, and is turned away.
        Assert.False(new Stranger(server!).SignIn(known).IsOut);
        Assert.False(new Stranger(server!).SignIn(PlayerKey.Read(known.Secret)).IsOut);
        Assert.True(new Stranger(server!).SignIn(known, PlayerKey.Create()).IsOut);
        Assert.Null(PlayerKey.Read("no key"));
    }

    [Fact]
    public void Silent_strangers_keep_nobody_out()
    {
        // None of them signs in. Their number must not stop a player who does, and after four
        // seconds they are disconnected.
        Stranger[] silent = [.. Enumerable.Range(0, 5000).Select(_ => new Stranger(server!))];
        Assert.Equal(["ready"], Connect("a").News);
        time.Pass(4);
        Assert.All(silent, s => Assert.True(s.IsOut));
    }

    [Theory]
    [InlineData(300, 6000)]
    [InlineData(1000, 1700)]
    public void A_room_hears_as_much_of_a_player_as_a_game_says(int perSecond, int mostHeard)
    {
        TestPlayer a = Enter("a");
        Stranger stranger = new Stranger(server!).SignIn();
        stranger.Send((byte)Op.Join, "trail");
        _ = a.News;
        int heard = 0;
        // 200 steps of a tenth make 20 seconds. At 300 a second all 6000 events may arrive. At
        // 1000 a second 20,000 are sent and at most 1700 heard.
        for (int tenth = 0; tenth < 200; tenth++)
        {
            for (int i = 0; i < perSecond / 10; i++)
                stranger.Send(
                    (byte)Op.Raise,
                    (byte)9,
                    (byte)Caching.Momentary,
                    To.Others,
                    Packer.Pack("x")
                );
            time.Pass(0.1);
            heard += a.News.Length;
        }
        // The surplus is dropped, but the sender stays connected.
        Assert.False(stranger.IsOut);
        Assert.InRange(heard, mostHeard - 100, mostHeard);
    }

    [Fact]
    public void One_stranger_fills_neither_the_lobby_nor_the_server()
    {
        TestPlayer a = Connect("a");
        a.Client.JoinLobby();
        Stranger stranger = new Stranger(server!).SignIn();
        // One lobby property of 10,000 characters, and below it eight of 60 each, which are short
        // alone but 480 together. Neither room may appear in the list.
        object?[] options = new RoomOptions { Name = "long", LobbyProperties = ["C2"] }.ToValues();
        string text = new('x', 10_000);
        stranger.Send((byte)Op.Create, options, new Dictionary<string, object?> { ["C2"] = text });
        string[] keys = [.. Enumerable.Range(0, 8).Select(static i => $"{i}")];
        options = new RoomOptions { Name = "long too", LobbyProperties = keys }.ToValues();
        text = text[..60];
        stranger.Send(
            (byte)Op.Create,
            options,
            keys.ToDictionary(static k => k, _ => (object?)text)
        );
        // No time passes in this loop, and the long PlayerTtl asks for rooms to outlast their
        // player. Even so the lobby shows at most 64.
        for (int i = 0; i < 900; i++)
        {
            options = new RoomOptions { Name = $"{i}", PlayerTtl = 60_000 }.ToValues();
            stranger.Send((byte)Op.Create, options, new Dictionary<string, object?>());
            stranger.Send((byte)Op.Leave, i % 2 == 0);
        }
        time.Pass(1);
        Assert.DoesNotContain("long", a.News[^1]);
        Assert.InRange(a.Client.Rooms, 1, 64);

        // Harmless requests, but 9000 in an instant end the connection.
        for (int i = 0; i < 9000; i++)
            stranger.Send((byte)Op.JoinLobby);
        Assert.True(stranger.IsOut);
    }

    [Fact]
    public void Values_come_back_as_they_went()
    {
        object?[] values =
        [
            null,
            true,
            7,
            1.5f,
            2.5,
            "Größe",
            new byte[] { 1, 2 },
            new[] { 3, -4 },
            new Vector3(1, 2, 3),
            new Quaternion(0, 0, 0, 1),
            new object?[] { 1, "a" },
            new Dictionary<string, object?>
            {
                ["k"] = new Dictionary<string, object?> { ["1"] = 2 },
            },
        ];

        // The array is spread over the parameters of Pack, so this also checks that several values
        // in a row come back separately.
        Assert.Equal(values, Packer.Unpack(Packer.Pack(values)));

        // The server checks without unpacking; damaged bytes are refused either way.
        byte[] whole = Packer.Pack((object)values);
        Packer.CheckOne(whole);
        // A cut at any point must give this very exception. One of another type, from reading past
        // the end, would fail the test.
        for (int length = 1; length < whole.Length; length++)
        {
            Assert.Throws<InvalidDataException>(() => Packer.CheckOne(whole.AsSpan(0, length)));
            Assert.Throws<InvalidDataException>(() => Packer.Unpack(whole.AsMemory(0, length)));
        }
    }

    /// <summary>Positions that nobody reads in time are dropped, so that a chat message behind them comes soon.</summary>
    [Fact]
    public async Task Outdated_messages_delay_nothing_on_a_slow_line()
    {
        using Socket door = new(SocketType.Stream, ProtocolType.Tcp) { ReceiveBufferSize = 8192 };
        door.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        door.Listen();
        Socket near = new(SocketType.Stream, ProtocolType.Tcp);
        await near.ConnectAsync(door.LocalEndPoint!);
        using Socket far = await door.AcceptAsync();
        TcpLink link = new(near);
        link.Start();
        // Nobody reads yet, so 2 MB meet small buffers and the link has to choose. True marks a
        // message that may be dropped, and the pauses let the link do its sending in between.
        for (int i = 0; i < 2000; i++)
        {
            link.Send(new byte[1000], true);
            if (i % 100 == 0)
                await Task.Delay(5);
        }
        link.Send([7]);

        byte[] read = new byte[4096];
        int before = 0;
        // Reads until a block ends with the 7 of the last message, or until the connection closes.
        // That last block isn't counted.
        while (await far.ReceiveAsync(read) is > 0 and var count && read[count - 1] != 7)
            before += count;
        // At most a fifth of the 2 MB may come before the last message. The lower bound shows that
        // the link did send positions and didn't simply drop them.
        Assert.InRange(before, 32_000, 400_000);
        link.Close();
    }

    /// <summary>Without an address, the server on this machine is found.</summary>
    [Theory]
    [InlineData("127.0.0.1")]
    [InlineData("")]
    public void Games_find_each_other_over_the_network(string address)
    {
        using RoomServer real = RoomServer.Listen(new IPEndPoint(IPAddress.Loopback, 0))!;
        // A port that is taken gives null, not an exception, so the caller can tell that a server
        // is already running.
        Assert.Null(RoomServer.Listen(new IPEndPoint(IPAddress.Loopback, real.Port)));
        using ServerFinder finder = new(address, real.Port);
        TestPlayer a = Meet("a");
        a.Client.Create(new RoomOptions { Name = "net" }, new Dictionary<string, object?>());
        Await(a, "joined");
        TestPlayer b = Meet("b");
        b.Client.Join("net");
        Await(b, "joined");
        byte[] large = new byte[60_000];
        // The short message must come after the large one, so waiting for it also shows that
        // 60,000 bytes went through without breaking the connection.
        a.Client.Raise(1, large, To.Others);
        a.Client.Raise(1, "after it", To.Others);
        Await(b, $"{a.Client.Room!.LocalNumber}:1:after it");

        TestPlayer Meet(string name)
        {
            TestPlayer player = new(name, finder.Open);
            // Added before the wait, so that Dispose closes the client even if the wait fails.
            players.Add(player);
            Await(player, "ready");
            return player;
        }

        // Ends with the news or with the connection.
        static void Await(TestPlayer player, string news)
        {
            // Reading takes the news away, so whatever came along with the awaited item is gone
            // for later calls.
            for (string[] heard = player.News; !heard.Any(h => h.StartsWith(news)); )
            {
                Assert.DoesNotContain(heard, h => h.StartsWith("disconnected"));
                Thread.Sleep(1);
                heard = player.News;
            }
        }
    }
}
