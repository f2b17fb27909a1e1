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
}
