using System.Diagnostics;
using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>Limits how often each other player may call methods in this game, and remembers players who went too far.</summary>
public sealed class Conduct
{
    /// <summary>
    /// Number of forbidden calls that a player can send in a short time before he is shut out. <see
    /// cref="ForgivenPerSecond"/> more are forgiven in each second. A few are harmless, because news of an object's new owner
    /// can arrive late.
    /// </summary>
    const double ForgivenAtOnce = 60;
    const double ForgivenPerSecond = 2;

    readonly Dictionary<(int Player, string What), Allowance> used = [];
    readonly HashSet<int> shutOut = [];

    /// <summary>Called with the player's number when he has broken the rules too often and is shut out.</summary>
    public Action<int> Exceeded { get; set; } = static _ => { };

    /// <summary>Returns the id of the player with this number, or an empty text if nobody has it.</summary>
    public Func<int, string> UserIdOf { get; set; } = static _ => "";

    /// <summary>Returns the number of the address from which a player has come; never a player's number.</summary>
    public Func<int, int> HouseholdOf { get; set; } = static _ => 0;

    /// <summary>Numbers with which the players first came to the room, by their ids.</summary>
    readonly Dictionary<string, int> firstNumbers = [];

    /// <summary>
    /// The number under which a player is counted. If he has left and joined again, that is still his first one: neither are
    /// his limits renewed, nor is he a newcomer.
    /// </summary>
    int FirstOf(int player)
    {
        string id = UserIdOf(player);
        if (id.Length == 0 || firstNumbers.TryAdd(id, player))
            return player;
        return firstNumbers[id];
    }

    /// <summary>Whether a player is shut out, so that his messages are ignored.</summary>
    public bool IsShutOut(int player) => shutOut.Contains(FirstOf(player));

    /// <summary>Seconds after his first message during which a player counts as a newcomer.</summary>
    const double NewFor = 10;

    /// <summary>
    /// Number of calls of each kind that a newcomer may send in any case, so that a friend's first lines are heard although
    /// strangers join all the time. The server limits how often somebody can join.
    /// </summary>
    const int FirstCalls = 3;
    readonly Dictionary<int, double> firstHeard = [];

    /// <summary>
    /// Whether a call from a player who has just joined is within the limits; always true for other players. After the first
    /// few calls, all newcomers from one address share these limits, so that nobody can avoid his own by joining again and
    /// again with new keys. Who was in the room before this player is no newcomer.
    /// </summary>
    /// <param name="share">How much more all these newcomers together may send than one player.</param>
    public bool HasRoomFor(
        int player,
        string what,
        double atOnce,
        double perSecond,
        double share = 2
    )
    {
        int household = HouseholdOf(player);
        player = FirstOf(player);
        if (!firstHeard.TryGetValue(player, out double since))
            firstHeard[player] = since = Clock.RealTime;
        return player < Membership.Me
            || Clock.RealTime > since + NewFor
            || Grants(player, $"{what} at first", FirstCalls, 0)
            || Allows(household, what, 2 * atOnce, share * perSecond);
    }

    /// <summary>Counts an action of a player. Returns false if he does it more often than allowed.</summary>
    /// <param name="player">The player's number in the room.</param>
    /// <param name="what">Name of the action. Each action is counted separately.</param>
    /// <param name="atOnce">How many times he may do it in quick succession.</param>
    /// <param name="perSecond">How many times a second he may do it in the long run.</param>
    public bool Allows(int player, string what, double atOnce, double perSecond) =>
        Of(player, what, atOnce, perSecond).Take(1, Now);

    /// <summary>
    /// The same for something that the player's game repeats until it is done here, such as the state of his lights. Refused
    /// attempts don't count, so it is done as soon as it is allowed again.
    /// </summary>
    public bool Grants(int player, string what, double atOnce, double perSecond)
    {
        Allowance allowance = Of(player, what, atOnce, perSecond);
        if (allowance.Take(1, Now))
            return true;
        allowance.Take(-1, Now);
        return false;
    }

    /// <summary>
    /// Time in seconds that one player's messages may take this game: at once, and in each second. An honest player's take a
    /// few thousandths of a second. One message counts as no more than <see cref="LongestMessage"/> seconds, as the
    /// machine may have been busy with something else.
    /// </summary>
    const double MostTime = 0.1;
    const double TimePerSecond = 0.04;
    const double LongestMessage = 0.02;

    /// <summary>Whether the game has time for this player's messages now. If not, they have to wait.</summary>
    public bool HasTimeFor(int player) =>
        player == Membership.Me || Of(player, "time", MostTime, TimePerSecond).Take(0, Now);

    /// <summary>Counts the time that a message of this player has taken.</summary>
    /// <param name="begun">Timestamp from before.</param>
    public void CountTime(int player, long begun) =>
        Of(player, "time", MostTime, TimePerSecond)
            .Take(Math.Min(Stopwatch.GetElapsedTime(begun).TotalSeconds, LongestMessage), Now);

    static DateTimeOffset Now => DateTimeOffset.UnixEpoch.AddSeconds(Clock.RealTime);

    Allowance Of(int player, string what, double atOnce, double perSecond)
    {
        player = FirstOf(player);
        if (!used.TryGetValue((player, what), out Allowance? allowance))
            used[(player, what)] = allowance = new Allowance(atOnce, perSecond);
        return allowance;
    }

    /// <summary>Records that a player tried something that he has no right to do. After too many attempts he is shut out.</summary>
    public void Blame(int player, string what)
    {
        Log.Detail($"Player {player} has no right to {what}");
        if (Allows(player, "", ForgivenAtOnce, ForgivenPerSecond) || !shutOut.Add(FirstOf(player)))
            return;
        Log.Warning($"Player {player} breaks the room's rules all the time");
        Exceeded(player);
    }

    /// <summary>Clears all counts when the player changes to another room.</summary>
    public void Clear()
    {
        used.Clear();
        shutOut.Clear();
        firstHeard.Clear();
        firstNumbers.Clear();
    }
}
