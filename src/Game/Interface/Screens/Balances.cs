namespace Vostrane.Game;

/// <summary>The player's money at a menu's upper right.</summary>
static class Balances
{
    public static void AddBalances(this GameObject root, UIManager ui)
    {
        Row bar = root.AddRow("Balances");
        bar.Gap = 28;
        bar.Get<RectArea>()!.Pin(1, 0, right: -56, down: 62);
        (Text points, Text more, GameObject plaque) = Add(bar.Object, CurrencySprites.points);
        Row account = bar.Object.AddRow("Account");
        account.Gap = 28;
        (Text gold, Text moreGold, _) = Add(account.Object, CurrencySprites.gold);
        (Text parts, Text moreParts, _) = Add(account.Object, CurrencySprites.rareParts);
        // Each menu has a bar of its own; the open one is kept up to date.
        bar.Object.Add<WhenShown>().Act = () =>
        {
            (ui.PointsText, ui.GoldText, ui.RarePartsText) = (points, gold, parts);
            (ui.MultiplierText, ui.GoldMultiplierText, ui.RpMultiplierText) = (
                more,
                moreGold,
                moreParts
            );
            (ui.PremiumPlaque, ui.AccountBalances) = (plaque, account.Object);
            ui.RefreshPointsBalance();
            ui.RefreshMultiplier();
        };
    }

    static (Text Balance, Text Multiplier, GameObject Plaque) Add(GameObject bar, string sprite)
    {
        Row pair = bar.AddRow("Balance");
        pair.Gap = 8;
        pair.Object.AddText(sprite, TextStyle.Heading).StandsOut = true;
        Text balance = pair.Object.AddText("", TextStyle.Heading);
        balance.StandsOut = true;
        Text multiplier = pair.Object.AddBadge("");
        return (balance, multiplier, multiplier.Object.Parent!);
    }
}
