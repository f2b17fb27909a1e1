using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The workshop: the way in and out, and the menus that hang in it.</summary>
public sealed partial class Workshop
{
    /// <summary>Leaves the workshop for the yard, or in a level for the pause menu.</summary>
    public void LeaveWorkshop()
    {
        if (ui.isMenu)
        {
            ToggleLightsInMenu(false);
            ui.ShowMenuEnum(MenusEnum.CarSelectionMenu);
            ui.YardWalk.ReturnCurrentVehicleFromGarage();
            return;
        }
        StopIngameModding();
        // Parts, paint and luggage are seen by the others too.
        if (PlayerVehicle.Current is { } vehicle)
            vehicle.SendPresetRefresh();
        ui.Pause.PauseGame(true);
        ui.ShowLastMenu();
    }

    /// <summary>Asks whether the vehicle may be mended for free, as only a sound one can be worked on.</summary>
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
            static vehicle => vehicle.Health.RepairVisualsOnly(),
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

    /// <summary>The build that the shop sold the vehicle as, if it comes from there.</summary>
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

    /// <summary>Opens the paint shop, for vehicles that are clean and without dents.</summary>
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
                if (dented)
                    vehicle.Health.RepairVisualsOnly();
                if (dirty)
                    ui.VehicleCare.WashVehicle();
            },
            () => ui.ShowMenuEnum(MenusEnum.ColorModal)
        );
    }

    /// <summary>Holds the driven vehicle still at the level's start, with the camera before it.</summary>
    public void SetUpInGameModding()
    {
        if (
            PlayerVehicle.Driver is { } driver
            && Camera.Main is { } camera
            && camera.Get<CarCamerasController>() is { } views
            && camera.Get<CarCameras>() is { } rig
        )
        {
            driver.RestartCar();
            driver.brakesLocked = true;
            views.SetCamera(0);
            ui.Viewpoint.ResetCameraRotation();
            rig.pitchAngle = driver.Get<CarDynamics>()!.camPitch - 0.5f * rig.height;
            rig.zoomAmount = 0.7f;
        }
        if (MissionController.Current is { restrictMissionStarts: true } missions)
            missions.activatedMission.Living()?.FailMission(4);
        MissionController.Current.Living()?.StopObjects();
        Clock.TimeScale = 1;
        ui.ShowHideBGPanel(true);
    }

    /// <summary>Ends the work on the vehicle in a level, so that it can be driven again.</summary>
    void StopIngameModding()
    {
        if (ui.isMenu || PlayerVehicle.Driver is not { } driver)
            return;
        driver.brakesLocked = false;
        driver.RestartCar();
        ui.Viewpoint.ResetCameraRotation();
        if (Camera.Main is { } camera && camera.Get<CarCameras>() is { } rig)
            (rig.pitchAngle, rig.zoomAmount) = (
                driver.Get<CarDynamics>()!.camPitch,
                ui.Viewpoint.camDist
            );
    }
}
