using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using System.Threading.Channels;

namespace Vostrane.Rooms;

/// <summary>A connection over the network: each message is preceded by its length.</summary>
public sealed class TcpLink : Link
{
    /// <summary>The most messages that wait for a slow reader; beyond that the connection is closed.</summary>
    const int LongestQueue = 16384;
    const int MostBytes = 8 * LongestMessage;

    const int BytesAtOnce = 8192;

    /// <summary>Number of bytes from which on a packet takes no further message.</summary>
    const int LongestPacket = 8 * 1024;

    static readonly TimeSpan Farewell = TimeSpan.FromSeconds(1);

    readonly Socket socket;
    readonly Channel<byte[]> waiting = Channel.CreateBounded<byte[]>(
        new BoundedChannelOptions(LongestQueue) { SingleReader = true }
    );
    int bytesWaiting;
    int closed;

    public TcpLink(Socket socket)
    {
        this.socket = socket;
        // Turns off Nagle's algorithm, because Deliver already combines waiting messages into larger packets.
        socket.NoDelay = true;
        // The system would otherwise take megabytes for a slow reader, which nobody can drop any more.
        socket.SendBufferSize = MostDelayed;
        Origin = OriginOf((socket.RemoteEndPoint as IPEndPoint)?.Address);
    }

    /// <summary>The address of one end of a connection as text.</summary>
    internal static string AddressOf(EndPoint? end) =>
        end is not IPEndPoint { Address: var address } ? ""
        : address.IsIPv4MappedToIPv6 ? $"{address.MapToIPv4()}"
        : $"{address}";

    public override bool IsBusy => bytesWaiting > Busy;

    public override void Start()
    {
        _ = Run(Receive);
        _ = Run(Deliver);
    }

    public override void Send(byte[] message, bool isMomentary = false)
    {
        if (isMomentary && bytesWaiting > MostDelayed)
            return;
        if (
            Interlocked.Add(ref bytesWaiting, message.Length) > MostBytes
            || !waiting.Writer.TryWrite(message)
        )
            Close();
    }

    public override void Close()
    {
        if (Interlocked.Exchange(ref closed, 1) == 1)
            return;
        // The last messages, such as a goodbye, get a moment to be sent.
        waiting.Writer.TryComplete();
        _ = Task.Delay(Farewell).ContinueWith(_ => socket.Dispose(), TaskScheduler.Default);
        Closed();
    }

    async Task Run(Func<Task> work)
    {
        await Task.Yield();
        try
        {
            await work();
        }
        catch (Exception e) when (e is IOException or SocketException or ObjectDisposedException)
        {
            // Nothing needs to be done: the connection broke, and closing it below reports that.
        }
        finally
        {
            Close();
        }
    }

    async Task Receive()
    {
        // The buffer reads several messages at once, as most are short.
        using BufferedStream stream = new(new NetworkStream(socket), BytesAtOnce);
        byte[] length = new byte[sizeof(int)];
        while (closed == 0)
        {
            await stream.ReadExactlyAsync(length);
            int size = BinaryPrimitives.ReadInt32LittleEndian(length);
            if (size < 0 || size > Longest)
                return;
            byte[] message = new byte[size];
            await stream.ReadExactlyAsync(message);
            Received(message);
        }
    }

    async Task Deliver()
    {
        using NetworkStream stream = new(socket);
        using MemoryStream packet = new();
        byte[] length = new byte[sizeof(int)];
        while (await waiting.Reader.WaitToReadAsync())
        {
            packet.SetLength(0);
            int taken = 0;
            while (packet.Length < LongestPacket && waiting.Reader.TryRead(out byte[]? message))
            {
                BinaryPrimitives.WriteInt32LittleEndian(length, message.Length);
                packet.Write(length);
                packet.Write(message);
                taken += message.Length;
            }
            await stream.WriteAsync(packet.GetBuffer().AsMemory(0, (int)packet.Length));
            Interlocked.Add(ref bytesWaiting, -taken);
        }
    }
}
