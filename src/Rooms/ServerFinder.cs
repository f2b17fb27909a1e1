using System.Net;
using System.Net.Sockets;

namespace Vostrane.Rooms;

/// <summary>
/// Finds the server for rooms: the one of the given address, or else one on this machine or in its network. Where there is none the
/// first who looks for one becomes it, and when that one goes, the next.
/// </summary>
public sealed class ServerFinder(string address, int port = RoomServer.DefaultPort) : IDisposable
{
    static readonly TimeSpan LongestTry = TimeSpan.FromSeconds(3);

    RoomServer? own;
    Neighbourhood? neighbourhood;

    /// <summary>Empty for whoever is near.</summary>
    public string Address => address;

    /// <param name="servers">Ids of the servers that this player has known: one that opens here believes them.</param>
    public async Task<Link?> Open(IReadOnlyCollection<string> servers)
    {
        if (address.Length > 0)
            return await Connect(address);
        if (await Connect("127.0.0.1") is { } link)
            return link;
        Close();
        if (await Neighbourhood.Ask(port) is { } near && await Connect($"{near}") is { } found)
            return found;
        // Others may look at the same moment: whoever loses finds the one who was quicker.
        own = RoomServer.Listen(new IPEndPoint(IPAddress.Any, port), null, servers);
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

    /// <summary>Stops the server of this game if nobody else needs it.</summary>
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
