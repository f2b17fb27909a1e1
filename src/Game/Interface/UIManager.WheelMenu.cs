/*
 * Lets the player try rims, tyres and beadlock rings on the selected car, one axle at a time.
 * SetupWheelMenu has to run first, since it fetches the WheelManager that the other steps use. A
 * change of rim, tyre or ring asks BeginWheelChange for leave, calls a preview method of that
 * manager, and ends in EndWheelChange, whose coroutine waits for the new wheels before it
 * refreshes prices and paint. The flag rearWheelsSelected decides which axle these steps read and
 * write. On leaving, wheels that are still only tried on are taken off again.
 */
using System.Collections;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The wheel menu: rims, tyres and beadlock rings are tried on at once, and come off again unless they are installed.</summary>
public partial class UIManager
{
    /// <summary>Seconds that a change of the wheels is given before the next one.</summary>
    const float WheelPause = 0.3f;

    /// <summary>
    /// Fetched anew by SetupWheelMenu. BackFromWheelMenuAction leaves it set, so a value here
    /// doesn't mean that the menu is open.
    /// </summary>
    public WheelManager? CurrentWheelManager;

    /// <summary>Game time of the last change.</summary>
    double lastWheelChangeTime;
    public RimLister rimLister = null!;
    public TireStatsManager tireStatsManager = null!;
    public Text TireIndexText = null!;
    public Text BeadIndexText = null!;
    public Text TireTextureText = null!;
    public GameObject TireTextureSelectorParent = null!;
    public Tabs WheelAxleTabs = null!;

    // They copy from the edited axle to the other.
    public Button WheelSyncButton = null!;
    public Button WheelSyncSetupButton = null!;
    public Button DuallyUnlockButton = null!;
    public Button ResetWheelToPresetButton = null!;

    /// <summary>The axle that is edited.</summary>
    WheelSet EditedWheels =>
        rearWheelsSelected ? CurrentWheelManager!.Rear : CurrentWheelManager!.Front;

    /// <summary>
    /// The negated pattern also matches null, so a missing manager counts as busy and
    /// BeginWheelChange refuses.
    /// </summary>
    bool WheelsAreBusy =>
        CurrentWheelManager is not { Front.Instantiating: false, Rear.Instantiating: false }
        || startGame!.carUpgrader!.suspensionManager is { isRunning: true };

    public void ShowTireMenu() =>
        AskToMend(
            GarageManager.Instance.IsCurrentCarMechanicallyDamaged(),
            "MechanicalRepairNeeded",
            static vehicle => vehicle.RepairMechanical(),
            () =>
            {
                ShowMenuEnum(MenusEnum.WheelModMenu);
                SetupWheelMenu();
            }
        );

    /// <summary>Begins with what the build has.</summary>
    public void SetupWheelMenu()
    {
        CurrentWheelManager = startGame!.selectedCar!.Get<WheelManager>()!;
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        // The twin-wheel choice is stored as a number among the sliders; above 0.99 it counts as
        // on, so 1 means twins and 0.5 doesn't.
        frontDually = build.frontWheelSetup[WheelSetupSliders.Dually] > 0.99f;
        rearDually = build.rearWheelSetup[WheelSetupSliders.Dually] > 0.99f;
        foreach (bool front in (bool[])[true, false])
        {
            // Ring 0 and the default tyre count as owned on both axles, and this has to be settled
            // before SetRearSelected works out the first price.
            build.OwnedBeadlocks(front, false)[0] = true;
            build.OwnedTires(front, false)[CurrentWheelManager.defaultTireIndex] = true;
        }
        SetUpUpgradeButtons();
        WheelAxleTabs.Value = 0;
        SetRearSelected(false);
        // Prices are worked out a second time once the wheels are ready. No repaint is asked for,
        // as nothing has been tried on yet.
        StartRoutine(WaitForRimInit(0, false));
    }

    /// <summary>Turns to the other axle.</summary>
    public void SetRearSelected(bool state)
    {
        // Has to come first, because EditedWheels below follows this flag.
        rearWheelsSelected = state;
        LookFrom(state ? 118 : 62, 2);
        wheelSetupMenuManager!.frontMode = !state;
        wheelSetupMenuManager.SetSlidersToCurrents(!state);
        wheelSetupMenuManager.DefaultSlaveSliders(!state);
        // Names the axle that would receive the copy: while the rear is edited, that is the front.
        string other = T(state ? "category_Front" : "category_Rear");
        WheelSyncButton.Label = T("SyncTypeToFrontRear") + other;
        WheelSyncSetupButton.Label = T("SyncToFrontRear") + other;
        rimLister.Show(EditedWheels.Selected);
        CalcRimAndTirePrice(false);
    }

    /// <summary>Whether the wheels may change now; if so they count as changed.</summary>
    bool BeginWheelChange()
    {
        // After a change at 10.0 the next is accepted from about 10.3. A refused attempt doesn't
        // touch the stored time, so impatient taps don't lengthen the pause.
        if (WheelsAreBusy || Clock.Time < lastWheelChangeTime + WheelPause)
            return false;
        lastWheelChangeTime = Clock.Time;
        return true;
    }

    /// <summary>
    /// To be called only after BeginWheelChange returned true and the preview was started. The
    /// direction matters only to the sound.
    /// </summary>
    void EndWheelChange(bool forward)
    {
        if (UISM != null)
            UISM!.PlaySlider(forward);
        StartRoutine(WaitForRimInit(0, true));
    }

    /// <summary>Tries a rim on; false while the last change isn't finished.</summary>
    public bool PreviewRim(int id, int variant)
    {
        if (!BeginWheelChange())
            return false;
        // This call takes true for the front axle, whereas the cycling calls and PreviewWheels
        // take true for the rear.
        CurrentWheelManager!.PreviewRim(!rearWheelsSelected, id, variant);
        EndWheelChange(true);
        return true;
    }

    public void CycleTire(bool forward)
    {
        // Asked before the texture is set to 0, so that a refused tap leaves the present tyre and
        // its texture alone.
        if (!BeginWheelChange())
            return;
        // Another tyre has other sides.
        SetTireTexture(0);
        CurrentWheelManager!.CyclePreviewTire(forward, rearWheelsSelected);
        EndWheelChange(forward);
    }

    public void CycleBead(bool forward)
    {
        if (!BeginWheelChange())
            return;
        CurrentWheelManager!.CyclePreviewBead(forward, rearWheelsSelected);
        EndWheelChange(forward);
    }

    /// <summary>
    /// Returns a reference, so that reading and assigning both reach the edited axle's own field in
    /// the upgrader.
    /// </summary>
    ref int TireTexture =>
        ref rearWheelsSelected
            ? ref startGame!.carUpgrader!.tempRearTireMat
            : ref startGame!.carUpgrader!.tempFrontTireMat;

    public void CycleTireTexture(bool forwards)
    {
        int count = EditedWheels.NumberOfMats;
        // Adding count - 1 steps back without going negative: with 4 textures, back from 0 gives 3
        // % 4 = 3, and forward from 3 gives 4 % 4 = 0. The count must be at least 1, as a
        // remainder by zero throws.
        SetTireTexture((TireTexture + (forwards ? 1 : count - 1)) % count);
        startGame!.carUpgrader!.ApplyWheelScales();
        CalcRimAndTirePrice(false);
    }

    /// <summary>
    /// The index is held by both the upgrader and the slider menu; setting it through here keeps
    /// the two equal for the edited axle.
    /// </summary>
    void SetTireTexture(int index)
    {
        TireTexture = index;
        if (rearWheelsSelected)
            wheelSetupMenuManager!.tempRearMat = index;
        else
            wheelSetupMenuManager!.tempFrontMat = index;
    }

    /// <summary>Gives the other axle the sizes of the edited one.</summary>
    public void SyncSetupFrontRear()
    {
        if (rearWheelsSelected)
            wheelSetupMenuManager!.RefreshAllToRear();
        else
            wheelSetupMenuManager!.RefreshAllToFront();
        // The copy may have changed the twin wheels of an axle, so both flags are read again
        // before the price is worked out.
        frontDually = wheelSetupMenuManager.HasTwins(true);
        rearDually = wheelSetupMenuManager.HasTwins(false);
        wheelSetupMenuManager.changed = wheelSetupMenuManager.AnythingChanged();
        CalcRimAndTirePrice(true);
    }

    /// <summary>Gives the other axle the rim, tyre and ring of the edited one.</summary>
    public void SyncWheelTypeFrontRear()
    {
        if (!BeginWheelChange())
            return;
        // Parts and texture are read before the flag is turned, because both properties follow it
        // and would otherwise give the other axle's values.
        WheelParts parts = EditedWheels.Selected;
        int texture = TireTexture;
        rearWheelsSelected = !rearWheelsSelected;
        SetTireTexture(texture);
        CurrentWheelManager!.PreviewWheels(
            parts.Rim,
            parts.Variant,
            parts.Tire,
            parts.Bead,
            rearWheelsSelected
        );
        // The flag was turned only to aim the texture and the preview at the other axle; without
        // turning it back, the menu would go on editing the wrong one.
        rearWheelsSelected = !rearWheelsSelected;
        EndWheelChange(true);
    }

    /// <summary>Tries on the wheels that the vehicle was sold with.</summary>
    public void ResetWheelsToPreset()
    {
        // The preset is looked for first, so that a vehicle without one doesn't use up the pause
        // between changes.
        if (!HasDefaultPreset(out VehiclePreset? sold) || !BeginWheelChange())
            return;
        startGame!.carUpgrader!.WorkOutValues(sold!);
        frontDually = sold!.frontWheelSetup[WheelSetupSliders.Dually] > 0.99f;
        rearDually = sold.rearWheelSetup[WheelSetupSliders.Dually] > 0.99f;
        CurrentWheelManager!.ResetWheelsFromPreset(sold, null);
        wheelSetupMenuManager!.SetSliderValuesFromPreset(
            !rearWheelsSelected,
            sold,
            startGame!.carUpgrader!,
            true
        );
        wheelSetupMenuManager.changed = wheelSetupMenuManager.AnythingChanged();
        rimLister.Show(EditedWheels.Selected);
        EndWheelChange(true);
    }

    /// <summary>New wheels are waited for; then prices and sliders follow.</summary>
    IEnumerator WaitForRimInit(float additionalTime, bool refreshPaint)
    {
        yield return Wait.RealSeconds(additionalTime);
        // The null check has to stay in front: WheelsAreBusy is true without a manager, so the
        // loop would never end if the car went away meanwhile.
        while (
            CurrentWheelManager != null
            && (
                WheelsAreBusy
                || CurrentWheelManager!.Front.WaitingToInit
                || CurrentWheelManager.Rear.WaitingToInit
            )
        )
            yield return null;
        if (CurrentWheelManager == null)
            yield break;
        // The player may have left the menu during the wait; then the prices are skipped, but the
        // rims are still repainted.
        if (currentMenu == (int)MenusEnum.WheelModMenu)
            CalcRimAndTirePrice(true);
        if (refreshPaint && startGame != null && startGame!.selectedVehicleInfo != null)
            startGame.selectedVehicleInfo!.RepaintRims();
    }

    /// <summary>Asks about what isn't bought or installed, and leaves.</summary>
    public void BackFromWheelMenuButton()
    {
        // Wheels not yet bought take precedence over wheels not yet installed. The second question
        // has an action for both answers, so the player leaves either way, with or without
        // installing.
        if (BuyWheelsButton.Object.ActiveInHierarchy)
            ShowSmallYesNoModalWithGetText(
                "DidntBuyWheels",
                BackFromWheelMenuAction,
                null,
                "Leave"
            );
        else if (InstallWheelsButton.Object.ActiveInHierarchy)
            ShowSmallYesNoModalWithGetText(
                "ApplyWheels",
                BackFromWheelMenuActionWithInstall,
                BackFromWheelMenuAction
            );
        else
            BackFromWheelMenuAction();
    }

    void BackFromWheelMenuActionWithInstall()
    {
        // Must come before leaving, which takes off whatever still differs from the build.
        InstallRimAndTire();
        BackFromWheelMenuAction();
    }

    void BackFromWheelMenuAction()
    {
        bool isTriedOn = tempPrice > 0 || WheelsDiffer;
        ShowMenuEnum(MenusEnum.CarModMenu);
        if (isTriedOn)
        {
            CurrentWheelManager!.ResetWheels();
            ResetWheels();
        }
        GameStateManager game = GameStateManager.Instance;
        // Leaving moves the tutorial on only from stage 4; as the stage is 5 afterwards, leaving
        // again doesn't repeat the message.
        if (game is not { ftueActive: true, ftueStage: 4 })
            return;
        game.ftueStage = 5;
        ShowCharMessageLocalized(
            "ftueStage3Title6",
            "ftueStage3Body6",
            FtueContinueStage3AfterSetup
        );
    }

    /// <summary>The vehicle stands on the wheels of its build again.</summary>
    void ResetWheels()
    {
        if (CurrentWheelManager == null)
            return;
        startGame!.carUpgrader!.LoadWheelValues();
        // Waits at least 0.75 seconds of real time before looking whether the wheels are ready,
        // then repaints the rims.
        StartRoutine(WaitForRimInit(0.75f, true));
    }
}
