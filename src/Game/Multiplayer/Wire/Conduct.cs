using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>Limits on what each other player of the room may ask of this game, and the players who went beyond them.</summary>
public sealed class Conduct
{
    /// <summary>Forbidden calls that are forgiven at once and each second: late news of a changed owner is no attack.</summary>
    const double ForgivenAtOnce = 60;
    const double ForgivenPerSecond = 2;

    readonly Dictionary<(int Player, string What), Allowance> used = [];
    readonly HashSet<int> shutOut = [];

    /// <summary>Called once for each player who goes on breaking the rules.</summary>
    public Action<int> Exceeded { get; set; } = static _ => { };

    /// <summary>The player is shut out: his messages are ignored.</summary>
    public bool IsShutOut(int player) => shutOut.Contains(player);

    /// <summary>Seconds for which a player is new.</summary>
    const double NewFor = 10;
    const int Newcomers = 0;
    readonly Dictionary<int, double> firstHeard = [];

    /// <summary>
    /// Whether there is room for what a newcomer asks: all of them together may do as much as two players. One who leaves and comes
    /// again and again would have no limit otherwise.
    /// </summary>
    public bool HasRoomFor(int player, string what, double atOnce, double perSecond)
    {
        if (!firstHeard.TryGetValue(player, out double since))
            firstHeard[player] = since = Clock.RealTime;
        return Clock.RealTime > since + NewFor
            || Allows(Newcomers, what, 2 * atOnce, 2 * perSecond);
    }

    /// <summary>Counts something that a player does, and answers whether he may do it as often as this.</summary>
    public bool Allows(int player, string what, double atOnce, double perSecond)
    {
        if (!used.TryGetValue((player, what), out Allowance? allowance))
            used[(player, what)] = allowance = new Allowance(atOnce, perSecond);
        return allowance.Take(1, DateTimeOffset.UnixEpoch.AddSeconds(Clock.RealTime));
    }

    /// <summary>Notes that a player has asked for something that he has no right to.</summary>
    public void Blame(int player, string what)
    {
        Log.Detail($"Player {player} has no right to {what}");
        if (Allows(player, "", ForgivenAtOnce, ForgivenPerSecond) || !shutOut.Add(player))
            return;
        Log.Warning($"Player {player} breaks the room's rules all the time");
        Exceeded(player);
    }

    /// <summary>Forgets all counts, for another room.</summary>
    public void Clear()
    {
        used.Clear();
        shutOut.Clear();
        firstHeard.Clear();
    }
}
