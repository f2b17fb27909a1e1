using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Vostrane.Rooms;

namespace Vostrane.Bench;

/// <summary>A server's end of a connection that measures how long the server works on each message until all who hear it are sent it.</summary>
sealed class MeasuredLink : Link
{
    readonly TcpLink line;

    /// <summary>The number of messages by how many tenths of a millisecond each took; the last entry holds all longer ones.</summary>
    static readonly int[] delays = new int[20_000];

    MeasuredLink(Socket socket)
    {
        line = new TcpLink(socket) { Received = Measure, Closed = () => Closed() };
        (Origin, Server) = (line.Origin, TcpLink.AddressOf(socket.LocalEndPoint));
    }

    void Measure(byte[] message)
    {
        long start = Stopwatch.GetTimestamp();
        Received(message);
        int tenths = (int)(10 * Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        Interlocked.Increment(ref delays[Math.Min(tenths, delays.Length - 1)]);
    }

    public override int Longest
    {
        get => line.Longest;
        set => line.Longest = value;
    }

    public override void Start() => line.Start();

    public override void Send(byte[] message, bool isMomentary = false) =>
        line.Send(message, isMomentary);

    public override void Close() => line.Close();

    /// <summary>Lets players in at the usual port until the socket is closed; null if another server has it.</summary>
    public static Socket? Open(RoomServer server)
    {
        Socket door = new(SocketType.Stream, ProtocolType.Tcp);
        try
        {
            door.Bind(new IPEndPoint(IPAddress.Loopback, RoomServer.DefaultPort));
        }
        catch (SocketException)
        {
            door.Dispose();
            return null;
        }
        door.Listen();
        _ = Task.Run(async () =>
        {
            while (true)
                server.Admit(new MeasuredLink(await door.AcceptAsync()));
        });
        return door;
    }

    /// <summary>Milliseconds within which the server was done with so many of a hundred messages.</summary>
    public static double Within(double percent)
    {
        long left = (long)(delays.Sum(static n => (long)n) * percent / 100);
        int tenths = 0;
        while (tenths < delays.Length && (left -= delays[tenths]) > 0)
            tenths++;
        return (tenths + 1) / 10.0;
    }
}
