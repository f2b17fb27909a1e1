namespace Vostrane.Game;

/// <summary>
/// The crate's mark on the map: a circle somewhere around the crate. The circle is smaller if the player has a locator, an
/// item that finds crates.
/// </summary>
public partial class Crate
{
    /// <summary>Metres from the middle of the mark, within which the crate lies even without a locator.</summary>
    public const float Farthest = 50;

    /// <summary>
    /// Position of the middle of the circle that marks the crate on the map. <see cref="MarkerRadius"/> is the circle's
    /// radius in metres, <see cref="MarkerColour"/> its colour.
    /// </summary>
    public Vector2 MarkerPlace { get; private set; }
    public float MarkerRadius { get; private set; }
    public Color MarkerColour { get; private set; }

    /// <summary>
    /// Colour of the crate's circle on the map if the player has no precise locator. With one, the circle has the colour of
    /// the crate's rarity.
    /// </summary>
    internal static readonly Color vague = new(116 / 255f, 225 / 255f, 114 / 255f, 180 / 255f);

    /// <summary>
    /// Where the middle of the circle on the map lies, seen from the crate: on each axis a fraction, from -1 to 1, of the
    /// greatest distance allowed. It is chosen only once, so that the circle doesn't jump about.
    /// </summary>
    readonly Vector2 aside = new(Chance.Effects.Range(-1f, 1f), Chance.Effects.Range(-1f, 1f));

    public void SetupIcon()
    {
        bool precise = Held(PremiumConsumable.ConsumableType.LocatorPrecise);
        (MarkerRadius, float off) =
            precise ? (1.1f, 3.5f)
            : Held(PremiumConsumable.ConsumableType.Locator) ? (6, 17.5f)
            : (12, 35);
        MarkerColour = precise ? ColourOf(myRarity) : vague;
        MarkerPlace = new Vector2(Position.X, Position.Z) + off * aside;
    }

    static bool Held(PremiumConsumable.ConsumableType locator) =>
        AccountShop.GetConsumable(locator) > 0;

    public static Color ColourOf(Rarity rarity) =>
        rarity switch
        {
            Rarity.Common => new Color(188 / 255f, 198 / 255f, 204 / 255f),
            Rarity.Uncommon => new Color(1, 1, 0),
            Rarity.Rare => new Color(221 / 255f, 179 / 255f, 1),
            Rarity.Xmas or Rarity.July => new Color(1, 11 / 255f, 11 / 255f),
            Rarity.Halloween => new Color(1, 138 / 255f, 0),
            _ => throw new ArgumentOutOfRangeException(nameof(rarity)),
        };
}
