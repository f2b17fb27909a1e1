using System.Net;
using System.Net.Sockets;

namespace Vostrane.Rooms;

/// <summary>
/// One end of a connection that carries messages. Each message arrives as a whole, and in the order in which it was sent.
/// </summary>
public abstract class Link
{
    /// <summary>Size limit of a message in bytes.</summary>
    public const int LongestMessage = 512 * 1024;

    /// <summary>
    /// Number of bytes that may wait for a slow reader before messages that are soon outdated are dropped. More of them would
    /// delay everything behind them: a line of 2 Mbit/s takes an eighth of a second for these.
    /// </summary>
    public const int MostDelayed = 32 * 1024;

    /// <summary>Called for each incoming message, on any thread but never twice at once.</summary>
    public Action<byte[]> Received { get; set; } = static _ => { };

    /// <summary>Called once when either end has closed the connection.</summary>
    public Action Closed { get; set; } = static () => { };

    /// <summary>
    /// Size in bytes of the longest message that is read from now on; a longer one ends the connection. The server lowers it,
    /// so that strangers can't make it reserve much memory.
    /// </summary>
    public virtual int Longest { get; set; } = LongestMessage;

    /// <summary>The address of the other machine or its household; empty if it is this one.</summary>
    public string Origin { get; protected init; } = "";

    /// <summary>
    /// The server's address as both ends know it; empty if they may know different ones, as through a router.
    /// </summary>
    public string Server { get; init; } = "";

    /// <summary>
    /// The name under which limits count everybody who connects from an address; empty for this machine. An IPv6 household has
    /// up to 256 networks of billions of addresses each, which all begin with the same 7 bytes, so only those count.
    /// </summary>
    public static string OriginOf(IPAddress? address)
    {
        if (address is { IsIPv4MappedToIPv6: true })
            address = address.MapToIPv4();
        if (address is null || IPAddress.IsLoopback(address))
            return "";
        if (address.AddressFamily != AddressFamily.InterNetworkV6 || address.IsIPv6LinkLocal)
            return address.ToString();
        byte[] bytes = address.GetAddressBytes();
        Array.Clear(bytes, HouseholdBytes, bytes.Length - HouseholdBytes);
        return new IPAddress(bytes).ToString();
    }

    const int HouseholdBytes = 7;

    /// <summary>Whether messages already wait for a slow reader.</summary>
    public virtual bool IsBusy => false;

    /// <summary>Number of waiting bytes from which on a connection is busy.</summary>
    protected const int Busy = MostDelayed / 8;

    /// <summary>Begins to receive, once <see cref="Received"/> and <see cref="Closed"/> are set.</summary>
    public abstract void Start();

    /// <summary>Sends a message without waiting for the transfer.</summary>
    /// <param name="isMomentary">Whether the message is soon outdated: it is dropped while the other end can't keep up.</param>
    public abstract void Send(byte[] message, bool isMomentary = false);

    /// <summary>
    /// Sends a message that can wait until the server's line has time for it. Later messages wait for it, but not those on
    /// other connections.
    /// </summary>
    public virtual void SendInTurn(byte[] message) => Send(message);

    /// <summary>The server's line for messages that can wait, shared by all connections; null for a player's end.</summary>
    internal SpareLine? SpareLine { get; set; }

    /// <summary>The line shared by all connections from the other end's address; null for a player's end, and for this machine.</summary>
    internal AddressLine? AddressLine { get; set; }

    /// <summary>
    /// Bytes that the other end was to be sent of positions and the like, since <see cref="AddressLine"/> was last adapted.
    /// </summary>
    internal long Wanted;

    public abstract void Close();
}
