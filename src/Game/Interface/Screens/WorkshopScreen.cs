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
            ui.LeaveWorkshop
        );
        Row head = panel.AddRow("Head");
        Text name = head.Object.AddText("", TextStyle.Heading).Growing();
        head.Object.AddButton("", ui.ToggleLightsInMenu, ButtonKind.Plain, "lights");
        GameObject list = panel.AddScroll();
        ui.upgradeButtons =
        [
            .. Enumerable.Range(0, 4).Select(id => UpgradeButton.Add(list, id, ui)),
        ];
        ui.PartsButton = Add("Parts", "truck", ui.ShowPartsMenu);
        ui.WheelsButton = Add("Wheels", "tyre", ui.ShowTireMenu);
        ui.SuspensionButton = Add("SuspensionSetup", "suspension", ui.ShowSuspensionMenu);
        Add("Tuning", "gearbox", () => ui.ShowMenuEnum(UIManager.MenusEnum.VehicleSetupMenu));
        ui.ColorButton = Add("Paint", "paint", ui.ShowColorModal);
        ui.FtueWinchBtnTarget = ui.upgradeButtons[^1].thisButton.Area;
        ui.FtueSetupBtnTarget = ui.WheelsButton.Get<RectArea>();
        ui.FtuePartsBtnTarget = ui.PartsButton.Get<RectArea>();
        VehicleStatsPanel.Add(below.AddPanel(), ui, true);
        root.Add<WhenShown>().Act = () =>
        {
            name.Content = VehicleNames.Of(GarageManager.Instance.GetActiveVehiclePreset());
            ui.PrepareCarModMenu();
        };

        GameObject Add(string id, string icon, Action act) => list.AddItem(T(id), icon, act).Object;
    }
}
