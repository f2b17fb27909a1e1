using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;

namespace Vostrane.Rooms;

/// <summary>A connection over the network: each message is preceded by its length.</summary>
public sealed class TcpLink : QueuedLink
{
    const int BytesAtOnce = 8192;

    readonly Socket socket;
    readonly MemoryStream packet = new();
    readonly byte[] length = new byte[sizeof(int)];

    public TcpLink(Socket socket)
    {
        this.socket = socket;
        // Turns off Nagle's algorithm, because waiting messages are already combined into larger packets.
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

    protected override async Task Receive()
    {
        // The buffer reads several messages at once, as most are short.
        using BufferedStream stream = new(new NetworkStream(socket), BytesAtOnce);
        byte[] start = new byte[sizeof(int)];
        while (!IsClosed)
        {
            await stream.ReadExactlyAsync(start);
            int size = BinaryPrimitives.ReadInt32LittleEndian(start);
            if (size < 0 || size > Longest)
                return;
            byte[] message = new byte[size];
            await stream.ReadExactlyAsync(message);
            Received(message);
        }
    }

    protected override async Task Write(IReadOnlyList<byte[]> messages)
    {
        packet.SetLength(0);
        foreach (byte[] message in messages)
        {
            BinaryPrimitives.WriteInt32LittleEndian(length, message.Length);
            packet.Write(length);
            packet.Write(message);
        }
        ReadOnlyMemory<byte> left = packet.GetBuffer().AsMemory(0, (int)packet.Length);
        while (left.Length > 0)
            left = left[await socket.SendAsync(left)..];
    }

    protected override void End() => socket.Dispose();
}
