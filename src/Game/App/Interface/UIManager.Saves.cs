namespace Vostrane.Game;

public partial class UIManager
{
    /// <summary>Shows what happened to the save, once the player sees a menu and no other message.</summary>
    bool TellAboutSave(string textId)
    {
        // While the save is still on its way there is no menu to wait for.
        if (
            NativeManager.dataLoaded && !firstMenuShown
            || Modals[(int)ModalsEnum.SmallInfoModal] is { Active: true }
        )
            return false;
        ShowSmallInfoModalWithGetText(textId, null);
        return true;
    }

    bool AskAboutSave(string textId, Action onNo)
    {
        HideModalEnum(ModalsEnum.SmallInfoModal);
        ShowSmallYesNoModalWithGetText(textId, null, onNo);
        return true;
    }
}
