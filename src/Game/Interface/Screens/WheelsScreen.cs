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
        (rims.VariantSelector, rims.VariantSelectorText) = page.AddStepper(rims.CycleVariant);
        rims.PaintImage = rims.VariantSelector.AddIcon("paint", Tone.Accent).Object;
        GameObject list = page.AddScroll();
        rims.View = list.GetInParents<ScrollView>(true)!;
        rims.Spawn(list.AddGrid(Room.Tiny, 4).Object);
    }

    static void AddTyres(GameObject page, UIManager ui)
    {
        GameObject list = page.AddScroll();
        ui.TireIndexText = list.AddStepper(ui.CycleTire).Name;
        (ui.TireTextureSelectorParent, ui.TireTextureText) = list.AddStepper(ui.CycleTireTexture);
        ui.BeadIndexText = list.AddStepper(ui.CycleBead).Name;
        ui.WheelSyncButton = list.AddButton("", ui.SyncWheelTypeFrontRear);
        ui.ResetWheelToPresetButton = list.AddButton(T("SoldSetup"), ui.ResetWheelsToPreset);
        list.AddText(T("Grip"), TextStyle.Strong);
        ui.tireStatsManager = TireStatsManager.Add(list);
    }

    static void AddSizes(GameObject page, UIManager ui, GameObject screen)
    {
        GameObject list = page.AddScroll();
        list.AddWheelSetup(ui, screen);
        // Its levels open the sliders further.
        UpgradeButton.Add(list, 2, ui);
        ui.DuallyUnlockButton = list.AddButton("", ui.TryUnlockDually, icon: "lock");
        ui.DuallyUnlockButton.Label = T("UnlockDually");
        ui.WheelSyncSetupButton = list.AddButton("", ui.SyncSetupFrontRear);
    }
}
