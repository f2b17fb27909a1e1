namespace Vostrane.Rooms;

/// <summary>Receivers of an event: one of these values, or a player's number.</summary>
public static class To
{
    public const int All = 0;
    public const int Others = -1;

    /// <summary>Sends to no present player: the event is only kept for players who join later.</summary>
    public const int Nobody = -2;
}
