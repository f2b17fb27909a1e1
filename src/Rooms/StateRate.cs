namespace Vostrane.Rooms;

/// <summary>
/// How much a player is sent of positions and the like. If he can't keep up for long, he gets less, in equal parts from all
/// others in the room. So a few players who send one another too much don't fill the line of the server's home, and on a
/// player's own slow line his friends are still seen and heard in time.
/// </summary>
sealed class StateRate
{
    /// <summary>
    /// How often the line must have been busy lately: for a moment, each bad line is. Five times that it isn't make up for one
    /// time that it is.
    /// </summary>
    const float Often = 2;
    const float MostOften = 3;
    float busy;

    /// <summary>Bytes between two calls of <see cref="Adapt"/> that are always sent: the positions of two vehicles.</summary>
    const int Least = 12_000;

    /// <summary>Bytes that may be sent between two calls, and those sent since the last one, also by the senders' numbers.</summary>
    int most = int.MaxValue;
    int sent;
    readonly Dictionary<int, int> parts = [];
    int senders = 1;

    double PartOfEach => (double)most / senders;

    /// <summary>Counts a message; false if it mustn't be sent.</summary>
    public bool Takes(int sender, int bytes)
    {
        int his = parts.GetValueOrDefault(sender) + bytes;
        // Games send in bursts, so one may be ahead by as much again.
        if (sent > most - bytes && his > 2 * PartOfEach)
            return false;
        (parts[sender], sent) = (his, sent + bytes);
        return true;
    }

    /// <summary>
    /// Adapts the rate to the line; called four times a second. It falls quickly and rises slowly, so that the line is seldom
    /// full.
    /// </summary>
    public void Adapt(bool isBusy)
    {
        busy = Math.Clamp(busy + (isBusy ? 1 : -0.2f), 0, MostOften);
        if (isBusy && busy >= Often)
            most = Math.Max(Math.Min(sent, most) / 10 * 7, Least);
        else if (!isBusy)
            most = (int)Math.Min(most * 1.02, int.MaxValue);
        (senders, sent) = (Math.Max(parts.Count, 1), 0);
        foreach ((int sender, int his) in parts)
            if (his > PartOfEach)
                parts[sender] = his - (int)PartOfEach;
            else
                parts.Remove(sender);
    }
}
