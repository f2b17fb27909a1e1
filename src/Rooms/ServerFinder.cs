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
        if (await Neighbourhood.Ask(port) is { } near && await Connect($"{near}") is { } found)
            return found;
        // If another game starts a server at the same moment, the slower one finds the quicker one's.
        own = RoomServer.Listen(new IPEndPoint(IPAddress.Any, port), null, to.Known);
        if (own is null)
            return await Connect("127.0.0.1");
        neighbourhood = Neighbourhood.Open(port);
        if (
            neighbourhood is { Lot: var lot }
            && await Neighbourhood.Ask(port, lot) is { } other
            && await Connect($"{other}") is { } better
        )
        {
            Close();
            return better;
        }
        return await Connect("127.0.0.1");
    }

    async Task<Link?> Connect(string where)
    {
        Socket socket = new(SocketType.Stream, ProtocolType.Tcp);
        try
        {
            using CancellationTokenSource end = new(LongestTry);
            await socket.ConnectAsync(where, port, end.Token);
            return new TcpLink(socket);
        }
        catch (Exception e) when (e is SocketException or OperationCanceledException)
        {
            socket.Dispose();
            return null;
        }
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
