namespace Vostrane.Rooms;

/// <summary>Whom an event is for: one of these, or a player's number.</summary>
public static class To
{
    public const int All = 0;
    public const int Others = -1;

    /// <summary>Only kept for later.</summary>
    public const int Nobody = -2;
}
