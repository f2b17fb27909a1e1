using System.Collections;
using static Vostrane.Game.MenuGarageCarSpawner;

namespace Vostrane.Game;

/// <summary>The row of images with all vehicles in the dealership's list. It scrolls to the one on show.</summary>
public sealed class DealershipLister : BaseComponent
{
    const float scrollSpeed = 3;

    /// <summary>Parent object of the row's buttons.</summary>
    public GameObject entryParent = null!;
    public ScrollView scrollRect = null!;
    List<DealershipEntry> DealershipEntries = [];

    /// <summary>
    /// Whether the row of cards is scrolling by itself to the position <see cref="targetNormalizedPosition"/>, from 0 (start)
    /// to 1 (end).
    /// </summary>
    bool isScrolling;
    float targetNormalizedPosition;

    /// <summary>Index of the vehicle on show.</summary>
    int shown;
    Routine? filling;

    protected override void OnCreated() => scrollRect.DragBegan += () => isScrolling = false;

    /// <summary>Fills the list with the vehicles of the dealership's current section: those for sale, or the player's own.</summary>
    public void Spawn(MenuGarageCarSpawner yard)
    {
        shown = yard.shopCarIndex;
        if (yard.currentMode == ShopMode.OwnedShowroom)
            Spawn(GarageManager.Instance.garageData.ownedVehicles!);
        else
            Spawn(yard.ListOf(yard.currentMode), yard.currentMode == ShopMode.Stock);
    }

    void Spawn(List<VehiclePreset> presets) => Fill(presets.Count, i => (presets[i], null), false);

    void Spawn(List<PrebuiltVehicleInfo> prebuilts, bool stock) =>
        Fill(prebuilts.Count, i => (BuildOf(prebuilts[i]), prebuilts[i]), stock);

    /// <summary>Fills the list with cards.</summary>
    /// <param name="count">The number of vehicles.</param>
    /// <param name="entry">Returns a vehicle's build, and the offer to buy it; null for one that the player already owns.</param>
    /// <param name="stock">Whether they are stock vehicles.</param>
    void Fill(
        int count,
        Func<int, (VehiclePreset Build, PrebuiltVehicleInfo? Offer)> entry,
        bool stock
    )
    {
        StopRoutine(filling);
        Clear();
        filling = StartRoutine(Steps());

        // Adds a few cards in each frame: reading a vehicle's build takes too long to add them all at once.
        IEnumerator Steps()
        {
            for (int i = 0; i < count; i++)
            {
                (VehiclePreset build, PrebuiltVehicleInfo? offer) = entry(i);
                DealershipEntry made = DealershipEntry.Make(
                    entryParent,
                    build,
                    offer?.preset?.Name,
                    LevelOf(build),
                    i,
                    offer is { isNew: true },
                    stock
                );
                if (offer is not null)
                    made.ShowPrice(UIManager.GetInstance()!.Yard!.PriceOf(offer, build));
                made.SetInteractable(i != shown);
                DealershipEntries.Add(made);
                if (i % (count / 10 + 5) == 0)
                    yield return null;
            }
            // The strip keeps its place from an earlier visit, which may be far from the vehicle on show. Where the new cards
            // lie is known once they have been laid out.
            yield return null;
            Scroll(shown);
        }
    }

    void Clear()
    {
        foreach (DealershipEntry entry in DealershipEntries)
            GameObject.Destroy(entry.Object);
        DealershipEntries = [];
    }

    internal static int LevelOf(VehiclePreset build) => (int)build.OverallLevel();

    /// <summary>Marks the vehicle on show, and brings it into view.</summary>
    public void Scroll(int id)
    {
        shown = id;
        for (int i = 0; i < DealershipEntries.Count; i++)
            DealershipEntries[i].SetInteractable(i != id);
        if (id == 0)
            (targetNormalizedPosition, isScrolling) = (0, true);
        else if (id < DealershipEntries.Count)
            ScrollToChild(DealershipEntries[id].Object.Get<RectArea>()!);
    }

    void ScrollToChild(RectArea child)
    {
        Rect view = scrollRect.Area.Rect;
        Rect content = entryParent.Get<RectArea>()!.Rect;
        float beyond = content.Width - view.Width;
        targetNormalizedPosition =
            beyond <= 0 ? 0 : Maths.Clamp01((child.Rect.X - content.X - child.Rect.Width) / beyond);
        isScrolling = child.Rect.X < view.X || child.Rect.Right > view.Right;
    }

    protected override void OnFrame()
    {
        if (!isScrolling)
            return;
        float way = targetNormalizedPosition - scrollRect.Place;
        isScrolling = MathF.Abs(way) >= 0.001f;
        scrollRect.Place += isScrolling ? way * Maths.Clamp01(scrollSpeed * Clock.RealDelta) : way;
    }
}
