using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Game;

/// <summary>
/// The sliders of the suspension menu. It holds the values being edited for both axles and shows each change on the
/// vehicle at once; the build takes them only when they are saved.
/// </summary>
public sealed partial class SuspensionSetupMenuManager : SetupMenuManager
{
    const int Count = 15;

    /// <summary>A row's place is the number of its setting.</summary>
    public SetupSliderManager[] sliders = [];

    // Values being edited, by SuspensionSetupCategories, within the limits of the shown axles.
    public float[] currentValuesFront { get; private set; } = new float[Count];
    public float[] currentValuesRear { get; private set; } = new float[Count];

    // Values as the player set them: other axles may allow them again.
    float[] wantedFront = new float[Count];
    float[] wantedRear = new float[Count];

    /// <summary>The front axle is edited, not the rear one.</summary>
    public bool frontMode = true;
    internal SuspensionMenu suspensionMenu = null!;
    internal SpringLengthUnlocker EvenLower = null!;

    float[] Current(bool front) => front ? currentValuesFront : currentValuesRear;

    /// <summary>Begins with an axle of a build.</summary>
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

    /// <summary>The axle sits lower than its suspension usually allows, and than it left the factory.</summary>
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

    /// <summary>Shows an axle's values, with the part of each range that its suspension and level open.</summary>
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

    /// <summary>Fits the values of both axles to new limits, and keeps showing the same axle.</summary>
    public void TakeNewLimits()
    {
        float[] before = [.. currentValuesFront, .. currentValuesRear];
        SetSlidersToCurrents(!frontMode, false);
        SetSlidersToCurrents(frontMode, false);
        IsChanged |= !before.SequenceEqual([.. currentValuesFront, .. currentValuesRear]);
        RefreshSuspensionDynamic();
    }

    /// <summary>Locks a slider if the build doesn't allow it, and names the reason; the last one that applies counts.</summary>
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

    /// <summary>Lets the vehicle stand on the values being edited.</summary>
    public void RefreshSuspensionDynamic() =>
        carUpgrader!.SuspensionFitting.RefreshSuspensionDynamic(
            currentValuesFront,
            currentValuesRear
        );

    /// <summary>The player has changed values. Those that the axle's kind doesn't allow are narrowed without him.</summary>
    public bool IsChanged { get; private set; }

    public void Save()
    {
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        build.frontSuspensionSetup = [.. currentValuesFront];
        build.rearSuspensionSetup = [.. currentValuesRear];
        NativeManager.SaveData(false, false);
    }

    /// <summary>Shows other axles. The values are narrowed only by what these allow.</summary>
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
        int model = carUpgrader!.selectedPreset!.modelId;
        ShowTypes(DefaultFrontSuspension[model], DefaultRearSuspension[model]);
    }

    /// <summary>Restores the suspension that the vehicle was sold with.</summary>
    public void ResetToPreset()
    {
        if (suspensionMenu.prebuiltPreset is not { } sold)
            return;
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        build.ownedFrontSuspensions[(int)sold.frontSuspensionType] = true;
        build.ownedRearSuspensions[(int)sold.rearSuspensionType] = true;
        carUpgrader!.SuspensionFitting.WorkOutValues(sold);
        TakeValues(sold.frontSuspensionSetup, sold.rearSuspensionSetup);
        ShowTypes(sold.frontSuspensionType, sold.rearSuspensionType);
    }

    /// <summary>Gives the rear axle the front one's values.</summary>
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
