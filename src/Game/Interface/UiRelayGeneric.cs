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

    public void ShowModal(int modal) => Ui.Living()?.ShowModalEnum(modal);

    public void HideModalEnum(UIManager.ModalsEnum modal) => Ui.Living()?.HideModalEnum(modal);

    public void ShowLargeInfoModalWithGetText(string textId) =>
        Ui.Living()?.ShowLargeInfoModalWithGetText(textId);

    /// <summary>How many kilometres a coat of wax or the like still protects; one that is used up is not spoken of.</summary>
    protected static void ShowDistanceLeft(GameObject? parent, Text? text, float left)
    {
        if (parent == null || text == null)
            return;
        parent!.Active = left > 0.1f;
        text!.Content = Labels.Distance(left);
    }
}
