namespace Vostrane.Rooms;

/// <summary>Ping, shared clock, and numbers of rooms and players.</summary>
public sealed partial class RoomClient
{
    /// <summary>
    /// Number of seconds by which a ping may take longer than the quickest one and still be used to set the shared clock. The
    /// answers to slower pings are too inaccurate.
    /// </summary>
    const double Jitter = 0.002;

    double offset;
    double quickest = double.PositiveInfinity;

    /// <summary>Round-trip time to the server in milliseconds.</summary>
    public int Ping { get; private set; }

    // Numbers of rooms, players, and players in rooms on the whole server.
    public int Rooms { get; private set; }
    public int Players { get; private set; }
    public int PlayersInRooms { get; private set; }

    /// <summary>Time in seconds on a clock that all players share.</summary>
    public double Time => Now + offset;

    double Now => (time.GetUtcNow() - DateTimeOffset.UnixEpoch).TotalSeconds;

    void Note(double sent, double server)
    {
        double taken = Math.Max(Now - sent, 0);
        Ping = (int)Math.Round(taken * 1000);
        if (taken > quickest + Jitter)
        {
            // This ping took too long to set the clock by its answer. The limit for the next pings is raised a little,
            // because the connection may have become slower for good.
            quickest += Jitter / 10;
            return;
        }
        quickest = Math.Min(quickest, taken);
        offset = server - (sent + taken / 2);
    }
}
