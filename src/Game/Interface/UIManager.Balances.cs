namespace Vostrane.Game;

public partial class UIManager
{
    /// <summary>
    /// Requests the player's balances from the account service. Until the answer arrives, the known values are shown.
    /// </summary>
    public void RefreshPointsBalance()
    {
        BackendLogin.Instance.Shop.GetCurrencies();
        RefreshScreens();
    }

    /// <summary>Refreshes all open screens.</summary>
    public void RefreshScreens()
    {
        foreach (Balances.Bar bar in canvasParent.GetAllInChildren<Balances.Bar>(false))
            bar.Refresh();
        foreach (ItemAmountShower row in canvasParent.GetAllInChildren<ItemAmountShower>(false))
            row.Refresh();
        foreach (GameObject root in canvasParent.Children)
            if (root.Active)
                Screen.Of(root)?.Refresh();
    }

    /// <summary>Updates the open menu, for example after the vehicle that it shows has changed.</summary>
    internal void RefreshMenu() => Screen.Of(Menus.ElementAtOrDefault(currentMenu))?.Refresh();
}
