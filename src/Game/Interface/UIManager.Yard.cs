using System.Collections;

namespace Vostrane.Game;

/// <summary>Steps through the vehicles in the yard and brings them into the workshop.</summary>
public partial class UIManager
{
    /// <summary>How far the camera still has to turn, in degrees.</summary>
    float angleDelta;
    public float vertAngleDelta;
    bool switchingCam;
    bool switchingCamAnim;
    bool switchingCamG;
    bool switchingCamGAnim;

    /// <summary>The player took hold of the camera since the last step began.</summary>
    bool touched;

    /// <summary>Says that another vehicle is in focus, or that its figures changed.</summary>
    public event Action? YardChanged;

    internal MenuGarageCarSpawner? Yard => MenuContext == null ? null : MenuContext!.Yard;

    /// <summary>How many vehicles the yard has room for.</summary>
    public int YardPlaces => Yard is { } yard ? yard.maxGarageCount : 6;

    /// <summary>A picture of the vehicle in a slot of the yard, as soon as there is one.</summary>
    public Texture? PortraitOf(int slot) => Yard is { } yard ? yard.PortraitOf(slot) : null;

    /// <summary>Opens the garage with the camera before the selected vehicle.</summary>
    public void EnterGarage()
    {
        if (Yard is { } yard)
            (camXrotation, camYrotation) = (MenuGarageCarSpawner.YawOf(yard.garageIndex), 3);
        ShowMenuEnum(MenusEnum.CarSelectionMenu);
    }

    /// <summary>Steps to a neighbour in the yard, or picks one farther off at once.</summary>
    public void WantYardCar(int slot)
    {
        if (Yard is not { } yard || startGame == null)
            return;
        int count = Math.Min(startGame!.cars.Count, yard.maxGarageCount);
        // While the camera still turns for the last step, the next one doesn't wait for it.
        if (!switchingCam && slot == (yard.garageIndex + 1) % count)
            SwitchCar(true);
        else if (!switchingCam && slot == (yard.garageIndex + count - 1) % count)
            SwitchCar(false);
        else if (startGame.cars[slot] is { } car && car != null)
        {
            SelectYardCar(car.Get<VehicleInfo>()!);
            camXrotation = MenuGarageCarSpawner.YawOf(slot);
        }
    }

    public void RefreshCarSelectionMenu()
    {
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        if (!float.IsFinite(build.kilometrage))
            build.kilometrage = 0;
        RefreshWashRepair();
        SetupStats();
        YardChanged?.Invoke();
        if (!needBenchmark || currentMenu != (int)MenusEnum.CarSelectionMenu)
            return;
        needBenchmark = false;
        ShowSmallInfoModalWithGetText(
            "CheckPerf",
            static () => GameStateManager.Instance.BenchmarkFps()
        );
    }

    void SwitchCar(bool forwards)
    {
        touched = false;
        if (!switchingCam)
            StartRoutine(Switch(forwards));
    }

    IEnumerator Switch(bool forwards)
    {
        if (Yard is not { initialized: true } yard)
            yield break;
        switchingCam = switchingCamAnim = true;
        if (MenuCamera is { } camera)
            camera.switchingCams = true;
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
                camYrotation = 3;
            yield return Wait.Seconds(1.5f);
        }
        finally
        {
            switchingCam = switchingCamAnim = false;
            if (MenuCamera is { } menu)
                menu.switchingCams = false;
        }
    }

    bool IsTurning => angleDelta is > 24 and < 336;

    void TurnTowards(float yaw, float pitch)
    {
        if (touched)
            return;
        (camXrotation, camYrotation) = (yaw, pitch);
        Measure();
    }

    void Measure()
    {
        Vector3 now = GameCameraParent.Living()?.LocalEulerAngles ?? Vector3.Zero;
        angleDelta = MathF.Abs(now.Y % 360 - camXrotation % 360);
        vertAngleDelta = MathF.Abs(now.X - camYrotation);
    }

    public void DoSwitchCar(bool forwards)
    {
        if (Yard is not { } yard)
            return;
        yard.CycleOwnedCar(forwards, out camXrotation);
        if (UISM != null)
            UISM!.PlaySlider(forwards);
        RefreshCarSelectionMenu();
    }

    /// <summary>A tap on a vehicle in the yard.</summary>
    void SelectYardCar(VehicleInfo info)
    {
        if (currentMenu == (int)MenusEnum.MainMenu)
        {
            (camXrotation, camYrotation) = (-53.49691f, 28.49691f);
            ShowMenuEnum(MenusEnum.CarSelectionMenu);
            RefreshCarSelectionMenu();
        }
        int slot = startGame == null ? -1 : startGame!.cars.FindLastIndex(c => c == info.Object);
        if (slot < 0 || Yard is not { } yard || slot == yard.garageIndex)
            return;
        yard.SelectOwnedCar(slot, out _);
        PlayNavigation();
        RefreshCarSelectionMenu();
        switchingCam = false;
    }

    /// <summary>The selected vehicle is in the workshop.</summary>
    public bool IsInGarage => Yard is { } yard && yard.slotInGarage == yard.garageIndex;

    /// <summary>Where the selected vehicle shall be: whoever goes in and at once out again finds it in the yard.</summary>
    bool wantedInGarage;

    public void PutCurrentVehicleInGarage() => WantInGarage(true);

    /// <summary>Brings the selected vehicle into the workshop, from which the way back leads to the garage.</summary>
    public void EnterWorkshop()
    {
        ShowMenuEnum(MenusEnum.CarModMenu);
        SetLastMenu((int)MenusEnum.CarSelectionMenu);
        PutCurrentVehicleInGarage();
    }

    void ReturnCurrentVehicleFromGarage() => WantInGarage(false);

    void WantInGarage(bool inside)
    {
        wantedInGarage = inside;
        if (!switchingCamG)
            StartRoutine(MoveToGarage());
    }

    IEnumerator MoveToGarage()
    {
        if (Yard is not { initialized: true } yard)
            yield break;
        switchingCamG = switchingCamGAnim = true;
        try
        {
            TurnTowards(MenuGarageCarSpawner.YawOf(yard.garageIndex), 25);
            while (IsTurning)
            {
                Measure();
                yield return Wait.PhysicsStep;
            }
            if (wantedInGarage)
            {
                camXrotation = MenuGarageCarSpawner.WorkshopYaw;
                yard.PutVehicleInGarage(yard.garageIndex);
            }
            else
                yard.ParkVehicleFromGarage(yard.garageIndex);
            switchingCamG = false;
            camYrotation = 3;
            RefreshCarSelectionMenu();
            yield return Wait.Seconds(1.5f);
        }
        finally
        {
            switchingCamG = switchingCamGAnim = false;
        }
    }
}
