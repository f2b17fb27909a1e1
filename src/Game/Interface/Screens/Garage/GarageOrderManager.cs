namespace Vostrane.Game;

/// <summary>
/// Which vehicles stand in the yard, and in which order. One is picked up with a click and put down in the place of
/// another, or behind the last of a list.
/// </summary>
public sealed class GarageOrderManager : Component
{
    // Hold the vehicles in the yard, and those that wait in the garage.
    public GameObject YardParent = null!;
    public GameObject GarageParent = null!;
    public Text YardAmtText = null!;
    public Text GarageAmtText = null!;

    /// <summary>The vehicle in the player's hand.</summary>
    Button? held;
    bool isChanged;

    static List<VehiclePreset> Owned => GarageManager.Instance.garageData.ownedVehicles!;

    static int Places => UIManager.GetInstance()!.YardWalk.YardPlaces;

    public void Init()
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

    /// <summary>The yard takes as many as it has places for; then the new order holds.</summary>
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

    /// <summary>The yard shows the new order when the player has left this window.</summary>
    public void Leave()
    {
        if (isChanged)
            UIManager.GetInstance()?.YardWalk.ShowNewOrder();
        isChanged = false;
    }
}
