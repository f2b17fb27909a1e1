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
    /// <summary>After the first drive, shows the guide's message and then opens the dealership.</summary>
    IEnumerator FtueShopCoroutine()
    {
        while (!ui.Opening.firstMenuShown)
            yield return null;
        ui.ShowCharMessageLocalized(
            "ftueStage3Title1",
            "ftueStage3Body1",
            () => ui.StartRoutine(WaitAFrameForTargeter())
        );
    }

    /// <summary>
    /// Highlights the control that the tutorial needs next when the player opens a menu. Waits until the menu is visible, and
    /// does nothing if a message from the guide covers it.
    /// </summary>
    internal IEnumerator PointAtNextStep(MenusEnum menu)
    {
        yield return null;
        while (ui.darkening)
            yield return null;
        if (
            ui.currentMenu != (int)menu
            || ui.IsModalShown(ModalsEnum.CharacterMessage)
            || ui.IsModalShown(ModalsEnum.SmallYesNoModalWithInputField)
        )
            yield break;
        int stage = Session.Current.ftueStage;
        if (menu == MenusEnum.CarSelectionMenu || menu == MenusEnum.CarModMenu && stage > 3)
            PointAtNext(menu);
    }

    /// <summary>Highlights the control of this menu that the player should use at the tutorial's present stage.</summary>
    void PointAtNext(MenusEnum menu) =>
        SetFtueTargeterTarget(
            Screen.Of(ui.Menus[(int)menu])?.NextInLesson(Session.Current.ftueStage)
        );

    /// <summary>Opens the garage menu after the new vehicle got its name. From there the tutorial leads to the workshop.</summary>
    internal void FtueContinueStage3AfterRename()
    {
        ui.ShowMenuEnum(MenusEnum.CarSelectionMenu);
        VehiclePreset own = GarageManager.Instance.garageData.ownedVehicles![0];
        ReportStep("Stage3AfterRename");
        ReportStep($"Stage3Vehicle {own.modelId}", $"Stage3Vehicle:{own.modelId}");
        ReportStep($"Stage3VehicleName {own.vehicleName}", $"Stage3VehicleName:{own.vehicleName}");
    }

    /// <summary>Explains the workshop when the player first opens it. His first upgrade is free.</summary>
    internal void ExplainWorkshop() =>
        ui.ShowCharMessageLocalized(
            "ftueStage3Title4",
            "ftueStage3Body4",
            FtueContinueStage3InGarageBeforeWinch
        );

    void FtueContinueStage3InGarageBeforeWinch()
    {
        PointAtNext(MenusEnum.CarModMenu);
        ReportStep("Stage3BeforeWinch");
    }

    internal void FtueContinueStage3InGarageAfterWinch()
    {
        ReportStep("Stage3AfterWinch");
        PointAtNext(MenusEnum.CarModMenu);
    }

    void FtueContinueStage3AfterSetup()
    {
        ui.ShowCharMessageLocalized(
            "ftueStage3Title7",
            "ftueStage3Body7",
            FtueContinueStage3AfterSetup2
        );
        ReportStep("Stage3AfterSetup");
    }

    void FtueContinueStage3AfterSetup2()
    {
        PointAtNext(MenusEnum.CarModMenu);
        ReportStep("Stage3AfterSetup2");
    }

    /// <summary>
    /// Ends the tutorial's part about upgrades, as soon as the player's vehicle has got a winch. The part about wheels
    /// follows.
    /// </summary>
    internal void EndLessonOfUpgrades()
    {
        if (Session.Current is not { ftueActive: true, ftueStage: 3 })
            return;
        Session.Current.GoOnWithFtue(4);
        ui.ShowCharMessageLocalized(
            "ftueStage3Title5",
            "ftueStage3Body5",
            () =>
                ui.ShowCharMessageLocalized(
                    "ftueStage3Title5",
                    "ftueStage3Body5a",
                    FtueContinueStage3InGarageAfterWinch
                )
        );
    }

    /// <summary>Ends the tutorial's part about wheels: the guide shows a message, and the part about bolt-on parts follows.</summary>
    internal void EndLessonOfWheels()
    {
        if (Session.Current is not { ftueActive: true, ftueStage: 4 })
            return;
        Session.Current.GoOnWithFtue(5);
        ui.ShowCharMessageLocalized(
            "ftueStage3Title6",
            "ftueStage3Body6",
            FtueContinueStage3AfterSetup
        );
    }

    internal void EndLessonOfParts()
    {
        if (Session.Current is not { ftueActive: true, ftueStage: 5 })
            return;
        Session.Current.GoOnWithFtue(6);
        ui.ShowCharMessageLocalized("ftueStage3Title8", "ftueStage3Body8", EndFtue);
    }

    /// <summary>
    /// Goes on with the tutorial in the parts menu: highlights the control that the player should use next, to learn that
    /// parts such as bumpers can be removed.
    /// </summary>
    internal void FtueContinueStage3Bumpers()
    {
        PointAtNext(MenusEnum.CarVisualModMenu);
        ReportStep("Stage3Bumper");
    }
}
