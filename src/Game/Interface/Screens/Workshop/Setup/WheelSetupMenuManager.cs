using System.Globalization;
using static Vostrane.Game.WheelSetupSliders;

namespace Vostrane.Game;

/// <summary>
/// The sliders of the wheel menu: sizes, widths, pressure and twin wheels of each axle. Each change is applied to the vehicle
/// in the workshop at once, but saved only when the wheels are installed.
/// </summary>
public sealed partial class WheelSetupMenuManager : SetupMenuManager
{
    const int Count = 14;

    /// <summary>The highest upgrade level of the wheels, which allows all sizes.</summary>
    const int HighestLevel = 10;

    /// <summary>Wheel settings that differ by less than this look the same, and don't count as changed.</summary>
    const float Tolerance = 0.09f;

    /// <summary>The rows with sliders, indexed by the value that they edit.</summary>
    public SetupSliderManager[] sliders = [];
    public float[] currentValuesRear { get; private set; } = new float[Count];
    public float[] currentValuesFront { get; private set; } = new float[Count];

    /// <summary>True while the front axle is being edited, false for the rear axle.</summary>
    public bool frontMode = true;

    /// <summary>Whether a slider sets its value for both axles.</summary>
    public bool setsBothAxles;

    /// <summary>Called when twin wheels may have been added or removed, because this changes the price.</summary>
    public Action? DuallyChosen { get; set; }

    /// <summary>Text with the tyre's size, in the format printed on sidewalls.</summary>
    public Text sizeString = null!;

    /// <summary>Says that better wheels allow more sizes; hidden at their highest level.</summary>
    public Text levelString = null!;

    /// <summary>Says that the suspension allows no larger tyre.</summary>
    public Text limitedString = null!;

    float[] Current(bool front) => front ? currentValuesFront : currentValuesRear;

    VehiclePreset Build => carUpgrader!.selectedPreset!;

    /// <summary>Called when the wheel menu opens: shows the front axle with the wheels that the vehicle has.</summary>
    public void Begin()
    {
        frontMode = true;
        if (PlayerVehicle.Upgrader is { selectedPreset: { } build } upgrader)
            SetSliderValuesFromPreset(true, build, upgrader, true);
    }

    /// <summary>Undoes settings that weren't installed, whichever way the menu is left.</summary>
    protected override void OnDisabled()
    {
        if (carUpgrader == null || !AnythingChanged())
            return;
        carUpgrader!.WheelFitting.LoadWheelValues();
        carUpgrader.SuspensionFitting.ApplySuspension();
    }

    /// <summary>Loads the wheel sizes of both axles from a vehicle's saved settings.</summary>
    public void SetSliderValuesFromPreset(
        bool front,
        VehiclePreset preset,
        CarUpgrader upgrader,
        bool setCurrents
    )
    {
        carUpgrader = upgrader;
        currentValuesFront = SuspensionFitting.Padded(
            setCurrents ? preset.frontWheelSetup : [],
            Count
        );
        currentValuesRear = SuspensionFitting.Padded(
            setCurrents ? preset.rearWheelSetup : [],
            Count
        );
        upgrader.WheelFitting.TryTexture(false, preset.frontTireMaterial);
        upgrader.WheelFitting.TryTexture(true, preset.rearTireMaterial);
        RefreshWheelsDynamic();
        SetSlidersToCurrents(front);
        DefaultSlaveSliders(front);
    }

    /// <summary>
    /// Shows an axle's wheel sizes. The range of each slider depends on the other sizes: a tyre must be larger than its rim,
    /// for example.
    /// </summary>
    public void SetSlidersToCurrents(bool front)
    {
        if (carUpgrader == null)
            return;
        CalcLimits(front);
        float[] v = Current(front);
        LimitTireWidth(v);
        for (int i = 0; i < sliders.Length; i++)
        {
            SetupSliderManager row = sliders[i];
            (row.man, row.myId, row.inited) = (this, i, true);
            if (row.isToggle)
                row.SetToggleValue(v[i]);
            else
            {
                row.SetValues(minValues[i], maxValues[i], lowLimits[i], highLimits[i], v[i], false);
                bool isStuck = highLimits[i] - lowLimits[i] < Tolerance;
                row.LockUnlockSlider(isStuck && carUpgrader!.WhlUpgradeLevel < 1, false, 1, -1);
            }
        }
        sliders[Dually].LockUnlockSlider(v[Dually] <= 0.99f && !MayHaveTwins(front), false, -1, -1);
        sliders[TireWidth].LockUnlockSlider(sliders[WheelWidth].slaveLocked, false, -1, -1);
        levelString.Object.Active = carUpgrader.WhlUpgradeLevel < HighestLevel;
        sizeString.Content = SizeString(v[WheelRadius], v[RimRadius], v[TireWidth]);
        DuallyChosen?.Invoke();
        RefreshWheelsDynamic();
    }

    /// <summary>Whether twin wheels are being previewed on an axle.</summary>
    public bool HasTwins(bool front) => Current(front)[Dually] > 0.99f;

    bool MayHaveTwins(bool front) =>
        Build.auxValues[front ? AuxIndex.FrontDuallyUnlocked : AuxIndex.RearDuallyUnlocked] == 1;

    /// <summary>
    /// Makes the tyre's width follow the slider for the rim's width if both widths are equal at present; otherwise lets the
    /// player set them separately.
    /// </summary>
    public void DefaultSlaveSliders(bool front)
    {
        SetupSliderManager width = sliders[WheelWidth];
        float[] v = Current(front);
        bool linked = MathF.Abs(v[TireWidth] - v[WheelWidth]) < 0.001f;
        width.LockSlave(linked, false);
        width.SlaveLock!.SetSilently(linked);
    }

    public override void SetValueById(int id, float val)
    {
        Current(frontMode)[id] = id is WheelRadius or RimRadius or WheelWidth
            ? RoundSize(val)
            : val;
        if (setsBothAxles && (id != Dually || MayHaveTwins(!frontMode)))
            Current(!frontMode)[id] = Current(frontMode)[id];
        SetSlidersToCurrents(frontMode);
    }

    public override void SetQuadraticValueById(int id, float val) =>
        SetValueById(id, SetupSliderManager.ConvertQuadToVal(val, minValues[id], maxValues[id]));

    /// <summary>
    /// Rounds a wheel size in inches to one that is made: to half inches, from 40 inches to whole ones, and above 60 to even
    /// ones.
    /// </summary>
    public static float RoundSize(float inches) =>
        inches < 40 ? MathF.Round(2 * inches) / 2
        : inches > 60 ? 2 * MathF.Round(inches / 2)
        : MathF.Round(inches);

    /// <summary>Inches from a wheel size to the next one that is made.</summary>
    public static float StepOfSize(float inches) =>
        inches < 40 ? 0.5f
        : inches < 60 ? 1
        : 2;

    /// <summary>Applies the wheel sizes being edited to the vehicle.</summary>
    void RefreshWheelsDynamic()
    {
        carUpgrader!.WheelFitting.RefreshWheelsDynamic(currentValuesFront, currentValuesRear);
        carUpgrader.SuspensionFitting.ApplySuspension();
    }

    bool FrontChanged() => HasAnyChange(currentValuesFront, Build.frontWheelSetup, Tolerance);

    bool RearChanged() => HasAnyChange(currentValuesRear, Build.rearWheelSetup, Tolerance);

    public bool AnythingChanged() => FrontChanged() || RearChanged();

    static bool HasAnyChange(float[] a, float[] b, float tolerance)
    {
        if (a.Length != b.Length)
            throw new ArgumentException("Arrays must have the same length.");
        for (int i = 0; i < a.Length; i++)
            if (MathF.Abs(a[i] - b[i]) > tolerance)
                return true;
        return false;
    }

    public void Save()
    {
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        build.SetWheels([.. currentValuesFront], [.. currentValuesRear]);
        NativeManager.SaveData(false, false);
    }

    /// <summary>Copies the front axle's values to the rear axle; twin wheels only if the rear axle may have them.</summary>
    public void RefreshAllToFront()
    {
        currentValuesRear = Copied(currentValuesFront, false);
        RefreshWheelsDynamic();
    }

    public void RefreshAllToRear()
    {
        currentValuesFront = Copied(currentValuesRear, true);
        RefreshWheelsDynamic();
    }

    float[] Copied(float[] from, bool toFront)
    {
        float[] copy = [.. from];
        if (!MayHaveTwins(toFront))
            copy[Dually] = 0;
        return copy;
    }

    /// <summary>Writes a tyre's size in inches and in millimetres, as in 37X12.5R17   320/80R17.</summary>
    public static string SizeString(float diamInch, float rimDiamInch, float widthInch)
    {
        float width = MathF.Round(WheelConversion.InchToMm(widthInch) / 5) * 5;
        float aspect = WheelConversion.GetAspectRatio(
            WheelConversion.InchToMm(diamInch) / 2,
            WheelConversion.InchToMm(rimDiamInch) / 2,
            width
        );
        return string.Create(
            CultureInfo.InvariantCulture,
            $"{diamInch:00.#}X{widthInch:#0.#}R{rimDiamInch:00.#}   {width:#000}/{aspect:#00}R{rimDiamInch:##.#}"
        );
    }
}
