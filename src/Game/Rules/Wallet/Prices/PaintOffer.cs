namespace Vostrane.Game;

/// <summary>The price of repainting a vehicle: points for its body, gold for trim and new wrap layers.</summary>
readonly record struct PaintOffer(int Points, int Gold)
{
    /// <summary>Greatest difference of a colour channel, 0 to 1, at which two colours count as the same.</summary>
    const float SameColour = 0.05f;

    /// <summary>The price in gold of each trim colour, whatever its finish.</summary>
    public const int TrimGold = 5;

    /// <summary>The price in gold of each new wrap layer.</summary>
    public const int Layer = 8;

    /// <summary>
    /// Number of paint jobs that everybody gets for free, with all colours and stickers. A newcomer can make his truck his own
    /// before he earns much, and still change his mind: one more sticker costs as much as a better engine.
    /// </summary>
    public const int Gifts = 5;

    static readonly Setting<int> giftsTaken = new("freePaintJobsTaken", 0);

    public static int GiftsLeft => Math.Max(0, Gifts - giftsTaken.Value);

    /// <summary>Whether the next paint job is a gift.</summary>
    public static bool IsGift => GiftsLeft > 0;

    /// <summary>Says that painting is free, and how many more times.</summary>
    public static string TellGifts() => Labels.T("FreePaintLeft", GiftsLeft);

    public static void TakeGift() => giftsTaken.Value++;

    /// <summary>Price in gold for raising the number of wrap layers that a vehicle can have.</summary>
    public const int MoreLayers = 300;

    public static PaintOffer For(PaintColors tried, PaintColors own, int newLayers) =>
        new(
            Body(tried.col, own.col)
                + Body(tried.secColor, own.secColor)
                + Body(tried.terColor, own.terColor)
                + Body(tried.exhaustColor, own.exhaustColor)
                + Body(tried.cageColor, own.cageColor)
                + Body(tried.bumper1Color, own.bumper1Color)
                + Body(tried.bumper2Color, own.bumper2Color)
                + Body(tried.sideAccentColor, own.sideAccentColor),
            Trim(tried.lightsColor, own.lightsColor)
                + Trim(tried.beadColor, own.beadColor)
                + Trim(tried.glassColor, own.glassColor)
                + Trim(tried.bedColor, own.bedColor)
                + Trim(tried.undercarriageColor, own.undercarriageColor)
                + Layer * newLayers
        );

    static int Trim(Color tried, Color own) => AreAlike(tried, own) ? 0 : TrimGold;

    static int Body(Color tried, Color own) => AreAlike(tried, own) ? 0 : BodyPrice(tried.A);

    /// <summary>The price in points of a body colour, which depends on its gloss, 0 to 1.</summary>
    public static int BodyPrice(float gloss) =>
        gloss < 0.1f ? 1000
        : gloss < 0.85f ? 1500
        : 3000;

    static bool AreAlike(Color one, Color other) =>
        MathF.Abs(one.R - other.R) <= SameColour
        && MathF.Abs(one.G - other.G) <= SameColour
        && MathF.Abs(one.B - other.B) <= SameColour
        && MathF.Abs(one.A - other.A) <= SameColour;
}
