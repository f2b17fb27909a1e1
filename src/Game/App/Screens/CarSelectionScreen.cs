using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The garage: names the vehicle in view, shows what it can do, and steps through the yard.</summary>
static class CarSelectionScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        root.AddTouchArea(ui);
        GameObject page = root.AddPage(T("Garage"), () => ui.ShowMenuEnum(MenusEnum.MainMenu));
        Row middle = page.AddRow("Middle");
        middle.Growing();
        middle.Object.AddSpace();
        GameObject facts = middle.Object.AddPanel();
        facts.Get<RectArea>()!.Least = new Vector2(420, 0);
        Text name = facts.AddText("", TextStyle.Title);
        Text place = facts.AddText("", TextStyle.Small, Tone.Quiet);
        facts.AddDivider();
        Text distance = facts.AddFact(T("Odometer"), "");
        Text engine = facts.AddFact(T("Engine"), "");
        Text power = facts.AddFact(T("Power"), "");
        Text weight = facts.AddFact(T("Weight"), "");
        Row foot = page.AddRow("Foot");
        foot.Object.AddButton("", () => ui.SwitchCar(false), icon: "left");
        foot.Object.AddButton("", () => ui.SwitchCar(true), icon: "right");
        foot.Object.AddSpace();
        foot.Object.AddButton(
            T("Drive"),
            () => ui.ShowMenuEnum(MenusEnum.LevelSelectionMenu),
            ButtonKind.Main,
            "map"
        );

        Action refresh = Refresh;
        ui.YardChanged += refresh;
        root.Add<WhenDestroyed>().Act = () => ui.YardChanged -= refresh;
        Refresh();

        void Refresh()
        {
            GarageManager garage = GarageManager.Instance;
            VehiclePreset build = garage.GetActiveVehiclePreset();
            name.Content =
                build.vehicleName.Length > 0 ? build.vehicleName : ModelName(build.modelId);
            place.Content =
                $"{garage.activeGarageId + 1}/{Math.Min(garage.garageData.ownedVehicles!.Count, 6)}";
            bool miles = Preferences.GetBool("imperial");
            distance.Content = FormattableString.Invariant(
                $"{build.kilometrage * (miles ? 0.62f : 1):##00000.0} {(miles ? "mi" : "km")}"
            );
            if (ui.startGame == null || ui.startGame!.selectedCar == null)
                return;
            Drivetrain drive = ui.startGame.selectedCar!.Get<Drivetrain>()!;
            engine.Content = T(drive.myEngine.ToString());
            power.Content = FormattableString.Invariant($"{drive.maxPower:0} hp");
            weight.Content = FormattableString.Invariant(
                $"{ui.startGame.selectedCar.Get<RigidBody>()!.Mass:0} kg"
            );
        }
    }

    static string ModelName(int model) =>
        ((DefaultAttachmentData.ReadableVehicleNames)model).ToString().Replace('_', ' ');
}
