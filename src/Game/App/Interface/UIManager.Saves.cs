namespace Vostrane.Game;

public partial class UIManager
{
    /// <summary>Shows what happened to the save, once the player sees a menu and no other message.</summary>
    bool TellAboutSave(string textId)
    {
        if (!firstMenuShown || Modals[(int)ModalsEnum.SmallInfoModal] is { Active: true })
            return false;
        ShowSmallInfoModalWithGetText(textId, null);
        return true;
    }
}
