using static Vostrane.Game.Labels;
using static Vostrane.Game.PremiumConsumable;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// The menu for the player's vehicles in the yard. It shows the name and performance of the vehicle in view, has buttons to
/// wash and repair it, and lets the player go to the next one.
/// </summary>
sealed class CarSelectionScreen : Screen
{
    readonly Text CarNameText;
    readonly Text CarIndexText;
    readonly VehicleStatsPanel stats;
    readonly Text CarOdoText;
    readonly Text weight;

    // Texts that say for how many more kilometres the vehicle's two protective coats last: wax and hydro coat.
    readonly Text VehicleWaxAmountText;
    readonly Text VehicleHydrocoatAmountText;

    /// <summary>The player's savings goal and how far he is.</summary>
    readonly Text savings;
    readonly Strip yard;

    // WashButton and RepairButton wash and repair the vehicle. WaxButton and HydroCoatButton apply its two protective coats.
    readonly Button WashButton;
    readonly Button RepairButton;
    readonly Button WaxButton;
    readonly Button HydroCoatButton;
    readonly GameObject all;

    /// <summary>Button that leads to the vehicles that the player is restoring.</summary>
    readonly GameObject projects;

    readonly GameObject workshop;

    /// <summary>Button that enters the vehicle in the truck show, while entries are accepted.</summary>
    readonly Button show;

    public CarSelectionScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        TouchpadUiFinder.AddTo(root);
        // A dark gradient at the lower edge, behind the images of the vehicles in the yard.
        GameObject shade = root.AddLayer("Shade");
        shade.Get<RectArea>()!.AnchorMin = new Vector2(0, 0.62f);
        shade.Add<Box>().Surface = Surface.Foot;
        GameObject page = root.AddPage(T("Garage"), () => ui.ShowMenuEnum(MenusEnum.MainMenu));
        Row middle = page.AddRow("Middle").Growing();
        middle.Across = Align.Stretch;
        VehicleView.Add(root, middle.Object.AddSpace(), true);
        GameObject facts = middle.Object.AddPanel();
        facts.Get<RectArea>()!.Size = new Vector2(440, 0);
        Row head = facts.AddRow("Head");
        CarNameText = head.Object.AddText("", TextStyle.Title).Growing();
        show = head.Object.AddButton(
            "",
            ui.ShowEntrance.PrepForCarShowSubmission,
            ButtonKind.Plain,
            "trophy"
        );
        CarIndexText = head.Object.AddText("", TextStyle.Small, Tone.Quiet);
        // The vehicle's data are in a scroll view, because large letters may need more space than there is.
        GameObject figures = facts.AddScroll(flush: true);
        stats = new VehicleStatsPanel(figures);
        figures.AddDivider();
        CarOdoText = figures.AddFact(T("Odometer"), "");
        weight = figures.AddFact(T("Weight"), "");
        VehicleWaxAmountText = figures.AddFact(T("WaxLeft"), "");
        VehicleHydrocoatAmountText = figures.AddFact(T("HydroCoatLeft"), "");
        savings = facts.AddParagraph("", Tone.Quiet);
        Row trade = facts.AddRow("Trade");
        trade.Object.AddButton(T("Rename"), ui.Dealership.StartRenamingCar).Growing();
        trade.Object.AddButton(T("Sell"), ui.Dealership.AttemptSellVehicle).Growing();
        Button photo = trade.Object.AddButton("", ui.ShowPhotoMode, icon: "camera");
        photo.Explanation = T("PhotoMode");

        Row foot = page.AddRow("Foot");
        (foot.Gap, foot.Across) = (24, Align.End);
        yard = foot.Object.AddStrip().Growing();
        (yard.IsFirst, yard.Missing) = (true, Sprite.Icon("truck"));
        yard.Wanted += ui.YardWalk.WantYardCar;
        yard.Picked += Drive;
        Column care = foot.Object.AddColumn("Care").Wide(Room.Small);
        // The two buttons for protective coats are sometimes hidden, so they come first. The column is aligned at its lower
        // end, so the buttons below them never move.
        WaxButton = care.Object.AddButton("", ui.VehicleCare.WaxVehicle, icon: "wash");
        HydroCoatButton = care.Object.AddButton("", ui.VehicleCare.HydroCoatVehicle, icon: "wash");
        WashButton = care.Object.AddButton(Free("Wash"), ui.VehicleCare.AttemptClean, icon: "wash");
        RepairButton = care.Object.AddButton(
            Free("Repair"),
            ui.VehicleCare.RepairVehicle,
            icon: "wrench"
        );
        Column ways = foot.Object.AddColumn("Ways").Wide(Room.Small);
        all = AddWay("YardOrder", "garage", () => ui.ShowModalEnum(ModalsEnum.GarageManager));
        projects = AddWay("Projects", "wrench", () => ui.ShowMenuEnum(MenusEnum.ProjectVehicle));
        workshop = AddWay("ToWorkshop", "wrench", ui.YardWalk.EnterWorkshop);
        Button drive = ways.Object.AddButton(T("Drive"), Drive, ButtonKind.Main, "play");
        // The way to the right leads over the other vehicles and selects them. Down leads past them, and to the same button each
        // time, not to "Wash" whenever the vehicle is dirty.
        yard.Below = drive.Object;
        // A gamepad's button for "yes" presses this one while a vehicle is selected. Without the sign, players take it for a way to
        // choose the vehicle.
        drive.AddKeySign("", "A", () => yard.HasFocus);
        ui.Lesson.DisableInFtue.Add(page.Parent!.Find("Head")!.GetInChildren<Button>(true)!.Object);
        // On the way back from a page such as the workshop, that page's button stays selected.
        foreach (Button way in ways.Object.GetAllInChildren<Button>(true))
            way.Clicked += () => yard.IsFirst = false;
        // During the tutorial these controls are greyed out, not hidden. If they were hidden, other buttons would take their
        // places and move away again afterwards.
        ui.Lesson.NonInteractableInFtue.AddRange([yard, drive]);
        root.AddBalances(ui);
        ToolTip.Add(root);
        root.AddMenuKeys(steps: "KeyNextTruck", on: yard, does: "Drive");

        // In the yard nobody pays for these, but who has seen prices everywhere else would hesitate.
        static string Free(string id) => $"{T(id)} · {T("Free")}";

        GameObject AddWay(string id, string icon, Action act) =>
            ways.Object.AddButton(T(id), act, icon: icon).Object;
    }

    protected override void Open()
    {
        if ((MenusEnum)Ui.currentMenu is MenusEnum.MainMenu or MenusEnum.VehicleShop)
            yard.IsFirst = true;
        Refresh();
    }

    public override RectArea? NextInLesson(int stage) => workshop.Get<RectArea>();

    void Drive() => Ui.ShowMenuEnum(MenusEnum.LevelSelectionMenu);

    public override void Refresh()
    {
        GarageManager garage = GarageManager.Instance;
        List<VehiclePreset> owned = garage.garageData.ownedVehicles!;
        if (owned.Count == 0)
            return;
        VehiclePreset build = garage.GetActiveVehiclePreset();
        int shown = Math.Min(owned.Count, Ui.YardWalk.YardPlaces);
        yard.Items.Clear();
        for (int i = 0; i < shown; i++)
            yard.Items.Add((Ui.YardWalk.PortraitOf(i), VehicleNames.Of(owned[i])));
        yard.Value = garage.activeGarageId;
        CarNameText.Content = VehicleNames.Of(build);
        CarIndexText.Content = $"{garage.activeGarageId + 1}/{shown}";
        CarOdoText.Content = Labels.Distance(build.kilometrage, "##00000.0");
        bool hasGold = AccountNews.HasExplainedGold;
        savings.Content = SavingsGoal.IsOldNews(hasGold)
            ? ""
            : SavingsGoal.Find()?.Tell(hasGold) ?? "";
        savings.Object.Active = savings.Content != "";
        all.Active = owned.Count > 1;
        show.Explanation = CarShowModeScreen.EnterLabel();
        show.Object.Active = ShowEntrance.IsOpen && !Session.Current.ftueActive;
        projects.Active = garage.garageData.ownedProjects is { Count: > 0 };
        ShowCare(build);
        if (PlayerVehicle.Object == null)
            return;
        GameObject vehicle = PlayerVehicle.Object!;
        stats.Show(vehicle);
        (float heavy, string unit) = Weight(vehicle.Get<RigidBody>()!.Mass);
        weight.Content = $"{Grouped(Maths.Round(heavy))} {unit}";
    }

    /// <summary>
    /// Updates the buttons for washing, for repairs, and for protective coats such as wax. A dirty vehicle must be washed
    /// before it can get a coat.
    /// </summary>
    void ShowCare(VehiclePreset build)
    {
        bool isClean = build.dirtiness <= 0.01f;
        // Buttons are disabled instead of hidden, as the others would move under the mouse.
        WashButton.Interactable = !isClean && !Ui.VehicleCare.washing;
        RepairButton.Interactable = VehicleCare.NeedsRepair;
        Offer(WaxButton, "Wax", ConsumableType.Wax, VehicleWaxAmountText, build.WaxKmsLeft);
        Offer(
            HydroCoatButton,
            "HydroCoat",
            ConsumableType.HydroCoat,
            VehicleHydrocoatAmountText,
            build.HydroCoatKmsLeft
        );

        void Offer(Button button, string id, ConsumableType kind, Text figure, float left)
        {
            int units = VehicleCare.UnitsToApply(kind);
            button.Label = $"{T(id)} x{units}";
            button.Object.Active = isClean && units > 0;
            figure.Object.Parent!.Active = left > 0.1f;
            figure.Content = Labels.Distance(left);
        }
    }

    public override IEnumerable<string> Looks()
    {
        foreach (Button button in (Button[])[WashButton, RepairButton, WaxButton, HydroCoatButton])
            button.Object.Active = true;
        projects.Active = show.Object.Active = true;
        yield return "";
    }
}
