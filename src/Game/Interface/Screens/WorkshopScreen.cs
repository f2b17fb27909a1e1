using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The workshop's first screen: what can be upgraded or changed on the vehicle, and what it can do.</summary>
static class WorkshopScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        (GameObject panel, GameObject below) = root.AddWorkbenchWithFoot(
            ui,
            T("Workshop"),
            ui.Workshop.LeaveWorkshop
        );
        Row head = panel.AddRow("Head");
        Text name = head.Object.AddText("", TextStyle.Heading).Growing();
        head.Object.AddButton("", ui.Workshop.ToggleLightsInMenu, ButtonKind.Plain, "lights");
        GameObject list = panel.AddScroll();
        ui.Workshop.upgradeButtons =
        [
            .. Enumerable.Range(0, 4).Select(id => UpgradeButton.Add(list, id, ui)),
        ];
        ui.Workshop.PartsButton = Add("Parts", "truck", ui.Workshop.ShowPartsMenu);
        ui.Workshop.WheelsButton = Add("Wheels", "tyre", ui.Workshop.ShowTireMenu);
        ui.Workshop.SuspensionButton = Add(
            "SuspensionSetup",
            "suspension",
            ui.Workshop.ShowSuspensionMenu
        );
        Add("Tuning", "gearbox", () => ui.ShowMenuEnum(UIManager.MenusEnum.VehicleSetupMenu));
        ui.Workshop.ColorButton = Add("Paint", "paint", ui.Workshop.ShowColorModal);
        ui.Lesson.FtueWinchBtnTarget = ui.Workshop.upgradeButtons[^1].thisButton.Area;
        ui.Lesson.FtueSetupBtnTarget = ui.Workshop.WheelsButton.Get<RectArea>();
        ui.Lesson.FtuePartsBtnTarget = ui.Workshop.PartsButton.Get<RectArea>();
        VehicleStatsPanel.Add(below.AddPanel(), ui, true);
        root.Add<WhenShown>().Act = () =>
        {
            name.Content = VehicleNames.Of(GarageManager.Instance.GetActiveVehiclePreset());
            ui.Workshop.PrepareCarModMenu();
        };

        GameObject Add(string id, string icon, Action act) => list.AddItem(T(id), icon, act).Object;
    }
}
