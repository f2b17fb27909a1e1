using System.Globalization;

namespace Vostrane.Game;

/// <summary>The way every menu sells: is there enough, does the player mean it, the charge, and only then the goods.</summary>
public partial class UIManager
{
    // Parts of the window with a price.
    public Text CurrencyModalTitle = null!;
    public Text CurrencyModalPointPriceText = null!;
    public Button CurrencyModalBuyButton = null!;

    public Text InfoModalText = null!;

    /// <summary>An amount with its currency's sign.</summary>
    public static string Amount(int amount, Currency currency) =>
        amount.ToString("#,0", CultureInfo.InvariantCulture).Replace(',', ' ')
        + " "
        + currency switch
        {
            Currency.Points => CurrencySprites.points,
            Currency.Gold => CurrencySprites.gold,
            _ => CurrencySprites.rareParts,
        };

    /// <summary>Whether the player has so much. If not, he hears what is missing and how to get it.</summary>
    public bool CanPay(int price, Currency currency)
    {
        MoneyManager wallet = MoneyManager.Instance!;
        int missing = price - wallet.Balance(currency);
        if (missing <= 0)
            return true;
        if (currency == Currency.RareParts)
            ShowSmallInfoModalWithGetText("notEnoughRareParts");
        else if (currency == Currency.Gold)
        {
            ShowModalEnum(ModalsEnum.NotEnoughGoldModal);
            Modal(ModalsEnum.NotEnoughGoldModal)
                .Get<NotEnoughGoldModal>()!
                .PrepNotEnoughGoldModal(missing);
        }
        else
        {
            ShowModalEnum(ModalsEnum.NotEnoughMoneyModal);
            PrepNotEnoughMoney(missing);
        }
        if (UISM != null)
            UISM!.PlayError();
        return false;
    }

    void PrepNotEnoughMoney(int moneyDeficit) =>
        Modals[(int)ModalsEnum.NotEnoughMoneyModal]
            .Living()
            ?.Get<NotEnoughMoneyModal>()
            ?.PrepNotEnoughMoney(moneyDeficit);

    /// <summary>Buys, and then has shown what was bought. While the account thinks about it the screen is blocked; if nothing comes of it, the player hears why.</summary>
    public void Buy(Order order, Action show)
    {
        BlockScreen();
        Purchase.Buy(
            order,
            answer =>
            {
                UnblockScreen();
                RefreshPointsBalance();
                if (answer == Purchase.Answer.Bought)
                    show();
                else if (answer == Purchase.Answer.NotLoggedIn)
                    ShowSmallInfoModalWithGetText("notLoggedIn");
                else if (answer == Purchase.Answer.Failed)
                    ShowSmallInfoModalWithGetText("paymentFailed");
            }
        );
    }

    /// <summary>Tells of points that have just come, and shows the new balance.</summary>
    public void ShowPointsAcquired(int amount)
    {
        PrepPointsAcquired(amount);
        ShowModalEnum(ModalsEnum.InfoModal);
        RefreshPointsBalance();
    }

    void PrepPointsAcquired(int amount)
    {
        Modal(ModalsEnum.InfoModal);
        InfoModalText.Content = Labels.T("pointsAcquired", Amount(amount, Currency.Points));
    }

    /// <summary>Asks whether something shall be bought at a price.</summary>
    public void AskPrice(string title, string price, Action buy)
    {
        Modal(ModalsEnum.CurrencyModal);
        (CurrencyModalTitle.Content, CurrencyModalPointPriceText.Content) = (title, price);
        CurrencyModalBuyButton.OnClick = buy;
        HideModalEnum(ModalsEnum.HighlightBlocker);
        ShowModalEnum(ModalsEnum.CurrencyModal);
    }
}
