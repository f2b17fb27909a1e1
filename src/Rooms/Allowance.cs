namespace Vostrane.Rooms;

/// <summary>A rate limit: so much at once, and so much a second in the long run.</summary>
public sealed class Allowance(double most, double perSecond)
{
    double used;
    DateTimeOffset last;

    /// <summary>Takes some of it, or answers that there isn't enough.</summary>
    public bool Take(double amount, DateTimeOffset now)
    {
        used = Math.Max(used - perSecond * (now - last).TotalSeconds, 0) + amount;
        last = now;
        return used <= most;
    }
}
