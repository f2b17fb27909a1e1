using Vostrane.Rooms;

namespace Vostrane.Tests;

/// <summary>What strangers who know the protocol try against the players of a room.</summary>
public sealed class HostileRoomTests : IDisposable
{
    readonly StoppedTime time = new();
    readonly List<TestPlayer> players = [];
    RoomServer server;

    public HostileRoomTests()
    {
        server = new RoomServer(time);
        time.Pass(20);
    }

    public void Dispose()
    {
        foreach (TestPlayer player in players)
            player.Client.Dispose();
        server.Dispose();
    }

    TestPlayer Enter(string name)
    {
        TestPlayer player = new(name, time, () => server);
        players.Add(player);
        player.Client.Join("trail");
        if (player.News.Contains("not joined: Game does not exist"))
            player.Client.Create(
                new RoomOptions { Name = "trail" },
                new Dictionary<string, object?>()
            );
        foreach (TestPlayer other in players)
            _ = other.News;
        return player;
    }

    static void Create(Stranger stranger) =>
        stranger.Send(
            (byte)Op.Create,
            new RoomOptions { Name = "trail" }.ToValues(),
            new Dictionary<string, object?>()
        );

    /// <summary>The stranger is the first at the new server: he makes a room of that name, or brings the record of an older one.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_room_of_the_same_name_costs_nobody_his_place(bool hasRecord)
    {
        PlayerKey his = PlayerKey.Create();
        Stranger stranger = new Stranger(server).SignIn(his);
        object? old = null;
        // The more often his room changed, the newer he wants its record to look.
        for (int i = 0; i < 12; i++)
        {
            Create(stranger);
            stranger.Send((byte)Op.Leave, false);
            stranger.Send((byte)Op.Join, "trail");
            old = stranger.Properties![ServerRoom.RecordKey];
            stranger.Send((byte)Op.Leave, false);
        }
        time.Pass(10);
        TestPlayer a = Enter("a");
        TestPlayer b = Enter("b");
        RoomServer next = new(time, null, [stranger.Server]);
        server.Dispose();
        server = next;
        stranger = new Stranger(server).SignIn(his);
        if (hasRecord)
            for (int number = 1; number < 30; number++)
                stranger.Send(
                    (byte)Op.Resume,
                    "trail",
                    new Dictionary<string, object?> { [ServerRoom.RecordKey] = old },
                    number,
                    0
                );
        else
            Create(stranger);
        time.Pass(3);

        Assert.DoesNotContain("disconnected", string.Concat([.. a.News, .. b.News]));
        a.Client.Raise(1, "still here", To.Others);
        time.Pass(1);
        Assert.Contains("1:1:still here", b.News);
    }

    /// <summary>Strangers wait for each seat that gets free, and come back themselves as often as they can.</summary>
    [Fact]
    public void Who_leaves_for_a_moment_finds_a_seat_again()
    {
        TestPlayer a = Enter("a");
        TestPlayer b = Enter("b");
        Stranger[] strangers =
        [
            .. Enumerable.Range(0, 14).Select(_ => new Stranger(server).SignIn()),
        ];
        for (int i = 0; i < 12; i++)
        {
            Crowd();
            for (int j = i % 3; j < strangers.Length; j += 3)
                strangers[j].Send((byte)Op.Leave, false);
            Crowd();
            b.Client.Leave(false);
            Crowd();
            Stranger thief = new Stranger(server) { Name = "B" }.SignIn();
            thief.Send((byte)Op.Join, "trail");
            thief.Leave();
            b.Client.Join("trail");
            Assert.Contains("joined trail", string.Concat(b.News));
            Assert.Equal("b", b.Client.Room!.Find(b.Client.Room.LocalNumber)!.Name);
        }
        Assert.InRange(a.Places.Split(' ').Length, 7, 10);

        void Crowd()
        {
            for (int i = 0; i < 5; i++)
            {
                foreach (Stranger stranger in strangers)
                    stranger.Send((byte)Op.Join, "trail");
                time.Pass(1);
            }
        }
    }

    /// <summary>The first in a room may set any property, but not what decides about its level.</summary>
    [Fact]
    public void Nobody_closes_a_room_by_another_level()
    {
        Stranger stranger = new Stranger(server).SignIn();
        stranger.Send(
            (byte)Op.Create,
            new RoomOptions { Name = "trail", LobbyProperties = ["C0"] }.ToValues(),
            new Dictionary<string, object?> { ["C0"] = 1 }
        );
        Dictionary<string, object?> other = new() { ["C0"] = 7, ["C2"] = "no level" };
        stranger.Send((byte)Op.SetProperties, other);

        RoomState room = Enter("a").Client.Room!;
        Assert.Equal([new("C0", 1)], room.LobbyProperties);
        Assert.Equal("no level", room.Properties["C2"]);
    }

    /// <summary>Somebody tries all numbers, by joining and by creating; then he knows nothing more than before.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_private_room_is_neither_listed_nor_found_by_trying_names(bool creates)
    {
        TestPlayer a = new("a", time, () => server);
        players.Add(a);
        a.Client.Create(
            new RoomOptions { Name = "4711", Visible = false },
            new Dictionary<string, object?>()
        );
        TestPlayer watcher = new("watcher", time, () => server);
        players.Add(watcher);
        watcher.Client.JoinLobby();
        watcher.Client.JoinRandom("", 6);
        time.Pass(2);
        Assert.Contains("no match", watcher.News);
        Assert.DoesNotContain(watcher.News, static news => news.Contains("4711"));

        for (int number = 4600; number < 4800; number++)
        {
            if (number % 10 == 0)
                time.Pass(1);
            Stranger stranger = new Stranger(server).SignIn();
            if (creates)
                stranger.Send(
                    (byte)Op.Create,
                    new RoomOptions { Name = $"{number}" }.ToValues(),
                    new Dictionary<string, object?>()
                );
            else
                stranger.Send((byte)Op.Join, $"{number}");
            if (number == 4711)
                Assert.Equal(Failure.Later, stranger.Refusal);
            stranger.Leave();
        }
        Assert.Equal("1:0", a.Places);

        // A friend who knows the name comes in, from another address.
        TestPlayer friend = new("friend", time, () => server);
        players.Add(friend);
        friend.Client.Join("4711");
        Assert.Contains("joined 4711 as 2", friend.News);
    }

    [Fact]
    public void One_account_or_muted_strangers_fill_no_room()
    {
        TestPlayer a = Enter("a");
        PlayerKey his = PlayerKey.Create();
        for (int i = 0; i < 6; i++)
            new Stranger(server).SignIn(his).Send((byte)Op.Join, "trail");
        Assert.Equal(3, a.Places.Split(' ').Length);

        for (int i = 0; i < 4; i++)
            new Stranger(server, $"elsewhere {i}").SignIn().Send((byte)Op.Join, "trail");
        TestPlayer b = new("b", time, () => server);
        players.Add(b);
        b.Client.Join("trail");
        Assert.Contains("not joined: Game full", b.News);
        // Many whom he has muted are gone by now.
        for (int gone = 100; gone < 140; gone++)
            a.Client.Mute(gone, true);
        a.Client.Mute(4, true);
        time.Pass(1);
        b.Client.Join("trail");
        Assert.Contains("joined trail", string.Concat(b.News));

        // He mutes each of them, and more come in their places.
        List<Stranger> strangers = [];
        for (int i = 0; i < 16; i++)
        {
            strangers.Add(new Stranger(server).SignIn());
            strangers[^1].Send((byte)Op.Join, "trail");
            a.Client.Mute(strangers[^1].Number, true);
            foreach (Stranger stranger in strangers)
                stranger.Send((byte)Op.Ping, 0.0, 0);
            time.Pass(2);
        }
        Assert.Equal("trail", Enter("c").Client.Room?.Name);
        Assert.NotNull(b.Client.Room);
    }

    /// <summary>The room is full of seats whose players have lost their lines.</summary>
    [Fact]
    public void A_newcomer_takes_the_seat_of_who_lost_his_line()
    {
        TestPlayer a = Enter("a");
        Stranger[] strangers =
        [
            .. Enumerable.Range(0, 5).Select(_ => new Stranger(server).SignIn()),
        ];
        foreach (Stranger stranger in strangers)
            stranger.Send((byte)Op.Join, "trail");
        foreach (Stranger stranger in strangers)
            stranger.Leave();
        Assert.Equal("trail", Enter("b").Client.Room?.Name);
        Assert.Equal(7, a.Places.Split(' ').Length);
    }

    [Fact]
    public void Two_games_of_one_stranger_throw_nobody_out()
    {
        PlayerKey his = PlayerKey.Create();
        Stranger[] pair = [new Stranger(server).SignIn(his), new Stranger(server).SignIn()];
        Create(pair[0]);
        pair[1].Send((byte)Op.Join, "trail");
        TestPlayer a = Enter("a");
        TestPlayer b = Enter("b");
        foreach (Stranger stranger in pair)
        foreach (TestPlayer player in players)
            stranger.Send((byte)Op.Complain, player.Client.Room!.LocalNumber);
        time.Pass(1);

        Assert.Equal(4, a.Places.Split(' ').Length);
        Assert.Equal(4, b.Places.Split(' ').Length);
    }

    /// <summary>Neither by new connections nor by long messages can somebody send more than his share.</summary>
    [Fact]
    public void A_new_connection_renews_no_limit()
    {
        TestPlayer a = Enter("a");
        int heard = 0;
        for (int i = 0; i < 100; i++)
        {
            Stranger stranger = new Stranger(server).SignIn();
            stranger.Send((byte)Op.Join, "trail");
            byte[] content = Packer.Pack(new byte[i % 2 == 0 ? 100 : 300_000]);
            for (int j = 0; j < 1000 && !stranger.IsOut; j++)
                stranger.Send((byte)Op.Raise, (byte)9, (byte)0, To.Others, content);
            stranger.Send((byte)Op.Leave, false);
            time.Pass(0.1);
            foreach (string news in a.News)
                if (news.Contains(":9:"))
                    heard++;
        }
        Assert.InRange(heard, 0, 4000);
    }

    /// <summary>Strangers leave and come again whenever they have said all that they may, with the same keys or with new ones.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Joining_again_renews_no_limit(bool hasNewKeys)
    {
        TestPlayer a = Enter("a");
        Stranger[] strangers =
        [
            .. Enumerable.Range(0, 4).Select(_ => new Stranger(server).SignIn()),
        ];
        byte[] bulk = Packer.Pack(new byte[50_000]);
        int heard = 0;
        for (int second = 0; second < 60; second += 2)
        {
            for (int i = 0; i < strangers.Length; i++)
            {
                strangers[i].Send((byte)Op.Leave, false);
                if (hasNewKeys)
                    strangers[i] = new Stranger(server).SignIn();
                strangers[i].Send((byte)Op.Join, "trail");
                for (int j = 0; j < 6; j++)
                    strangers[i].Send((byte)Op.Raise, (byte)9, (byte)0, To.Others, bulk);
            }
            time.Pass(2);
            heard += a.News.Count(static news => news.Contains(":9:"));
        }

        // Four players who stay may send 72 of these in a minute, besides those at the beginning.
        Assert.InRange(heard, 4, 100);
    }

    /// <summary>A stranger tells one player that he is somewhere else than the others see him.</summary>
    [Theory]
    [InlineData(To.Others, 1)]
    [InlineData(1, 0)]
    public void Positions_are_the_same_for_all(int whom, int heard)
    {
        TestPlayer a = Enter("a");
        Stranger stranger = new Stranger(server).SignIn();
        stranger.Send((byte)Op.Join, "trail");
        _ = a.News;
        byte[] place = Packer.Pack("here");
        stranger.Send((byte)Op.Raise, (byte)9, (byte)Caching.Momentary, whom, place);
        Assert.Equal(heard, a.News.Length);
    }

    /// <summary>A room full of strangers lets nobody in who searches any room, as too many have just come from his address.</summary>
    [Fact]
    public void No_room_catches_those_who_search_any()
    {
        Stranger host = new Stranger(server).SignIn();
        Create(host);
        for (int i = 0; i < 30; i++)
        {
            Stranger guest = new Stranger(server).SignIn();
            guest.Send((byte)Op.Join, "trail");
            guest.Leave();
        }
        TestPlayer a = new(
            "a",
            _ =>
            {
                (MemoryLink mine, MemoryLink its) = MemoryLink.Pair("his machine");
                server.Admit(its);
                return Task.FromResult<Link?>(mine);
            },
            time
        );
        players.Add(a);
        a.Client.JoinRandom("", 6);
        Assert.Contains("no match", a.News);
        // Who waits for a moment is let in.
        time.Pass(2);
        for (int i = 0; i < 30; i++)
            new Stranger(server).SignIn().Send((byte)Op.Join, "trail");
        time.Pass(4);
        a.Client.Join("trail");
        Assert.Contains("joined trail", string.Concat(a.News));
    }

    /// <summary>A false server passes its challenge and the player's answer between him and the true one.</summary>
    [Theory]
    [InlineData("10.0.0.1", true)]
    [InlineData("10.0.0.66", false)]
    public void No_false_server_passes_on_a_login(string reached, bool isKnown)
    {
        TestPlayer a = new(
            "a",
            _ =>
            {
                (MemoryLink mine, MemoryLink its) = MemoryLink.Between(reached, "10.0.0.1");
                server.Admit(its);
                return Task.FromResult<Link?>(mine);
            },
            time
        );
        players.Add(a);

        Assert.Equal(isKnown, a.News.Contains("ready"));
    }

    [Fact]
    public void Who_was_removed_returns_neither_with_another_key_nor_on_another_server()
    {
        TestPlayer a = Enter("a");
        TestPlayer b = Enter("b");
        PlayerKey his = PlayerKey.Create();
        Stranger stranger = new Stranger(server).SignIn(his);
        stranger.Send((byte)Op.Join, "trail");
        object? record = stranger.Properties![ServerRoom.RecordKey];
        a.Client.Complain(3);
        b.Client.Complain(3);
        time.Pass(1);
        Assert.True(stranger.IsOut);
        new Stranger(server).SignIn().Send((byte)Op.Join, "trail");
        Assert.Equal("1:0 2:1", a.Places);

        // He is the first on the next server, with a record from before.
        server.Dispose();
        server = new RoomServer(time, null, [stranger.Server]);
        stranger = new Stranger(server).SignIn(his);
        Dictionary<string, object?> old = new() { [ServerRoom.RecordKey] = record };
        stranger.Send((byte)Op.Resume, "trail", old, 3, 0);
        time.Pass(1);

        Assert.True(stranger.IsOut);
        Assert.Equal("1:0 2:1", a.Places);
        Assert.Equal("1:0 2:1", b.Places);
    }

    /// <summary>Whoever made the room fills its properties, and leaves: they still change, and the room can still move.</summary>
    [Fact]
    public void A_full_table_of_properties_stops_neither_the_next_master_nor_a_move()
    {
        Stranger stranger = new Stranger(server).SignIn();
        Create(stranger);
        Dictionary<string, object?> junk = Enumerable
            .Range(0, 60)
            .ToDictionary(static i => $"{i}", static _ => (object?)new byte[260]);
        stranger.Send((byte)Op.SetProperties, junk);
        TestPlayer a = Enter("a");
        TestPlayer b = Enter("b");
        Assert.True(b.Client.Room!.Properties.Count > 60);
        stranger.Send((byte)Op.Leave, false);
        time.Pass(1);
        a.Client.SetProperties(new Dictionary<string, object?> { ["crate"] = new byte[2000] });
        time.Pass(1);
        _ = (a.News, b.News);
        Assert.True(b.Client.Room!.Properties.ContainsKey("crate"));
        Assert.Equal(a.Client.Room!.Properties.Keys.Order(), b.Client.Room.Properties.Keys.Order());

        server.Dispose();
        server = new RoomServer(time);
        time.Pass(1);

        Assert.Equal("2:1 3:2", a.Places);
        Assert.Equal("2:1 3:2", b.Places);
    }

    /// <summary>Others can make a game report and mute as many players as they like.</summary>
    [Fact]
    public void Nobody_loses_his_connection_for_reporting_too_many()
    {
        TestPlayer a = Enter("a");
        TestPlayer b = Enter("b");
        for (int i = 0; i < 400; i++)
        {
            a.Client.Accuse(2, "Racist");
            a.Client.Mute(3, i % 2 == 0);
        }
        time.Pass(1);
        a.Client.Raise(1, "still here", To.Others);
        time.Pass(1);

        Assert.Equal(["1:1:still here"], b.News);
    }

    /// <summary>Seats are kept for those who leave, and others come in their place. Then all return.</summary>
    [Fact]
    public void Strangers_who_return_together_overfill_no_room()
    {
        TestPlayer a = Enter("a");
        TestPlayer b = Enter("b");
        Stranger[] strangers =
        [
            .. Enumerable.Range(0, 10).Select(_ => new Stranger(server).SignIn()),
        ];
        foreach (Stranger stranger in strangers)
        {
            stranger.Send((byte)Op.Join, "trail");
            stranger.Send((byte)Op.Leave, true);
        }
        Enter("friend");
        time.Pass(1);
        foreach (Stranger stranger in strangers)
            stranger.Send(
                (byte)Op.Resume,
                "trail",
                new Dictionary<string, object?>(),
                stranger.Number,
                0
            );
        time.Pass(1);
        _ = (a.News, b.News);

        string[] present =
        [
            .. a.Client.Room!.Players.Where(static p => p.Active).Select(static p => p.Name),
        ];
        Assert.Equal(10, present.Length);
        Assert.Equal(["a", "b", "friend"], present.Intersect(["a", "b", "friend"]));
    }

    /// <summary>
    /// Strangers wait in a public room, more of them than it has places: each leaves for a moment and returns in time. Then
    /// friends come in, and all strangers return.
    /// </summary>
    [Fact]
    public void Strangers_who_were_there_first_throw_nobody_out()
    {
        List<Stranger> strangers = [new Stranger(server).SignIn()];
        Create(strangers[0]);
        for (int i = 0; i < 40; i++)
        {
            Stranger another = new Stranger(server).SignIn();
            another.Send((byte)Op.Join, "trail");
            another.Send((byte)Op.Leave, true);
            strangers.Add(another);
            for (int j = i % 3 + 1; j < strangers.Count; j += 3)
            {
                Return(strangers[j]);
                strangers[j].Send((byte)Op.Leave, true);
            }
            foreach (Stranger stranger in strangers)
                stranger.Send((byte)Op.Ping, 0.0, 0);
            time.Pass(2);
        }
        TestPlayer a = Enter("a");
        TestPlayer b = Enter("b");
        Assert.InRange(a.Places.Split(' ').Length, 4, 10);
        strangers.ForEach(Return);
        time.Pass(1);

        Assert.DoesNotContain("disconnected", string.Concat([.. a.News, .. b.News]));

        static void Return(Stranger stranger) =>
            stranger.Send(
                (byte)Op.Resume,
                "trail",
                new Dictionary<string, object?>(),
                Math.Max(stranger.Number, 1),
                0
            );
    }

    /// <summary>A room full of strangers, more of whom wait for a seat: it isn't that of somebody with a broken line.</summary>
    [Fact]
    public void Strangers_take_no_seat_of_who_loses_his_line()
    {
        TestPlayer a = Enter("a");
        PlayerKey hers = PlayerKey.Create();
        Stranger b = new Stranger(server).SignIn(hers);
        b.Send((byte)Op.Join, "trail");
        Stranger[] strangers =
        [
            .. Enumerable.Range(0, 14).Select(_ => new Stranger(server).SignIn()),
        ];
        for (int i = 0; i < 12; i++)
        {
            if (i == 8)
                b.Leave();
            foreach (Stranger stranger in strangers)
            {
                if (i > 8)
                    stranger.Send((byte)Op.Leave, false);
                stranger.Send((byte)Op.Join, "trail");
                // Muted players don't count, so that even more of them come in.
                a.Client.Mute(stranger.Number, true);
                a.Client.Flush();
            }
            time.Pass(1);
        }
        b = new Stranger(server).SignIn(hers);
        b.Send((byte)Op.Resume, "trail", new Dictionary<string, object?>(), 2, 0);

        Assert.Null(b.Refusal);
        Assert.Contains("2:1", a.Places);
    }

    /// <summary>A stranger has made the room, and mutes one of two friends and his own games, with which he then fills it.</summary>
    [Fact]
    public void Who_was_muted_keeps_his_seat_when_his_line_breaks()
    {
        TestPlayer host = Enter("host");
        Enter("a");
        bool isReachable = true;
        TestPlayer b = new("b", time, () => isReachable ? server : null);
        players.Add(b);
        b.Client.Join("trail");
        time.Pass(70);
        _ = b.News;
        host.Client.Mute(3, true);
        isReachable = false;
        b.Client.Break();
        for (int number = 4; number < 14; number++)
        {
            TestPlayer his = new("his", time, () => server);
            players.Add(his);
            his.Client.Join("trail");
            host.Client.Mute(number, true);
            host.Client.Flush();
        }
        isReachable = true;
        time.Pass(2);

        Assert.DoesNotContain("disconnected", string.Concat(b.News));
        Assert.Contains("3:2", host.Places);
    }

    /// <summary>
    /// A friend talks to somebody whose line is broken. Strangers with long names send that player as much as they may, and
    /// then come and go.
    /// </summary>
    [Fact]
    public void Who_comes_and_goes_pushes_out_nothing_that_friends_say()
    {
        TestPlayer a = Enter("a");
        bool isReachable = true;
        TestPlayer b = new("b", time, () => isReachable ? server : null);
        players.Add(b);
        b.Client.Join("trail");
        List<Stranger> strangers = [];
        for (int second = 0; second < 60; second++)
        {
            if (strangers.Count < 8)
            {
                strangers.Add(new Stranger(server) { Name = new string('\u6f22', 24) }.SignIn());
                strangers[^1].Send((byte)Op.Join, "trail");
                // Muted ones take no seat, so that there is one for the next.
                if (strangers.Count > 1)
                    strangers[0].Send((byte)Op.Mute, strangers[^1].Number, true);
            }
            foreach (Stranger stranger in strangers)
                stranger.Send((byte)Op.Ping, 0.0, int.MaxValue);
            time.Pass(1);
        }
        _ = b.News;
        isReachable = false;
        b.Client.Break();
        time.Pass(0.5);
        a.Client.Raise(1, "hello", To.Others);
        a.Client.Flush();
        foreach (Stranger stranger in strangers)
        {
            Fill(stranger, 46_000);
            Fill(stranger, 46_000);
            Fill(stranger, 2500);
        }
        for (int i = 0; i < 10; i++)
            foreach (Stranger stranger in strangers)
            {
                stranger.Send((byte)Op.Leave, false);
                stranger.Send((byte)Op.Join, "trail");
            }
        strangers.ForEach(static stranger => Fill(stranger, 46_000));
        isReachable = true;
        time.Pass(1);

        Assert.Contains("1:1:hello", b.News);

        static void Fill(Stranger stranger, int bytes) =>
            stranger.Send((byte)Op.Raise, (byte)9, (byte)0, 2, Packer.Pack(new byte[bytes]));
    }

    /// <summary>Strangers at two addresses complain about somebody who comes to his friend.</summary>
    [Fact]
    public void Nobody_is_thrown_out_while_his_friend_is_there()
    {
        TestPlayer a = Enter("a");
        TestPlayer[] strangers = [Enter("stranger"), Enter("another")];
        Enter("b");
        foreach (TestPlayer stranger in strangers)
            stranger.Client.Complain(4);
        time.Pass(1);

        Assert.Equal("1:0 2:1 3:2 4:3", a.Places);
    }

    /// <summary>Strangers send as many positions as they may to somebody whose line can't carry them.</summary>
    [Fact]
    public void On_a_slow_line_friends_are_seen_before_strangers()
    {
        TestPlayer a = Enter("a");
        Stranger slow = new Stranger(server).SignIn();
        Stranger greedy = new Stranger(server).SignIn();
        slow.Send((byte)Op.Join, "trail");
        greedy.Send((byte)Op.Join, "trail");
        slow.Its.IsFull = true;
        byte[] state = new byte[1000];
        for (int i = 0; i < 200; i++)
        {
            a.Client.Raise(1, state, To.Others, Caching.Momentary);
            for (int j = 0; j < 5; j++)
                greedy.Send(
                    (byte)Op.Raise,
                    (byte)2,
                    (byte)Caching.Momentary,
                    To.Others,
                    Packer.Pack(state)
                );
            time.Pass(0.05);
        }
        time.Pass(1);

        Assert.Equal(200, slow.Momentary.GetValueOrDefault((byte)1));
        Assert.InRange(slow.Momentary.GetValueOrDefault((byte)2), 100, 600);
    }

    /// <summary>
    /// Strangers send as much as they may while a friend's connection is broken. One of them may speak for the room, and change
    /// its properties.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nobody_pushes_out_what_friends_say_to_one_who_is_away(bool hasHost)
    {
        Stranger host = new Stranger(server).SignIn();
        if (hasHost)
            Create(host);
        TestPlayer a = Enter("a");
        MemoryLink? line = null;
        TestPlayer b = new(
            "b",
            _ =>
            {
                (line, MemoryLink its) = MemoryLink.Pair();
                server.Admit(its);
                return Task.FromResult<Link?>(line);
            },
            time
        );
        players.Add(b);
        b.Client.Join("trail");
        _ = b.News;
        Stranger[] strangers =
        [
            .. Enumerable.Range(0, 4).Select(_ => new Stranger(server).SignIn()),
        ];
        foreach (Stranger stranger in strangers)
            stranger.Send((byte)Op.Join, "trail");
        time.Pass(1);
        line!.IsDead = true;
        a.Client.Raise(1, "are you there", To.Others);
        byte[] bulk = Packer.Pack(new byte[60_000]);
        for (int i = 0; i < 7; i++)
        {
            time.Pass(i < 4 ? 0.2 : 1.6);
            for (int j = 0; hasHost && j < 12; j++)
                host.Send(
                    (byte)Op.SetProperties,
                    new Dictionary<string, object?> { ["x"] = new byte[15_000 + j] }
                );
            for (int j = 0; j < strangers.Length; j++)
            {
                strangers[j].Send((byte)Op.Raise, (byte)9, (byte)0, To.Others, bulk);
                // A new player has a share of his own.
                strangers[j].Leave();
                strangers[j] = new Stranger(server).SignIn();
                strangers[j].Send((byte)Op.Join, "trail");
                strangers[j].Send((byte)Op.Raise, (byte)9, (byte)0, To.Others, bulk);
            }
        }
        b.Client.Break();
        time.Pass(1);

        Assert.Contains($"{a.Client.Room!.LocalNumber}:1:are you there", b.News);
    }

    /// <summary>A server that knows no earlier one takes any signed record, also one that a stranger has written himself.</summary>
    [Fact]
    public void A_made_up_record_gives_nobody_the_games_name_or_a_hundred_seats()
    {
        PlayerKey his = PlayerKey.Create();
        object?[] record = new RoomRecord(
            new RoomOptions { Name = "trail" },
            1,
            1e10,
            110,
            [.. Enumerable.Range(1, 110).Select(i => (new Player(i, his.Id, "INFO"), 0))],
            new Dictionary<string, object?>()
        ).Seal(PlayerKey.Create());
        new Stranger(server)
            .SignIn(his)
            .Send(
                (byte)Op.Resume,
                "trail",
                new Dictionary<string, object?> { [ServerRoom.RecordKey] = record },
                1,
                0
            );

        IReadOnlyList<Player> seen = Enter("a").Client.Room!.Players;
        Assert.InRange(seen.Count, 2, 99);
        Assert.DoesNotContain(seen, static p => p.Name == "INFO");
    }

    /// <summary>
    /// Friends have just made a room on a new server, which takes any signed record. A stranger brings one in which they are
    /// banned.
    /// </summary>
    [Fact]
    public void A_made_up_record_bans_nobody_from_a_new_room()
    {
        server = new RoomServer(time);
        TestPlayer a = Enter("a");
        TestPlayer b = Enter("b");
        PlayerKey his = PlayerKey.Create();
        BringRecord(his, 5, [.. a.Client.Room!.Players.Select(static p => p.UserId)]);
        time.Pass(1);

        a.Client.Raise(1, "still here", To.Others);
        time.Pass(1);
        Assert.EndsWith(":1:still here", b.News[^1]);
        // There are two rooms of that name now, and the stranger's has more seats.
        Assert.Contains(Enter("late").Client.Room!.Players, static p => p.Name == "a");
    }

    /// <summary>A stranger opens a room whose players get the highest numbers there are.</summary>
    [Fact]
    public void High_numbers_keep_nobody_from_returning()
    {
        foreach (int last in (int[])[1_000_000, 500_000])
            BringRecord(PlayerKey.Create(), last, []);
        TestPlayer a = Enter("a");
        TestPlayer b = Enter("b");
        b.Client.Break();
        time.Pass(1);
        a.Client.Raise(1, "still here", To.Others);
        time.Pass(1);

        Assert.EndsWith(":1:still here", b.News[^1]);
    }

    /// <summary>
    /// A stranger's room gets a lobby text that nobody can show, and a record so long that the server would read no request
    /// with it.
    /// </summary>
    [Fact]
    public void A_made_up_record_closes_neither_the_lobby_nor_the_way_back()
    {
        PlayerKey his = PlayerKey.Create();
        PlayerKey signer = PlayerKey.Create();
        BringRecord(his, 5, [.. Enumerable.Range(0, 70).Select(static i => $"{i, 1000}")], signer);
        foreach (object value in (object[])[new string('x', 70_000), new object?[] { "x" }])
            BringRecord(his, 5, [], signer, value);
        TestPlayer a = Enter("a");
        TestPlayer watcher = new("watcher", time, () => server);
        players.Add(watcher);
        watcher.Client.JoinLobby();
        time.Pass(2);

        Assert.Contains(watcher.News, static news => news.StartsWith("rooms trail"));
        Assert.InRange(Packer.Pack(a.Client.Room!.Properties).Length, 1, 5000);
    }

    /// <summary>A stranger returns to the room with a record that he has signed himself.</summary>
    void BringRecord(
        PlayerKey his,
        int lastNumber,
        string[] banned,
        PlayerKey? signer = null,
        object? lobbyValue = null
    )
    {
        RoomRecord record = new(
            new RoomOptions { Name = "trail", LobbyProperties = ["C0"] },
            1,
            lobbyValue is null ? 1e9 : 1e10,
            lastNumber,
            [.. Enumerable.Range(3, 20).Select(i => (new Player(i, i == 3 ? his.Id : "", "x"), 0))],
            new Dictionary<string, object?> { ["C0"] = lobbyValue }
        )
        {
            Banned = banned,
        };
        object?[] signed = record.Seal(signer ?? PlayerKey.Create());
        new Stranger(server)
            .SignIn(his)
            .Send(
                (byte)Op.Resume,
                "trail",
                new Dictionary<string, object?> { [ServerRoom.RecordKey] = signed },
                3,
                0
            );
    }

    /// <summary>
    /// Anybody in the network can answer when a game searches for the next server. One that refuses the players, or says
    /// nothing, costs them a moment but not their room.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_false_server_takes_no_room(bool isSilent)
    {
        List<TestPlayer> pair = [Meet("a"), Meet("b")];
        pair[0]
            .Client.Create(new RoomOptions { Name = "trail" }, new Dictionary<string, object?>());
        pair[1].Client.Join("trail");
        pair.ForEach(static player => _ = player.News);
        RoomServer old = server;
        server = new RoomServer(time);
        old.Dispose();
        time.Pass(6.5);

        pair[0].Client.Raise(1, "still here", To.Others);
        time.Pass(1);
        Assert.Contains("1:1:still here", pair[1].News);

        TestPlayer Meet(string name)
        {
            bool isFirst = true;
            TestPlayer player = new(
                name,
                to =>
                {
                    bool isFalse = !isFirst && !to.Shunned.Contains("false");
                    isFirst = false;
                    (MemoryLink mine, MemoryLink its) = MemoryLink.Pair(
                        null,
                        isFalse ? "false" : ""
                    );
                    if (isFalse)
                        Refuse(its);
                    else
                        server.Admit(its);
                    return Task.FromResult<Link?>(mine);
                },
                time
            );
            players.Add(player);
            return player;
        }

        void Refuse(MemoryLink its)
        {
            its.Received = message =>
            {
                if (!isSilent && Packer.Unpack(message) is [(byte)Op.Resume, ..])
                    its.Send(Packer.Pack((byte)Op.Failed, (byte)Failure.PlaceIsGone));
            };
            its.Start();
            its.Send(Packer.Pack((byte)Op.Challenge, new byte[32]));
            if (!isSilent)
                its.Send(Packer.Pack((byte)Op.Welcome, "eu", "false"));
        }
    }
}
