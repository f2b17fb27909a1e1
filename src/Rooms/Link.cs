namespace Vostrane.Rooms;

/// <summary>
/// One end of a connection that carries messages. Each message arrives as a whole, and in the order in which it was sent.
/// </summary>
public abstract class Link
{
    /// <summary>Size limit of a message in bytes.</summary>
    public const int LongestMessage = 512 * 1024;

    /// <summary>Called for each incoming message, on any thread but never twice at once.</summary>
    public Action<byte[]> Received { get; set; } = static _ => { };

    /// <summary>Called once when either end has closed the connection.</summary>
    public Action Closed { get; set; } = static () => { };

    /// <summary>The address of the other machine; empty if it is this one.</summary>
    public string Origin { get; protected init; } = "";

    /// <summary>Begins to receive, once <see cref="Received"/> and <see cref="Closed"/> are set.</summary>
    public abstract void Start();

    /// <summary>Sends a message without waiting for the transfer.</summary>
    /// <param name="isMomentary">Whether the message is soon outdated: it is dropped while the other end can't keep up.</param>
    public abstract void Send(byte[] message, bool isMomentary = false);

    public abstract void Close();
}
