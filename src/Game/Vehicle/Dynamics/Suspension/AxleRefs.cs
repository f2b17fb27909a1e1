namespace Vostrane.Game;

/// <summary>References to the moving and optional parts of an axle model, for the code that fits it to a vehicle.</summary>
public partial class AxleRefs : Component
{
    /// <summary>
    /// Size of the vehicle for which the general axle models were drawn, in metres: half its track width (DrawnTrack) and its
    /// wheel radius (DrawnRadius). For other vehicles the models are scaled.
    /// </summary>
    const float DrawnTrack = 0.78f;
    const float DrawnRadius = 0.4f;

    /// <summary>
    /// Distance in metres by which the upper ends of springs and dampers move up in a very low truck, for each 1 by which its
    /// ride height factor is below 0. The stock height has a factor of about 1.
    /// </summary>
    const float RisePerHeight = 0.033f;

    [LevelValue]
    GameObject[] RearWheelSteerRefs = [];

    [LevelValue]
    public GameObject[] LeftCalipers = [];

    [LevelValue]
    public GameObject[] RightCalipers = [];
    public GameObject[] defaultLeftCaliperParents { get; private set; } = [];
    public GameObject[] defaultRightCaliperParents { get; private set; } = [];

    [LevelValue]
    GameObject[] moveForNegativeStretch = [];
    Vector3[] moveForNegativeStretchDefPos = [];

    /// <summary>Upper ends of springs and dampers: on a lowered truck they stand higher in the frame.</summary>
    [LevelValue]
    GameObject[] moveUpWhenLowered = [];
    float[] defaultMoveUpWhenLoweredYPos = [];

    /// <summary>Parts that a lowered truck has no room for.</summary>
    [LevelValue]
    GameObject[] HideWhenLowered = [];

    [LevelValue]
    float massMult = 1;

    [LevelValue]
    GameObject[] LeafSpringScalables = [];
    Vector3[] defaultLeafSpringScales = [];

    [LevelValue]
    public Driveshaft[] AxleDriveshafts = [];

    [LevelValue]
    public GameObject? diffDropBox;
    public Vector3 diffDropBoxDefPos { get; private set; }

    // The left arm (LeftTTBArm) and the right arm (RightTTBArm) of a split-beam axle; null on other axles.
    [LevelValue]
    public GameObject? LeftTTBArm;

    [LevelValue]
    public GameObject? RightTTBArm;

    [LevelValue]
    public float ttbAngleOffset;

    /// <summary>
    /// Colliders that hang low, such as the differential below a solid axle, and would catch on the ground in a jump or at
    /// high speed.
    /// </summary>
    [LevelValue]
    public Collider[] collidersToDisableAtHighSpeed { get; private set; } = [];

    /// <summary>The axle model's top-level parts (parts) and their original local positions (drawnPlaces).</summary>
    GameObject[] parts = [];
    Vector3[] drawnPlaces = [];

    protected override void OnCreated()
    {
        parts = [.. Object.Children];
        drawnPlaces = [.. parts.Select(part => part.LocalPosition)];
        defaultLeafSpringScales = [.. LeafSpringScalables.Select(leaf => leaf.LocalScale)];
        defaultLeftCaliperParents = [.. LeftCalipers.Select(caliper => caliper.Parent!)];
        defaultRightCaliperParents = [.. RightCalipers.Select(caliper => caliper.Parent!)];
        RememberPlaces();
        foreach (LiveAxle axle in Object.GetAllInChildren<LiveAxle>())
        {
            axle.massMult = massMult;
            collidersToDisableAtHighSpeed = [.. axle.Object.Components.OfType<Collider>().Skip(1)];
        }
        foreach (MassAffector weight in Object.GetAllInChildren<MassAffector>())
            weight.Count(massMult);
    }

    void RememberPlaces()
    {
        if (diffDropBox != null)
            diffDropBoxDefPos = diffDropBox!.LocalPosition;
        defaultMoveUpWhenLoweredYPos = [.. moveUpWhenLowered.Select(p => p.LocalPosition.Y)];
        moveForNegativeStretchDefPos = [.. moveForNegativeStretch.Select(p => p.LocalPosition)];
    }

    /// <summary>Scales this axle model, which several vehicles share, to the vehicle's track width and wheel size.</summary>
    public void Fit(float halfTrack, float wheelRadius)
    {
        float size = Math.Clamp(wheelRadius / DrawnRadius, 0.75f, 1.9f);
        float wider = halfTrack / (DrawnTrack * size);
        Object.LocalScale = new Vector3(size);
        for (int i = 0; i < parts.Length; i++)
        {
            if (parts[i] == null)
                continue;
            if (parts[i].Get<LiveAxle>() != null)
                parts[i].LocalScale = new Vector3(1, 1, wider);
            else
                parts[i].LocalPosition = drawnPlaces[i] with { X = drawnPlaces[i].X * wider };
        }
        foreach (GameObject caliper in LeftCalipers.Concat(RightCalipers))
        foreach (GameObject model in caliper.Children)
            model.LocalScale = new Vector3(size);
        RememberPlaces();
    }

    public void OffsetForNegativeStretch(float stretch, bool front) =>
        OffsetForNegativeStretch(stretch, front, out _, false);

    /// <summary>Moves those parts of the axle model that are fixed to the vehicle's frame when the wheelbase changes.</summary>
    /// <param name="stretch">
    /// Change of the wheelbase in metres. If it gets longer, the parts normally move by only 15 percent of it.
    /// </param>
    /// <param name="ignoreMult">True to move the parts by the whole change in any case.</param>
    public void OffsetForNegativeStretch(
        float stretch,
        bool front,
        out bool movedDiffDropbox,
        bool ignoreMult
    )
    {
        movedDiffDropbox = false;
        SuspensionManager? manager = GetInParents<SuspensionManager>(true);
        if (manager == null || !manager!.Object.Active)
            return;
        float s = stretch < 0 || ignoreMult ? stretch : stretch * 0.15f;
        Vector3 way = manager.Object.Forward * (front ? s : -s);
        for (int i = 0; i < moveForNegativeStretch.Length; i++)
        {
            GameObject part = moveForNegativeStretch[i];
            if (part == null || part.Parent is not { } above)
                continue;
            movedDiffDropbox |= part == diffDropBox;
            part.Position = above.TransformPoint(moveForNegativeStretchDefPos[i]) + way;
        }
    }

    /// <summary>Moves or hides parts to make room in a lowered truck. A height below 0 is lower than stock springs allow.</summary>
    public void MakeRoom(float height)
    {
        for (int i = 0; i < moveUpWhenLowered.Length; i++)
            moveUpWhenLowered[i].LocalPosition = moveUpWhenLowered[i].LocalPosition with
            {
                Y = defaultMoveUpWhenLoweredYPos[i] - MathF.Min(height, 0) * RisePerHeight,
            };
        foreach (GameObject part in HideWhenLowered)
            part.Active = height >= 0;
    }

    public void EnableRearWheelSteer(bool enable)
    {
        foreach (GameObject part in RearWheelSteerRefs)
            part.Active = enable;
    }

    /// <summary>Scales the leaf springs: better and higher suspensions have thicker ones.</summary>
    public void ScaleLeafWidths(int SuspUpgradeLevel, float rideHeightMult)
    {
        for (int i = 0; i < LeafSpringScalables.Length; i++)
        {
            Vector3 d = defaultLeafSpringScales[i];
            LeafSpringScalables[i].LocalScale = new Vector3(
                d.X * (1 + SuspUpgradeLevel * 0.05f * rideHeightMult),
                d.Y * (1 + 0.075f * rideHeightMult),
                d.Z
            );
        }
    }
}
