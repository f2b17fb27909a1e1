using System.Collections;

namespace Vostrane.Game;

/// <summary>List of the catalogue's rims as pictures, and the variants of the chosen one.</summary>
public sealed class RimLister : Component
{
    /// <summary>Seconds after the last press before a variant is tried on: those passed over never are.</summary>
    const float VariantPause = 0.25f;

    List<RimEntry> RimEntries = [];
    public ScrollView View = null!;

    /// <summary>Puts a rim with a variant on the vehicle; false while the last one isn't finished.</summary>
    public Func<int, int, bool>? Try { get; set; }

    /// <summary>The chosen rim's name and variant, with a button for the next variant on either side.</summary>
    public GameObject VariantSelector = null!;
    public Text VariantSelectorText = null!;

    /// <summary>Says that the rim takes the build's paint.</summary>
    public GameObject PaintImage = null!;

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

    /// <summary>Tries on the rim that was pressed.</summary>
    public void OnClick(int id)
    {
        if (Try!(id, 0))
            Mark(id, 0);
    }

    /// <summary>Marks the rim that an axle wears.</summary>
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
            $"#{currentId + 1}  {rim.rimName}"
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
        // Wheels that are still being built don't make the player press again.
        while (!Try!(currentId, bufferedVariant))
            yield return null;
    }
}
