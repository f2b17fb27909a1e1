namespace Vostrane.Game;

/// <summary>The part of this class that reads which vehicles the dealership sells, and finds ready-built ones by name.</summary>
public partial class MenuGarageCarSpawner
{
    /// <summary>
    /// The lists of vehicles between which the player can switch in the dealership. The last one contains his own vehicles.
    /// </summary>
    public enum ShopMode
    {
        Stock = 0,
        Crawlers = 1,
        Allrounders = 2,
        Racers = 3,
        Brawlers = 4,
        Premium = 5,
        OwnedShowroom = 6,
    }

    public List<PrebuiltVehicleInfo> Stocks { get; private set; } = [];
    List<PrebuiltVehicleInfo> Crawlers = [];
    List<PrebuiltVehicleInfo> Allrounders = [];
    public List<PrebuiltVehicleInfo> Racers = [];
    List<PrebuiltVehicleInfo> Brawlers = [];
    List<PrebuiltVehicleInfo> Premiums = [];

    /// <summary>Which of its lists of vehicles the dealership shows at present.</summary>
    public ShopMode currentMode;

    /// <summary>
    /// Model numbers of the three vehicles that players can restore, one for each series of story missions and in the same
    /// order. They are the last three stock vehicles.
    /// </summary>
    static int[] ProjectModels => SpecialMissionManager.vehicleIds;

    public List<PrebuiltVehicleInfo> ListOf(ShopMode mode) =>
        mode switch
        {
            ShopMode.Stock => Stocks,
            ShopMode.Crawlers => Crawlers,
            ShopMode.Allrounders => Allrounders,
            ShopMode.Racers => Racers,
            ShopMode.Brawlers => Brawlers,
            ShopMode.Premium => Premiums,
            _ => [],
        };

    /// <summary>The offer for the vehicle on show; null in the list of the player's own vehicles.</summary>
    PrebuiltVehicleInfo? Offer => ListOf(currentMode).ElementAtOrDefault(shopCarIndex);

    /// <summary>Positions, in the dealership's list on show, of the vehicles that are marked as new.</summary>
    public int[] NewIds =>
        [
            .. ListOf(currentMode)
                .Index()
                .Where(static offer => offer.Item.isNew)
                .Select(static offer => offer.Index),
        ];

    /// <summary>
    /// Reads the vehicles for sale from a text file. Each entry has a model number or the name of a ready-built vehicle, and
    /// the accepted currencies.
    /// </summary>
    void ReadLists()
    {
        string file = System.IO.Path.Combine(Resources.Folder, "Shop", "lists.txt");
        SectionText text = SectionText.Read(file, "Shop/lists.txt");
        foreach (ShopMode mode in Enum.GetValues<ShopMode>())
        {
            List<PrebuiltVehicleInfo> list = ListOf(mode);
            foreach ((int line, string name, string value) in text.Section($"{mode}").Entries())
            {
                string[] ways = value.Split(' ');
                bool Is(string way) => ways.Contains(way);
                if (mode == ShopMode.Stock && int.TryParse(name, out int model))
                {
                    if (VehicleFactory.HasBody(model))
                        list.Add(new(model, Is("points"), Is("gold"), Is("parts"), Is("new")));
                }
                else if (Resources.Load<TextAsset>($"Shop/{name}") is { } build)
                    list.Add(new(build, Is("points"), Is("gold"), Is("parts"), Is("new")));
                else
                    text.Report(line, $"there is no build {name}");
            }
        }
        text.Problems.ForEach(Log.Error);
        foreach (int model in ProjectModels)
            Stocks.Add(new(model, true, true, false, false));
    }

    /// <summary>
    /// Updates which of the three restorable vehicles the dealership sells: each is for sale once the player has finished
    /// restoring his own.
    /// </summary>
    void RefreshBuyables()
    {
        for (int track = 0; track < ProjectModels.Length; track++)
        {
            bool isRestored = SpecialMissionManager.StageOf(track) >= GarageManager.ProjectSteps;
            Stocks[^(ProjectModels.Length - track)].Offer(isRestored);
        }
    }

    /// <summary>Finds a ready-built vehicle by its name, or creates a stock vehicle if the name is a model number.</summary>
    public bool GetVehiclePreset(string name, out VehiclePreset? preset)
    {
        preset = int.TryParse(name, out int model)
            ? new VehiclePreset(model, true, 0)
            : FindPreset(name, out _, out _);
        return preset is not null;
    }

    /// <summary>
    /// Finds a ready-built vehicle by its name, with the dealership list and the index where it is sold. For vehicles of
    /// daily events, the list is Stock.
    /// </summary>
    public VehiclePreset? FindPreset(string presetName, out ShopMode mode, out int place)
    {
        // If a name occurs twice, its last entry counts.
        foreach (
            ShopMode list in (ReadOnlySpan<ShopMode>)
                [
                    ShopMode.Premium,
                    ShopMode.Allrounders,
                    ShopMode.Brawlers,
                    ShopMode.Crawlers,
                    ShopMode.Racers,
                ]
        )
        {
            place = ListOf(list).FindLastIndex(offer => offer.preset?.Name == presetName);
            mode = list;
            if (place >= 0)
                return GarageManager.Instance.DeserializeJsonPreset(ListOf(list)[place].preset!);
        }
        (mode, place) = (ShopMode.Stock, -1);
        return DailyEvent.Current.ReadEventVehicle(presetName);
    }
}
