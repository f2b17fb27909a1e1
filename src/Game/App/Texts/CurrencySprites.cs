namespace Vostrane.Game;

/// <summary>The signs of the currencies, as tags for texts.</summary>
public static class CurrencySprites
{
    public const string Gear = "<sprite=\"currencyAtlas\" name=\"gear\">";
    public const string Gold = "<sprite=\"currencyAtlas\" name=\"gold\">";
    public const string Nut = "<sprite=\"currencyAtlas\" name=\"nut\">";
}
