using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Game;

/// <summary>
/// The sliders of the suspension menu. Holds the values being edited for both axles and applies each change to the vehicle at
/// once; they become part of its saved settings only when the player saves.
/// </summary>
public sealed partial class SuspensionSetupMenuManager : SetupMenuManager
{
    const int Count = 15;

    /// <summary>The rows with sliders, indexed by SuspensionSetupCategories.</summary>
    public SetupSliderManager[] sliders = [];

    // Suspension settings of the front axle that are being edited, limited to what the axle on show allows. Indexed by
    // SuspensionSetupCategories. The next value holds those of the rear axle.
    public float[] currentValuesFront { get; private set; } = new float[Count];
    public float[] currentValuesRear { get; private set; } = new float[Count];

    // Suspension settings of the front axle as the player chose them, before they were limited to what the axle on show
    // allows; another axle may allow them again. The next value holds those of the rear axle.
    float[] wantedFront = new float[Count];
    float[] wantedRear = new float[Count];

    /// <summary>True while the front axle is being edited, false for the rear axle.</summary>
    public bool frontMode = true;
    internal SuspensionMenu suspensionMenu = null!;
    internal SpringLengthUnlocker EvenLower = null!;

    float[] Current(bool front) => front ? currentValuesFront : currentValuesRear;

    /// <summary>
    /// Shows an axle's suspension values on the sliders. If <c>setCurrents</c>, the values being edited are first replaced by
    /// those saved in <c>preset</c>, for both axles.
    /// </summary>
    public void SetSliderValuesFromPreset(
        bool front,
        VehiclePreset preset,
        CarUpgrader upgrader,
        bool setCurrents
    )
    {
        carUpgrader = upgrader;
        if (setCurrents)
        {
            TakeValues(preset.frontSuspensionSetup, preset.rearSuspensionSetup);
            EvenLower.Show(false);
            bool isLowered = IsLowered(true) || IsLowered(false);
            EvenLower.Show(isLowered);
            TakeValues(preset.frontSuspensionSetup, preset.rearSuspensionSetup);
            IsChanged = false;
        }
        SetSlidersToCurrents(front, false);
    }

    /// <summary>Whether the axle's travel is shorter than its suspension normally allows, and also shorter than stock.</summary>
    bool IsLowered(bool front)
    {
        const int length = (int)SuspensionSetupCategories.SpringLength;
        CalcLimits(front, carUpgrader!);
        float stock = front
            ? carUpgrader!.Stock.Front.suspensionTravel
            : carUpgrader!.Stock.Rear.suspensionTravel;
        float travel = (front ? wantedFront : wantedRear)[length];
        return travel < MathF.Min(lowLimits[length], stock) - 0.001f;
    }

    void TakeValues(float[] fronts, float[] rears)
    {
        currentValuesFront = SuspensionFitting.Padded(fronts, Count);
        currentValuesRear = SuspensionFitting.Padded(rears, Count);
        (wantedFront, wantedRear) = ([.. currentValuesFront], [.. currentValuesRear]);
    }

    /// <summary>Shows an axle's values, and which part of each range its suspension type and upgrade level unlock.</summary>
    /// <param name="front">True for the front axle.</param>
    /// <param name="forceListen">Whether this has the same effect as if the player had moved the sliders.</param>
    public void SetSlidersToCurrents(bool front, bool forceListen)
    {
        (front ? wantedFront : wantedRear).CopyTo(Current(front), 0);
        CalcLimits(front, carUpgrader!);
        EvenLower.Offer(carUpgrader!.SuspUpgradeLevel > 0);
        for (int i = 0; i < sliders.Length; i++)
        {
            SetupSliderManager row = sliders[i];
            (row.man, row.myId, row.inited) = (this, i, true);
            float value = Current(front)[i];
            if (row.isToggle)
                row.SetToggleValue(value);
            else
                row.SetValues(
                    minValues[i],
                    maxValues[i],
                    lowLimits[i],
                    highLimits[i],
                    value,
                    forceListen
                );
            row.LockUnlockSlider(false, false, -1, -1);
            LockByBuild(row, front);
        }
    }

    /// <summary>
    /// Calculates the limits of both axles' settings again, for example after an upgrade, and moves settings into them. The
    /// sliders keep showing the same axle.
    /// </summary>
    public void TakeNewLimits()
    {
        float[] before = [.. currentValuesFront, .. currentValuesRear];
        SetSlidersToCurrents(!frontMode, false);
        SetSlidersToCurrents(frontMode, false);
        IsChanged |= !before.SequenceEqual([.. currentValuesFront, .. currentValuesRear]);
        RefreshSuspensionDynamic();
    }

    /// <summary>
    /// Locks a slider that the vehicle's level, tier or suspension type doesn't allow, and shows the reason. If there are
    /// several, the last is shown.
    /// </summary>
    void LockByBuild(SetupSliderManager row, bool front)
    {
        SuspensionTypes type = suspensionMenu.CurrentSuspension(front);
        if (carUpgrader!.SuspUpgradeLevel < row.minUpgradeLevel)
            row.LockUnlockSlider(true, false, row.minUpgradeLevel, -1);
        if (GetSuspensionTier(type) < row.minUpgradeTier)
            row.LockUnlockSlider(true, false, -1, row.minUpgradeTier);
        if (row.NonApplicableTypes.Contains(type))
            row.LockUnlockSlider(true, true, -1, -1);
    }

    public override void SetValueById(int id, float val)
    {
        Current(frontMode)[id] = (frontMode ? wantedFront : wantedRear)[id] = val;
        IsChanged = true;
        RefreshSuspensionDynamic();
    }

    public override void SetQuadraticValueById(int id, float val) =>
        SetValueById(id, SetupSliderManager.ConvertQuadToVal(val, minValues[id], maxValues[id]));

    /// <summary>Applies the values being edited to the vehicle's suspension.</summary>
    public void RefreshSuspensionDynamic() =>
        carUpgrader!.SuspensionFitting.RefreshSuspensionDynamic(
            currentValuesFront,
            currentValuesRear
        );

    /// <summary>Whether the player has changed any values. Values limited automatically to suit the axle don't count.</summary>
    public bool IsChanged { get; private set; }

    public void Save()
    {
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        build.SetSuspension([.. currentValuesFront], [.. currentValuesRear]);
        NativeManager.SaveData(false, false);
        IsChanged = false;
    }

    /// <summary>Shows other suspension types on both axles. The edited values are kept as far as these types allow them.</summary>
    void ShowTypes(SuspensionTypes frontType, SuspensionTypes rearType)
    {
        suspensionMenu.ChooseSuspensions(frontType, rearType);
        suspensionMenu.PreviewSuspensions(true, false);
        IsChanged = true;
        RefreshSuspensionDynamic();
    }

    void TakeStockValues()
    {
        carUpgrader!.SuspensionFitting.ResetSuspensionToStock();
        TakeValues(
            carUpgrader.SuspensionFitting.frontSuspensionValues,
            carUpgrader.SuspensionFitting.rearSuspensionValues
        );
    }

    public void ResetToStock()
    {
        TakeStockValues();
        // The stock front suspension is found by the vehicle's whole build, because it depends on the body and not only on
        // the model.
        VehiclePreset build = carUpgrader!.selectedPreset!;
        ShowTypes(StockFrontSuspension(build), DefaultRearSuspension[build.modelId]);
    }

    /// <summary>Restores the suspension that the vehicle was sold with.</summary>
    public void ResetToPreset()
    {
        if (suspensionMenu.prebuiltPreset is not { } sold)
            return;
        GarageManager
            .Instance.GetActiveVehiclePreset()
            .OwnAxles(sold.frontSuspensionType, sold.rearSuspensionType);
        carUpgrader!.SuspensionFitting.WorkOutValues(sold);
        TakeValues(sold.frontSuspensionSetup, sold.rearSuspensionSetup);
        ShowTypes(sold.frontSuspensionType, sold.rearSuspensionType);
    }

    /// <summary>Copies the suspension settings of the front axle to the rear axle, and applies them to the vehicle.</summary>
    public void RefreshAllToFront()
    {
        TakeValues(currentValuesFront, currentValuesFront);
        IsChanged = true;
        RefreshSuspensionDynamic();
    }

    public void RefreshAllToRear()
    {
        TakeValues(currentValuesRear, currentValuesRear);
        IsChanged = true;
        RefreshSuspensionDynamic();
    }
}
