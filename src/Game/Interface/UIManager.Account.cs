namespace Vostrane.Game;

/// <summary>The first gold, with a word on what it is good for.</summary>
public partial class UIManager
{
    /// <summary>A try-out or a run for pictures: nobody is there whom the game could ask or teach of its own accord.</summary>
    public static bool isUnattended;

    void OfferToAccount()
    {
        BackendLogin backend = BackendLogin.Instance;
        if (
            !isUnattended
            && !Preferences.GetBool("taughtAboutCurrencies")
            && backend is { hasInventory: true, hasIGO: false }
        )
            TeachAboutCurrencies();
    }

    public void TeachAboutCurrencies()
    {
        Preferences.SetBool("taughtAboutCurrencies", true);
        Preferences.Save();
        BackendLogin.Instance.StartSpecialOfferReward("InitialGoldOffering", false);
        ShowCharMessageLocalized(
            "TeachCurrenciesTitle",
            "TeachCurrenciesMessage",
            TeachAboutCurrenciesStage2
        );
    }

    void TeachAboutCurrenciesStage2()
    {
        ShowMenuEnum(MenusEnum.CashShopMenu);
        ShowCharMessageLocalized("TeachCurrenciesTitle", "TeachCurrenciesMessage2", null);
    }
}
