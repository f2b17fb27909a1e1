using System.Collections;
using Vostrane.Backend;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Shows the truck show's vehicles: puts six at a time on the stands, and turns the camera from one to the next.</summary>
public sealed class ShowVisit(UIManager ui)
{
    /// <summary>
    /// Direction from which the camera looks at a vehicle, in degrees round it from its front. <see cref="Above"/> is how
    /// many degrees the camera looks down.
    /// </summary>
    const float Beside = 34;
    const float Above = 4;

    /// <summary>
    /// Ids of all vehicles in the chosen list of the show, such as the newest entries. Each page shows six of them.
    /// </summary>
    List<string> list = [];

    public ShowVotes Votes => field ??= new();

    public CarShowMode currentMode { get; private set; } = CarShowMode.CurrentLatest;
    public int currentPage { get; private set; }

    /// <summary>The number of vehicles in the present list of the show.</summary>
    public int Count => list.Count;
    public int totalPages => Math.Max(1, (Count + TruckShow.Stands - 1) / TruckShow.Stands);

    /// <summary>
    /// The show's entries whose vehicles are on the stands now. <see cref="currentVehicle"/> is the index of the one in view.
    /// </summary>
    public List<ShowEntry> Entries { get; private set; } = [];
    public int currentVehicle { get; private set; }

    public ShowEntry? Current => Entries.ElementAtOrDefault(currentVehicle);

    CarShowSpawner? Stands => ui.Opening.MenuContext.Living()?.Show;

    public GameObject? CurrentCar =>
        Stands.Living()?.spawnedShowCars.ElementAtOrDefault(currentVehicle);

    /// <summary>A small picture of the vehicle on the stand with the given index; null if there is no picture.</summary>
    public Texture? PictureOf(int place) => Stands.Living()?.Pictures.ElementAtOrDefault(place);

    /// <summary>Opens the truck show with this week's vehicles on the stands.</summary>
    public void Enter() => Open(TruckShow.FirstMode(), MenusEnum.CarShowMode);

    /// <summary>
    /// Opens one of the truck show's lists, such as the latest or the best rated vehicles, and shows its vehicles one at a
    /// time.
    /// </summary>
    public void Look(CarShowMode mode) => Open(mode, MenusEnum.CarShow);

    void Open(CarShowMode mode, MenusEnum menu) => Go(mode, null, 0, menu);

    public void CyclePage(bool forwards) =>
        Go(
            currentMode,
            list,
            (currentPage + (forwards ? 1 : totalPages - 1)) % totalPages,
            MenusEnum.CarShow
        );

    /// <summary>
    /// Shows a page of one of the truck show's lists: puts its vehicles on the stands and opens a menu. The player must be
    /// logged in.
    /// </summary>
    /// <param name="mode">The list to show.</param>
    /// <param name="known">The ids of the vehicles in this list; null to fetch them.</param>
    /// <param name="page">The page of the list, from 0.</param>
    /// <param name="menu">The menu that opens.</param>
    void Go(CarShowMode mode, List<string>? known, int page, MenusEnum menu)
    {
        if (!BackendLogin.Instance.LoggedIn)
            ui.ShowSmallInfoModalWithGetText("notLoggedIn");
        else if (!ui.darkening && ui.Yard is { initialized: true } && Stands is { } stands)
            ui.StartRoutine(Bring(stands, mode, known, page, menu));
    }

    IEnumerator Bring(
        CarShowSpawner stands,
        CarShowMode mode,
        List<string>? known,
        int page,
        MenusEnum menu
    )
    {
        ui.darkening = true;
        string trouble = "";
        try
        {
            yield return ui.FadeIn(0.2f);
            if (known == null)
                TruckShow.FetchList(mode, ids => known = ids, () => trouble = "ShowUnreachable");
            while (known == null && trouble == "")
                yield return null;
            List<ShowEntry>? found = null;
            if (known != null)
                TruckShow.Fetch(
                    [.. known.Skip(page * TruckShow.Stands).Take(TruckShow.Stands)],
                    entries => found = entries,
                    () => trouble = "ShowUnreachable"
                );
            while (found == null && trouble == "")
                yield return null;
            // If the chosen list has no vehicles, the player gets a message instead of the list. The show's start menu is
            // different: it opens even without vehicles.
            if (known is { Count: 0 } && menu == MenusEnum.CarShow)
                trouble = "NoSubmissionsYet";
            if (trouble == "")
            {
                (currentMode, list, currentPage) = (mode, known!, page);
                (Entries, currentVehicle) = (found!, 0);
                yield return stands.Spawn(Entries);
                ui.ShowMenuEnum(menu);
                Aim(true);
                yield return Wait.RealSeconds(0.25f);
            }
            yield return ui.FadeOut(0.2f);
        }
        finally
        {
            ui.EndDarkness();
        }
        if (trouble != "")
            ui.ShowSmallInfoModalWithGetText(trouble);
    }

    /// <summary>Turns the camera to one of the six vehicles on the stands.</summary>
    public void SelectCar(int place)
    {
        if (place == currentVehicle || place >= Entries.Count)
            return;
        currentVehicle = place;
        ui.PlayNavigation();
        Aim(false);
    }

    /// <summary>
    /// Rates the vehicle in view with the given number of stars. Every tenth vehicle that the player rates earns him a
    /// reward: returns how many he has rated since the last one, or 0 if this rating has just earned it. Returns null if he
    /// had rated this vehicle before.
    /// </summary>
    public int? Rate(int stars) => Votes.Rate(Current!.Item.Id, stars, TakeVotes);

    void TakeVotes(PlayerItem item)
    {
        int place = Entries.FindIndex(entry => entry.Item.Id == item.Id);
        if (place < 0)
            return;
        Entries[place] = Entries[place] with { Item = item };
        ui.RefreshMenu();
    }

    /// <summary>Selects a vehicle on show when it is tapped.</summary>
    internal void SelectShowCar(VehicleInfo vehicle)
    {
        if (Stands.Living()?.spawnedShowCars.IndexOf(vehicle.Object) is >= 0 and int place)
            SelectCar(place);
    }

    /// <summary>
    /// Degrees from the vehicle's nose at which the camera stands. It changes to the other side (negative) if the windscreen
    /// would reflect the sun into the camera.
    /// </summary>
    static float SideOf(float heading)
    {
        const float Glare = 10;
        float sun = MathF.Atan2(Sky.ToSun.X, Sky.ToSun.Z) * Angles.ToDegrees;
        float camera = heading - Beside;
        float between = camera + Angles.Difference(camera, sun) / 2;
        return MathF.Abs(Angles.Difference(heading, between)) < Glare ? -Beside : Beside;
    }

    void Aim(bool atOnce)
    {
        if (CurrentCar is { } car && car != null)
        {
            ui.Yard!.SetCameraPosition(car);
            ui.Viewpoint.Face(car.EulerAngles.Y + 180 - SideOf(car.EulerAngles.Y), Above);
            if (atOnce)
                ui.Dealership.PutCameraBefore(car);
        }
        else if (Current != null)
            ui.ShowInfo(Labels.T("MissingVehicle"));
        ui.RefreshMenu();
    }

    /// <summary>Leaves the truck show, and returns to the yard where the player's own vehicles stand.</summary>
    public void GoBack()
    {
        if (!ui.darkening && ui.Yard is { } yard)
            ui.StartRoutine(Leave(yard));
    }

    IEnumerator Leave(MenuGarageCarSpawner yard)
    {
        ui.darkening = true;
        try
        {
            yield return ui.FadeIn(0.2f);
            Clear();
            yard.SelectOwnedCar(yard.garageIndex, out float yaw);
            ui.Viewpoint.Face(yaw);
            ui.ShowMenuEnum(MenusEnum.MainMenu);
            yield return ui.FadeOut(0.2f);
        }
        finally
        {
            ui.EndDarkness();
        }
    }

    void Clear()
    {
        Stands.Living()?.Despawn();
        Entries = [];
    }

    /// <summary>The price, in gold, of a copy of the vehicle in view, a winner of the truck show.</summary>
    public int PriceOfCopy =>
        CurrentCar.Living()?.Get<VehicleInfo>() is { vehiclePreset: not null } vehicle
            ? VehicleOffer.For(vehicle.vehiclePreset!, vehicle, false, false).PriceIn(Currency.Gold)
            : 0;

    /// <summary>
    /// Sells the player a copy of the vehicle in view, a winner of the truck show, and takes him to the garage with it.
    /// </summary>
    public void BuyCopy()
    {
        if (Current is not { } winner || PriceOfCopy is not (> 0 and int price))
            return;
        VehiclePreset build = winner.TakeCopy();
        ui.Checkout.Sell(
            Labels.T("BuyVehicleQ", VehicleNames.Of(build)),
            new Order(new Goods.ReadyVehicle(build), Currency.Gold, price)
            {
                Report = ("Vehicle", build.vehicleName),
            },
            () =>
            {
                Votes.Own(winner.Item.Id);
                ui.UISM.Living()?.PlayKaching();
                GameEventLogger.LogEvent(
                    GameEventLogger.eventType.VehBuy,
                    $"Processing car purchase {build.vehicleName}"
                );
                Analytics.DesignEvent("Purchase:Vehicle:" + build.vehicleName);
                ui.StartRoutine(LeaveWithCopy());
            }
        );
    }

    IEnumerator LeaveWithCopy()
    {
        ui.darkening = true;
        yield return ui.FadeIn(0.2f);
        Clear();
        ui.YardWalk.EnterGarage();
        yield return ui.YardWalk.RebuildYard(ui.Yard!, 0, null);
    }
}
