namespace Vostrane.Rooms;

/// <summary>A rate limit: a greatest amount at once, and an average rate per second.</summary>
public sealed class Allowance(double most, double perSecond)
{
    double used;
    DateTimeOffset last;

    /// <summary>Uses up an amount; false if not enough is left.</summary>
    public bool Take(double amount, DateTimeOffset now)
    {
        used = Math.Max(used - perSecond * (now - last).TotalSeconds, 0) + amount;
        last = now;
        return used <= most;
    }
}
