namespace Vostrane.Game;

/// <summary>Currency symbols, as tags to insert in texts.</summary>
public static class CurrencySprites
{
    public const string points = "<sprite=\"currencyAtlas\" name=\"gear\">";
    public const string gold = "<sprite=\"currencyAtlas\" name=\"gold\">";
    public const string rareParts = "<sprite=\"currencyAtlas\" name=\"nut\">";
}
