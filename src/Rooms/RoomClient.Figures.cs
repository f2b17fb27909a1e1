namespace Vostrane.Rooms;

/// <summary>Ping, clock and other figures of the server.</summary>
public sealed partial class RoomClient
{
    /// <summary>An answer this much slower than the quickest, in seconds, says nothing about the server's clock.</summary>
    const double Jitter = 0.002;

    double offset;
    double quickest = double.PositiveInfinity;

    /// <summary>Milliseconds until an answer is back.</summary>
    public int Ping { get; private set; }

    // Number of rooms and players on the whole server.
    public int Rooms { get; private set; }
    public int Players { get; private set; }
    public int PlayersInRooms { get; private set; }

    /// <summary>Seconds on a clock that all players share.</summary>
    public double Time => Now + offset;

    double Now => (time.GetUtcNow() - DateTimeOffset.UnixEpoch).TotalSeconds;

    void Note(double sent, double server)
    {
        double taken = Math.Max(Now - sent, 0);
        Ping = (int)Math.Round(taken * 1000);
        if (taken > quickest + Jitter)
        {
            // The quickest answer so far counts less and less, in case the way has become longer.
            quickest += Jitter / 10;
            return;
        }
        quickest = Math.Min(quickest, taken);
        offset = server - (sent + taken / 2);
    }
}
