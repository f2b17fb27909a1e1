using System.Globalization;

namespace Vostrane.Game;

/// <summary>The player's money, shown at a menu's upper right.</summary>
static class Balances
{
    /// <summary>Adds the balances to a menu.</summary>
    /// <param name="takesParts">Whether something in the menu can be paid for with rare parts.</param>
    /// <param name="caption">Words before the balances, where they could be taken for something else.</param>
    public static void AddBalances(
        this GameObject root,
        UIManager ui,
        bool takesParts = false,
        string caption = ""
    )
    {
        Row line = root.AddRow("Balances");
        (line.Gap, line.Padding) = (28, new Vector2(12, 8));
        // The text is white, and would be unreadable in front of the workshop building's bright windows. So it gets a dark
        // background.
        line.Object.Add<Box>().Surface = Surface.Shade;
        line.Get<RectArea>()!.Pin(1, 0, right: -44, down: 54);
        if (caption != "")
            line.Object.AddText(caption, TextStyle.Body, Tone.Quiet);
        Bar bar = line.Object.Add<Bar>();
        bar.TakesParts = takesParts;
        Row news = root.AddRow("Income");
        news.Padding = new Vector2(14, 4);
        news.Object.Active = false;
        news.Object.Add<Box>().Surface = Surface.Accent;
        news.Get<RectArea>()!.Pin(1, 0, right: -44, down: 8);
        (bar.Income, bar.News) = (
            ui.Income,
            news.Object.AddText("", TextStyle.Strong, Tone.OnAccent)
        );
        (bar.PointsText, GameObject pair) = Add(line.Object, Currency.Points);
        bar.MultiplierText = pair.AddBadge("");
        Row account = line.Object.AddRow("Account");
        account.Gap = 28;
        bar.AccountBalances = account.Object;
        (bar.GoldText, bar.Gold) = Add(account.Object, Currency.Gold);
        (bar.RarePartsText, bar.RareParts) = Add(account.Object, Currency.RareParts);
    }

    /// <summary>
    /// Adds a balance with its currency's name below it. Returns the text, and the object to hide a balance or to add to it.
    /// </summary>
    static (Text Balance, GameObject Pair) Add(GameObject bar, Currency currency)
    {
        Column named = bar.AddColumn("Balance");
        (named.Gap, named.Across) = (0, Align.End);
        Row pair = named.Object.AddRow("Amount");
        pair.Gap = 8;
        pair.Object.AddText(Amounts.SignOf(currency), TextStyle.Heading).StandsOut = true;
        named.Object.AddText(Labels.T($"Name{currency}"), TextStyle.Caption, Tone.Quiet);
        Text balance = pair.Object.AddText("", TextStyle.Heading);
        balance.StandsOut = true;
        return (balance, pair.Object);
    }

    /// <summary>The bar with the player's points, gold, rare parts and income bonus.</summary>
    internal sealed class Bar : Component
    {
        public Text PointsText = null!;
        public Text GoldText = null!;
        public Text RarePartsText = null!;
        public Text MultiplierText = null!;
        public GameObject Gold = null!;
        public GameObject RareParts = null!;

        /// <summary>Says what brought the player money that he may not have noticed; hidden while there is no news.</summary>
        public Text News = null!;
        public Income Income = null!;

        /// <summary>Whether the balance of rare parts is shown, once the player knows them.</summary>
        public bool TakesParts;

        /// <summary>Gold and rare parts, which only players with an account have.</summary>
        public GameObject AccountBalances = null!;

        protected override void OnEnabled()
        {
            BackendLogin.Instance.Shop.GetCurrencies();
            Refresh();
        }

        protected override void OnFrame()
        {
            string news = Income.Read();
            News.Object.Parent!.Active = news != "";
            News.Content = news;
        }

        public void Refresh()
        {
            AccountBalances.Active = BackendLogin.Instance.LoggedIn;
            if (MoneyManager.Instance is not { } wallet)
                return;
            // A new player sees gold as soon as he has some.
            Gold.Parent!.Active = AccountNews.HasExplainedGold || wallet.Gold > 0;
            RareParts.Parent!.Active = TakesParts && AccountNews.KnowsRareParts;
            PointsText.Content = Balance(wallet.score);
            GoldText.Content = Balance(wallet.Gold);
            RarePartsText.Content = Balance(wallet.RareParts);
            MultiplierText.Content = Times(wallet.mult);
            // The factor on earned points is only shown if it is above 1.
            MultiplierText.Object.Parent!.Active = wallet.mult > 1;
        }

        static string Balance(int value) =>
            value.ToString("### ### ##0", CultureInfo.InvariantCulture);

        static string Times(float factor) =>
            "x" + factor.ToString("0.##", CultureInfo.InvariantCulture);
    }
}
