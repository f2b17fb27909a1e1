using System.Net.WebSockets;

namespace Vostrane.Rooms;

/// <summary>A connection through a WebSocket, so that rooms can share a port with the server's other services.</summary>
public sealed class WebSocketLink : QueuedLink
{
    const int BytesAtOnce = 16384;

    readonly WebSocket socket;
    readonly TaskCompletionSource ended = new();

    /// <summary>Creates a connection that sends and receives messages through this WebSocket.</summary>
    /// <param name="origin">The machine at the other end; empty if it is this one.</param>
    public WebSocketLink(WebSocket socket, string origin) =>
        (this.socket, Origin) = (socket, origin);

    /// <summary>Completes when the socket is no longer used.</summary>
    public Task Ended => ended.Task;

    protected override async Task Receive()
    {
        byte[] buffer = new byte[BytesAtOnce];
        using MemoryStream whole = new();
        while (!IsClosed)
        {
            ValueWebSocketReceiveResult part = await socket.ReceiveAsync(
                buffer.AsMemory(),
                default
            );
            if (
                part.MessageType == WebSocketMessageType.Close
                || whole.Length + part.Count > Longest
            )
                return;
            whole.Write(buffer, 0, part.Count);
            if (!part.EndOfMessage)
                continue;
            Received(whole.ToArray());
            whole.SetLength(0);
        }
    }

    protected override async Task Write(IReadOnlyList<byte[]> messages)
    {
        foreach (byte[] message in messages)
            await socket.SendAsync(message.AsMemory(), WebSocketMessageType.Binary, true, default);
    }

    protected override void End()
    {
        socket.Abort();
        socket.Dispose();
        ended.TrySetResult();
    }
}
