using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The workshop's main page: buttons for upgrades and changes, and the vehicle's statistics.</summary>
sealed class WorkshopScreen : Screen
{
    readonly Text name;
    readonly VehicleStatsPanel stats;

    /// <summary>Says where the free upgrade comes from; hidden if there is none.</summary>
    readonly GameObject gift;

    readonly UpgradeButton[] upgrades;

    // Buttons that open the workshop's menus for bolt-on parts, wheels, suspension and paint.
    readonly Button parts;
    readonly Button wheels;
    readonly Button suspension;
    readonly Button paint;

    /// <summary>Opens the shelf with things that are used up on the way; hidden during the lessons.</summary>
    readonly Button supplies;

    public WorkshopScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        Workshop workshop = ui.Workshop;
        (GameObject panel, GameObject below) = root.AddWorkbenchWithFoot(
            ui,
            T("Workshop"),
            workshop.LeaveWorkshop
        );
        Row head = panel.AddRow("Head");
        name = head.Object.AddText("", TextStyle.Heading).Growing();
        head
            .Object.AddButton("", workshop.ToggleLightsInMenu, ButtonKind.Plain, "lights")
            .Explanation = T("SwitchLights");
        panel.AddSale(Banner.Instance.UpgradeSale, "UpgradeSale");
        gift = panel.AddParagraph(T("GiftInWorkshop"), Tone.Good).Object;
        GameObject list = panel.AddScroll();
        // The whole list fits on a small screen without scrolling.
        list.Get<Column>()!.Gap = 6;
        upgrades = [.. Enumerable.Range(0, 4).Select(id => UpgradeButton.Add(list, id, ui))];
        // After the window that sells a level, the part that it was opened for has the focus again.
        foreach (UpgradeButton upgrade in upgrades)
            upgrade.thisButton.Clicked += () => upgrades[0].thisButton.IsFirst = false;
        parts = Add("Parts", "truck", workshop.ShowPartsMenu);
        wheels = Add("Wheels", "tyre", workshop.ShowTireMenu);
        suspension = Add("SuspensionSetup", "suspension", workshop.ShowSuspensionMenu);
        Add("Tuning", "gearbox", () => ui.ShowMenuEnum(MenusEnum.VehicleSetupMenu));
        paint = Add("Paint", "paint", workshop.ShowColorModal);
        supplies = Add("Supplies", "supplies", () => ui.ShowMenuEnum(MenusEnum.CashShopMenu));
        stats = new VehicleStatsPanel(below.AddPanel(), true);
        ToolTip.Add(root);

        Button Add(string id, string icon, Action act) => list.AddItem(T(id), icon, act);
    }

    protected override void Open()
    {
        // On the way back from a page such as the wheels', that page's button stays selected.
        upgrades[0].thisButton.IsFirst =
            (MenusEnum)Ui.currentMenu
                is not (
                    MenusEnum.CarVisualModMenu
                    or MenusEnum.WheelModMenu
                    or MenusEnum.Suspension
                    or MenusEnum.VehicleSetupMenu
                    or MenusEnum.ColorModal
                    or MenusEnum.CashShopMenu
                );
        Refresh();
        // The workshop is always shown by day, so switch the yard's light to that.
        if (Ui.isMenu && GameObject.FindFirst<LightmapLoader>() is { } lighting)
            lighting.CycleLightmap(0);
    }

    public override void Refresh()
    {
        name.Content = VehicleNames.Of(GarageManager.Instance.GetActiveVehiclePreset());
        if (PlayerVehicle.Object == null)
            return;
        stats.Show(PlayerVehicle.Object);
        gift.Active = Banner.Instance.freeUpgradeMode && !Session.Current.ftueActive;
        foreach (UpgradeButton upgrade in upgrades)
            upgrade.SetUpButton();
        bool hasTracks = PlayerVehicle.Object!.Get<CarController>() is { tankSteer: true };
        upgrades[UpgradeOffer.Suspension].Object.Active = !hasTracks;
        suspension.Object.Active = !hasTracks;
        parts.Object.Active =
            PlayerVehicle.Current!.attachmentManager is { } fitted
            && fitted.amountsOfAttachments.Any(static count => count > 0);
        paint.Object.Active = Ui.isMenu;
        supplies.Object.Active =
            BackendLogin.Instance is { LoggedIn: true, Shop.hasInventory: true }
            && !Session.Current.ftueActive;
        paint.Label = PaintOffer.IsGift ? $"{T("Paint")} · {PaintOffer.TellGifts()}" : T("Paint");
    }

    public override RectArea? NextInLesson(int stage) =>
        stage switch
        {
            3 => upgrades[UpgradeOffer.Winch].thisButton.Area,
            4 => wheels.Area,
            _ => parts.Area,
        };
}
