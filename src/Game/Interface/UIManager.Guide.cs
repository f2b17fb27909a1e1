using System.Collections;

namespace Vostrane.Game;

/// <summary>A guide tells newcomers what comes next, and a frame shows them where.</summary>
public partial class UIManager
{
    // Parts of the guide's window.
    public Text CharMsgTitle = null!;
    public Text CharMsgLong = null!;
    public Button CharMsgButton = null!;
    public GameObject FtueMessageWinchIcon = null!;

    /// <summary>Lies over what a newcomer is to use next; everything else is dark.</summary>
    public RectArea? FtueBlockerTargeter;

    /// <summary>Sells new vehicles; the shop's screen sets it.</summary>
    public RectArea? FtueStockVehiclesTarget;

    /// <summary>Lets the guide speak. His one button closes the message, then does what is asked.</summary>
    public void ShowCharacterMessage(string title, string message, Action? buttonAction)
    {
        Modal(ModalsEnum.CharacterMessage);
        (CharMsgTitle.Content, CharMsgLong.Content) = (title, message);
        CharMsgButton.OnClick = () =>
        {
            HideModalEnum(ModalsEnum.CharacterMessage);
            buttonAction?.Invoke();
        };
        ShowModalEnum(ModalsEnum.CharacterMessage);
        HideModalEnum(ModalsEnum.HighlightBlocker);
    }

    void ShowCharMessageLocalized(string titleMsgId, string messageMsgId, Action? buttonAction)
    {
        Modal(ModalsEnum.CharacterMessage);
        FtueMessageWinchIcon.Active = messageMsgId == "ftueStage3Body5";
        ShowCharacterMessage(
            TextManager.GetText(titleMsgId),
            TextManager.GetText(messageMsgId),
            buttonAction
        );
    }

    /// <summary>Puts the frame over a piece of the open menu, which has to be laid out.</summary>
    public void SetFtueTargeterTarget(RectArea? target)
    {
        Modal(ModalsEnum.HighlightBlocker);
        if (FtueBlockerTargeter == null || target == null)
        {
            Log.Error("FtueBlockerTargeter or target is not set.");
            return;
        }
        // Around a hidden button the whole screen would be closed, such as where a truck has no part to take off.
        if (!target.Object.ActiveInHierarchy)
            return;
        ShowModalEnum(ModalsEnum.HighlightBlocker);
        Vector3 scale = target!.Object.WorldScale;
        Vector3 own = FtueBlockerTargeter!.Object.Parent!.WorldScale;
        FtueBlockerTargeter.Offset = target.Rect.Centre;
        FtueBlockerTargeter.Size = target.Rect.Size * new Vector2(scale.X / own.X, scale.Y / own.Y);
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
        if (FtueStockVehiclesTarget != null)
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
