namespace Vostrane.Game;

/// <summary>Scales the visible models of one wheel (rim, tyre and beadlock ring) to the wheel's physical size.</summary>
public partial class ScalableTire : BaseComponent
{
    public TireReference? tireRef { get; private set; }
    public RimReference? rimRef { get; private set; }
    public BeadlockRef? beadRef { get; private set; }

    // Whether there is a twin wheel beside this one (hasSecondDuallyWheel). The next three fields are the models of that twin
    // wheel's tyre, rim and beadlock ring.
    public bool hasSecondDuallyWheel;
    public TireReference? duallyTireRef;
    public RimReference? duallyRimRef;
    public BeadlockRef? duallyBeadRef;

    /// <summary>Physical wheel that the model belongs to; spare wheels and wheels on show have none.</summary>
    public Wheel? wheel;
    VehicleInfo? vehicleInfo;
    public bool hasPaintableMat;
    public bool inited { get; private set; }

    /// <summary>Shows the wheel blurred while it turns fast; null for spare wheels.</summary>
    public SpinBlur? spinWheel { get; private set; }

    /// <summary>
    /// Finds the wheel's rim, tyre and beadlock ring among the children of an object. With null, the wheel has none of them
    /// until Init looks for them.
    /// </summary>
    internal void Take(GameObject? mount) =>
        (rimRef, tireRef, beadRef) = (
            mount.Living()?.GetInChildren<RimReference>(true),
            mount.Living()?.GetInChildren<TireReference>(true),
            mount.Living()?.GetInChildren<BeadlockRef>(true)
        );

    /// <summary>
    /// Notes that the wheel has no mud in its tread and no blurred spokes any more, because its models are being removed.
    /// </summary>
    internal void Strip() => (hasMudder, spinWheel) = (false, null);

    public void Init()
    {
        vehicleInfo = GetInParents<VehicleInfo>(true);
        wheel = Get<Wheel>();
        if (tireRef == null)
            tireRef = GetInChildren<TireReference>(true);
        if (rimRef == null)
            rimRef = GetInChildren<RimReference>(true);
        if (beadRef == null)
            beadRef = GetInChildren<BeadlockRef>(true);
        if (tireRef == null)
        {
            Log.Warning("No TireRef");
            return;
        }
        if (wheel != null)
        {
            wheel!.myScalableTire = this;
            wheel.Wear(tireRef);
        }
        hasMudder = SetUpMud(tireRef!) && wheel != null;
        if (hasSecondDuallyWheel && duallyTireRef != null)
            SetUpMud(duallyTireRef!);
        spinWheel = wheel == null ? null : new SpinBlur();
        if (rimRef != null)
            spinWheel?.Add(rimRef!, tireRef!);
        if (hasSecondDuallyWheel && duallyRimRef != null && duallyTireRef != null)
            spinWheel?.Add(duallyRimRef!, duallyTireRef!);
        inited = true;
        hasPaintableMat = rimRef != null && rimRef!.hasPaintableMat;
    }

    /// <summary>
    /// Scales the models of the wheel's rim, tyre and beadlock ring. Radii and widths are in metres, and texIndex chooses the
    /// sidewall texture. The other values adjust the tyre's shape; 0 means no change.
    /// </summary>
    public void ScaleWheel(
        float radius,
        float rimRadius,
        float width,
        float tireWidth,
        float tireBeadW,
        float tireBeadH,
        float tireBeadR,
        float beadScale,
        float beadOffset,
        float deformationMult,
        float duallyOffset,
        float fatness,
        int texIndex
    )
    {
        if (tireRef == null)
        {
            Log.Warning("No TireRef");
            return;
        }
        float scale = Object.WorldScale.X;
        bool left = wheel != null && wheel!.isLeft;
        float tread = 2 * radius / scale;
        float treadWidth = 2 * tireWidth / scale;
        float rim = 4 * rimRadius / scale;
        float rimWidth = 4 * width / scale;
        float seat = rim * (1 + 0.075f * tireBeadR);
        float seatWidth = rimWidth * (1 + 0.1f * tireBeadW);
        float ring = 1 + 0.075f * beadScale;
        // Direction away from the vehicle, in the space of the wheel's model.
        Vector3 outside = wheel == null || left ? -Vector3.UnitX : Vector3.UnitX;

        Shape(tireRef!, rimRef, beadRef);
        if (hasSecondDuallyWheel && duallyTireRef != null)
        {
            Shape(duallyTireRef!, duallyRimRef, duallyBeadRef);
            float apart = 0.1f * duallyOffset + width;
            float own = vehicleInfo == null ? 1 : vehicleInfo!.Object.LocalScale.X;
            duallyTireRef!.Object.Parent!.LocalPosition =
                tireRef!.Object.LocalPosition + outside * (1.2f * apart / own);
        }
        if (wheel == null)
            CentreSpare(width, 0.075f * beadOffset);

        void Shape(TireReference tyre, RimReference? rimModel, BeadlockRef? bead)
        {
            if (tyre.Deformer != null)
                tyre.Deformer!.setupMultiplier =
                    deformationMult > 0 ? 0.25f * deformationMult : deformationMult;
            tyre.SetLowProfileness(Maths.Clamp01((rimRadius / radius - 0.75f) / (0.82f - 0.75f)));
            tyre.SetFatness(fatness);
            // Mirrors the tyre once, so that the tread runs the same way on both sides.
            Vector3 turned = tyre.Object.LocalScale;
            if (left && turned.X > 0)
                tyre.Object.LocalScale = turned with { X = -turned.X };
            tyre.ChangeSidewallTexture(texIndex, left);
            Scale(tyre.InsideScaler, tyre.tireWidthAxisId, seatWidth, seat);
            Scale(tyre.OutsideScaler, tyre.tireWidthAxisId, treadWidth, tread);
            if (tyre.InsideScaler != null)
                tyre.InsideScaler!.LocalPosition = new Vector3(0, 0, -0.075f * tireBeadH / scale);
            tyre.Reshape();
            if (rimModel == null)
                return;
            rimModel!.Object.LocalScale = new Vector3(rim, rim, rimWidth);
            if (bead == null)
                return;
            bead!.Object.LocalScale = ring * new Vector3(rim, rim, rimWidth);
            bead.Object.LocalPosition =
                rimModel.Object.LocalPosition + outside * (0.075f * beadOffset);
        }
    }

    static void Scale(GameObject? scaler, int widthAxis, float across, float around)
    {
        if (scaler == null || widthAxis is < 0 or > 2)
            return;
        Vector3 scale = new(around);
        scale[widthAxis] = across;
        scaler!.LocalScale = scale;
    }

    /// <summary>Moves a spare wheel away from its mount by half its width, so that its inner side touches the mount.</summary>
    void CentreSpare(float width, float beadOffset)
    {
        GameObject tyre = tireRef!.Object;
        tyre.LocalPosition = tyre.LocalPosition with { Z = -0.5f * width };
        if (rimRef == null)
            return;
        rimRef!.Object.LocalPosition = tyre.LocalPosition;
        if (beadRef != null)
            beadRef!.Object.LocalPosition = tyre.LocalPosition - new Vector3(0, 0, beadOffset);
    }
}
