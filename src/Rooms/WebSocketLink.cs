using System.Net.WebSockets;
using System.Threading.Channels;

namespace Vostrane.Rooms;

/// <summary>A connection through a WebSocket, so that rooms can share a port with the server's other services.</summary>
public sealed class WebSocketLink : Link
{
    /// <summary>The most messages that wait for a slow reader; beyond that the connection is closed.</summary>
    const int LongestQueue = 16384;
    const int MostBytes = 8 * LongestMessage;
    const int BytesAtOnce = 16384;

    static readonly TimeSpan Farewell = TimeSpan.FromSeconds(1);

    readonly WebSocket socket;
    readonly TaskCompletionSource ended = new();
    readonly Channel<byte[]> waiting = Channel.CreateBounded<byte[]>(
        new BoundedChannelOptions(LongestQueue) { SingleReader = true }
    );
    int bytesWaiting;
    int closed;

    /// <summary>Creates a connection that sends and receives messages through this WebSocket.</summary>
    /// <param name="origin">The machine at the other end; empty if it is this one.</param>
    public WebSocketLink(WebSocket socket, string origin) =>
        (this.socket, Origin) = (socket, origin);

    /// <summary>Completes when the socket is no longer used.</summary>
    public Task Ended => ended.Task;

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
        _ = Task.Delay(Farewell)
            .ContinueWith(
                _ =>
                {
                    socket.Abort();
                    socket.Dispose();
                    ended.TrySetResult();
                },
                TaskScheduler.Default
            );
        Closed();
    }

    async Task Run(Func<Task> work)
    {
        await Task.Yield();
        try
        {
            await work();
        }
        catch (Exception e)
            when (e
                    is WebSocketException
                        or IOException
                        or ObjectDisposedException
                        or OperationCanceledException
            )
        {
            // Ignored: the connection broke, which is reported by closing it.
        }
        finally
        {
            Close();
        }
    }

    async Task Receive()
    {
        byte[] buffer = new byte[BytesAtOnce];
        using MemoryStream whole = new();
        while (closed == 0)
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

    async Task Deliver()
    {
        await foreach (byte[] message in waiting.Reader.ReadAllAsync())
        {
            await socket.SendAsync(message.AsMemory(), WebSocketMessageType.Binary, true, default);
            Interlocked.Add(ref bytesWaiting, -message.Length);
        }
    }
}
