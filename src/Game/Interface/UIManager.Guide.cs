using System.Collections;

namespace Vostrane.Game;

/// <summary>A guide tells newcomers what comes next, and a frame shows them where.</summary>
public partial class UIManager
{
    /// <summary>Sells new vehicles; the shop's screen sets it.</summary>
    public RectArea? FtueStockVehiclesTarget;

    /// <summary>Lets the guide speak. His one button closes the message, then does what is asked.</summary>
    public void ShowCharacterMessage(
        string title,
        string message,
        Action? buttonAction,
        bool ofWinch = false
    )
    {
        ScreenOf<GuideScreen>(ModalsEnum.CharacterMessage)
            .Tell(title, message, buttonAction, ofWinch);
        ShowModalEnum(ModalsEnum.CharacterMessage);
        HideModalEnum(ModalsEnum.HighlightBlocker);
    }

    void ShowCharMessageLocalized(string titleMsgId, string messageMsgId, Action? buttonAction) =>
        ShowCharacterMessage(
            TextManager.GetText(titleMsgId),
            TextManager.GetText(messageMsgId),
            buttonAction,
            messageMsgId == "ftueStage3Body5"
        );

    /// <summary>Puts a frame over what a newcomer is to use next, in the open menu, which has to be laid out.</summary>
    public void SetFtueTargeterTarget(RectArea? target)
    {
        // Around a hidden button the whole screen would be closed, such as where a truck has no part to take off.
        if (target == null || !target!.Object.ActiveInHierarchy)
            return;
        ShowModalEnum(ModalsEnum.HighlightBlocker);
        ScreenOf<HighlightScreen>(ModalsEnum.HighlightBlocker).PointAt(target);
    }

    /// <summary>A menu that has just opened is laid out in the next frame.</summary>
    IEnumerator WaitAFrameForTargeter()
    {
        yield return null;
        FtueContinueStage3();
    }

    /// <summary>After the first drive: where the first vehicle of one's own is bought.</summary>
    void FtueContinueStage3()
    {
        ShowMenuEnum(FirstMenu);
        SetFtueTargeterTarget(FtueStockVehiclesTarget);
        ShowHideBGPanel(true);
    }

    /// <summary>On the first drive the clock waits until the controls were read.</summary>
    void GreetNewcomer()
    {
        GameStateManager game = GameStateManager.Instance;
        if (!isMenu && game.ftueStage == 2)
        {
            game.ftueMissionPause = true;
            ShowCharMessageLocalized(
                "ftueStage2Title1",
                "ftueStage2Body1",
                ShowControlsModalWithOutCheck
            );
        }
    }
}
