/*
 * Builds the workbench for wheels: tabs for the axle, three pages for rims, tyres and sizes, and
 * the buttons to buy or install. Most controls are stored in UIManager, which fills in their texts
 * and carries out their actions, so many start with an empty label. The axle tabs apply to all
 * pages, as they only tell UIManager whether the rear is selected. AddStepper supplies the rows
 * with arrows for rims and tyres.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Wheels of each axle: rims, tyres and their sizes on three pages.</summary>
static class WheelsScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddWorkbench(ui, T("Wheels"), ui.BackFromWheelMenuButton);
        Row axles = panel.AddRow("Axles");
        ui.WheelAxleTabs = axles.Object.AddTabs(T("category_Front"), T("category_Rear"));
        // Tab 0 is the front and tab 1 the rear, so the order of the two labels above matters.
        ui.WheelAxleTabs.Changed += axle => ui.SetRearSelected(axle == 1);
        Tabs pages = panel.AddTabs();
        Column body = panel.AddColumn("Pages").Growing();
        Add("Rims", page => AddRims(page, ui));
        Add("Tyres", page => AddTyres(page, ui));
        Add("WheelSizes", page => AddSizes(page, ui, root));
        Row buy = panel.AddRow("Buy");
        ui.BuyWheelsButton = buy
            .Object.AddButton("", ui.AttemptBuyRimAndTire, ButtonKind.Main)
            .Growing();
        ui.BuyWheelsGoldButton = buy
            .Object.AddButton("", ui.AttemptBuyRimAndTireGold, ButtonKind.Main)
            .Growing();
        ui.InstallWheelsButton = panel.AddButton(
            T("Install"),
            ui.InstallRimAndTire,
            ButtonKind.Main
        );
        // Until it is known what is worn.
        ui.BuyWheelsButton.Object.Active = ui.BuyWheelsGoldButton.Object.Active = false;
        ui.InstallWheelsButton.Object.Active = false;

        // The page is filled before it is handed to the tabs, and the order of the calls is the
        // order of the tabs.
        void Add(string id, Action<GameObject> fill)
        {
            GameObject page = body.Object.AddColumn(id).Growing().Object;
            fill(page);
            pages.Add(T(id), page);
        }
    }

    static void AddRims(GameObject page, UIManager ui)
    {
        RimLister rims = ui.rimLister = page.Add<RimLister>();
        (rims.VariantSelector, rims.VariantSelectorText) = AddStepper(page, rims.CycleVariant);
        // The icon goes into the stepper's row, so the row has to be made first.
        rims.PaintImage = rims.VariantSelector.AddIcon("paint", Tone.Accent).Object;
        GameObject list = page.AddScroll();
        rims.View = list.GetInParents<ScrollView>(true)!;
        // Spawn comes last, when the lister already has its selector, paint icon and scroll view.
        rims.Spawn(list.AddGrid(Room.Tiny, 4).Object);
    }

    /// <summary>Steps through something one by one.</summary>
    static (GameObject Row, Text Name) AddStepper(GameObject list, Action<bool> step)
    {
        Row row = list.AddRow("Steps");
        row.Object.Add<Box>().Surface = Surface.Card;
        // The left arrow passes false and the right one true, so a single method handles both
        // directions.
        row.Object.AddButton("", () => step(false), ButtonKind.Plain, "left");
        Text name = row.Object.AddText("", TextStyle.Strong).Growing();
        name.Across = Align.Centre;
        row.Object.AddButton("", () => step(true), ButtonKind.Plain, "right");
        // Returns the row as well as the text, so that a caller can hide the whole stepper and not
        // just its name.
        return (row.Object, name);
    }

    static void AddTyres(GameObject page, UIManager ui)
    {
        GameObject list = page.AddScroll();
        // Only the name is kept here, whereas the texture stepper below also hands over its row,
        // as UIManager needs that to show or hide it.
        ui.TireIndexText = AddStepper(list, ui.CycleTire).Name;
        (ui.TireTextureSelectorParent, ui.TireTextureText) = AddStepper(list, ui.CycleTireTexture);
        ui.BeadIndexText = AddStepper(list, ui.CycleBead).Name;
        ui.WheelSyncButton = list.AddButton("", ui.SyncWheelTypeFrontRear);
        ui.ResetWheelToPresetButton = list.AddButton(T("SoldSetup"), ui.ResetWheelsToPreset);
        list.AddText(T("Grip"), TextStyle.Strong);
        ui.tireStatsManager = TireStatsManager.Add(list);
    }

    static void AddSizes(GameObject page, UIManager ui, GameObject screen)
    {
        GameObject list = page.AddScroll();
        // Gets the root of the whole screen besides the list, since the page is only one part of
        // it.
        list.AddWheelSetup(ui, screen);
        // Its levels open the sliders further.
        UpgradeButton.Add(list, 2, ui);
        ui.DuallyUnlockButton = list.AddButton("", ui.TryUnlockDually, icon: "lock");
        // The label is set apart from the button's own text, which stays empty here.
        ui.DuallyUnlockButton.Label = T("UnlockDually");
        ui.WheelSyncSetupButton = list.AddButton("", ui.SyncSetupFrontRear);
    }
}
