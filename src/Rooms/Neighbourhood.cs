using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Vostrane.Rooms;

/// <summary>
/// Finds servers in the local network by broadcasts. Each server has a random number: of two servers started at the same
/// moment, the one with the lower number remains.
/// </summary>
public sealed class Neighbourhood : IDisposable
{
    /// <summary>How long a search waits for an answer.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromMilliseconds(400);
    const int MostAnswers = 16;

    static ReadOnlySpan<byte> Call => "Vostrane rooms?"u8;
    static ReadOnlySpan<byte> Answer => "Vostrane rooms!"u8;

    readonly Socket socket;

    /// <summary>
    /// Random number of this machine's server. If several servers start in a network at the same moment, the one with the
    /// lowest number remains.
    /// </summary>
    public long Lot { get; } = Random.Shared.NextInt64();

    Neighbourhood(Socket socket) => this.socket = socket;

    /// <summary>Makes this machine's server visible to others in the network; null if that fails.</summary>
    public static Neighbourhood? Open(int port)
    {
        Socket socket = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        try
        {
            socket.Bind(new IPEndPoint(IPAddress.Any, port));
        }
        catch (SocketException)
        {
            socket.Dispose();
            return null;
        }
        Neighbourhood made = new(socket);
        _ = made.Listen();
        return made;
    }

    async Task Listen()
    {
        byte[] heard = new byte[64];
        EndPoint anybody = new IPEndPoint(IPAddress.Any, 0);
        while (true)
            try
            {
                SocketReceiveFromResult call = await socket.ReceiveFromAsync(heard, anybody);
                if (heard.AsSpan(0, call.ReceivedBytes).SequenceEqual(Call))
                    await socket.SendToAsync(
                        (byte[])[.. Answer, .. BitConverter.GetBytes(Lot)],
                        call.RemoteEndPoint
                    );
            }
            catch (ObjectDisposedException)
            {
                return;
            }
            catch (SocketException)
            {
                if (socket.SafeHandle.IsClosed)
                    return;
                // The answer couldn't be sent, because the game that searched for a server is already gone. Goes on
                // listening.
            }
    }

    /// <summary>
    /// Finds servers whose random number is below a given one, the lowest first. A new server uses this to find out whether
    /// others take precedence. Anybody can answer, so a found address may lead to no real server.
    /// </summary>
    public static async Task<IReadOnlyList<IPAddress>> Ask(int port, long below = long.MaxValue)
    {
        using Socket socket = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp)
        {
            EnableBroadcast = true,
        };
        socket.Bind(new IPEndPoint(IPAddress.Any, 0));
        bool anybodyThere = false;
        foreach (IPAddress everybody in Broadcasts())
            try
            {
                await socket.SendToAsync(Call.ToArray(), new IPEndPoint(everybody, port));
                anybodyThere = true;
            }
            catch (SocketException)
            {
                // Nothing needs to be done: a network that can't be reached now is tried again with the next search.
            }
        if (!anybodyThere)
            return [];
        Dictionary<IPAddress, long> found = [];
        byte[] heard = new byte[64];
        using CancellationTokenSource end = new(Patience);
        while (found.Count < MostAnswers)
            try
            {
                SocketReceiveFromResult reply = await socket.ReceiveFromAsync(
                    heard,
                    new IPEndPoint(IPAddress.Any, 0),
                    end.Token
                );
                if (
                    reply.ReceivedBytes == Answer.Length + sizeof(long)
                    && heard.AsSpan().StartsWith(Answer)
                    && BitConverter.ToInt64(heard, Answer.Length) is var lot
                    && lot < below
                )
                    found[((IPEndPoint)reply.RemoteEndPoint).Address] = lot;
            }
            catch (OperationCanceledException)
            {
                break;
            }
            catch (SocketException)
            {
                // A packet that is longer than any answer, or the note that a machine doesn't listen. The search goes on.
            }
        return
        [
            .. found.OrderBy(static server => server.Value).Select(static server => server.Key),
        ];
    }

    /// <summary>The broadcast address of each network that this machine is in.</summary>
    static IEnumerable<IPAddress> Broadcasts() =>
        from way in NetworkInterface.GetAllNetworkInterfaces()
        where
            way.OperationalStatus == OperationalStatus.Up
            && way.NetworkInterfaceType != NetworkInterfaceType.Loopback
        from own in way.GetIPProperties().UnicastAddresses
        where own.Address.AddressFamily == AddressFamily.InterNetwork
        select new IPAddress(
            BitConverter.ToUInt32(own.Address.GetAddressBytes())
                | ~BitConverter.ToUInt32(own.IPv4Mask.GetAddressBytes())
        );

    public void Dispose() => socket.Dispose();
}
