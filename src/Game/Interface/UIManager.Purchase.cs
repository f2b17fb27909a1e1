using System.Globalization;

namespace Vostrane.Game;

/// <summary>The way every menu sells: is there enough, does the player mean it, the charge, and only then the goods.</summary>
public partial class UIManager
{
    /// <summary>What the window with a price is about.</summary>
    public enum ModalReasons
    {
        EngineUpgrade = 0,
        SuspensionUpgrade = 1,
        WheelUpgrade = 2,
        CarPurchase = 3,
        LevelPurchase = 4,
        PartPurchase = 5,
        WheelPurchase = 6,
        DailyPurchase = 7,
        VehicleSell = 8,
        WinchPurchase = 9,
    }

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
        int missing =
            price
            - currency switch
            {
                Currency.Points => wallet.score,
                Currency.Gold => wallet.Gold,
                _ => wallet.RareParts,
            };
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

    /// <summary>Charges the account and hands over what was bought when it has paid. Its answer comes later, and may be no.</summary>
    public void PayFromAccount(int price, Currency currency, Action grant)
    {
        BackendLogin backend = BackendLogin.Instance;
        MoneyManager wallet = MoneyManager.Instance!;
        bool gold = currency == Currency.Gold;
        if (!backend.LoggedIn)
            ShowSmallInfoModalWithGetText("notLoggedIn");
        else if ((gold ? wallet.Gold : wallet.RareParts) >= price)
            backend.StartCloudBuyArbitrary(gold ? 0 : price, gold ? price : 0, grant);
    }

    /// <summary>
    /// Fills the window with a price for what is bought, or the one that says how many points there are (a reason is then
    /// their number). Whoever asks shows it.
    /// </summary>
    void SetUpModal(int modalID, int reason, int currency, Action? onAgree = null)
    {
        if (modalID == (int)ModalsEnum.InfoModal)
        {
            Modal(ModalsEnum.InfoModal);
            InfoModalText.Content = Labels.T("pointsAcquired", Amount(reason, Currency.Points));
        }
        else if (
            modalID == (int)ModalsEnum.CurrencyModal
            && (ModalReasons)reason == ModalReasons.CarPurchase
        )
            AskToBuyCar((Currency)currency);
    }

    /// <summary>Tells of points that have just come, and shows the new balance.</summary>
    public void ShowPointsAcquired(int amount)
    {
        SetUpModal((int)ModalsEnum.InfoModal, amount, 0);
        ShowModalEnum(ModalsEnum.InfoModal);
        RefreshPointsBalance();
    }

    /// <summary>Asks whether something shall be bought at a price.</summary>
    public void AskPrice(string title, string price, Action buy)
    {
        Modal(ModalsEnum.CurrencyModal);
        (CurrencyModalTitle.Content, CurrencyModalPointPriceText.Content) = (title, price);
        CurrencyModalBuyButton.OnClick = buy;
        HideModalEnum(ModalsEnum.HighlightBlocker);
    }
}
