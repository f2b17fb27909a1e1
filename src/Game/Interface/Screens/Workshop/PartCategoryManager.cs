namespace Vostrane.Game;

/// <summary>
/// A row of buttons in the parts menu that choose a category of parts. Categories without parts for this vehicle are left
/// out.
/// </summary>
public sealed class PartCategoryManager : Component
{
    /// <summary>
    /// Number of buttons side by side: all categories can be seen at once, and there is still room for names of two words.
    /// </summary>
    public const int Columns = 8;

    List<ScrollSnapButton> scrollSnapButtons = [];

    /// <summary>For each button in the row, the number of the parts category that it chooses.</summary>
    public List<int> categoryIDs { get; private set; } = [];
    public GameObject contentParent = null!;

    /// <summary>Called when the player presses one of the category buttons, with that button's index in the row.</summary>
    public Action<int>? Chosen { get; set; }

    public void PopulateScrollSnap(AttachmentManager manager)
    {
        ClearButtons();
        for (int category = 0; category < AttachmentManager.Categories; category++)
        {
            // Leaves out categories whose parts only fit other body variants of the model.
            if (!manager.HasPartsIn(category))
                continue;
            ScrollSnapButton button = contentParent.AddButton("").Object.Add<ScrollSnapButton>();
            button.Chosen = Chosen;
            button.SetNameByCategory(category);
            scrollSnapButtons.Add(button);
            categoryIDs.Add(category);
        }
    }

    public void RefreshAllInteractables(int current)
    {
        foreach (ScrollSnapButton button in scrollSnapButtons)
            button.SetInteractable(current);
    }

    /// <summary>
    /// Sets where the left key leads from the first category of each row, or from the second if the first is the chosen one:
    /// that can't be pressed.
    /// </summary>
    public void LeadLeft(GameObject? to)
    {
        Button? before = null;
        for (int i = 0; i < scrollSnapButtons.Count; i++)
        {
            Button button = scrollSnapButtons[i].Get<Button>()!;
            bool isFirst = i % Columns == 0 || i % Columns == 1 && !before!.Interactable;
            button.ToTheLeft = isFirst ? to : null;
            before = button;
        }
    }

    void ClearButtons()
    {
        foreach (ScrollSnapButton button in scrollSnapButtons)
        {
            button.Object.SetParent(null, false);
            GameObject.Destroy(button.Object);
        }
        scrollSnapButtons.Clear();
        categoryIDs.Clear();
    }
}
