using Vostrane.Rooms;

namespace Vostrane.Tests;

/// <summary>A connection whose reader stops reading while its line is closed, as on a line that is too slow.</summary>
sealed class SlowLink(Link real) : Link
{
    /// <summary>Whether messages are read.</summary>
    public ManualResetEventSlim IsOpen { get; } = new(true);

    /// <summary>Number of bytes that have arrived.</summary>
    public long Read { get; private set; }

    public override void Start()
    {
        real.Received = message =>
        {
            IsOpen.Wait();
            Read += message.Length;
            Received(message);
        };
        real.Closed = () => Closed();
        real.Start();
    }

    public override void Send(byte[] message, bool isMomentary = false) =>
        real.Send(message, isMomentary);

    public override void Close()
    {
        IsOpen.Set();
        real.Close();
    }
}
