using System.Collections;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// Moves the menu's selection and camera from vehicle to vehicle in the yard, and brings vehicles into the workshop.
/// </summary>
public sealed class YardWalk(UIManager ui)
{
    /// <summary>Difference in degrees, 0 to 360, between the camera's present direction and the one that it is turning to.</summary>
    float angleDelta;
    bool switchingCam;
    internal bool switchingCamAnim;
    bool switchingCamG;

    /// <summary>True if the player has turned the camera himself since it last began to move to another vehicle.</summary>
    internal bool touched;

    /// <summary>The number of vehicles that the yard has room for.</summary>
    public int YardPlaces => ui.Yard is { } yard ? yard.maxGarageCount : 6;

    /// <summary>A picture of the vehicle in a slot of the yard, as soon as there is one.</summary>
    public Texture? PortraitOf(int slot) => ui.Yard is { } yard ? yard.PortraitOf(slot) : null;

    /// <summary>Opens the menu for the player's vehicles in the yard, and turns the camera to the selected one.</summary>
    public void EnterGarage()
    {
        if (ui.Yard is { } yard)
            ui.Viewpoint.Face(MenuGarageCarSpawner.YawOf(yard.garageIndex), 3);
        ui.ShowMenuEnum(MenusEnum.CarSelectionMenu);
    }

    /// <summary>Selects another vehicle in the yard: the camera turns to a neighbour, and jumps to one farther off.</summary>
    public void WantYardCar(int slot)
    {
        if (ui.Yard is not { } yard || VehicleSpawner.Current is not { } spawner)
            return;
        int count = Math.Min(spawner.cars.Count, yard.maxGarageCount);
        // The camera turns slowly to a neighbouring vehicle. If the chosen vehicle is farther away, or the camera is still
        // turning, the view jumps there at once.
        if (!switchingCam && slot == (yard.garageIndex + 1) % count)
            SwitchCar(true);
        else if (!switchingCam && slot == (yard.garageIndex + count - 1) % count)
            SwitchCar(false);
        else if (spawner.cars[slot] is { } car && car != null)
        {
            SelectYardCar(car.Get<VehicleInfo>()!);
            ui.Viewpoint.Face(MenuGarageCarSpawner.YawOf(slot));
        }
    }

    public void RefreshCarSelectionMenu()
    {
        ui.RefreshMenu();
        ui.Opening.MenuContext.Living()?.ShowNames();
        if (!ui.needBenchmark || ui.currentMenu != (int)MenusEnum.CarSelectionMenu)
            return;
        ui.needBenchmark = false;
        ui.ShowSmallInfoModalWithGetText("CheckPerf", QualityBenchmark.Run);
    }

    void SwitchCar(bool forwards)
    {
        touched = false;
        if (!switchingCam)
            ui.StartRoutine(Switch(forwards));
    }

    IEnumerator Switch(bool forwards)
    {
        if (ui.Yard is not { initialized: true } yard)
            yield break;
        switchingCam = switchingCamAnim = true;
        try
        {
            TurnTowards(MenuGarageCarSpawner.YawOf(yard.garageIndex), 15);
            yield return Wait.Seconds(0.1f);
            while (IsTurning && !touched)
            {
                Measure();
                yield return Wait.PhysicsStep;
            }
            DoSwitchCar(forwards);
            yield return Wait.Seconds(0.85f);
            switchingCam = false;
            if (!touched)
                ui.Viewpoint.Face(ui.Viewpoint.camXrotation, 3);
            yield return Wait.Seconds(1.5f);
        }
        finally
        {
            switchingCam = switchingCamAnim = false;
        }
    }

    bool IsTurning => angleDelta is > 24 and < 336;

    void TurnTowards(float yaw, float pitch)
    {
        if (touched)
            return;
        ui.Viewpoint.Face(yaw, pitch);
        Measure();
    }

    void Measure()
    {
        Vector3 now = ui.Opening.GameCameraParent.Living()?.LocalEulerAngles ?? Vector3.Zero;
        angleDelta = MathF.Abs(now.Y % 360 - ui.Viewpoint.camXrotation % 360);
    }

    public void DoSwitchCar(bool forwards)
    {
        if (ui.Yard is not { } yard)
            return;
        yard.CycleOwnedCar(forwards, out float yaw);
        ui.Viewpoint.Face(yaw);
        if (ui.UISM != null)
            ui.UISM!.PlaySlider(forwards);
        RefreshCarSelectionMenu();
    }

    /// <summary>Selects a vehicle of the yard that was tapped.</summary>
    internal void SelectYardCar(VehicleInfo info)
    {
        if (ui.currentMenu == (int)MenusEnum.MainMenu)
        {
            ui.Viewpoint.Face(-53.49691f, 28.49691f);
            ui.ShowMenuEnum(MenusEnum.CarSelectionMenu);
            RefreshCarSelectionMenu();
        }
        int slot = VehicleSpawner.Current is not { } spawner
            ? -1
            : spawner.cars.FindLastIndex(c => c == info.Object);
        if (slot < 0 || ui.Yard is not { } yard || slot == yard.garageIndex)
            return;
        yard.SelectOwnedCar(slot, out _);
        ui.PlayNavigation();
        RefreshCarSelectionMenu();
        switchingCam = false;
    }

    /// <summary>
    /// Whether the selected vehicle stands in the workshop. "Garage" here means that building, not the player's collection of
    /// vehicles.
    /// </summary>
    public bool IsInGarage => ui.Yard is { } yard && yard.slotInGarage == yard.garageIndex;

    /// <summary>
    /// True if the selected vehicle should be in the workshop. The player may change his mind while it is being moved.
    /// </summary>
    bool wantedInGarage;

    void PutCurrentVehicleInGarage() => WantInGarage(true);

    /// <summary>Opens the workshop with the selected vehicle; its Back button leads to the garage menu.</summary>
    public void EnterWorkshop()
    {
        ui.ShowMenuEnum(MenusEnum.CarModMenu);
        ui.SetLastMenu((int)MenusEnum.CarSelectionMenu);
        PutCurrentVehicleInGarage();
    }

    internal void ReturnCurrentVehicleFromGarage() => WantInGarage(false);

    void WantInGarage(bool inside)
    {
        wantedInGarage = inside;
        if (!switchingCamG)
            ui.StartRoutine(MoveToGarage());
    }

    /// <summary>Moves the selected vehicle into or out of the workshop while the screen is dark.</summary>
    IEnumerator MoveToGarage()
    {
        if (ui.Yard is not { initialized: true } yard)
            yield break;
        switchingCamG = ui.darkening = true;
        try
        {
            yield return ui.FadeIn(0.3f);
            bool inside;
            do
            {
                inside = wantedInGarage;
                if (inside)
                    yard.PutVehicleInGarage(yard.garageIndex);
                else
                    yard.ParkVehicleFromGarage(yard.garageIndex);
                ui.Viewpoint.Face(
                    inside
                        ? MenuGarageCarSpawner.WorkshopYaw
                        : MenuGarageCarSpawner.YawOf(yard.garageIndex),
                    3
                );
                ui.Viewpoint.instantCam = true;
                // Waits until the vehicle's springs have settled after it was moved.
                yield return Wait.Seconds(0.2f);
            } while (wantedInGarage != inside);
            RefreshCarSelectionMenu();
            yield return ui.FadeOut(0.2f);
        }
        finally
        {
            switchingCamG = false;
            ui.EndDarkness();
        }
    }

    /// <summary>Loads the yard's vehicles anew, and selects the first one.</summary>
    public void ReinitGarage()
    {
        if (ui.Yard is { } yard)
            ui.StartRoutine(RebuildYard(yard, 0, null));
    }

    /// <summary>Updates the yard after its vehicles were reordered; the same slot stays selected.</summary>
    public void ShowNewOrder()
    {
        if (ui.Yard is { } yard)
            ui.StartRoutine(RebuildYard(yard, yard.garageIndex, null));
    }

    internal IEnumerator RebuildYard(MenuGarageCarSpawner yard, int selected, Action? after)
    {
        ui.darkening = true;
        try
        {
            yield return ui.FadeIn(0.2f);
            if (yard.initialized)
            {
                yard.DestroyAll(false);
                while (yard.initialized)
                    yield return null;
            }
            GarageManager.Instance.Select(selected);
            yard.Init();
            while (!yard.initialized)
                yield return null;
            yard.SelectOwnedCar(selected, out float yaw);
            ui.Viewpoint.Face(yaw);
            yield return ui.FadeOut(0.2f);
        }
        finally
        {
            ui.EndDarkness();
        }
        RefreshCarSelectionMenu();
        after?.Invoke();
    }
}
