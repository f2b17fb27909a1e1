namespace Vostrane.Game;

public partial class UIManager
{
    /// <summary>Frames since the last look at the upload.</summary>
    int updateFrames;

    /// <summary>Says in the corner that progress is on its way to the player's account.</summary>
    void WatchUpload()
    {
        if (++updateFrames < 20)
            return;
        updateFrames = 0;
        int saving = (int)ModalsEnum.Saving;
        bool show =
            BackendLogin.Instance.AccountFiles.uploading
            && currentMenu != (int)MenusEnum.ScreenshotMenu;
        if (show && !IsPresent(Modals[saving]))
            SpawnModal(saving);
        if (IsPresent(Modals[saving]))
            Modals[saving]!.Active = show;
    }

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
