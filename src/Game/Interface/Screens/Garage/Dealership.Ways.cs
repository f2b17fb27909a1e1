using System.Collections;
using static Vostrane.Game.MenuGarageCarSpawner;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// Entering and leaving the dealership, and moving through its list. A vehicle stays in view until the next one is ready.
/// </summary>
public sealed partial class Dealership
{
    // The direction in which the camera looks at the vehicle in the dealership, in degrees: ShopYaw is the compass heading,
    // ShopPitch the tilt.
    const float ShopYaw = 206;
    const float ShopPitch = 2.8f;

    /// <summary>
    /// Index of the new vehicle that a player sees first in the tutorial: an off-roader that he can pay for. The cheapest one
    /// in the list is a family van.
    /// </summary>
    const int FirstForNewcomers = 2;

    /// <summary>Whether a vehicle was just bought and the player should be asked for its name.</summary>
    bool justPurchased;

    /// <summary>Whether leaving the dealership leads to the player's own vehicles.</summary>
    bool fromShopToGarage;

    /// <summary>
    /// Requests to show another vehicle that are still waiting: the next or previous one, another body, or one chosen by
    /// index.
    /// </summary>
    readonly Queue<(bool Forwards, bool Variant, int Id)> shopSteps = [];
    Routine? carSwitcher;

    /// <summary>
    /// Steps through the part packages that the player has asked for while a vehicle was loading; negative ones go back.
    /// </summary>
    int waitingPackageSteps;

    static IEnumerator WaitForSpawn(GameObject? vehicle)
    {
        while (vehicle != null && vehicle!.Get<VehicleInfo>() is { spawning: true })
            yield return null;
    }

    /// <summary>Waits until the vehicle has loaded all its parts, for example after another part package was chosen.</summary>
    static IEnumerator WaitForParts(GameObject? vehicle)
    {
        while (
            vehicle != null && vehicle!.Get<VehicleInfo>() is { attachmentManager.spawning: true }
        )
            yield return null;
    }

    /// <summary>
    /// Chooses which list of vehicles the dealership shows; <c>mode</c> is a number of <see cref="ShopMode"/>. If it is the
    /// list of the player's own vehicles, leaving the dealership leads to his garage.
    /// </summary>
    void SetShopMode(int mode)
    {
        if (ui.Yard is not { } yard)
            return;
        yard.currentMode = (ShopMode)mode;
        fromShopToGarage = yard.currentMode == ShopMode.OwnedShowroom;
    }

    /// <summary>Opens the dealership.</summary>
    /// <param name="category">The list of vehicles to show, as a number of <see cref="ShopMode"/>.</param>
    /// <param name="first">Index of the vehicle that is shown first.</param>
    public void SetupVehicleShop(int category, int first = 0)
    {
        bool ftue = Session.Current.ftueActive;
        bool inited = ui.Yard is { initialized: true };
        Log.Detail(
            $"attempting to enter vehicle shop, cat {category}, darkening = {ui.darkening}, ftue = {ftue}, mgcs inited = {inited}"
        );
        if (ui.darkening || ui.Yard == null || !ftue && !inited)
            return;
        SetShopMode(category);
        if (ui.Yard!.CountOfShown == 0)
            return;
        ui.StartRoutine(EnterShop(ui.Yard!, Math.Min(first, ui.Yard!.CountOfShown - 1)));
    }

    IEnumerator EnterShop(MenuGarageCarSpawner yard, int first)
    {
        ui.darkening = true;
        try
        {
            ui.HideModalEnum(ModalsEnum.HighlightBlocker);
            yield return ui.FadeIn(0.2f);
            ui.Viewpoint.Face(ShopYaw, ShopPitch);
            bool stock = yard.currentMode == ShopMode.Stock;
            if (stock && Session.Current.ftueActive)
                first = FirstForNewcomers;
            yard.SelectInShop(first);
            yield return WaitForSpawn(
                yard.SpawnShopCarStock(stock ? yard.Stocks[first].stockId : first, 0)
            );
            currentSpec = 0;
            chosenSpecs.Clear();
            ui.ShowMenuEnum(MenusEnum.VehicleShop);
            PutCameraBefore(yard.ShopCar);
            RefreshNewCarShopMenu();
            yield return WaitForParts(yard.ShopCar);
            Shown?.ShowList();
            Shown?.GoTo(first);
            yield return Wait.RealSeconds(0.25f);
            yield return ui.FadeOut(0.2f);
        }
        finally
        {
            ui.EndDarkness();
        }
    }

    internal void PutCameraBefore(GameObject? vehicle)
    {
        if (vehicle == null || Viewpoint.MenuCamera is not { } camera)
            return;
        camera.CameraParent.SetPose(
            vehicle!.Position,
            Angles.ToRotation(ui.Viewpoint.camYrotation, ui.Viewpoint.camXrotation, 0)
        );
        camera.lookAtTarget = vehicle.Position;
        ui.Viewpoint.instantCam = true;
    }

    /// <summary>
    /// Shows the next or previous vehicle; with <c>variant</c>, another body of the same one. <c>id</c> is the index of a
    /// vehicle to show directly.
    /// </summary>
    void ShowInShop(bool forwards, bool variant, int id)
    {
        if (ui.Yard is not { } yard)
            return;
        shopSteps.Enqueue((forwards, variant, id));
        if (carSwitcher is null or { IsDone: true })
            carSwitcher = ui.StartRoutine(ShopCarSwitcher(yard));
    }

    IEnumerator ShopCarSwitcher(MenuGarageCarSpawner yard)
    {
        ui.darkening = true;
        waitingPackageSteps = 0;
        try
        {
            while (shopSteps.Count > 0)
            {
                bool forwards = true;
                while (shopSteps.TryDequeue(out var step))
                {
                    (forwards, bool variant, int id) = step;
                    yard.ShopCycle(forwards, variant, id);
                    Shown?.GoTo(yard.shopCarIndex);
                    // After several quick presses only the last vehicle is loaded.
                    while (yard.shopSpawning && shopSteps.Count == 0)
                        yield return null;
                }
                currentSpec = 0;
                PutCameraBefore(yard.ShopCar);
                RefreshNewCarShopMenu();
                yield return WaitForParts(yard.ShopCar);
                if (ui.UISM != null)
                    ui.UISM!.PlaySlider(forwards);
            }
        }
        finally
        {
            shopSteps.Clear();
            ui.darkening = false;
        }
        StepPackages(waitingPackageSteps);
    }

    /// <summary>
    /// Leaves the dealership: for the yard if the player has bought a vehicle or was looking at his own, otherwise for the
    /// menu of the dealership's lists.
    /// </summary>
    public void ReturnFromVehicleShop() =>
        ReturnFromVehicleShop(
            fromShopToGarage ? MenusEnum.CarSelectionMenu : MenusEnum.VehicleShopCategories
        );

    /// <summary>Leaves the dealership for the given menu.</summary>
    public void ReturnFromVehicleShop(MenusEnum to)
    {
        // Stop loading the next vehicle for the dealership, as the player is leaving and won't see it.
        ui.StopRoutine(carSwitcher);
        if (ui.darkening || ui.Yard is not { } yard)
            return;
        if (!IsInShowroom)
            NextTruck.See(yard.currentMode, yard.shopCarIndex);
        ui.StartRoutine(LeaveShop(yard, to));
    }

    IEnumerator LeaveShop(MenuGarageCarSpawner yard, MenusEnum to)
    {
        Log.Detail($"waiting from shop");
        ui.darkening = true;
        try
        {
            yield return ui.FadeIn(0.2f);
            Log.Detail($"waiting from shop: calling mgcs return from shop");
            yard.ReturnFromShop(out float yaw);
            ui.Viewpoint.Face(yaw, 11.8f);
            // Waits until the yard's vehicles are loaded, unless the player owns none: then there is nothing to wait for.
            while (
                !yard.initialized
                && GarageManager.Instance.garageData.ownedVehicles is { Count: > 0 }
            )
                yield return null;
            ui.Viewpoint.instantCam = true;
            ui.ShowMenuEnum(to);
            fromShopToGarage = false;
            yield return Wait.RealSeconds(0.25f);
            Log.Detail($"waiting from shop: waited .25, undarkening");
            yield return ui.FadeOut(0.2f);
            Log.Detail($"waiting from shop: undarkened");
        }
        finally
        {
            ui.EndDarkness();
        }
        bool named = !justPurchased;
        justPurchased = false;
        if (
            Session.Current.ftueActive
            && GarageManager.Instance.garageData.ownedVehicles!.Count == 0
        )
            ui.StartRoutine(ui.Lesson.WaitAFrameForTargeter());
        else if (!named)
            StartRenamingCar();
    }
}
