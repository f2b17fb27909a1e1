using System.Collections;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Washes and repairs the player's vehicle, and applies protective coats such as wax, in the yard and in levels.</summary>
public sealed class VehicleCare(UIManager ui)
{
    /// <summary>The most units of a protective coat that one press applies; each unit protects for a kilometre.</summary>
    const int MostUnits = 5;

    /// <summary>The number of units of a protective coat that the next press applies.</summary>
    public static int UnitsToApply(PremiumConsumable.ConsumableType coat) =>
        Math.Min(AccountShop.GetConsumable(coat), MostUnits);

    public GameObject? WasherObject;
    public ParticleSystem? washerPsys;
    public bool washing;
    double lastWashTime = -1;

    /// <summary>
    /// Washes the player's vehicle when he presses the button "Wash" in the yard's menu. Ignores a second press within a
    /// second.
    /// </summary>
    public void AttemptClean()
    {
        if (Clock.Time < lastWashTime + 1)
            return;
        lastWashTime = Clock.Time;
        WashVehicle();
    }

    internal void WashVehicle()
    {
        if (PlayerVehicle.Object == null)
            return;
        GameObject vehicle = PlayerVehicle.Object!;
        if (WasherObject == null)
        {
            WasherObject = Washer.Make();
            washerPsys = WasherObject!.Get<ParticleSystem>();
        }
        WasherObject!.SetPose(vehicle.Position + new Vector3(0, 2.6f, 0), WasherObject.Rotation);
        if (!washing)
            ui.StartRoutine(Wash(vehicle));
    }

    IEnumerator Wash(GameObject vehicle)
    {
        yield return Wait.Seconds(0.1f);
        washing = true;
        try
        {
            ShowWasher(true);
            yield return Wait.Seconds(0.5f);
            if (vehicle != null)
                Clean(vehicle);
            RefreshWashRepair();
            yield return Wait.Seconds(0.15f);
            if (washerPsys != null)
                washerPsys!.Rate = 0;
            yield return Wait.Seconds(0.5f);
        }
        finally
        {
            washing = false;
            ShowWasher(false);
        }
    }

    void ShowWasher(bool show)
    {
        RefreshWashRepair();
        if (WasherObject == null)
            return;
        WasherObject!.Active = show;
        if (show)
            washerPsys!.Rate = Washer.Rate;
    }

    static void Clean(GameObject vehicle)
    {
        if (vehicle.Get<Drivetrain>() is { } drive)
            drive.SetDirt(0);
        if (vehicle.Get<VehicleInfo>() is not { vehiclePreset: { } build } info)
            return;
        info.Dirt.SetDirty(0);
        build.Wash();
    }

    /// <summary>Gives the player's vehicle its saved colours back, after he has only tried out others in the workshop.</summary>
    public void ResetColors()
    {
        if (PlayerVehicle.Current != null)
            PlayerVehicle.Current!.Paint.RefreshPaint();
    }

    /// <summary>Washes the vehicle in the middle of a level, using up a washing kit that the player carries.</summary>
    public void FieldWashVehicle()
    {
        ui.Pause.Resume();
        AccountShop.ConsumeItem(PremiumConsumable.ConsumableType.FieldWash, 1);
        WashVehicle();
    }

    public void WaxVehicle() =>
        Protect(PremiumConsumable.ConsumableType.Wax, static (build, km) => build.Wax(km));

    public void HydroCoatVehicle() =>
        Protect(
            PremiumConsumable.ConsumableType.HydroCoat,
            static (build, km) => build.HydroCoat(km)
        );

    void Protect(PremiumConsumable.ConsumableType with, Action<VehiclePreset, int> add)
    {
        int units = UnitsToApply(with);
        AccountShop.ConsumeItem(with, units);
        add(GarageManager.Instance.GetActiveVehiclePreset(), units);
        ui.RefreshPointsBalance();
        NativeManager.SaveData(false, false);
        RefreshWashRepair();
    }

    /// <summary>Repairs all damage to the vehicle. From the pause menu, the game is resumed first.</summary>
    public void RepairVehicle()
    {
        bool isOnTheWay = ui.currentMenu == (int)MenusEnum.PauseMenu;
        if (isOnTheWay)
            ui.Pause.Resume();
        if (PlayerVehicle.Object == null)
            return;
        PlayerVehicle.Current!.Health.RepairVehicle();
        if (isOnTheWay)
            Notices.Current?.TellInPassing(Labels.T("Repaired"));
        // Plays the menu's sound in the yard only: in a level the vehicle itself is heard.
        if (GameStateManager.isMenu && ui.UISM != null)
            ui.UISM!.PlayUpgradeSound();
        RefreshWashRepair();
    }

    public static bool NeedsRepair => PlayerVehicle.Current is { Health.NeedsRepair: true };

    /// <summary>Whether the player may repair his vehicle in the level. He may not during missions and the tutorial.</summary>
    public static bool AllowsRepairInLevel =>
        !(
            MissionController.Current is { } missions
            && (missions.restrictMissionStarts || Session.Current.ftueActive)
        );

    /// <summary>Whether the player's vehicle is damaged, and he may repair it in the level.</summary>
    public static bool CanRepairInLevel => NeedsRepair && AllowsRepairInLevel;

    /// <summary>
    /// Updates the yard's menu, where the buttons for washing and repairing can be pressed only if there is something to do.
    /// </summary>
    public void RefreshWashRepair() =>
        Screen.Of(ui.Menus[(int)MenusEnum.CarSelectionMenu])?.Refresh();
}
