using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

/// <summary>Applies a build's wheels: their set-up values, the sizes that can be chosen, and the visible models.</summary>
public sealed partial class WheelFitting(CarUpgrader upgrader)
{
    const int LilTimmy = 25;

    // Set-up values of the front and rear wheels that are being applied, indexed by WheelSetupSliders.
    public float[] Front { get; private set; } = new float[14];
    public float[] Rear { get; private set; } = new float[14];
    public int tempFrontTireMat { get; private set; }
    public int tempRearTireMat { get; private set; }
    (bool Front, bool Rear) shownTwins;

    // Metres by which suspension type and fitted parts move the front (F) and rear (R) wheels: lengthwise (Stretch),
    // vertically (Lift) and sideways (Width).
    public float additionalSuspensionStretchF { get; private set; }
    public float additionalSuspensionLiftF { get; private set; }
    public float additionalSuspensionWidthF { get; private set; }
    public float additionalSuspensionStretchR { get; private set; }
    public float additionalSuspensionLiftR { get; private set; }
    public float additionalSuspensionWidthR { get; private set; }
    public float attachmentRearStretch { get; private set; }

    /// <summary>Reads the wheels' set-up values from the build, and shows the matching wheel models.</summary>
    public void SetupWheels(VehiclePreset build)
    {
        TakeSetups(build);
        RefreshAttachmentRearStretch();
        if (upgrader.firstRefresh)
            PlaceAtStock();
        if (upgrader.suspensionManager != null)
            upgrader.suspensionManager!.Refresh();
        if (upgrader.wheelMan == null)
            return;
        if (build.installedRims == -1)
            build.HandleNewParts();
        if (upgrader.firstRefresh)
            upgrader.wheelMan!.ResetWheelsFromPreset(build, null);
        else
            upgrader.wheelMan!.ResetForPreview();
    }

    void TakeSetups(VehiclePreset build)
    {
        (tempFrontTireMat, tempRearTireMat) = (build.frontTireMaterial, build.rearTireMaterial);
        Front = SuspensionFitting.Padded(build.frontWheelSetup, 14);
        Rear = SuspensionFitting.Padded(build.rearWheelSetup, 14);
        RefreshWheelMinMaxLimits();
        CalcWheelLowHighLimits();
    }

    /// <summary>
    /// Looks up by how many metres the chosen front and rear suspension types move the wheels from their stock positions.
    /// </summary>
    public void TakeOffsetsOfTypes(SuspensionTypes front, SuspensionTypes rear)
    {
        if (upgrader.suspensionManager == null)
            return;
        SuspensionManager s = upgrader.suspensionManager!;
        (additionalSuspensionStretchF, additionalSuspensionLiftF, additionalSuspensionWidthF) = (
            s.stretchOffsets[(int)front],
            s.liftOffsets[(int)front],
            s.widthOffsets[(int)front]
        );
        (additionalSuspensionLiftR, additionalSuspensionWidthR) = (
            s.liftOffsets[(int)rear],
            s.widthOffsets[(int)rear]
        );
    }

    /// <summary>Places the wheels at their stock positions until the suspension has been applied and moves them.</summary>
    void PlaceAtStock()
    {
        for (int i = 0; i < upgrader.Wheels.Length; i++)
            upgrader.Wheels[i].Object.LocalPosition = upgrader.whlDefPos[i];
    }

    /// <summary>Reads the wheels' set-up values from the build again and applies them.</summary>
    public void LoadWheelValues()
    {
        TakeSetups(upgrader.selectedPreset!);
        ApplyWheelScales();
    }

    /// <summary>Tries another sidewall texture on the front or rear tyres.</summary>
    public void TryTexture(bool rear, int index)
    {
        if (rear)
            tempRearTireMat = index;
        else
            tempFrontTireMat = index;
    }

    /// <summary>Applies the given set-up values while the player moves a slider.</summary>
    public void RefreshWheelsDynamic(float[] fronts, float[] rears)
    {
        Front = SuspensionFitting.Padded(fronts, 14);
        Rear = SuspensionFitting.Padded(rears, 14);
        RefreshWheelMinMaxLimits();
        CalcWheelLowHighLimits();
        ApplyWheelScales();
    }

    /// <summary>Applies the set-up values to the wheels' physics, the body's mass and the visible wheels.</summary>
    public void ApplyWheelScales()
    {
        if (upgrader.wheelMan == null || upgrader.selectedPreset is null)
            return;
        upgrader.FitAxles();
        WeighBody();
        (WheelSpec front, WheelSpec rear) = (upgrader.Spec.FrontWheel, upgrader.Spec.RearWheel);
        (bool, bool) twins = (front.dually, rear.dually);
        if (twins != shownTwins)
            upgrader.wheelMan!.ResetForPreview();
        shownTwins = twins;
        upgrader.wheelMan!.RefreshScalesDynamic(
            Metres(Front, front),
            Metres(Rear, rear),
            tempRearTireMat,
            tempFrontTireMat
        );
    }

    /// <summary>
    /// Returns a copy of the wheels' set-up values in metres instead of inches. The radii are taken from <c>wheel</c>.
    /// </summary>
    static float[] Metres(float[] inches, WheelSpec wheel)
    {
        float[] v = [.. inches];
        (v[WheelSetupSliders.WheelRadius], v[WheelSetupSliders.RimRadius]) = (
            wheel.radius,
            wheel.rimRadius
        );
        foreach (
            int width in (ReadOnlySpan<int>)
                [WheelSetupSliders.WheelWidth, WheelSetupSliders.TireWidth]
        )
            v[width] = WheelConversion.InchToMm(v[width]) * 0.001f;
        return v;
    }

    /// <summary>
    /// Sets the body's mass, including the extra mass of better suspensions. The wheels aren't included, because they have a
    /// mass of their own.
    /// </summary>
    void WeighBody()
    {
        if (upgrader.suspensionManager == null)
            return;
        float[] more = upgrader.suspensionManager!.additionalMass;
        upgrader.vehicleInfo!.vCom.Weigh(
            upgrader.Stock.Mass
                + more[(int)upgrader.SuspensionFitting.myFrontSuspension]
                + more[(int)upgrader.SuspensionFitting.myRearSuspension]
        );
    }

    /// <summary>Moves the rear axle back to make room for long load beds.</summary>
    public void RefreshAttachmentRearStretch()
    {
        attachmentRearStretch = upgrader.vehicleInfo!.Size.RearStretchOfParts();
        Log.Detail($"Attachment rear stretch is {attachmentRearStretch}");
        upgrader.vehicleInfo.Size.rearExtensionDistance = attachmentRearStretch;
        upgrader.vehicleInfo.Size.rearDistanceExtended = MathF.Abs(attachmentRearStretch) > 0.01f;
        upgrader.vehicleInfo.Size.UpdateRearBound();
        additionalSuspensionStretchR =
            attachmentRearStretch
            + (
                upgrader.suspensionManager == null
                    ? 0
                    : upgrader.suspensionManager!.stretchOffsets[
                        (int)upgrader.SuspensionFitting.myRearSuspension
                    ] * upgrader.suspensionManager.rearStretchMult
            );
    }

    /// <summary>Refreshes the spare wheels after parts that may carry one were fitted.</summary>
    public void RefreshSpare()
    {
        if (!upgrader.startDone || upgrader.wheelMan == null)
            return;
        Log.Detail($"{upgrader.vehicleInfo!.Name} refreshing spares");
        if (upgrader.selectedPreset == null)
            upgrader.wheelMan!.ResetWheels();
        else
            upgrader.wheelMan!.RefreshSpare(ApplyWheelScales);
    }

    /// <summary>
    /// Sets whether the wheels also push the objects below them in menus, where they usually don't. The workshop needs this
    /// to show how far the suspension flexes.
    /// </summary>
    public void FlexerWheels(bool enable)
    {
        foreach (Wheel wheel in upgrader.cAxles!.allWheels)
            wheel.RefreshNewWheel(enable);
    }
}
