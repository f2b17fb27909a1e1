namespace Vostrane.Game;

/// <summary>Tags that show the symbol of a currency when they are put into a text.</summary>
public static class CurrencySprites
{
    public const string points = "<sprite=\"currencyAtlas\" name=\"gear\">";
    public const string gold = "<sprite=\"currencyAtlas\" name=\"gold\">";
    public const string rareParts = "<sprite=\"currencyAtlas\" name=\"nut\">";
}
