using System.Globalization;

namespace Vostrane.Game;

/// <summary>What the player owns, in the corner of the menus.</summary>
public partial class UIManager
{
    public Text? PointsText;
    public Text? GoldText;
    public Text? RarePartsText;
    public Text? MultiplierText;
    public Text? GoldMultiplierText;
    public Text? RpMultiplierText;

    /// <summary>Tells of the multipliers; without any there is nothing to tell.</summary>
    public GameObject? PremiumPlaque;

    /// <summary>Gold and rare parts belong to an account.</summary>
    public GameObject? AccountBalances;

    static string Balance(int value) => value.ToString("### ### ##0", CultureInfo.InvariantCulture);

    static void Write(Text? label, string text)
    {
        if (label != null)
            label!.Content = text;
    }

    /// <summary>Shows the points, and asks the account for the rest.</summary>
    public void RefreshPointsBalance()
    {
        if (MoneyManager.Instance is { } wallet)
            Write(PointsText, Balance(wallet.score));
        BackendLogin backend = BackendLogin.Instance;
        Show(AccountBalances, backend.LoggedIn);
        backend.GetCurrencies();
        ShowSeason();
        if (backend.LoggedIn)
            return;
        Write(GoldText, "-");
        Write(RarePartsText, "-");
    }

    /// <summary>Shows by how much more the player earns.</summary>
    public void RefreshMultiplier()
    {
        float points = MoneyManager.Instance is { } wallet ? wallet.mult : 1;
        Write(MultiplierText, Times(points));
        Write(GoldMultiplierText, Times(BackendLogin.CurrencyMultiplier));
        Write(RpMultiplierText, Times(BackendLogin.CurrencyMultiplier));
        Show(PremiumPlaque, points > 1);

        static string Times(float factor) =>
            "x" + factor.ToString("##.00", CultureInfo.InvariantCulture);
    }

    /// <summary>The account has told how much gold and how many rare parts there are.</summary>
    public void RefreshGoldAndPartsText()
    {
        if (MoneyManager.Instance is not { } wallet)
            return;
        Write(GoldText, Balance(wallet.Gold));
        Write(RarePartsText, Balance(wallet.RareParts));
        foreach (ItemAmountShower row in canvasParent.GetAllInChildren<ItemAmountShower>(false))
            if (!row.isForCrate)
                row.Refresh();
        RefreshScreens();
    }

    /// <summary>Brings what is open up to date.</summary>
    public void RefreshScreens()
    {
        foreach (GameObject root in canvasParent.Children)
            if (root.Active)
                Screen.Of(root)?.Refresh();
    }
}
