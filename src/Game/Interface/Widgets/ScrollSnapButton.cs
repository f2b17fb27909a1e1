namespace Vostrane.Game;

/// <summary>A button that chooses a category of parts, in a row of such buttons.</summary>
public class ScrollSnapButton : Component
{
    Button myButton = null!;
    int myIndex;
    Text? categoryNameText;

    /// <summary>Called with the button's number when it is clicked.</summary>
    public Action<int>? Chosen { get; set; }

    protected override void OnCreated()
    {
        myButton = Get<Button>()!;
        categoryNameText = GetInChildren<Text>(true);
    }

    public void SetNameByCategory(int catIndex)
    {
        myIndex = Object.SiblingIndex;
        string name = TextManager.GetText(
            $"category_{(DefaultAttachmentData.AttachmentCategories)catIndex}"
        );
        if (categoryNameText != null)
            categoryNameText!.Content = name;
        else
            myButton.Label = name;
        myButton.OnClick = () => Chosen?.Invoke(myIndex);
        SetInteractable(0);
    }

    /// <summary>Disables and highlights the button if its category is the selected one.</summary>
    public void SetInteractable(int index)
    {
        myButton.Interactable = index != myIndex;
        myButton.IsChosen = index == myIndex;
    }
}
