using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Shows the main menu's buttons that need a signed-in account: the Supplies shop, and the notice of a newer game version.
/// </summary>
public sealed class UpdateButtonEnabler : Component
{
    public Button UpdateButton = null!;
    public Button GoldButton = null!;

    protected override void OnEnabled()
    {
        BackendLogin backend = BackendLogin.Instance;
        UpdateButton.Object.Active =
            backend.LoggedIn && backend.TitleData.updateAvailable && Links.Has("Store");
        GoldButton.Object.Active = backend.LoggedIn && backend.Shop.hasInventory;
        if (!GoldButton.Object.Active)
            StartRoutine(WaitForInventory());
    }

    IEnumerator WaitForInventory()
    {
        while (!BackendLogin.Instance.Shop.hasInventory)
            yield return Wait.RealSeconds(0.25f);
        GoldButton.Object.Active = BackendLogin.Instance.LoggedIn;
    }

    public void OpenGamePage() => Links.Open("Store");
}
