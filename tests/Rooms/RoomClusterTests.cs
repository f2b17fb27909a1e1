/*
 * Runs two room servers in one process and checks that players on either find the same rooms. Both
 * servers and all players share one StoppedTime, so waiting happens only where a test calls Pass.
 * Connect gives a player a function that picks a server and admits one end of a MemoryLink to it;
 * Meet hands each server the other's announced rooms. Tests then read what a player was told from
 * News, which is emptied by reading.
 */
using Vostrane.Rooms;

namespace Vostrane.Tests;

/// <summary>Two machines with one list of rooms.</summary>
public sealed class RoomClusterTests : IDisposable
{
    readonly StoppedTime time = new();
    readonly PlayerKey key = PlayerKey.Create();
    /// <summary>
    /// Looked up anew at each connection, so a machine taken out of here gets no more players.
    /// </summary>
    readonly Dictionary<string, RoomServer> machines = [];
    readonly List<TestPlayer> players = [];

    public RoomClusterTests()
    {
        foreach (string name in (string[])["north", "south"])
            machines[name] = new(time, key);
        // Nobody returns from earlier machines any more.
        time.Pass(20);
    }

    public void Dispose()
    {
        foreach (TestPlayer player in players)
            player.Client.Dispose();
        foreach (RoomServer machine in machines.Values)
            machine.Dispose();
    }

    /// <summary>Connects a player who has chosen one machine, and goes where he is sent.</summary>
    TestPlayer Connect(string name, string chosen, Rights? rights = null)
    {
        TestPlayer player = new(
            name,
            to =>
            {
                // The machine he is sent to comes first, then the one he chose, then any that is
                // left. With north removed, a player who chose north ends up on south. At least
                // one machine must remain, or First throws.
                string machine = machines.ContainsKey(to.Machine) ? to.Machine : chosen;
                if (!machines.TryGetValue(machine, out RoomServer? server))
                    server = machines.Values.First();
                (MemoryLink mine, MemoryLink its) = MemoryLink.Pair();
                // The same rights object goes with each connection of this player, so a test can
                // change it while he is connected.
                server.Admit(its, rights);
                return Task.FromResult<Link?>(mine);
            },
            time
        );
        players.Add(player);
        return player;
    }

    /// <summary>The machines tell each other of their rooms, and players follow.</summary>
    void Meet()
    {
        // Each machine gets the others' rooms as announced at this moment, so a room that a test
        // wants known must be created before this call.
        foreach (var (name, machine) in machines)
            machine.Learn(
                name,
                machines
                    .Where(other => other.Key != name)
                    .ToDictionary(other => other.Key, other => other.Value.Announce())
            );
        time.Pass(1);
    }

    static RoomOptions Room(string name) => new() { Name = name };

    static readonly Dictionary<string, object?> nothing = [];

    [Theory]
    [InlineData("trail")]
    [InlineData("gorge")]
    [InlineData("ridge")]
    public void FriendsOnTwoMachinesWhoOpenARoomAtTheSameMomentMeet(string room)
    {
        Meet();
        TestPlayer a = Connect("a", "north");
        TestPlayer b = Connect("b", "south");
        a.Client.Join(room);
        b.Client.Join(room);
        time.Pass(1);
        Assert.Contains("not joined: Game does not exist", a.News);
        Assert.Contains("not joined: Game does not exist", b.News);
        // Neither time nor another Meet comes between the two calls, so b's refusal can't rest on
        // a newer exchange of lists.
        a.Client.Create(Room(room), nothing);
        b.Client.Create(Room(room), nothing);
        Assert.Contains("not created", b.News);
        b.Client.Join(room);
        // Being number 2 shows that b came into a's room rather than into one of his own.
        Assert.Contains($"joined {room} as 2", b.News);
    }

    [Fact]
    public void ARandomRoomAndTheLobbyAreThoseOfAllMachines()
    {
        TestPlayer a = Connect("a", "north");
        a.Client.Create(Room("1234"), nothing);
        Meet();
        TestPlayer watcher = Connect("watcher", "south");
        watcher.Client.JoinLobby();
        // The room was made on north, while the watcher and b both connect to south.
        Assert.Contains("rooms 1234:1", watcher.News);
        TestPlayer b = Connect("b", "south");
        b.Client.JoinRandom("", 6);
        time.Pass(1);
        Assert.Contains("joined 1234 as 2", b.News);
    }

    [Fact]
    public void ARoomGoesOnWhenItsMachineIsGone()
    {
        TestPlayer a = Connect("a", "north");
        a.Client.Create(Room("trail"), nothing);
        TestPlayer b = Connect("b", "north");
        b.Client.Join("trail");
        // Reading throws away the news so far, so that the check at the end sees only what came
        // after the machine went.
        _ = (a.News, b.News);
        // Taken out before it is disposed of, so that players who connect again can't be led back
        // to it.
        machines.Remove("north", out RoomServer? gone);
        gone!.Dispose();
        time.Pass(1);
        a.Client.Raise(7, "hello", To.Others);
        time.Pass(1);
        // The leading 1 is a's number in the room, which he keeps on the other machine.
        Assert.Contains("1:7:hello", b.News);
    }

    [Fact]
    public void TheServerHoldsBackWhatSilencedAndMutedPlayersSay()
    {
        Rights rights = new();
        TestPlayer a = Connect("a", "north", rights);
        a.Client.Create(Room("trail"), nothing);
        TestPlayer b = Connect("b", "north");
        b.Client.Join("trail");
        _ = (a.News, b.News);
        Assert.True(IsHeard());
        // Changed on the object given at Connect: it must work at once, without a new connection.
        rights.IsSilenced = true;
        Assert.False(IsHeard());
        rights.IsSilenced = false;
        b.Client.Mute(1, true);
        // Sends the mute on its way before a speaks, as no time passes here.
        b.Client.Flush();
        Assert.False(IsHeard());
        b.Client.Mute(1, false);
        b.Client.Flush();
        Assert.True(IsHeard());

        // Any news counts as heard. As each call empties b's news, the next one judges only its
        // own message; that is why the news of joining is read away beforehand.
        bool IsHeard()
        {
            a.Client.Raise(200, new object?[] { 1000, RoomServer.ChatCall, "hello" }, To.Others);
            a.Client.Flush();
            return b.News.Length > 0;
        }
    }
}
