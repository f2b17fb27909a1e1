/*
 * Turns what a RoomClient reports into short strings, which tests compare with what they expect.
 * The constructor connects at once, and the callbacks add their lines to Heard in the order of
 * arrival. News dispatches the client first, then returns the lines and empties the list, so
 * whoever reads Heard directly must dispatch on his own and sees the older lines too.
 */
using Vostrane.Rooms;

namespace Vostrane.Tests;

/// <summary>A game as the server sees it: notes all that it is told.</summary>
sealed class TestPlayer : IRoomCallbacks
{
    public readonly RoomClient Client;
    public readonly List<string> Heard = [];

    /// <summary>Hold everything back from the moment a room is joined, as for a level that has to load.</summary>
    public bool LoadsLevels;

    public TestPlayer(
        string name,
        Func<Destination, Task<Link?>> open,
        TimeProvider? time = null,
        PlayerKey? key = null
    )
    {
        Client = new RoomClient(this, open, time);
        Client.Connect(key ?? PlayerKey.Create(), name, "eu");
    }

    /// <summary>
    /// The function is asked anew whenever the client opens a connection, so a test can swap the
    /// server in between, or return null for one that can't be reached. The destination makes no
    /// difference.
    /// </summary>
    public TestPlayer(string name, TimeProvider time, Func<RoomServer?> server)
        : this(name, _ => Task.FromResult(LinkTo(server())), time) { }

    static Link? LinkTo(RoomServer? server)
    {
        if (server is null)
            return null;
        (MemoryLink mine, MemoryLink its) = MemoryLink.Pair();
        server.Admit(its);
        return mine;
    }

    /// <summary>What was heard since the last time.</summary>
    public string[] News
    {
        get
        {
            Client.Dispatch();
            string[] news = [.. Heard];
            Heard.Clear();
            return news;
        }
    }

    public void OnLeftRoom() => Heard.Add("left");

    public void OnMasterClientSwitched(Player master) => Heard.Add($"master {master.Name}");

    public void OnCreateRoomFailed(short code, string message) => Heard.Add("not created");

    public void OnJoinRoomFailed(short code, string message) => Heard.Add($"not joined: {message}");

    public void OnCreatedRoom() => Heard.Add("created");

    public void OnJoinedLobby() => Heard.Add("lobby");

    public void OnDisconnected(DisconnectCause cause) => Heard.Add($"disconnected {cause}");

    public void OnRoomListUpdate(IReadOnlyList<RoomInfo> rooms) =>
        Heard.Add("rooms " + string.Join(",", rooms.Select(r => $"{r.Name}:{r.PlayerCount}")));

    public void OnJoinedRoom()
    {
        Heard.Add($"joined {Client.Room!.Name} as {Client.Room.LocalNumber}");
        // Assigned in both cases: without LoadsLevels, joining a room also ends an earlier pause.
        Client.IsPaused = LoadsLevels;
    }

    public void OnPlayerEnteredRoom(Player player) => Heard.Add($"+{player.Name}");

    public void OnPlayerLeftRoom(Player player) => Heard.Add($"-{player.Name}");

    public void OnJoinRandomFailed(short code, string message) => Heard.Add("no match");

    public void OnConnectedToMaster() => Heard.Add("ready");

    /// <summary>
    /// A change that contains the places is left out whole, along with any other keys that came
    /// with it.
    /// </summary>
    public void OnRoomPropertiesUpdate(IReadOnlyDictionary<string, object?> changes)
    {
        // Places change with everybody who comes or goes: that is told already.
        if (!changes.ContainsKey("SlotMap"))
            Heard.Add("properties " + string.Join(",", changes.Select(c => $"{c.Key}={c.Value}")));
    }

    /// <summary>The places of all players as this one knows them: "1:0 2:1".</summary>
    public string Places
    {
        get
        {
            Client.Dispatch();
            // Needs a joined room. The order is that of text, so player 10 comes before player 2.
            return Client.Room!.Properties["SlotMap"] is IReadOnlyDictionary<string, object?> map
                ? string.Join(" ", map.Select(p => $"{p.Key}:{p.Value}").Order())
                : "";
        }
    }

    public void OnCustomAuthenticationFailed(string message) => Heard.Add("refused");

    /// <summary>
    /// Null content leaves nothing after the second colon, as in "1:101:".
    /// </summary>
    public void OnEvent(int sender, byte code, object? content) =>
        Heard.Add($"{sender}:{code}:{content}");
}
