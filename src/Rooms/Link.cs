namespace Vostrane.Rooms;

/// <summary>An end of a connection: whole messages go in and come out in the same order.</summary>
public abstract class Link
{
    /// <summary>Bytes in the longest message that anybody may send.</summary>
    public const int LongestMessage = 512 * 1024;

    /// <summary>Called for each incoming message, on any thread but never twice at once.</summary>
    public Action<byte[]> Received { get; set; } = static _ => { };

    /// <summary>Called once when the other end is gone, or this one was closed.</summary>
    public Action Closed { get; set; } = static () => { };

    /// <summary>The address of the other machine; empty if it is this one.</summary>
    public string Origin { get; protected init; } = "";

    /// <summary>Begins to receive, once <see cref="Received"/> and <see cref="Closed"/> are set.</summary>
    public abstract void Start();

    /// <summary>Sends a message without waiting for it.</summary>
    /// <param name="isMomentary">Worthless a moment later: it is left out while the other end can't keep up.</param>
    public abstract void Send(byte[] message, bool isMomentary = false);

    public abstract void Close();
}
