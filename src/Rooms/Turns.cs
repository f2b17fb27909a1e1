namespace Vostrane.Rooms;

/// <summary>
/// A rate limit for players whose address has used up its own one. Several may ask again and again; the one who has waited
/// longest comes first, so that strangers at a friend's address can only delay him.
/// </summary>
sealed class Turns(double perSecond)
{
    /// <summary>Seconds that a player has to wait for his turn in any case.</summary>
    static readonly TimeSpan shortestWait = TimeSpan.FromSeconds(5);

    /// <summary>Time after which somebody who doesn't ask again has given up. Games ask every second.</summary>
    static readonly TimeSpan patience = TimeSpan.FromSeconds(1.6);

    readonly Allowance left = new(2, perSecond);

    /// <summary>Players who wait for their turn, and when each last asked.</summary>
    readonly Dictionary<Guest, DateTimeOffset> waiting = [];

    /// <summary>When players had their last turn. It may have been of no use, for instance because the room was full.</summary>
    readonly Dictionary<Guest, DateTimeOffset> served = [];

    DateTimeOffset WaitsSince(Guest guest) =>
        served.TryGetValue(guest, out DateTimeOffset last) && last > guest.WaitsSince
            ? last
            : guest.WaitsSince;

    public bool Take(Guest guest, DateTimeOffset now)
    {
        if (now - WaitsSince(guest) < shortestWait)
            return false;
        waiting[guest] = now;
        foreach ((Guest other, DateTimeOffset asked) in waiting)
            if (other.IsGone || now - asked > patience)
                waiting.Remove(other);
        if (waiting.Keys.MinBy(WaitsSince) != guest || !left.TryTake(1, now))
            return false;
        waiting.Remove(guest);
        foreach (Guest gone in served.Keys.Where(static other => other.IsGone).ToArray())
            served.Remove(gone);
        served[guest] = now;
        return true;
    }
}
