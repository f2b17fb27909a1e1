namespace Vostrane.Game;

/// <summary>The list of parts in the selected category, from which the player chooses one.</summary>
public sealed class PartsLister : Component
{
    List<PartEntry> PartEntries = [];
    public GameObject entryParent = null!;

    /// <summary>Called when the player presses a part in the list, with that part's id.</summary>
    public Action<int>? Chosen { get; set; }

    AttachmentManager? manager;

    /// <summary>The chosen part's number in the list, as in "3/12".</summary>
    public string Place =>
        $"{PartEntries.FindIndex(e => e.myIndex == manager!.tempAttachmentIndex) + 1}/{PartEntries.Count}";

    /// <summary>The chosen part's entry in the list; null if there is none.</summary>
    public GameObject? Selected =>
        PartEntries.Find(e => e.myIndex == manager!.tempAttachmentIndex)?.Object;

    /// <summary>
    /// Lists the parts of a category. Those with an index in marked get a star, because they belong to an equipment package.
    /// </summary>
    public void Spawn(AttachmentManager shown, int[] marked)
    {
        manager = shown;
        foreach (PartEntry old in PartEntries)
            GameObject.Destroy(old.Object);
        PartEntries.Clear();
        for (int id = 0; id < shown.amountsOfAttachments[shown.tempType]; id++)
            if (shown.PartExists(shown.tempType, id))
                PartEntries.Add(PartEntry.Add(entryParent, id, marked.Contains(id), Chosen));
    }

    /// <summary>Shows for each part whether it is fitted, owned or for sale, and highlights the selected one.</summary>
    public void Refresh()
    {
        foreach (PartEntry entry in PartEntries)
        {
            entry.Show(manager!);
            // The list's height changes with the number of buttons below it, so scroll the selected part into view again.
            if (entry.myIndex == manager!.tempAttachmentIndex)
                entryParent.GetInParents<ScrollView>(true)!.Show(entry.Get<RectArea>()!);
        }
    }
}
