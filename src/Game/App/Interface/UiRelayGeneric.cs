/*
 * Passes each request to the UIManager that GetInstance finds at that moment, so a relay keeps no
 * reference of its own, and a request made while there is no service does nothing.
 */
namespace Vostrane.Game;

/// <summary>Hands what a screen's buttons ask for on to the interface service.</summary>
public class UiRelayGeneric : Component
{
    protected static UIManager? Ui => UIManager.GetInstance();

    public void ShowHideBGPanel(bool show) => Ui?.ShowHideBGPanel(show);

    public void ShowMenu(int menu) => Ui?.ShowMenu(menu);

    public void ShowMenuEnum(UIManager.MenusEnum menu) => Ui?.ShowMenuEnum(menu);

    public void ShowLastMenu() => Ui?.ShowLastMenu();

    public void ShowModalEnum(UIManager.ModalsEnum modal) => Ui?.ShowModalEnum(modal);

    /// <summary>
    /// The number goes to the overload of ShowModalEnum that takes an int.
    /// </summary>
    public void ShowModal(int modal) => Ui?.ShowModalEnum(modal);

    public void HideModalEnum(UIManager.ModalsEnum modal) => Ui?.HideModalEnum(modal);

    public void ShowLargeInfoModalWithGetText(string textId) =>
        Ui?.ShowLargeInfoModalWithGetText(textId);
}
