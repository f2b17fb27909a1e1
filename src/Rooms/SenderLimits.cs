namespace Vostrane.Rooms;

/// <summary>
/// How much a player may send to his room; the server drops the rest. The limits stay his when his connection breaks, and
/// when he leaves and comes again.
/// </summary>
sealed class SenderLimits
{
    /// <summary>Time after which all limits are as good as new.</summary>
    public static readonly TimeSpan Memory = TimeSpan.FromSeconds(40);

    /// <summary>
    /// Rate limit for events that are soon outdated, such as positions: 1000 at once, and 400 a second on average. The player
    /// whose game manages the room sends up to 300 a second, for all loose objects in the level.
    /// </summary>
    public readonly Allowance States = new(1000, 400);

    /// <summary>
    /// Rate limit for the size of these events in bytes. Each one is sent to the whole room, often over the line of a player's
    /// home. The player who manages the room needs about half of it.
    /// </summary>
    public readonly Allowance StateBytes = new(400 * 1024, 100_000);

    /// <summary>
    /// Size of these events in bytes that a player's own vehicle needs. What he sends beyond that is the first to be dropped
    /// for players with slow lines, so that they still see their friends in time.
    /// </summary>
    public readonly Allowance ModestBytes = new(60 * 1024, 45_000);

    /// <summary>
    /// Rate limits for events that must arrive, because every game in the room has to process them: their number, and their
    /// size in bytes.
    /// </summary>
    public readonly Allowance Events = new(200, 60);
    public readonly Allowance EventBytes = new(256 * 1024, 15_000);

    /// <summary>Rate limit for chat messages. After a broken connection, a game sends again what was lost.</summary>
    public readonly Allowance Lines = new(100, 2);

    /// <summary>
    /// Rate limit for events that are only stored or dropped for players who join later. After a broken connection, a game
    /// sends again all that it wants to have stored.
    /// </summary>
    public readonly Allowance Stores = new(800, 100);

    /// <summary>
    /// Limits for somebody who has just joined. At first he may send no more at once than a game does then.
    /// </summary>
    public static SenderLimits OfNewcomer(DateTimeOffset now)
    {
        SenderLimits his = new();
        his.StateBytes.StartWith(100 * 1024, now);
        his.Events.StartWith(80, now);
        his.EventBytes.StartWith(ServerRoom.LongestEvent, now);
        return his;
    }
}
