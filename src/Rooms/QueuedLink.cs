using System.Net.Sockets;
using System.Net.WebSockets;
using System.Threading.Channels;

namespace Vostrane.Rooms;

/// <summary>A connection over a network: messages wait in a queue while the other end reads slowly.</summary>
public abstract class QueuedLink : Link
{
    /// <summary>The most messages that wait for a slow reader; beyond that the connection is closed.</summary>
    const int LongestQueue = 16384;
    const int MostBytes = 8 * LongestMessage;

    /// <summary>Number of bytes from which on a packet takes no further message.</summary>
    const int LongestPacket = 8 * 1024;

    static readonly TimeSpan Farewell = TimeSpan.FromSeconds(1);

    readonly Channel<(byte[] Message, bool CanWait)> waiting = Channel.CreateBounded<(
        byte[],
        bool
    )>(new BoundedChannelOptions(LongestQueue) { SingleReader = true });
    readonly SpareLine.Share spareShare = new();
    int bytesWaiting;
    int closed;

    protected bool IsClosed => closed == 1;

    public override bool IsBusy => bytesWaiting > Busy;

    public override void Start()
    {
        _ = Run(Receive);
        _ = Run(Deliver);
    }

    public override void Send(byte[] message, bool isMomentary = false)
    {
        if (
            !isMomentary
            || bytesWaiting <= MostDelayed
                && AddressLine?.HasSpaceFor(this, message.Length) != false
        )
            Add(message, false);
    }

    public override void SendInTurn(byte[] message) => Add(message, true);

    void Add(byte[] message, bool canWait)
    {
        if (
            Interlocked.Add(ref bytesWaiting, message.Length) > MostBytes
            || !waiting.Writer.TryWrite((message, canWait))
        )
            Close();
    }

    public override void Close()
    {
        if (Interlocked.Exchange(ref closed, 1) == 1)
            return;
        // The last messages, such as a goodbye, get a moment to be sent.
        waiting.Writer.TryComplete();
        _ = Task.Delay(Farewell).ContinueWith(_ => End(), TaskScheduler.Default);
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
                    is IOException
                        or SocketException
                        or WebSocketException
                        or ObjectDisposedException
                        or OperationCanceledException
            )
        {
            // Nothing needs to be done: the connection broke, and closing it below reports that.
        }
        finally
        {
            Close();
        }
    }

    async Task Deliver()
    {
        List<byte[]> packet = [];
        while (await waiting.Reader.WaitToReadAsync())
        {
            packet.Clear();
            int bytes = 0;
            int patient = 0;
            while (bytes < LongestPacket && waiting.Reader.TryRead(out var next))
            {
                packet.Add(next.Message);
                bytes += next.Message.Length;
                patient += next.CanWait ? next.Message.Length : 0;
            }
            if (patient > 0 && SpareLine is { } line)
                await line.Wait(patient, spareShare, AddressLine?.SpareShare);
            await Write(packet);
            Interlocked.Add(ref bytesWaiting, -bytes);
        }
    }

    /// <summary>Receives messages until the connection ends.</summary>
    protected abstract Task Receive();

    protected abstract Task Write(IReadOnlyList<byte[]> messages);

    /// <summary>Frees the socket.</summary>
    protected abstract void End();
}
