namespace Vostrane.Game;

/// <summary>Markup that shows the symbol of a currency in a text.</summary>
public static class CurrencySprites
{
    public const string points = "<sprite=\"currencyAtlas\" name=\"gear\">";
    public const string gold = "<sprite=\"currencyAtlas\" name=\"gold\">";
    public const string rareParts = "<sprite=\"currencyAtlas\" name=\"nut\">";
}
