using System.Collections;
using static Vostrane.Game.GameEventLogger;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// The part of the new player's tutorial that leads through the garage. When the player opens the right menu, the next step
/// begins.
/// </summary>
public sealed partial class Lesson
{
    /// <summary>Shows the dealership's new vehicles after the first drive, as soon as the yard is there.</summary>
    IEnumerator FtueShopCoroutine()
    {
        while (!ui.Opening.firstMenuShown)
            yield return null;
        ShowNewTrucks();
    }

    void ShowNewTrucks() =>
        ui.Dealership.SetupVehicleShop((int)MenuGarageCarSpawner.ShopMode.Stock);

    /// <summary>
    /// Highlights the control that the tutorial needs next when the player opens a menu. Waits until the menu is visible, and
    /// does nothing if a question covers it.
    /// </summary>
    internal IEnumerator PointAtNextStep(MenusEnum menu)
    {
        yield return null;
        while (ui.darkening || ui.IsModalShown(ModalsEnum.UpgradeConfirmModal))
            yield return null;
        if (
            ui.currentMenu == (int)menu
            && !ui.IsModalShown(ModalsEnum.SmallYesNoModalWithInputField)
            && menu is MenusEnum.CarSelectionMenu or MenusEnum.CarModMenu
            && Session.Current is { ftueActive: true, ftueStage: var stage }
            && stage != suggested
        )
            PointAtNext(menu);
    }

    /// <summary>
    /// The tutorial's stage whose suggestion the player has seen in the workshop. It isn't repeated whenever he comes back
    /// there from another page: the focus would go to the suggestion each time.
    /// </summary>
    int suggested;

    /// <summary>
    /// Highlights the control of this menu that the player should use at the tutorial's present stage. Once his vehicle has a
    /// winch he may do as he likes, and the highlight is only a suggestion.
    /// </summary>
    void PointAtNext(MenusEnum menu)
    {
        int stage = Session.Current.ftueStage;
        (string words, string step) = (menu, stage) switch
        {
            (MenusEnum.VehicleShopCategories, _) => ("ftueStage3Body1", "Stage3Shop"),
            (MenusEnum.CarSelectionMenu, _) => ("ftueStage3Body3", "Stage3Garage"),
            (_, 3) => ("ftueStage3Body4", "Stage3BeforeWinch"),
            (_, 4) => ("ftueStage3Body5a", "Stage3AfterWinch"),
            _ => ("ftueStage3Body7", "Stage3AfterSetup"),
        };
        SetFtueTargeterTarget(
            Screen.Of(ui.Menus[(int)menu])?.NextInLesson(stage),
            Labels.T(words),
            stage > 3
        );
        if (menu == MenusEnum.CarModMenu && stage > 3)
            suggested = stage;
        ReportStep(step);
    }

    /// <summary>Opens the garage menu after the new vehicle got its name. From there the tutorial leads to the workshop.</summary>
    internal void FtueContinueStage3AfterRename()
    {
        ui.ShowMenuEnum(MenusEnum.CarSelectionMenu);
        VehiclePreset own = GarageManager.Instance.garageData.ownedVehicles![0];
        ReportStep("Stage3AfterRename");
        ReportStep($"Stage3Vehicle {own.modelId}", $"Stage3Vehicle:{own.modelId}");
        ReportStep($"Stage3VehicleName {own.vehicleName}", $"Stage3VehicleName:{own.vehicleName}");
    }

    /// <summary>
    /// Ends the tutorial's part about upgrades, as soon as the player's vehicle has got a winch. The wheels are suggested
    /// next.
    /// </summary>
    internal void EndLessonOfUpgrades()
    {
        if (Session.Current is not { ftueActive: true, ftueStage: 3 })
            return;
        Session.Current.GoOnWithFtue(4);
        ui.StartRoutine(PointAtNextStep(MenusEnum.CarModMenu));
    }

    /// <summary>Ends the tutorial's part about wheels, when the player comes back from them. Bolt-on parts are suggested next.</summary>
    internal void EndLessonOfWheels()
    {
        if (Session.Current is { ftueActive: true, ftueStage: 4 })
            Session.Current.GoOnWithFtue(5);
    }

    internal void EndLessonOfParts()
    {
        if (Session.Current is { ftueActive: true, ftueStage: >= 4 })
            EndFtue();
    }
}
