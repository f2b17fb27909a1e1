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
        YesButton.OnClick = yesAction;
        NoButton.OnClick = noAction;
        Offer("Yes");
        if (myField == null)
            return;
        Offer("Ok");
        myField!.Content = fieldText;
        myField.BeginEditing();
    }

    /// <summary>Has the buttons say what they do, by a text's id; only what can be refused is answered with yes and no.</summary>
    public void Offer(string deed)
    {
        YesButton.Label = Labels.T(deed);
        NoButton.Label = Labels.T(deed == "Yes" ? "No" : "KeyBack");
    }
}
