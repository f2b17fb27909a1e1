using static Vostrane.Game.DefaultAttachmentData.SuspensionSetupCategories;
using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

public sealed partial class SuspensionFitting(CarUpgrader upgrader)
{
    // Current set-up values of the front and rear suspension, indexed by SuspensionSetupCategories.
    public float[] frontSuspensionValues { get; private set; } = new float[15];
    public float[] rearSuspensionValues { get; private set; } = new float[15];
    public SuspensionTypes myFrontSuspension { get; private set; }
    public SuspensionTypes myRearSuspension { get; private set; }

    /// <summary>Reads the suspension types and their set-up values from the build.</summary>
    public void TakeSetups(VehiclePreset build)
    {
        (myFrontSuspension, myRearSuspension) = (
            build.frontSuspensionType,
            build.rearSuspensionType
        );
        frontSuspensionValues = Padded(build.frontSuspensionSetup, 15);
        rearSuspensionValues = Padded(build.rearSuspensionSetup, 15);
        CalcSuspensionLowHighLimits();
    }

    /// <summary>Applies the given set-up values while the player moves a slider.</summary>
    public void RefreshSuspensionDynamic(float[] currentValuesFront, float[] currentValuesRear)
    {
        frontSuspensionValues = Padded(currentValuesFront, 15);
        rearSuspensionValues = Padded(currentValuesRear, 15);
        CalcSuspensionLowHighLimits();
        ApplySuspension();
    }

    /// <summary>
    /// Ride height of an axle relative to the stock vehicle: about 1 with the stock suspension travel, less if the axle is
    /// lowered.
    /// </summary>
    public float HeightOf(bool front) =>
        front
            ? HeightOf(frontSuspensionValues, upgrader.Stock.Front)
            : HeightOf(rearSuspensionValues, upgrader.Stock.Rear);

    static float HeightOf(float[] values, AxleSpec stock) =>
        values[(int)SpringLength] / stock.suspensionTravel * 1.3333f - 0.3f;

    static bool HasPortals(float[] values) => (int)values[(int)Portals] == 1;

    internal static float[] Padded(float[] values, int length)
    {
        float[] copy = new float[length];
        values.AsSpan(0, Math.Min(values.Length, length)).CopyTo(copy);
        return copy;
    }

    /// <summary>Applies the current set-up values to the axles, and then moves the wheels.</summary>
    public void ApplySuspension()
    {
        if (upgrader.selectedPreset is null)
            return;
        upgrader.FitAxles();
        if (upgrader.suspensionManager != null)
            upgrader.suspensionManager!.RefreshVals(FinishSuspRefresh);
    }

    /// <summary>Places every wheel where set-up and suspension type require it, starting from its stock position.</summary>
    void FinishSuspRefresh()
    {
        upgrader.WheelFitting.RefreshAttachmentRearStretch();
        for (int k = 0; k < upgrader.Wheels.Length; k++)
        {
            Wheel wheel = upgrader.Wheels[k];
            bool rear = wheel.isRear();
            float[] v = rear ? rearSuspensionValues : frontSuspensionValues;
            SuspensionTypes type = rear ? myRearSuspension : myFrontSuspension;
            float portals = HasPortals(v) ? upgrader.portalAxleOffset : 0;
            if (type >= SuspensionTypes.StockIndependent && wheel.caliperModel is { } brake)
                RaiseBrake(brake, portals);
            ShowGearCase(wheel, portals > 0);
            wheel.Object.LocalPosition = PlaceOf(wheel, upgrader.whlDefPos[k], v, type, portals);
            wheel.liveAxleOffset = new Vector3(0, portals, 0);
        }
    }

    Vector3 PlaceOf(Wheel wheel, Vector3 stock, float[] v, SuspensionTypes type, float portals)
    {
        bool rear = wheel.isRear();
        (float width, float lift, float stretch, float height) = rear
            ? (
                upgrader.WheelFitting.additionalSuspensionWidthR,
                upgrader.WheelFitting.additionalSuspensionLiftR,
                upgrader.WheelFitting.additionalSuspensionStretchR,
                HeightOf(false)
            )
            : (
                upgrader.WheelFitting.additionalSuspensionWidthF,
                upgrader.WheelFitting.additionalSuspensionLiftF,
                upgrader.WheelFitting.additionalSuspensionStretchF,
                HeightOf(true)
            );
        float out1 = v[(int)TrackW] + width;
        float along = v[(int)Stretch] + stretch;
        return stock
            + new Vector3(
                wheel.isLeft ? -out1 : out1,
                -portals - DropOf(type) - 0.5f * lift - Math.Clamp(height, -0.25f, 0),
                rear ? -along : along
            );
    }

    /// <summary>
    /// Metres by which a suspension of this type lowers the wheels relative to the body. Only types with heavy-duty solid
    /// axles do so.
    /// </summary>
    float DropOf(SuspensionTypes type) =>
        upgrader.EngineFitting.Model is 3 or 5
            ? 0
            : type switch
            {
                SuspensionTypes.CompSolidAxleLeafHD or SuspensionTypes.CompSolidAxleCoiloverHD =>
                    0.2f,
                SuspensionTypes.MonsterSolidAxleCoiloverHD => 0.3f,
                _ => 0,
            };

    /// <summary>Shows or hides the gear case at a wheel's hub; portal axles have one.</summary>
    void ShowGearCase(Wheel wheel, bool shown)
    {
        const string name = "GearCase";
        if (wheel.caliperModel is not { } hub || hub == null || shown == (hub.Find(name) != null))
            return;
        if (!shown)
        {
            GameObject.Destroy(hub.Find(name));
            return;
        }
        if (Resources.Load<GameObject>("Suspensions/Generic/GearCase") is not { } model)
            return;
        GameObject made = model.Copy(hub);
        made.Name = name;
        // The gear case lies on the inner side of the brake.
        made.LocalPosition = new Vector3(wheel.isLeft ? 0.12f : -0.12f, 0, 0);
        foreach (GameObject part in made.Tree())
            part.Layer = hub.Layer;
    }

    static void RaiseBrake(GameObject brake, float height)
    {
        if (brake != null && brake.Children is [var model, ..])
            model.LocalPosition = model.LocalPosition with { Y = height };
    }

    public static bool IsLeaf(SuspensionTypes type) =>
        type is >= SuspensionTypes.StockSolidAxleLeaf and <= SuspensionTypes.CompSolidAxleLeafHD;

    /// <summary>Resets both axles to the springs that the model was sold with.</summary>
    public void ResetSuspensionToStock()
    {
        frontSuspensionValues = ValuesOf(upgrader.Stock.Front);
        rearSuspensionValues = ValuesOf(upgrader.Stock.Rear);
        ApplySuspension();

        static float[] ValuesOf(AxleSpec stock)
        {
            float[] v = new float[15];
            v[(int)SpringLength] = stock.suspensionTravel;
            v[(int)SpringStiffness] = stock.suspensionRate;
            v[(int)ShockBump] = stock.bumpRate;
            v[(int)ShockRebound] = stock.reboundRate;
            v[(int)SwayB] = stock.antiRollBarRate;
            return v;
        }
    }

    /// <summary>
    /// Fills in the spring and wheel values of a build of this model that so far stores only upgrade levels and slider
    /// positions.
    /// </summary>
    public void WorkOutValues(VehiclePreset build)
    {
        build.HandleNewParts();
        upgrader.GiveValues(build);
    }
}
