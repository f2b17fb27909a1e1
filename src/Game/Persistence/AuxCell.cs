namespace Vostrane.Game;

/// <summary>A named cell of <see cref="PlayerData3.auxData"/>.</summary>
public readonly record struct AuxCell(int Row, int Column)
{
    /// <summary>The cell is 1 once the points for turning adverts off have been given.</summary>
    public static readonly AuxCell AdvertBonus = new(29, 0);
    public static readonly AuxCell SmallStarterPack = new(29, 1);
    public static readonly AuxCell LargeStarterPack = new(29, 2);

    /// <summary>Hundredths of the income multiplier that were given, not bought.</summary>
    public static readonly AuxCell GivenMultiplier = new(29, 3);

    /// <summary>The number of the account's last gifts that this save holds.</summary>
    public static readonly AuxCell GiftNumber = new(29, 4);
    public static readonly AuxCell Version = new(29, 9);
    public static readonly AuxCell RareParts = new(29, 39);

    /// <summary>Progress on special track 0 to 2: missions below the number are open, 10 is finished.</summary>
    public static AuxCell SpecialTrack(int track) => new(20, track);

    /// <summary>Crawl routes beaten in a level, by the level's scene index, 2 to 11.</summary>
    public static AuxCell CrawlRoutes(int scene) => new(29, 9 + scene);

    public ref int Of(PlayerData3 data) => ref data.auxData[Row, Column];
}
