using System.Net;
using System.Net.Sockets;

namespace Vostrane.Rooms;

/// <summary>Finds the server for rooms. On this machine the first who looks for one becomes it, and when that one goes, the next.</summary>
public sealed class ServerFinder(string address, int port = RoomServer.DefaultPort) : IDisposable
{
    static readonly TimeSpan LongestTry = TimeSpan.FromSeconds(3);

    RoomServer? own;

    /// <summary>Empty for this machine.</summary>
    public string Address => address;

    bool IsHere => address.Length == 0;

    public async Task<Link?> Open()
    {
        if (await Connect() is { } link)
            return link;
        if (!IsHere)
            return null;
        // Others may look at the same moment: whoever loses finds the one who was quicker.
        own?.Dispose();
        own = RoomServer.Listen(new IPEndPoint(IPAddress.Loopback, port));
        return await Connect();
    }

    async Task<Link?> Connect()
    {
        Socket socket = new(SocketType.Stream, ProtocolType.Tcp);
        try
        {
            using CancellationTokenSource end = new(LongestTry);
            await socket.ConnectAsync(IsHere ? "127.0.0.1" : address, port, end.Token);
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
        if (own is not { IsEmpty: true })
            return;
        own.Dispose();
        own = null;
    }

    public void Dispose() => own?.Dispose();
}
