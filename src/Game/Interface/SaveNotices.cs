using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

public sealed class SaveNotices(UIManager ui)
{
    /// <summary>The number of frames since the game last checked whether progress is being uploaded.</summary>
    int updateFrames;

    /// <summary>Shows a note in the corner while progress is being uploaded to the player's account.</summary>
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

    /// <summary>
    /// Tells the player what happened to his save, once a menu is open and no other message. Returns false if it is too
    /// early.
    /// </summary>
    internal bool TellAboutSave(string textId)
    {
        // Before the first menu is shown, the loading screen would cover the notice.
        if (
            !ui.Opening.firstMenuShown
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
        // If the game runs without a player, as in automatic tests, nobody can answer the question, so yes is assumed.
        if (UIManager.isUnattended)
            onYes();
        else
            ui.ShowSmallYesNoModal(question, onYes, onNo);
        return true;
    }
}
