namespace Vostrane.Rooms;

/// <summary>
/// Limits how many names of rooms can be tried that the lobby doesn't list: somebody could otherwise find private rooms by
/// trying all numbers. Only wrong names count, for the player and for his address.
/// </summary>
sealed class Guesses
{
    const int Most = 12;

    /// <summary>
    /// The same for an address, which a household shares; and for the server's own machine, on which one may try out hundreds
    /// of rooms.
    /// </summary>
    const int MostFromOnePlace = 40;
    const int MostFromHere = 500;

    /// <summary>Seconds after which all wrong names are forgotten.</summary>
    const double Memory = 600;

    readonly Dictionary<string, Allowance> wrong = [];

    /// <summary>
    /// Names that players may still try, one after the other, when others at their address have used up the rest.
    /// </summary>
    readonly Turns turns = new(1);

    Allowance Of(string who, int most) =>
        wrong.TryGetValue(who, out Allowance? his)
            ? his
            : wrong[who] = new Allowance(most, most / Memory);

    Allowance OfPlaceOf(Guest guest) =>
        Of(guest.Link.Origin, guest.Link.Origin.Length > 0 ? MostFromOnePlace : MostFromHere);

    /// <summary>Why a player may not ask for a room by its name now; null if he may.</summary>
    public Failure? Refusal(Guest guest, DateTimeOffset now) =>
        !Of(guest.UserId, Most).Has(1, now) ? Failure.Full
        : OfPlaceOf(guest).Has(1, now) || turns.Take(guest, now) ? null
        : Failure.Later;

    /// <summary>Counts a wrong name.</summary>
    public void Count(Guest guest, DateTimeOffset now)
    {
        Of(guest.UserId, Most).Take(1, now);
        OfPlaceOf(guest).Take(1, now);
        guest.WaitsSince = now;
    }

    /// <summary>Drops what needn't be remembered any more.</summary>
    public void Forget(DateTimeOffset now)
    {
        foreach ((string who, Allowance his) in wrong)
            if (his.IsWhole(now))
                wrong.Remove(who);
    }
}
