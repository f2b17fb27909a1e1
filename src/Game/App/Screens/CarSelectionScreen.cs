/*
 * Builds the garage page once and lets the local Refresh fill it from the garage's data and the
 * selected vehicle. Refresh runs at the end of Build and again whenever ui.YardChanged fires,
 * until the screen is destroyed. Several widgets are handed to fields of UIManager, whose other
 * methods fill or hide them. Picking a vehicle in the strip and pressing Drive both lead to the
 * choice of level.
 */
using System.Globalization;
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
        // Refresh leaves the index, the name and the odometer alone; they start empty and are
        // reached through these fields of ui.
        ui.CarIndexText = facts.AddText("", TextStyle.Small, Tone.Quiet);
        ui.CarNameText = facts.AddText("", TextStyle.Title);
        // With large letters not all of it has room.
        GameObject figures = facts.AddScroll();
        figures.Get<Column>()!.Padding = Vector2.Zero;
        // SetupStats fills the panel through this field and returns early as long as it is null.
        ui.StatsPanel = new VehicleStatsPanel(figures);
        figures.AddDivider();
        ui.CarOdoText = figures.AddFact(T("Odometer"), "");
        Text power = figures.AddFact(T("EnginePower"), "");
        Text weight = figures.AddFact(T("Weight"), "");
        Row care = figures.AddRow("Care");
        Button wash = care.Object.AddButton(T("Wash"), ui.AttemptClean, icon: "wash").Growing();
        Button repair = care
            .Object.AddButton(T("Repair"), ui.RepairVehicle, icon: "wrench")
            .Growing();
        ui.WashButton = wash.Object;
        Row foot = page.AddRow("Foot");
        foot.Gap = 24;
        Strip yard = foot.Object.AddStrip().Growing();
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
        // PrepareMenu shows this button only if the player owns at least one project, and decides
        // it anew each time this menu is prepared.
        ui.projectButton = ways
            .Object.AddButton(
                T("Projects"),
                () => ui.ShowMenuEnum(MenusEnum.ProjectVehicle),
                icon: "wrench"
            )
            .Object;
        ways.Object.AddButton(T("Drive"), Drive, ButtonKind.Main, "play");
        root.AddMenuKeys(steps: "KeyNextTruck");

        // The service outlives this screen, so the handler has to be taken off when the screen
        // goes; otherwise YardChanged would still call Refresh for widgets that are destroyed.
        Action refresh = Refresh;
        ui.YardChanged += refresh;
        root.Add<WhenDestroyed>().Act = () => ui.YardChanged -= refresh;
        Refresh();

        void Drive() => ui.ShowMenuEnum(MenusEnum.LevelSelectionMenu);

        void Refresh()
        {
            GarageManager garage = GarageManager.Instance;
            List<VehiclePreset> owned = garage.garageData.ownedVehicles!;
            // With 12 vehicles and 8 places the strip shows the first 8 and the button for the
            // yard's order appears; with 5 vehicles it shows 5 and that button is hidden.
            int shown = Math.Min(owned.Count, ui.YardPlaces);
            VehiclePreset build = garage.GetActiveVehiclePreset();
            yard.Items.Clear();
            for (int i = 0; i < shown; i++)
                yard.Items.Add((ui.PortraitOf(i), VehicleNames.Of(owned[i])));
            yard.Value = garage.activeGarageId;
            all.Active = owned.Count > shown;
            // Dirt of 0.01 or less counts as clean. The button also stays away while a wash is
            // under way.
            wash.Object.Active = build.dirtiness > 0.01f && !ui.washing;
            repair.Object.Active = ui.NeedsRepair;
            // Without a vehicle in view, power and weight keep their last texts; the strip and the
            // buttons are up to date by then.
            if (ui.startGame == null || ui.startGame!.selectedCar == null)
                return;
            // A selected vehicle must carry a Drivetrain and a RigidBody, as neither is checked
            // for null.
            Drivetrain drive = ui.startGame.selectedCar!.Get<Drivetrain>()!;
            power.Content = T("HorsePower", MathF.Round(drive.maxPower));
            // Grouped the same way in every language: 2350 becomes "2,350 kg".
            weight.Content = string.Create(
                CultureInfo.InvariantCulture,
                $"{ui.startGame.selectedCar.Get<RigidBody>()!.Mass:#,0} kg"
            );
        }
    }

    /// <summary>Darkens the lower edge, where the pictures of the yard stand.</summary>
    static void AddFoot(GameObject root)
    {
        GameObject foot = root.AddLayer("Shade");
        // Heights count from the top, so the shade begins 62 hundredths of the way down.
        foot.Get<RectArea>()!.AnchorMin = new Vector2(0, 0.62f);
        foot.Add<Box>().Surface = Surface.Foot;
    }
}
