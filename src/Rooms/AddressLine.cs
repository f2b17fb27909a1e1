namespace Vostrane.Rooms;

/// <summary>
/// The line that all connections from one address share for positions and the like. If several can't keep up at the same
/// time, they want more than there is, be it on their own line or on that of the server's home. They get less then, so that
/// everybody else is still heard in time; but each gets his part, whatever the others want.
/// </summary>
sealed class AddressLine
{
    /// <summary>Number of connections that have to be busy, so that one with a bad line alone costs the others nothing.</summary>
    const int Several = 3;

    /// <summary>Bytes for each connection between two calls of <see cref="Adapt"/>, which are always sent: some vehicles nearby.</summary>
    const int Least = 12_000;

    /// <summary>The address's recent share of messages that can wait.</summary>
    public SpareLine.Share SpareShare { get; } = new();

    /// <summary>
    /// Bytes that may be sent between two calls (most), those that each connection is sent in any case (part), and those that
    /// were to be sent since the last call.
    /// </summary>
    long most = int.MaxValue;
    long part = int.MaxValue;
    long wanted;

    /// <summary>Counts a message to one of the connections; false if it is one too many.</summary>
    public bool HasSpaceFor(Link connection, int bytes)
    {
        long his = Interlocked.Add(ref connection.Wanted, bytes);
        return Interlocked.Add(ref wanted, bytes) <= most || his <= part;
    }

    /// <summary>Adapts the rate to the line; called four times a second.</summary>
    public void Adapt(IReadOnlyCollection<Link> connections)
    {
        long sent = Math.Min(Interlocked.Exchange(ref wanted, 0), most);
        // The rate falls quickly and rises slowly, so that the line is seldom full.
        most =
            connections.Count(static link => link.IsBusy) >= Several
                ? Math.Max(sent * 7 / 10, connections.Count * Least)
                : Math.Min(most + most / 50 + 1, int.MaxValue);
        int inUse = connections.Count(static link => Interlocked.Exchange(ref link.Wanted, 0) > 0);
        part = most / Math.Max(inUse, 1);
    }
}
