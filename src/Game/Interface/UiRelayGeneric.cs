/*
 * Looks up the interface service anew for each request and passes the arguments on unchanged; if
 * the lookup yields null, the request is silently dropped.
 */
namespace Vostrane.Game;

/// <summary>Hands what a screen's buttons ask for on to the interface service.</summary>
public class UiRelayGeneric : Component
{
    protected static UIManager? Ui => UIManager.GetInstance();

    public void ShowHideBGPanel(bool show) => Ui.Living()?.ShowHideBGPanel(show);

    public void ShowMenu(int menu) => Ui.Living()?.ShowMenu(menu);

    public void ShowMenuEnum(UIManager.MenusEnum menu) => Ui.Living()?.ShowMenuEnum(menu);

    public void ShowLastMenu() => Ui.Living()?.ShowLastMenu();

    public void ShowModalEnum(UIManager.ModalsEnum modal) => Ui.Living()?.ShowModalEnum(modal);

    /// <summary>
    /// Passes the bare number to the method that also takes the enum; C# doesn't convert an int
    /// variable implicitly, so this needs an overload for numbers.
    /// </summary>
    public void ShowModal(int modal) => Ui.Living()?.ShowModalEnum(modal);

    public void HideModalEnum(UIManager.ModalsEnum modal) => Ui.Living()?.HideModalEnum(modal);

    public void ShowLargeInfoModalWithGetText(string textId) =>
        Ui.Living()?.ShowLargeInfoModalWithGetText(textId);
}
