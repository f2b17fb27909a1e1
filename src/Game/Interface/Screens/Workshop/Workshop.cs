using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The workshop: entering and leaving it, and opening its menus.</summary>
public sealed partial class Workshop
{
    /// <summary>
    /// Leaves the workshop. In the main menu, the vehicle returns to its place in the yard; in a level, the pause menu opens.
    /// </summary>
    public void LeaveWorkshop()
    {
        ui.Lesson.EndLessonOfParts();
        if (ui.isMenu)
        {
            ToggleLightsInMenu(false);
            ui.ShowMenuEnum(MenusEnum.CarSelectionMenu);
            ui.YardWalk.ReturnCurrentVehicleFromGarage();
            return;
        }
        StopIngameModding();
        // In an online room, the other players' games must hear of the changes, so that they show the vehicle with its new
        // parts, paint and cargo.
        if (PlayerVehicle.Current is { } vehicle)
            vehicle.SendPresetRefresh();
        if (startsAgain)
        {
            startsAgain = false;
            ui.RunOutcome.TryAgain();
            return;
        }
        if (travel is { } go)
        {
            travel = null;
            go();
            return;
        }
        ui.Pause.PauseGame(true);
        if (planned == null)
        {
            ui.ShowLastMenu();
            return;
        }
        ui.ScreenOf<LevelMissionsScreen>(MenusEnum.MissionSelectionMenu).OpenNextAt(planned!);
        ui.ShowMenuEnum(MenusEnum.MissionSelectionMenu);
        planned = null;
    }

    /// <summary>
    /// The level's mission before which the player was warned and went to the workshop. From there he comes back to the list
    /// of missions, where it is selected. Null if he came from elsewhere.
    /// </summary>
    Mission? planned;

    /// <summary>The same for a mission of another level: goes there, and starts it.</summary>
    Action? travel;

    /// <summary>Whether the last mission starts again when the player leaves the workshop, because he has left it for that.</summary>
    bool startsAgain;

    /// <summary>Prepares the workshop in a level, and lets the last mission start again afterwards.</summary>
    internal void SetUpBeforeRetry()
    {
        SetUpInGameModding();
        startsAgain = true;
    }

    /// <summary>
    /// Opens a workshop menu for which the vehicle must be clean or undamaged. If it isn't, first offers to wash or repair it
    /// for free.
    /// </summary>
    /// <param name="needed">Whether the vehicle must be washed or repaired first.</param>
    /// <param name="textId">Text id of the offer.</param>
    /// <param name="mend">Washes or repairs the vehicle.</param>
    /// <param name="open">Opens the menu.</param>
    void AskToMend(bool needed, string textId, Action<VehicleInfo> mend, Action open)
    {
        if (PlayerVehicle.Current == null)
            return;
        if (!needed)
        {
            open();
            return;
        }
        ui.ShowSmallYesNoModalWithGetText(
            textId,
            () =>
            {
                mend(PlayerVehicle.Current!);
                open();
            },
            null
        );
    }

    public void ShowPartsMenu() =>
        AskToMend(
            GarageManager.Instance.IsCurrentCarVisuallyDamaged(),
            "VisualRepairNeeded",
            static vehicle => vehicle.Health.RepairVehicle(),
            () => ui.ShowMenuEnum(MenusEnum.CarVisualModMenu)
        );

    public void ShowTireMenu() =>
        AskToMend(
            GarageManager.Instance.IsCurrentCarMechanicallyDamaged(),
            "MechanicalRepairNeeded",
            static vehicle => vehicle.Health.RepairMechanical(),
            () => ui.ShowMenuEnum(MenusEnum.WheelModMenu)
        );

    internal static int ModelInView => GarageManager.Instance.GetActiveVehiclePreset().modelId;

    /// <summary>
    /// Finds the settings with which a ready-built vehicle was sold. Returns false for stock models, and for all vehicles
    /// while a level is being driven.
    /// </summary>
    public bool HasDefaultPreset(out VehiclePreset? preset)
    {
        preset =
            GarageManager.Instance.GetActiveVehiclePreset().sourcePresetName is { Length: > 0 } name
            && ui.Yard is { } yard
                ? yard.FindPreset(name, out _, out _)
                : null;
        return preset is not null;
    }

    public void ShowSuspensionMenu() =>
        AskToMend(
            GarageManager.Instance.IsCurrentCarMechanicallyDamaged(),
            "MechanicalRepairNeeded",
            static vehicle => vehicle.Health.RepairMechanical(),
            () => ui.ShowMenuEnum(MenusEnum.Suspension)
        );

    /// <summary>Opens the paint menu. A dirty or dented vehicle must be washed and repaired first.</summary>
    public void ShowColorModal()
    {
        GarageManager garage = GarageManager.Instance;
        bool dented = garage.IsCurrentCarVisuallyDamaged();
        bool dirty = garage.GetActiveVehiclePreset().dirtiness > 0.01f;
        AskToMend(
            dented || dirty,
            dented && dirty ? "VisualRepairAndWashNeeded"
                : dented ? "VisualRepairNeeded"
                : "WashNeeded",
            vehicle =>
            {
                // Springs and wheels are repaired, too: the player was asked about his vehicle, not about its panels.
                if (dented)
                    vehicle.Health.RepairVehicle();
                if (dirty)
                    ui.VehicleCare.WashVehicle();
            },
            () => ui.ShowMenuEnum(MenusEnum.ColorModal)
        );
    }

    /// <summary>The player's position in a level when he went to the workshop; null if he was on a mission.</summary>
    Vector3? came;

    /// <summary>
    /// Prepares the workshop in a level: puts the vehicle at the start, locks its brakes and points the camera at it.
    /// </summary>
    /// <param name="before">The mission that the player wants to drive afterwards; null for none.</param>
    public void SetUpInGameModding(Mission? before = null)
    {
        (planned, travel, startsAgain) = (before, null, false);
        if (
            PlayerVehicle.Driver is { } driver
            && Camera.Main is { } camera
            && camera.Get<CarCamerasController>() is { } views
            && camera.Get<CarCameras>() is { } rig
        )
        {
            came = MissionController.Current is { restrictMissionStarts: true }
                ? null
                : driver.Position;
            driver.RestartCar();
            driver.HoldByBrakes(true);
            views.SetCamera(0);
            ui.Viewpoint.ResetCameraRotation();
            rig.pitchAngle = driver.Get<CarDynamics>()!.camPitch - 0.5f * rig.height;
            rig.zoomAmount = 0.7f;
        }
        if (MissionController.Current is { restrictMissionStarts: true } missions)
            missions.activatedMission.Living()?.FailMission(4);
        MissionController.Current.Living()?.StopObjects();
        Clock.TimeScale = 1;
    }

    /// <summary>Ends the work on the vehicle in a level, so that it can be driven again.</summary>
    void StopIngameModding()
    {
        if (ui.isMenu || PlayerVehicle.Driver is not { } driver)
            return;
        driver.HoldByBrakes(false);
        driver.RestartCar();
        if (came is { } place)
            driver.ResetCar(place);
        ui.Viewpoint.ResetCameraRotation();
        if (Camera.Main is { } camera && camera.Get<CarCameras>() is { } rig)
            (rig.pitchAngle, rig.zoomAmount) = (
                driver.Get<CarDynamics>()!.camPitch,
                ui.Viewpoint.camDist
            );
    }
}
