using System.Collections;

namespace Vostrane.Game;

/// <summary>Shows the available rims as pictures, and the variants of the selected rim.</summary>
public sealed class RimLister : Component
{
    /// <summary>
    /// Seconds to wait after the last click before a variant is shown on the vehicle, so that skipped variants are never
    /// loaded.
    /// </summary>
    const float VariantPause = 0.25f;

    List<RimEntry> RimEntries = [];
    public ScrollView View = null!;

    /// <summary>Previews a rim and its variant on the vehicle. Returns false if the previous change isn't finished yet.</summary>
    public Func<int, int, bool>? Try { get; set; }

    /// <summary>The selected rim's name and variant, between arrow buttons for the previous and the next variant.</summary>
    public GameObject VariantSelector = null!;
    public Text VariantSelectorText = null!;

    /// <summary>Icon that shows that the rim can be painted in the vehicle's colour.</summary>
    public GameObject PaintImage = null!;

    /// <summary>Whether the previewed wheels can be bought now: true while the menu shows the button for it.</summary>
    public Func<bool>? CanBuy { get; set; }

    /// <summary>Asks the player whether to buy the previewed wheels.</summary>
    public Action? Buy { get; set; }

    int currentId;
    int bufferedVariant;
    double lastInputTime;
    Routine? applying;

    static List<RimInfo> Rims => RimInfoContainer.All.rimInfos;

    public void Spawn(GameObject grid)
    {
        for (int id = 0; id < Rims.Count; id++)
            if (Rims[id].prefabPaths is [var first, ..] variants)
                RimEntries.Add(RimEntry.Add(grid, this, id, first, variants.Length));
    }

    /// <summary>Previews the rim that was clicked. A second click on it asks whether to buy it.</summary>
    public void OnClick(int id)
    {
        if (id == currentId && CanBuy!())
            Buy!();
        else if (Try!(id, 0))
            Mark(id, 0);
    }

    /// <summary>Shows on each rim what it costs.</summary>
    /// <param name="priceOf">Returns a rim's price in points.</param>
    public void ShowPrices(Func<int, int> priceOf)
    {
        foreach (RimEntry entry in RimEntries)
            entry.ShowPrice(priceOf(entry.myIndex));
    }

    /// <summary>Highlights the rim that belongs to the given wheels, and shows its variant.</summary>
    public void Show(WheelParts parts) => Mark(parts.Rim, parts.Variant);

    void Mark(int id, int variant)
    {
        (currentId, bufferedVariant) = (id, variant);
        foreach (RimEntry entry in RimEntries)
        {
            entry.myButton.IsChosen = entry.myIndex == id;
            if (entry.myButton.IsChosen)
                View.Show(entry.myButton.Area);
        }
        foreach (Button step in VariantSelector.GetAllInChildren<Button>(true))
            step.Object.Active = Rims[id].prefabPaths.Length > 1;
        ShowVariant();
    }

    void ShowVariant()
    {
        RimInfo rim = Rims[currentId];
        VariantSelectorText.Content =
            $"#{currentId + 1}  {Labels.T("rim_" + rim.rimName)}"
            + (
                rim.prefabPaths.Length > 1
                    ? $"  {bufferedVariant + 1}/{rim.prefabPaths.Length}"
                    : ""
            );
    }

    public void CycleVariant(bool forwards)
    {
        int count = Rims[currentId].prefabPaths.Length;
        bufferedVariant = (bufferedVariant + (forwards ? 1 : count - 1)) % count;
        lastInputTime = Clock.Time;
        ShowVariant();
        StopRoutine(applying);
        applying = StartRoutine(ApplyVariant());
    }

    IEnumerator ApplyVariant()
    {
        while (Clock.Time < lastInputTime + VariantPause)
            yield return null;
        // Retries until the previous change of wheels is finished, so that the player needn't click again.
        while (!Try!(currentId, bufferedVariant))
            yield return null;
    }
}
