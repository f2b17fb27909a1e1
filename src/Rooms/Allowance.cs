namespace Vostrane.Rooms;

/// <summary>A rate limit: a greatest amount at once, and an average rate per second.</summary>
public sealed class Allowance(double most, double perSecond)
{
    double used;
    DateTimeOffset last;

    /// <summary>
    /// Uses up an amount; false if not enough is left. Refused amounts count too, so that a flood stays refused until it
    /// ends, but only up to a limit, so that it is forgiven soon after.
    /// </summary>
    public bool Take(double amount, DateTimeOffset now)
    {
        Refill(now);
        used += amount;
        bool isLeft = used <= most;
        used = Math.Min(used, 2 * most);
        return isLeft;
    }

    /// <summary>
    /// The same without counting refused amounts, for limits that several players share: otherwise one who asks all the time
    /// would keep all others out.
    /// </summary>
    public bool TryTake(double amount, DateTimeOffset now)
    {
        bool isLeft = Has(amount, now);
        if (isLeft)
            used += amount;
        return isLeft;
    }

    /// <summary>
    /// Leaves only this amount for now. Somebody who is new may use little at once: he could otherwise come again and again
    /// as somebody else, each time with a whole allowance.
    /// </summary>
    public Allowance StartWith(double amount, DateTimeOffset now)
    {
        (used, last) = (most - amount, now);
        return this;
    }

    /// <summary>Whether so much is left.</summary>
    public bool Has(double amount, DateTimeOffset now)
    {
        Refill(now);
        return used + amount <= most;
    }

    void Refill(DateTimeOffset now)
    {
        used = Math.Max(used - perSecond * (now - last).TotalSeconds, 0);
        last = now;
    }

    /// <summary>Whether nothing is used up any more, so that a new allowance would be the same.</summary>
    public bool IsWhole(DateTimeOffset now) => used <= perSecond * (now - last).TotalSeconds;
}
