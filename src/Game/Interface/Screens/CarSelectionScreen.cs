using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The garage: names the vehicle in view, shows what it can do, and steps through the yard.</summary>
static class CarSelectionScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        TouchpadUiFinder.AddTo(root);
        AddFoot(root);
        GameObject page = root.AddPage(T("Garage"), () => ui.ShowMenuEnum(MenusEnum.MainMenu));
        Row middle = page.AddRow("Middle").Growing();
        middle.Object.AddSpace();
        GameObject facts = middle.Object.AddPanel();
        facts.Get<RectArea>()!.Size = new Vector2(440, 0);
        Row head = facts.AddRow("Head");
        ui.CarNameText = head.Object.AddText("", TextStyle.Title).Growing();
        ui.CarIndexText = head.Object.AddText("", TextStyle.Small, Tone.Quiet);
        // With large letters not all of it has room.
        GameObject figures = facts.AddScroll();
        figures.Get<Column>()!.Padding = Vector2.Zero;
        VehicleStatsPanel.Add(figures, ui);
        figures.AddDivider();
        ui.CarOdoText = figures.AddFact(T("Odometer"), "");
        Text power = figures.AddFact(T("EnginePower"), "");
        Text weight = figures.AddFact(T("Weight"), "");
        CarSelectionRelay relay = root.Add<CarSelectionRelay>();
        AddCare(relay, figures, ui);
        Row trade = facts.AddRow("Trade");
        trade.Object.AddButton(T("Rename"), relay.Rename).Growing();
        trade.Object.AddButton(T("Sell"), relay.AttemptSellVehicle).Growing();
        Row foot = page.AddRow("Foot");
        foot.Gap = 24;
        Strip yard = foot.Object.AddStrip().Growing();
        yard.IsFirst = true;
        yard.Missing = Sprite.Icon("truck");
        yard.Wanted += ui.WantYardCar;
        yard.Picked += Drive;
        Column ways = foot.Object.AddColumn("Ways").Wide(Room.Small);
        GameObject all = ways
            .Object.AddButton(
                T("YardOrder"),
                () => ui.ShowModalEnum(ModalsEnum.GarageManager),
                icon: "garage"
            )
            .Object;
        ui.projectButton = ways
            .Object.AddButton(
                T("Projects"),
                () => ui.ShowMenuEnum(MenusEnum.ProjectVehicle),
                icon: "wrench"
            )
            .Object;
        ui.FtueUpgradeBtnTarget = ways
            .Object.AddButton(T("ToWorkshop"), relay.GoToGarage, icon: "wrench")
            .Area;
        Button drive = ways.Object.AddButton(T("Drive"), Drive, ButtonKind.Main, "play");
        ui.DisableInFtue.AddRange([
            drive.Object,
            page.Parent!.Find("Head")!.GetInChildren<Button>(true)!.Object,
        ]);
        ui.NonInteractableInFtue.Add(yard);
        root.AddBalances(ui);
        root.AddMenuKeys(steps: "KeyNextTruck");

        Action refresh = Refresh;
        ui.YardChanged += refresh;
        root.Add<WhenDestroyed>().Act = () => ui.YardChanged -= refresh;
        Refresh();

        void Drive() => ui.ShowMenuEnum(MenusEnum.LevelSelectionMenu);

        void Refresh()
        {
            GarageManager garage = GarageManager.Instance;
            List<VehiclePreset> owned = garage.garageData.ownedVehicles!;
            int shown = Math.Min(owned.Count, ui.YardPlaces);
            yard.Items.Clear();
            for (int i = 0; i < shown; i++)
                yard.Items.Add((ui.PortraitOf(i), VehicleNames.Of(owned[i])));
            yard.Value = garage.activeGarageId;
            all.Active = owned.Count > 1;
            if (ui.startGame == null || ui.startGame!.selectedCar == null)
                return;
            Drivetrain drive = ui.startGame.selectedCar!.Get<Drivetrain>()!;
            power.Content = T("HorsePower", MathF.Round(drive.maxPower));
            int kilograms = Maths.Round(ui.startGame.selectedCar.Get<RigidBody>()!.Mass);
            weight.Content = $"{UIManager.Grouped(kilograms)} {T("UnitKilograms")}";
        }
    }

    /// <summary>What keeps the vehicle clean and whole, and how long that holds.</summary>
    static void AddCare(CarSelectionRelay relay, GameObject figures, UIManager ui)
    {
        relay.VehicleWaxAmountText = figures.AddFact(T("Wax"), "");
        relay.VehicleWaxParent = relay.VehicleWaxAmountText.Object.Parent;
        relay.VehicleHydrocoatAmountText = figures.AddFact(T("HydroCoat"), "");
        relay.VehicleHydrocoatParent = relay.VehicleHydrocoatAmountText.Object.Parent;
        Row care = figures.AddRow("Care");
        relay.WashButton = Add(care, "Wash", "wash", relay.AttemptClean);
        relay.RepairButton = Add(care, "Repair", "wrench", relay.Repair);
        Row coats = figures.AddRow("Coats");
        relay.WaxButton = Add(coats, "Wax", "wash", relay.WaxVehicle);
        relay.HydroCoatButton = Add(coats, "HydroCoat", "wash", relay.HydroCoatVehicle);
        ui.WashButton = relay.WashButton.Object;

        static Button Add(Row row, string id, string icon, Action act) =>
            row.Object.AddButton(T(id), act, icon: icon).Growing();
    }

    /// <summary>Darkens the lower edge, where the pictures of the yard stand.</summary>
    static void AddFoot(GameObject root)
    {
        GameObject foot = root.AddLayer("Shade");
        foot.Get<RectArea>()!.AnchorMin = new Vector2(0, 0.62f);
        foot.Add<Box>().Surface = Surface.Foot;
    }
}
