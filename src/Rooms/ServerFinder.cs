using System.Net;
using System.Net.Sockets;

namespace Vostrane.Rooms;

/// <summary>
/// Finds the room server: the one at the given address, else one on this machine or in its local network. If there is none,
/// the first game that searches starts one; when that game ends, another game does.
/// </summary>
public sealed class ServerFinder(string address, int port = RoomServer.DefaultPort) : IDisposable
{
    static readonly TimeSpan LongestTry = TimeSpan.FromSeconds(3);
    static readonly TimeSpan LongestGreeting = TimeSpan.FromSeconds(1);

    RoomServer? own;
    Neighbourhood? neighbourhood;

    /// <summary>The server's address; empty for one on this machine or in its network.</summary>
    public string Address => address;

    /// <summary>Connects to the server, or starts one if none is found.</summary>
    public async Task<Link?> Open(Destination to)
    {
        if (address.Length > 0)
            return await Connect(address);
        if (await Connect("127.0.0.1") is { } link)
            return link;
        Close();
        if (await ConnectToFirst(await Neighbourhood.Ask(port), to) is { } found)
            return found;
        // If another game starts a server at the same moment, the slower one finds the quicker one's.
        own = RoomServer.Listen(new IPEndPoint(IPAddress.Any, port), null, to.Known);
        if (own is null)
            return await Connect("127.0.0.1");
        neighbourhood = Neighbourhood.Open(port);
        if (
            neighbourhood is { Lot: var lot }
            && await ConnectToFirst(await Neighbourhood.Ask(port, lot), to) is { } better
        )
        {
            Close();
            return better;
        }
        return await Connect("127.0.0.1");
    }

    /// <summary>Connects to the first of several servers that behaves like one; null if none does.</summary>
    async Task<Link?> ConnectToFirst(IReadOnlyList<IPAddress> servers, Destination to)
    {
        Link?[] links = await Task.WhenAll(
            servers
                .Select(static server => $"{server}")
                .Except(to.Shunned)
                .Select(server => Connect(server, true))
        );
        Link? first = Array.Find(links, static link => link is not null);
        foreach (Link? link in links)
            if (link != first)
                link?.Close();
        return first;
    }

    /// <param name="mustGreet">Whether the server must send its greeting within a second, as all real ones do.</param>
    async Task<Link?> Connect(string where, bool mustGreet = false)
    {
        Socket socket = new(SocketType.Stream, ProtocolType.Tcp);
        try
        {
            using CancellationTokenSource end = new(mustGreet ? LongestGreeting : LongestTry);
            await socket.ConnectAsync(where, port, end.Token);
            if (!mustGreet || await IsGreeted(socket, end.Token))
                return new TcpLink(socket)
                {
                    // There may be a router on the way to a server whose address the player has entered.
                    Server = address.Length > 0 ? "" : TcpLink.AddressOf(socket.RemoteEndPoint),
                };
        }
        catch (Exception e) when (e is SocketException or OperationCanceledException)
        {
            // Nothing needs to be done: there is no server.
        }
        socket.Dispose();
        return null;
    }

    /// <summary>Whether the first message is a challenge. It isn't taken from the socket, so that it still arrives as usual.</summary>
    static async Task<bool> IsGreeted(Socket socket, CancellationToken end)
    {
        byte[] kind = Packer.Pack((byte)Op.Challenge);
        byte[] start = new byte[sizeof(int) + kind.Length];
        int read = await socket.ReceiveAsync(start, SocketFlags.Peek, end);
        return read == start.Length && start.AsSpan(sizeof(int)).SequenceEqual(kind);
    }

    /// <summary>Stops the server that runs inside this game, unless a player is connected to it.</summary>
    public void Rest()
    {
        if (own is { IsEmpty: true })
            Close();
    }

    void Close()
    {
        neighbourhood?.Dispose();
        own?.Dispose();
        (neighbourhood, own) = (null, null);
    }

    public void Dispose() => Close();
}
