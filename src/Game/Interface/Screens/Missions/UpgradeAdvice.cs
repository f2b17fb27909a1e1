using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// A button that sells the next level of an upgrade where the player reads that his vehicle lacks it, so that he needn't go to the
/// workshop.
/// </summary>
sealed class UpgradeAdvice
{
    readonly UIManager ui;
    readonly Button buy;

    public UpgradeAdvice(GameObject panel, UIManager ui)
    {
        this.ui = ui;
        buy = panel.AddButton("", icon: "wrench");
        Show(null);
    }

    /// <summary>Shows the button for an upgrade, or hides it if there is none or the vehicle can't have a better one.</summary>
    /// <param name="upgrade">The upgrade's id; null for none.</param>
    public void Show(int? upgrade)
    {
        buy.Object.Active = false;
        if (
            upgrade is not { } id
            // Nobody can upgrade a vehicle that he was only lent.
            || !PauseScreen.DrivesOwn
            || UpgradeOffer.For(GarageManager.Instance.GetActiveVehiclePreset(), id)
                is not { IsHighest: false } offer
        )
            return;
        Currency currency = offer.IsRare ? Currency.Gold : Currency.Points;
        string price = offer.IsGift ? T("Free") : Amounts.Amount(offer.PriceIn(currency), currency);
        ShowAs(id, price);
        buy.OnClick = () => ui.Workshop.AttemptBuyUpgrade(id);
    }

    /// <summary>Shows the button with a given price.</summary>
    public void ShowAs(int upgrade, string price)
    {
        buy.Object.Active = true;
        buy.Label = $"{T(UpgradeButton.Names[upgrade] + "Buy")}  {price}";
    }
}
