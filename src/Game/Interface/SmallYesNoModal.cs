namespace Vostrane.Game;

/// <summary>A question with two answers, perhaps with a line to type in.</summary>
public class SmallYesNoModal : Component
{
    public Button YesButton = null!;
    public Button NoButton = null!;
    public Text myText = null!;
    public InputField? myField;

    /// <summary>Asks something else; the answers given before are forgotten.</summary>
    public void SetupModal(string text, Action? yesAction, Action? noAction, string fieldText)
    {
        myText.Content = text;
        if (myField != null)
            myField!.Content = fieldText;
        YesButton.OnClick = yesAction;
        NoButton.OnClick = noAction;
    }
}
