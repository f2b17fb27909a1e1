using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Shows the main menu's buttons that need a signed-in account: the mechanic's shelf, and the notice of a newer game version.
/// The shelf is only there for players who have used it: others find it in the workshop, when they need something.
/// </summary>
public sealed class UpdateButtonEnabler : Component
{
    public Button UpdateButton = null!;
    public Button GoldButton = null!;

    static bool SellsSupplies =>
        BackendLogin.Instance.LoggedIn && (SuppliesScreen.IsKnown || StoreService.Current != null);

    protected override void OnEnabled()
    {
        BackendLogin backend = BackendLogin.Instance;
        UpdateButton.Object.Active =
            backend.LoggedIn && backend.TitleData.updateAvailable && Links.Has("Store");
        GoldButton.Object.Active = SellsSupplies && backend.Shop.hasInventory;
        if (!backend.Shop.hasInventory)
            StartRoutine(WaitForInventory());
    }

    IEnumerator WaitForInventory()
    {
        while (!BackendLogin.Instance.Shop.hasInventory)
            yield return Wait.RealSeconds(0.25f);
        GoldButton.Object.Active = SellsSupplies;
    }

    public void OpenGamePage() => Links.Open("Store");
}
