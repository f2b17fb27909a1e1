using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Bolt-on parts: the categories at the foot, their parts in the panel, the chosen one on the vehicle.</summary>
static class PartsScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        (GameObject panel, GameObject free) = root.AddWorkbenchWithFoot(
            ui,
            T("Parts"),
            ui.EndPartPreview
        );
        ui.PartIndexText = panel.AddStepper(ui.SelectNextPart).Name;
        Text skipped = panel.AddText(T("PartSkipped"), TextStyle.Small, Tone.Quiet);
        skipped.Wrap = true;
        ui.skipText = skipped.Object;
        GameObject list = panel.AddScroll();
        ui.partsLister = list.Add<PartsLister>();
        ui.partsLister.entryParent = list;
        SpareAndGearSelector carried = root.Add<SpareAndGearSelector>();
        ui.spareAndGearSelector = carried;
        carried.SpareToggle = panel.AddToggle(T("SpareWheel"), false, carried.OnSpareToggle);
        carried.GearToggle = panel.AddToggle(T("Gear"), false, carried.OnGearToggle);
        carried.SpareToggle.Object.Active = carried.GearToggle.Object.Active = false;
        ui.CycleLightsButton = panel.AddButton(T("LightBar"), ui.CycleLight, icon: "lights");
        Row buy = panel.AddRow("Buy");
        ui.BuyPartButton = buy
            .Object.AddButton("", ui.AttemptPurchasePart, ButtonKind.Main)
            .Growing();
        ui.BuyPartGoldButton = buy
            .Object.AddButton("", ui.AttemptPurchasePartGold, ButtonKind.Main)
            .Growing();
        ui.InstallPartButton = panel.AddButton(T("Install"), ui.InstallPart, ButtonKind.Main);
        ui.UninstallPartButton = panel.AddButton(T("TakeOff"), ui.UninstallPart);
        ui.FtuePartsUninstallBtnTarget = ui.UninstallPartButton.Area;
        ui.partCategoryManager = root.Add<PartCategoryManager>();
        GameObject bar = free.AddScroll(true);
        bar.Parent!.Get<RectArea>()!.Grow = 0;
        ui.partCategoryManager.contentParent = bar;
    }
}
