using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Shows messages from the game's rules and missions to the player.</summary>
sealed class PlayerNotices(UIManager ui) : INotices
{
    public void Tell(string text, Action? onOk) => ui.ShowSmallInfoModal(text, onOk);

    /// <summary>
    /// Shows a line of text that disappears by itself. It is at the bottom of the screen or, if a winch's controls or a new
    /// player's keys are there, at the top. In the photo mode it would lie over the picture, and isn't shown.
    /// </summary>
    public void TellInPassing(string text)
    {
        if ((MenusEnum)ui.currentMenu != MenusEnum.ScreenshotMenu)
            ui.ShowInfo(
                text,
                ui.controlUIManager is { WinchControls.WorksWinch: false, ShowsFirstKeys: false }
            );
    }

    public void TellIncome(string text) => ui.Income.Add(text);

    public void TellLater(string textId, Func<bool>? isStillTrue)
    {
        // Queued messages are shown after the next scene has loaded. If a menu is open already, the message is shown at once.
        if (ui.isMenu && ui.Opening.firstMenuShown)
            ui.ShowSmallInfoModalWithGetText(textId);
        else
            ui.QueueSmallInfoModalWithGetText(textId, isStillTrue);
    }

    public void TellPoints(int amount)
    {
        if (!ui.Opening.lateStartFinished)
            return;
        CloseWindowsOfMissing();
        ui.Checkout.ShowPointsAcquired(amount);
    }

    public void Refresh()
    {
        if (!ui.Opening.lateStartFinished)
            return;
        CloseWindowsOfMissing();
        ui.RefreshPointsBalance();
    }

    /// <summary>Closes the windows that say that points or gold are missing, as that may not be true any more.</summary>
    void CloseWindowsOfMissing()
    {
        ui.HideModalEnum(ModalsEnum.NotEnoughMoneyModal);
        ui.HideModalEnum(ModalsEnum.NotEnoughGoldModal);
    }

    public bool IsAtTheWheel => ui.currentMenu == (int)MenusEnum.InGameUI;

    public bool IsAsked =>
        (ModalsEnum)ui.currentModal
            is ModalsEnum.ShowMissionInfoModal
                or ModalsEnum.ShowRaceInfoModal
                or ModalsEnum.ShowMissionsModal
        || ui.IsModalShown(ModalsEnum.CharMission);

    public void Ask(Invitation invitation)
    {
        if (invitation == Invitation.Story)
            ui.ShowOrHideModal((int)ModalsEnum.ShowSpecialMissionInfoModal, true);
        else
            ui.ShowModalEnum(
                invitation switch
                {
                    Invitation.Missions => ModalsEnum.ShowMissionsModal,
                    Invitation.Race => ModalsEnum.ShowRaceInfoModal,
                    _ => ModalsEnum.ShowMissionInfoModal,
                }
            );
    }

    public void Withdraw(Invitation invitation)
    {
        if (invitation == Invitation.Missions)
        {
            ui.HideModalEnum(ModalsEnum.ShowMissionsModal);
            return;
        }
        ui.ShowOrHideModal((int)ModalsEnum.ShowMissionInfoModal, false);
        ui.ShowOrHideModal((int)ModalsEnum.ShowRaceInfoModal, false);
        ui.ShowOrHideModal((int)ModalsEnum.ShowSpecialMissionInfoModal, false);
    }

    public void Block(bool on) => ui.HoldScreen(on);

    public void Await(bool on) => ui.ShowOrHideModal((int)ModalsEnum.Blocker, on);

    public void Cover(bool on) => ui.ShowMenuEnum(on ? MenusEnum.LoadingPanel : MenusEnum.InGameUI);

    public void InTheDark(Action<Action> work, Action after) =>
        ui.Darken(() => work(() => ui.UnDarken(after)));

    public void ClearScreen(bool on)
    {
        EnableNeededMenusEditor shown = ui.canvasParent.GetOrAdd<EnableNeededMenusEditor>();
        if (on)
        {
            shown.Remember();
            shown.HideAll();
        }
        else
            shown.EnableNeeded();
    }

    public void LeaveLevel(string reasonId)
    {
        UnblockScreen();
        ui.QueueSmallInfoModalWithGetText(reasonId);
        ui.Travel.GoToMainMenu();
    }
}
