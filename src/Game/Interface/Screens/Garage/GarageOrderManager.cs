using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// The vehicles in the yard and their order. One is picked up with a click and put down in the place of
/// another, or behind the last of a list.
/// </summary>
sealed class GarageOrderManager : Screen
{
    // Hold the vehicles in the yard, and those that wait in the garage.
    public GameObject YardParent { get; }
    public GameObject GarageParent { get; }
    readonly Text YardAmtText;
    readonly Text GarageAmtText;

    /// <summary>The vehicle in the player's hand.</summary>
    Button? held;
    bool isChanged;

    static List<VehiclePreset> Owned => GarageManager.Instance.garageData.ownedVehicles!;

    int Places => Ui.YardWalk.YardPlaces;

    public GarageOrderManager(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog(T("YardOrder"), T("YardOrderBody"), Room.Huge);
        GameObject lists = panel.AddVehicleList();
        (YardAmtText, YardParent) = AddPart("InYard");
        (GarageAmtText, GarageParent) = AddPart("InGarage");
        panel.AddWayBack(ui, root).Clicked += Leave;

        (Text, GameObject) AddPart(string id)
        {
            Text count = lists.AddFact(T(id), "");
            return (count, lists.AddVehicleGrid());
        }
    }

    protected override void Open()
    {
        (held, isChanged) = (null, false);
        Fill(YardParent, Owned.Take(Places));
        Fill(GarageParent, Owned.Skip(Places));
        ShowCounts();
    }

    void Fill(GameObject parent, IEnumerable<VehiclePreset> builds)
    {
        foreach (GameObject old in parent.Children.ToArray())
            GameObject.Destroy(old);
        foreach (VehiclePreset build in builds)
        {
            Button row = parent.AddVehicle(build);
            row.Object.Add<GarageOrderElement>().thisPreset = build;
            row.OnClick = () => Pick(row);
        }
    }

    /// <summary>Takes a vehicle in hand, or puts the one in hand down before this one.</summary>
    void Pick(Button row)
    {
        if (held == null)
        {
            (held = row).IsChosen = true;
            return;
        }
        held!.IsChosen = false;
        if (held != row)
        {
            int place = row.Object.SiblingIndex;
            held.Object.SetParent(row.Object.Parent, false);
            held.Object.SiblingIndex = place;
            RefreshLists();
        }
        held = null;
    }

    /// <summary>
    /// Fills the yard's list up to its number of places, moves the rest to the garage, and applies the new order.
    /// </summary>
    void RefreshLists()
    {
        while (Count(YardParent) < Places && Count(GarageParent) > 0)
            GarageParent.Children[0].SetParent(YardParent, false);
        while (Count(YardParent) > Places)
        {
            GameObject last = YardParent.Children[^1];
            last.SetParent(GarageParent, false);
            last.SiblingIndex = 0;
        }
        VehiclePreset[] order =
        [
            .. YardParent
                .Children.Concat(GarageParent.Children)
                .Select(static row => row.Get<GarageOrderElement>()!.thisPreset),
        ];
        for (int i = 0; i < order.Length; i++)
            Owned[i] = order[i];
        ShowCounts();
        isChanged = true;
        NativeManager.SaveData(false, false);
    }

    static int Count(GameObject list) => list.Children.Count;

    void ShowCounts()
    {
        YardAmtText.Content = $"{Count(YardParent)}";
        GarageAmtText.Content = $"{Count(GarageParent)}";
    }

    /// <summary>Closes the window; the yard then shows the new order.</summary>
    public void Leave()
    {
        if (isChanged)
            Ui.YardWalk.ShowNewOrder();
        isChanged = false;
    }
}
