namespace Vostrane.Game;

/// <summary>Row and column of a value in <see cref="PlayerData3.auxData"/>, the table of counters in the player's save.</summary>
public readonly record struct AuxCell(int Row, int Column)
{
    public static readonly AuxCell SmallStarterPack = new(29, 1);
    public static readonly AuxCell LargeStarterPack = new(29, 2);

    /// <summary>Bonus on earned points that the player received as a gift, in hundredths: 100 doubles his points.</summary>
    public static readonly AuxCell GivenMultiplier = new(29, 3);

    /// <summary>Number of the last gift from the account service that this save contains, so that no gift is added twice.</summary>
    public static readonly AuxCell GiftNumber = new(29, 4);
    public static readonly AuxCell Version = new(29, 9);

    /// <summary>
    /// The stage that the player has reached in series 0, 1 or 2 of the special missions, from 0 to 10. At 10 the series is
    /// finished.
    /// </summary>
    public static AuxCell SpecialTrack(int track) => new(20, track);

    /// <summary>Crawl routes that the player has completed in a level, given by its scene index from 2 to 11.</summary>
    public static AuxCell CrawlRoutes(int scene) => new(29, 9 + scene);

    public ref int Of(PlayerData3 data) => ref data.auxData[Row, Column];
}
