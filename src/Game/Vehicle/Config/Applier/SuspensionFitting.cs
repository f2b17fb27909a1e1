using static Vostrane.Game.DefaultAttachmentData.SuspensionSetupCategories;
using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

public sealed partial class SuspensionFitting(CarUpgrader upgrader)
{
    // The current set-ups by SuspensionSetupCategories.
    public float[] frontSuspensionValues { get; private set; } = new float[15];
    public float[] rearSuspensionValues { get; private set; } = new float[15];
    public SuspensionTypes myFrontSuspension { get; private set; }
    public SuspensionTypes myRearSuspension { get; private set; }

    /// <summary>Takes the build's kinds of axles and their values.</summary>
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

    /// <summary>Applies given set-ups while a slider moves.</summary>
    public void RefreshSuspensionDynamic(float[] currentValuesFront, float[] currentValuesRear)
    {
        frontSuspensionValues = Padded(currentValuesFront, 15);
        rearSuspensionValues = Padded(currentValuesRear, 15);
        CalcSuspensionLowHighLimits();
        ApplySuspension();
    }

    /// <summary>
    /// How high an axle stands for its stock travel: 1 is as the model was drawn, less is lowered.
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

    /// <summary>Brings the current set-ups to the axles, and then moves the wheels.</summary>
    public void ApplySuspension()
    {
        if (upgrader.selectedPreset is null)
            return;
        upgrader.FitAxles();
        if (upgrader.suspensionManager != null)
            upgrader.suspensionManager!.RefreshVals(FinishSuspRefresh);
    }

    /// <summary>Puts every wheel where set-up and axle want it, always from its stock place.</summary>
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
        Vector3 place =
            stock
            + new Vector3(
                wheel.isLeft ? -out1 : out1,
                -portals - DropOf(type) - 0.5f * lift - Math.Clamp(height, -0.25f, 0),
                rear ? -along : along
            );
        return upgrader.vehicleInfo!.isBike ? place with { X = 0 } : place;
    }

    /// <summary>Metres that a heavy axle hangs lower.</summary>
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

    /// <summary>Shows the gear case at the hub, above which a portal axle sits.</summary>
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
        // The gear case sits on the inner side of the brake.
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

    /// <summary>Gives both axles the springs that the model came with.</summary>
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
    /// Gives another build of this model, which has only levels and sliders, the values that the vehicle had when it
    /// was sold as that build.
    /// </summary>
    public void WorkOutValues(VehiclePreset build)
    {
        BuildMigration.HandleNewParts(build);
        upgrader.GiveValues(build);
    }
}
