using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

public sealed class SaveNotices(UIManager ui)
{
    /// <summary>Frames since the last look at the upload.</summary>
    int updateFrames;

    /// <summary>Says in the corner that progress is on its way to the player's account.</summary>
    internal void WatchUpload()
    {
        if (++updateFrames < 20)
            return;
        updateFrames = 0;
        int saving = (int)ModalsEnum.Saving;
        bool show =
            BackendLogin.Instance.AccountFiles.uploading
            && ui.currentMenu != (int)MenusEnum.ScreenshotMenu;
        if (show && !IsPresent(ui.Modals[saving]))
            ui.SpawnModal(saving);
        if (IsPresent(ui.Modals[saving]))
            ui.Modals[saving]!.Active = show;
    }

    /// <summary>Shows what happened to the save, once the player sees a menu and no other message.</summary>
    internal bool TellAboutSave(string textId)
    {
        // Doesn't wait for the menu while the save is still on its way.
        if (
            NativeManager.dataLoaded && !ui.Opening.firstMenuShown
            || ui.Modals[(int)ModalsEnum.SmallInfoModal] is { Active: true }
        )
            return false;
        ui.ShowSmallInfoModalWithGetText(textId, null);
        return true;
    }

    internal bool AskAboutSave(string textId, Action onNo)
    {
        ui.HideModalEnum(ModalsEnum.SmallInfoModal);
        ui.ShowSmallYesNoModalWithGetText(textId, null, onNo);
        return true;
    }

    internal bool ChooseSave(string question, Action onYes, Action onNo)
    {
        // An unattended run has nobody to answer.
        if (UIManager.isUnattended)
            onYes();
        else
            ui.ShowSmallYesNoModal(question, onYes, onNo);
        return true;
    }
}
