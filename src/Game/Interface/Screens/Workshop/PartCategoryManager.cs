namespace Vostrane.Game;

/// <summary>
/// A row of buttons in the parts menu that choose a category of parts. Categories without parts for this vehicle are left
/// out.
/// </summary>
public sealed class PartCategoryManager : Component
{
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
