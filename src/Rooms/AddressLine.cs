namespace Vostrane.Rooms;

/// <summary>
/// What all connections from one address are sent of positions and the like. If several of them can't keep up at the same
/// time, they want more than there is, be it on their own line or on that of the server's home. They get less then, so that
/// everybody else is still heard in time.
/// </summary>
sealed class AddressLine
{
    /// <summary>Number of connections that have to be busy, so that one with a bad line alone costs the others nothing.</summary>
    const int Several = 3;

    /// <summary>Bytes for each connection between two calls of <see cref="Adapt"/>, which are always sent: some vehicles nearby.</summary>
    const int Least = 12_000;

    /// <summary>Bytes that may be sent between two calls, and those that were to be sent since the last one.</summary>
    long most = int.MaxValue;
    long wanted;

    /// <summary>Counts a message; false if it is one too many.</summary>
    public bool HasSpaceFor(int bytes) => Interlocked.Add(ref wanted, bytes) <= most;

    /// <summary>Adapts the rate to the line; called four times a second.</summary>
    /// <param name="busy">How many of the connections can't keep up.</param>
    public void Adapt(int connections, int busy)
    {
        long sent = Math.Min(Interlocked.Exchange(ref wanted, 0), most);
        // It falls quickly and rises slowly, so that the line is seldom full.
        most =
            busy >= Several
                ? Math.Max(sent * 7 / 10, connections * Least)
                : Math.Min(most + most / 50 + 1, int.MaxValue);
    }
}
