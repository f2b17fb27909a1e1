using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Vostrane.Rooms;

namespace Vostrane.Tests;

/// <summary>
/// What players share on a server: their address, a room's seats and slots, its votes and properties, the line. Strangers use it up,
/// and friends still get their part.
/// </summary>
public sealed class SharedLimitTests : IDisposable
{
    static readonly Dictionary<string, object?> nothing = [];
    readonly StoppedTime time = new();
    readonly List<TestPlayer> players = [];
    readonly RoomServer server;

    /// <summary>Players whose lines are broken.</summary>
    readonly HashSet<string> unreachable = [];

    public SharedLimitTests()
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

    TestPlayer Connect(string name, string? machine = null, PlayerKey? key = null)
    {
        TestPlayer player = new(
            name,
            _ =>
            {
                if (unreachable.Contains(name))
                    return Task.FromResult<Link?>(null);
                (MemoryLink mine, MemoryLink its) = MemoryLink.Pair(
                    machine ?? $"machine of {name}"
                );
                server.Admit(its);
                return Task.FromResult<Link?>(mine);
            },
            time,
            key
        );
        players.Add(player);
        return player;
    }

    TestPlayer Enter(string name, string? machine = null, PlayerKey? key = null)
    {
        TestPlayer player = Connect(name, machine, key);
        player.Client.Join("trail");
        if (player.News.Contains("not joined: Game does not exist"))
            player.Client.Create(new RoomOptions { Name = "trail" }, nothing);
        _ = player.News;
        return player;
    }

    void BreakLine(TestPlayer player, string name)
    {
        unreachable.Add(name);
        player.Client.Break();
    }

    Stranger Join(string machine = Stranger.Machine, string name = "stranger")
    {
        Stranger stranger = new Stranger(server, machine) { Name = name }.SignIn();
        stranger.Send((byte)Op.Join, "trail");
        return stranger;
    }

    static void Ping(IEnumerable<Stranger> strangers)
    {
        foreach (Stranger stranger in strangers)
            stranger.Send((byte)Op.Ping, 0.0, int.MaxValue);
    }

    /// <summary>
    /// Strangers at a friend's address try names of private rooms, with new keys all the time. Some ask for one that they know
    /// to be full.
    /// </summary>
    [Fact]
    public void Wrong_names_keep_no_friend_out()
    {
        Connect("a").Client.Create(new RoomOptions { Name = "4711", Visible = false }, nothing);
        new Stranger(server, "elsewhere")
            .SignIn()
            .Send(
                (byte)Op.Create,
                new RoomOptions
                {
                    Name = "full",
                    Visible = false,
                    MaxPlayers = 1,
                }.ToValues(),
                nothing
            );
        Stranger[] patient = [.. Enumerable.Range(0, 3).Select(_ => new Stranger(server).SignIn())];
        time.Pass(6);
        int number = 5000;
        Guess(60);
        TestPlayer b = Connect("b", Stranger.Machine);
        b.Client.Join("4711");
        TestPlayer c = Connect("c", Stranger.Machine);
        c.Client.JoinRandom("", 6);
        c.Client.Create(new RoomOptions { Name = "" }, nothing);
        Assert.Contains("created", c.News);
        for (int second = 0; second < 8; second++)
        {
            Guess(5);
            foreach (Stranger stranger in patient)
                stranger.Send((byte)Op.Join, "full");
            time.Pass(1);
        }
        Assert.Contains("joined 4711 as 2", b.News);

        void Guess(int times)
        {
            for (int i = 0; i < times; i++)
                new Stranger(server).SignIn().Send((byte)Op.Join, $"{number++}");
        }
    }

    /// <summary>Strangers at a friend's address come and go, many of whom have waited as long as he.</summary>
    [Theory]
    [InlineData(Stranger.Machine)]
    [InlineData("")]
    public void Who_comes_and_goes_all_the_time_keeps_no_friend_out(string machine)
    {
        Enter("a");
        Stranger[] strangers =
        [
            .. Enumerable.Range(0, 12).Select(_ => new Stranger(server, machine).SignIn()),
        ];
        TestPlayer b = Connect("b", machine);
        for (int second = 0; second < 35; second++)
        {
            if (second == 20)
                b.Client.Join("trail");
            foreach (Stranger stranger in strangers)
            {
                stranger.Send((byte)Op.Join, "trail");
                stranger.Send((byte)Op.Leave, false);
            }
            time.Pass(1);
        }
        Assert.Contains(b.News, static news => news.StartsWith("joined trail"));
    }

    /// <summary>
    /// Strangers complain about somebody whose friend says nothing: one of them shares that friend's address, or his line is
    /// broken, or he has just left for a moment.
    /// </summary>
    [Theory]
    [InlineData("is there")]
    [InlineData("line is broken")]
    [InlineData("has left")]
    public void A_friend_who_says_nothing_has_a_vote(string friend)
    {
        TestPlayer a = Enter("a");
        TestPlayer[] strangers = [Enter("x", "machine of a"), Enter("y"), Enter("z")];
        TestPlayer b = Enter("b");
        time.Pass(70);
        if (friend == "line is broken")
            BreakLine(a, "a");
        if (friend == "has left")
            a.Client.Disconnect();
        foreach (TestPlayer stranger in strangers)
            stranger.Client.Complain(5);
        time.Pass(1);

        Assert.DoesNotContain("disconnected", string.Concat(b.News));
    }

    /// <summary>Three friends are in a room of six, and a stranger fills the rest with games of his own.</summary>
    [Fact]
    public void One_person_keeps_no_friends_out_of_a_room()
    {
        Enter("a");
        Enter("b");
        Enter("c");
        Stranger[] strangers = [.. Enumerable.Range(0, 5).Select(_ => Join())];
        Assert.Equal(3, strangers.Count(static stranger => stranger.Number > 0));
        Assert.Equal("trail", Enter("d").Client.Room?.Name);
        TestPlayer e = Connect("e");
        e.Client.JoinRandom("", 6);
        Assert.Contains("joined trail", string.Concat(e.News));
        Assert.Equal(Failure.Full, Join().Refusal);
    }

    /// <summary>Two friends share an address, and a stranger has filled the room with games of his own after the first came.</summary>
    [Fact]
    public void One_person_keeps_no_sibling_out_of_a_room()
    {
        Enter("a");
        Assert.Equal(5, Enumerable.Range(0, 6).Count(_ => Join().Number > 0));
        Assert.Equal("trail", Enter("b", "machine of a").Client.Room?.Name);
    }

    /// <summary>A stranger makes the friends' room before them, with no other seat than his own.</summary>
    [Fact]
    public void Who_makes_a_room_for_himself_keeps_no_friends_out_of_it()
    {
        Connect("stranger")
            .Client.Create(new RoomOptions { Name = "trail", MaxPlayers = 1 }, nothing);
        Assert.Equal("trail", Enter("a").Client.Room?.Name);
        Assert.Equal("trail", Enter("b").Client.Room?.Name);
        TestPlayer second = Connect("second", "machine of stranger");
        second.Client.Join("trail");
        Assert.Null(second.Client.Room);
    }

    /// <summary>Somebody at a friend's address lets himself be thrown out.</summary>
    [Fact]
    public void A_removed_player_costs_nobody_at_his_address_the_way_in()
    {
        TestPlayer a = Enter("a");
        TestPlayer b = Enter("b");
        TestPlayer before = Connect("before", Stranger.Machine);
        Stranger stranger = Join();
        a.Client.Complain(3);
        b.Client.Complain(3);
        time.Pass(1);
        Assert.True(stranger.IsOut);

        before.Client.Join("trail");
        Assert.Contains("joined trail", string.Concat(before.News));
        TestPlayer after = Connect("after", Stranger.Machine);
        after.Client.Join("trail");
        time.Pass(28);
        Assert.Equal("not joined: Too many ask for games", after.News[^1]);
        after.Client.Join("trail");
        time.Pass(4);
        Assert.Contains("joined trail", string.Concat(after.News));
    }

    /// <summary>Strangers open rooms early, in which two of them vote out whoever comes in by searching any room.</summary>
    [Fact]
    public void A_search_leads_only_once_to_those_who_vote_everybody_out()
    {
        List<(Stranger, Stranger)> strangers = [];
        for (int i = 0; i < 5; i++)
        {
            Stranger host = new Stranger(server).SignIn();
            host.Send((byte)Op.Create, new RoomOptions { Name = $"trap {i}" }.ToValues(), nothing);
            Stranger other = new Stranger(server, "another machine").SignIn();
            other.Send((byte)Op.Join, $"trap {i}");
            strangers.Add((host, other));
        }
        Enter("a");
        TestPlayer b = Connect("b");
        b.Client.JoinRandom("", 6);
        Assert.Contains("joined trap 0", string.Concat(b.News));
        (Stranger one, Stranger two) = strangers[0];
        one.Send((byte)Op.Complain, b.Client.Room!.LocalNumber);
        two.Send((byte)Op.Complain, b.Client.Room!.LocalNumber);
        time.Pass(1);
        b = Connect("b again");
        b.Client.JoinRandom("", 6);
        Assert.Contains("joined trail", string.Concat(b.News));
    }

    /// <summary>Somebody waits alone in his room, and his line breaks. The server keeps only so many rooms without players.</summary>
    [Fact]
    public void Deserted_rooms_push_out_no_other()
    {
        TestPlayer a = Enter("a");
        BreakLine(a, "a");
        for (int i = 0; i < 200; i++)
        {
            Stranger stranger = new Stranger(server).SignIn();
            stranger.Send((byte)Op.Create, new RoomOptions { Name = "" }.ToValues(), nothing);
            stranger.Send((byte)Op.Leave, true);
        }
        unreachable.Clear();
        time.Pass(2);

        Assert.DoesNotContain("disconnected", string.Concat(a.News));
        Assert.Equal("1:0", a.Places);
    }

    /// <summary>All seats are taken, some of them by players who are away. The slot decides where one starts, and whom one touches.</summary>
    [Fact]
    public void Who_takes_the_seat_of_another_shares_no_slot()
    {
        TestPlayer a = Enter("a");
        Stranger[] strangers = [.. Enumerable.Range(0, 5).Select(_ => Join())];
        foreach (Stranger stranger in strangers)
            stranger.Leave();
        foreach (string name in (string[])["b", "c", "d", "e", "f"])
            Enter(name);

        string[] slots = [.. a.Places.Split(' ').Select(static place => place.Split(':')[1])];
        Assert.Equal(10, slots.Length);
        Assert.Equal(slots.Distinct(), slots);
    }

    /// <summary>While a friend's line is broken, a stranger speaks for the room and fills its properties.</summary>
    [Fact]
    public void Who_speaks_for_the_room_for_a_moment_leaves_space_for_others()
    {
        TestPlayer a = Enter("a");
        TestPlayer b = Enter("b");
        a.Client.SetProperties(new Dictionary<string, object?> { ["mine"] = 1 });
        time.Pass(1);
        b.Client.Disconnect();
        Stranger stranger = Join();
        BreakLine(a, "a");
        for (int i = 0; i < 64; i++)
            stranger.Send(
                (byte)Op.SetProperties,
                new Dictionary<string, object?> { [$"{i}"] = new byte[230] }
            );
        unreachable.Clear();
        time.Pass(1);
        a.Client.SetProperties(new Dictionary<string, object?> { ["next"] = 2 });
        time.Pass(1);

        RoomState seen = Enter("late").Client.Room!;
        Assert.Equal((1, 2), (seen.Properties["mine"], seen.Properties["next"]));
    }

    /// <summary>Thirty strangers have left since, each after a minute, and those who were there first leave last.</summary>
    [Fact]
    public void Who_leaves_for_a_moment_keeps_his_name_among_many_leavers()
    {
        Stranger host = new Stranger(server).SignIn();
        host.Send((byte)Op.Create, new RoomOptions { Name = "trail" }.ToValues(), nothing);
        List<Stranger> first = [host, Join()];
        TestPlayer b = Enter("b");
        for (int round = 0; round < 11; round++)
        {
            Stranger[] next = [Join(), Join(), Join()];
            for (int i = 0; i < 13; i++)
            {
                Ping([.. first, .. next]);
                time.Pass(5);
            }
            foreach (Stranger stranger in next)
                stranger.Send((byte)Op.Leave, false);
        }
        b.Client.Leave(false);
        foreach (Stranger stranger in (Stranger[])[Join(), Join(), .. first])
            stranger.Send((byte)Op.Leave, false);
        TestPlayer watcher = Enter("watcher");
        Join(name: "B");

        Assert.Contains("+B 2", watcher.News);
    }

    /// <summary>Strangers say as much at once as they may to somebody with a slow line.</summary>
    [Fact]
    public void On_a_slow_line_long_messages_wait_for_short_ones()
    {
        TestPlayer a = Enter("a");
        Stranger slow = Join("slow machine");
        Stranger[] strangers = [Join(), Join("another machine")];
        for (int i = 0; i < 30; i++)
        {
            Ping([slow, .. strangers]);
            time.Pass(2);
        }
        slow.Heard.Clear();
        slow.Its.IsFull = true;
        for (int i = 0; i < 10; i++)
            foreach (Stranger stranger in strangers)
                stranger.Send(
                    (byte)Op.Raise,
                    (byte)9,
                    (byte)0,
                    To.Others,
                    Packer.Pack(new byte[7000])
                );
        a.Client.Raise(1, "hello", To.Others);
        time.Pass(1);
        Assert.Equal([9, 9, 1], slow.Heard);

        slow.Its.IsFull = false;
        time.Pass(1);
        Assert.Equal(21, slow.Heard.Count);
    }

    /// <summary>
    /// A byte may become an object of thirty. A friend's game halts if it has to clean up millions of them, be it the room's
    /// server or only in the same room.
    /// </summary>
    [Fact]
    public void Lists_of_thousands_of_values_are_not_unpacked()
    {
        Enter("a");
        Stranger friend = Join();
        object?[] many = [.. Enumerable.Repeat((object?)(byte)1, 30_000)];
        byte[][] messages =
        [
            Packer.Pack([(byte)Op.Mute, .. many]),
            Packer.Pack(
                (byte)Op.SetProperties,
                new Dictionary<string, object?> { ["x"] = many[..9000] }
            ),
            Packer.Pack((byte)Op.Raise, (byte)9, (byte)0, To.Others, Packer.Pack((object)many)),
        ];
        foreach (byte[] message in messages)
        {
            Stranger stranger = Join();
            long before = GC.GetAllocatedBytesForCurrentThread();
            stranger.SendRaw(message);
            Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 4 * message.Length);
        }
        Assert.DoesNotContain(9, friend.Heard);
    }

    /// <summary>
    /// Somebody connects again and again, and each time says as much as he may. The server may run in a friend's game, which
    /// halts while it reads too much.
    /// </summary>
    [Fact]
    public void A_new_connection_can_say_little_at_once()
    {
        Stranger stranger = new Stranger(server).SignIn();
        byte[] longest = Packer.Pack((byte)Op.Raise, (byte)9, (byte)0, To.Others, new byte[50_000]);
        int said = 0;
        while (!stranger.IsOut && said < 100)
        {
            stranger.SendRaw(longest);
            said++;
        }
        Assert.InRange(said, 1, 8);
    }

    /// <summary>
    /// A hundred strangers at a friend's address have opened rooms for themselves, and more come all the time. He was here
    /// before, or comes for the first time.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Strangers_take_no_friend_s_connection(bool wasHere)
    {
        Enter("a");
        PlayerKey key = PlayerKey.Create();
        TestPlayer b = Enter("b", Stranger.Machine, key);
        time.Pass(wasHere ? 310 : 10);
        b.Client.Disconnect();
        List<Stranger> strangers = [];
        for (int i = 0; i < 100; i++)
            strangers.Add(Open());
        for (int second = 0; second < 70; second += 5)
        {
            Ping(strangers);
            time.Pass(5);
        }
        if (wasHere)
            for (int i = 0; i < 200; i++)
                strangers.Add(Open());
        b = Enter("b", Stranger.Machine, key);
        for (int i = 0; i < 200; i++)
            Open();
        time.Pass(1);

        Assert.Equal("trail", b.Client.Room?.Name);
        Assert.DoesNotContain("disconnected", string.Concat(b.News));

        Stranger Open()
        {
            Stranger stranger = new Stranger(server).SignIn();
            stranger.Send((byte)Op.Create, new RoomOptions { Name = "" }.ToValues(), nothing);
            return stranger;
        }
    }

    /// <summary>Strangers say something and leave; who comes later needn't read it first.</summary>
    [Fact]
    public void Chat_is_not_kept_for_those_who_come_later()
    {
        Enter("a");
        Stranger stranger = Join();
        object?[] line = [3001, RoomServer.ChatCall, new object?[] { "", "hello", 3 }];
        foreach (byte code in (byte[])[200, 201])
            stranger.Send(
                (byte)Op.Raise,
                code,
                (byte)Caching.Keep,
                To.Others,
                Packer.Pack((object)(code == 200 ? line : [3001]))
            );
        Assert.Equal([201], Join().Heard);
    }

    /// <summary>Each player brings the room's properties when he returns after a broken line.</summary>
    [Fact]
    public void Long_properties_close_nobody_the_way_back()
    {
        Stranger host = new Stranger(server).SignIn();
        host.Send((byte)Op.Create, new RoomOptions { Name = "trail" }.ToValues(), nothing);
        TestPlayer b = Enter("b");
        for (int i = 0; i < 60; i++)
            host.Send(
                (byte)Op.SetProperties,
                new Dictionary<string, object?> { [$"{i}"] = new object?[100] }
            );
        time.Pass(1);
        BreakLine(b, "b");
        unreachable.Clear();
        time.Pass(2);
        Assert.DoesNotContain("disconnected", string.Concat(b.News));
    }

    /// <summary>Eight strangers send ten times as much as the line can carry.</summary>
    [Fact]
    public void On_a_full_line_a_friend_is_seen_as_often_as_before()
    {
        const int capacity = 100_000;
        StateRate rate = new();
        int full = 0;
        int seen = 0;
        for (int tick = 0; tick < 200; tick++)
        {
            int sent = 0;
            for (int i = 0; i < 600; i++)
                sent += rate.Takes(i % 8, 1000) ? 1000 : 0;
            for (int i = 0; i < 5; i++)
                seen += rate.Takes(9, 1000) ? 1 : 0;
            full += sent > capacity ? 1 : 0;
            rate.Adapt(sent > capacity);
        }
        Assert.InRange(full, 1, 60);
        Assert.InRange(seen, 950, 1000);
    }

    /// <summary>Strangers at a friend's address want much more than he, and three of them never read it.</summary>
    [Fact]
    public void Who_wants_much_takes_nothing_from_others_at_his_address()
    {
        AddressLine line = new();
        MemoryLink[] links =
        [
            .. Enumerable.Range(0, 9).Select(static _ => MemoryLink.Pair().Item1),
        ];
        foreach (MemoryLink link in links[1..4])
            link.IsFull = true;
        int seen = 0;
        for (int tick = 0; tick < 100; tick++)
        {
            for (int i = 0; i < 200; i++)
                foreach (MemoryLink link in links[1..])
                    line.HasSpaceFor(link, 1000);
            for (int i = 0; i < 5; i++)
                seen += line.HasSpaceFor(links[0], 1000) ? 1 : 0;
            line.Adapt(links);
        }
        Assert.Equal(500, seen);
    }

    /// <summary>A crowd of strangers has long lists sent all the time; who comes into a room doesn't wait for them.</summary>
    [Fact]
    public async Task Long_lists_keep_nobody_else_waiting()
    {
        SpareLine line = new();
        List<(TcpLink Link, Socket Far)> lines = [];
        for (int i = 0; i < 30; i++)
            lines.Add(await Open());
        for (int i = 0; i < 10; i++)
            foreach (var (link, _) in lines[1..])
                link.SendInTurn(new byte[60_000]);
        await Task.Delay(500);
        long begun = Stopwatch.GetTimestamp();
        lines[0].Link.SendInTurn(new byte[100]);
        await lines[0].Far.ReceiveAsync(new byte[200]);
        Assert.InRange(Stopwatch.GetElapsedTime(begun).TotalSeconds, 0, 2);
        Assert.InRange(lines.Sum(static one => one.Far.Available), 1, 2_000_000);
        foreach (var (link, far) in lines)
        {
            link.Close();
            far.Dispose();
        }

        async Task<(TcpLink, Socket)> Open()
        {
            using Socket door = new(SocketType.Stream, ProtocolType.Tcp);
            door.Bind(new IPEndPoint(IPAddress.Loopback, 0));
            door.Listen();
            Socket near = new(SocketType.Stream, ProtocolType.Tcp);
            await near.ConnectAsync(door.LocalEndPoint!);
            TcpLink link = new(near) { SpareLine = line };
            Socket far = await door.AcceptAsync();
            link.Start();
            return (link, far);
        }
    }
}
