using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// Lets the player reorder his vehicles in the yard and garage. A click picks up a vehicle; a click on another one puts it in
/// that one's position.
/// </summary>
sealed class GarageOrderManager : Screen
{
    // YardParent holds the list of the vehicles that stand in the yard; GarageParent holds the list of those that are kept in
    // the garage because the yard is full.
    public GameObject YardParent { get; }
    public GameObject GarageParent { get; }
    readonly Text YardAmtText;
    readonly Text GarageAmtText;

    /// <summary>The row of the vehicle that the player has picked up; null if none.</summary>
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

    /// <summary>Picks up this row's vehicle; if another one is already picked up, puts that one into this row's position.</summary>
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

    /// <summary>Moves vehicles between yard and garage until the yard is full but not overfull, then saves the new order.</summary>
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
