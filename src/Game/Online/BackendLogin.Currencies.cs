namespace Vostrane.Game;

/// <summary>Gold and rare parts, which only the account changes.</summary>
public partial class BackendLogin
{
    /// <summary>Gold and rare parts for missions count so many times.</summary>
    public const int CurrencyMultiplier = 2;

    int goldHeld;
    int rarePartsHeld;

    /// <summary>Hands the balances to the wallet, and lets the menus show them.</summary>
    public void GetCurrencies()
    {
        if (!LoggedIn || MoneyManager.Instance is not { } wallet)
            return;
        wallet.receivingG = wallet.receivingRP = true;
        wallet.refG(goldHeld);
        wallet.refP(rarePartsHeld);
        UIManager.GetInstance()?.RefreshGoldAndPartsText();
    }

    /// <summary>Grants what a mission brought. Without an account there is nothing to grant it to.</summary>
    public void StartCloudCompleteMissionRew(int g, int rp, Action? onComplete = null)
    {
        if (!LoggedIn)
            return;
        goldHeld += g * CurrencyMultiplier;
        rarePartsHeld += rp * CurrencyMultiplier;
        onComplete?.Invoke();
    }
}
