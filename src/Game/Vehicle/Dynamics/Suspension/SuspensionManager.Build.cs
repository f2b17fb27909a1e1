/*
 * Keeps the axle models in step with the suspension types of the vehicle's build and adapts them
 * to its values. Refresh starts RefresherWrapper, which runs Refresher and then calls Refresh
 * again if a request came in meanwhile. When a type has changed, Refresher loads both models,
 * unlinks the wheels from the old axles and destroys these, then builds each new axle through
 * EnableSelectedSuspension and FinishSuspensionSetup. FinishAxles ends the run whether or not
 * axles were replaced. While readyToRefresh is false, RefresherOfVals holds back its own changes
 * to the same axles.
 */
using System.Collections;
using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

public partial class SuspensionManager
{
    /// <summary>Rebuilds the axles to match the vehicle's build. Requests while this runs lead to a single further run.</summary>
    public void Refresh()
    {
        // The request is kept as a flag, not a count, so three calls during one run give one more
        // run. On an inactive object the call leaves no trace.
        if (isRunning)
            pendingRefresh = true;
        else if (Object.ActiveInHierarchy)
            StartRoutine(RefresherWrapper());
    }

    IEnumerator RefresherWrapper()
    {
        isRunning = true;
        try
        {
            yield return Refresher();
        }
        finally
        {
            // If this stayed true, later calls of Refresh would only set pendingRefresh and no run
            // would start again.
            isRunning = false;
        }
        if (!pendingRefresh)
            yield break;
        // Cleared before the call, because otherwise the next run would also end by starting
        // another. Refresh can start a routine here since isRunning is already false.
        pendingRefresh = false;
        Refresh();
    }

    IEnumerator Refresher()
    {
        readyToRefresh = false;
        try
        {
            // Compared before the next statement overwrites the old types. An empty AxleRefsArray
            // forces the first build, even if the types happen to match their initial values.
            bool changed =
                FrontSuspensionType != carUpgrader!.SuspensionFitting.myFrontSuspension
                || RearSuspensionType != carUpgrader.SuspensionFitting.myRearSuspension
                || AxleRefsArray.Length == 0;
            (FrontSuspensionType, RearSuspensionType) = (
                carUpgrader.SuspensionFitting.myFrontSuspension,
                carUpgrader.SuspensionFitting.myRearSuspension
            );
            if (changed)
            {
                // The old axles stay until the new models are loaded.
                yield return Resources.LoadLater<GameObject>(PathOf(true, FrontSuspensionType));
                yield return Resources.LoadLater<GameObject>(PathOf(false, RearSuspensionType));
                // From here on nothing yields, so the old axles go and the new ones are set up in
                // one step of the routine.
                Unlink();
                EnableSelectedSuspension(true, FrontSuspensionType);
                EnableSelectedSuspension(false, RearSuspensionType);
                vehicleInfo!.SetLayer();
            }
            // Also runs for kept axles, whose values, steering or colours may have changed while
            // the types did not.
            FinishAxles();
        }
        finally
        {
            // RefresherOfVals loops until this is true, so it is set even when building fails.
            readyToRefresh = true;
        }
    }

    void Unlink()
    {
        // FinishSuspensionSetup only appends to these lists, so shafts of the destroyed axles
        // would stay in them.
        axleDriveshafts = [];
        axleDriveshaftsRear = [];
        foreach (Wheel wheel in vehicleInfo!.Get<Axles>()!.allWheels)
        {
            // Calipers hang on the wheels, outside the axle models, so DespawnAll would not reach
            // them.
            GameObject.Destroy(wheel.caliperModel);
            wheel.HangBrake(null);
            wheel.Mount.HangOn(null, false);
            wheel.Mount.HangOnArm(null, false, 0);
        }
        DespawnAll();
    }

    void DespawnAll()
    {
        // Goes through all slots, because Refresher has already replaced the type fields and they
        // no longer tell which axles are the old ones.
        foreach (GameObject? axle in FrontAxleParents.Concat(RearAxleParents))
            GameObject.Destroy(axle);
    }

    /// <summary>
    /// Adapts all axles, both new and kept ones, to the vehicle's build: drive shafts, leaf springs, rear steering and
    /// colours.
    /// </summary>
    void FinishAxles()
    {
        // With false, shafts are raised for portal axles but otherwise keep their offset;
        // RefresherOfVals passes true to reset it.
        RaiseShafts(axleDriveshafts, carUpgrader!.SuspensionFitting.frontSuspensionValues, false);
        RaiseShafts(axleDriveshaftsRear, carUpgrader.SuspensionFitting.rearSuspensionValues, false);
        ShowDropChassis();
        AxleRefsArray = [.. Object.GetAllInChildren<AxleRefs>(true)];
        foreach (AxleRefs refs in AxleRefsArray)
        {
            // An axle counts as a front one only if its AxleRefs is on the root object of the
            // model, as that is what FrontAxleParents holds.
            refs.MakeRoom(
                carUpgrader.SuspensionFitting.HeightOf(FrontAxleParents.Contains(refs.Object))
            );
            refs.EnableRearWheelSteer(HasRearSteer);
            refs.ScaleLeafWidths(
                carUpgrader.SuspUpgradeLevel,
                carUpgrader.SuspensionFitting.HeightOf(true)
            );
            // Brake calipers hang on the wheels, so they are painted separately.
            foreach (GameObject caliper in refs.LeftCalipers.Concat(refs.RightCalipers))
                vehicleInfo!.Paint.RepaintChildren(caliper);
        }
        // Comes after ShowDropChassis, so that a MassAffector added there already exists.
        vehicleInfo!.vCom.RefreshAffectors();
        vehicleInfo.Paint.RepaintChildren(Object);
    }

    bool HasRearSteer => vehicleInfo!.HasRearSteering;

    /// <summary>
    /// Raises the ends of the drive shafts if the suspension values include portal axles, which sit higher. If <c>clear</c>
    /// is true, the shafts of a vehicle without portal axles are lowered again.
    /// </summary>
    void RaiseShafts(List<Driveshaft> shafts, float[] values, bool clear)
    {
        if (values.Length == 0)
            return;
        // The cast drops the fraction: 1.0 and 1.9 count as portal axles, 0.9 and 2.0 do not. An
        // array that isn't empty must reach as far as this index.
        bool portals =
            (int)values[(int)DefaultAttachmentData.SuspensionSetupCategories.Portals] == 1;
        if (portals || clear)
            foreach (Driveshaft shaft in shafts)
                shaft.verticalOffset = portals ? carUpgrader!.portalAxleOffset : 0;
    }

    void ShowDropChassis()
    {
        if (DropChassis == null)
            return;
        const SuspensionTypes monster = SuspensionTypes.MonsterSolidAxleCoiloverHD;
        DropChassis!.Active = FrontSuspensionType == monster || RearSuspensionType == monster;
        // The mass affector also marks the frame as built. Later calls only show or hide the
        // frame, so it isn't copied twice.
        if (!DropChassis.Active || DropChassisMassAffector != null)
            return;
        BuildDropChassis(DropChassis);
        GameObject weight = new("dropCom", DropChassis);
        // Moved along the vehicle's own up direction, so the weight ends up below the chassis even
        // if the vehicle is tilted. It gets 15% of the stock mass: 300 kg for a vehicle of 2000
        // kg.
        weight.Position -= 0.8f * Object.Up;
        DropChassisMassAffector = weight.Add<MassAffector>();
        DropChassisMassAffector.Weigh(carUpgrader!.Stock.Mass * 0.15f);
    }

    /// <summary>Vehicle mass in kilograms from which heavy truck axles are used.</summary>
    const float LorryMass = 2900;

    /// <summary>Builds a monster truck's frame, which reaches from axle to axle.</summary>
    void BuildDropChassis(GameObject holder)
    {
        const float modelLength = 3;
        Vector3 front = Object.Find("Front")!.LocalPosition;
        Vector3 rear = Object.Find("Rear")!.LocalPosition;
        GameObject frame = Resources
            .Load<GameObject>("Suspensions/Generic/DropFrame")!
            .Copy(holder);
        // Placed halfway between the axles and stretched only lengthwise. With the front at Z 1.5
        // and the rear at -1.8, the middle is -0.15 and the scale 3.3 / 3 = 1.1. The front must
        // have the larger Z, or the scale is not positive.
        frame.LocalPosition = (front + rear) / 2;
        frame.LocalScale = new Vector3(1, 1, (front.Z - rear.Z) / modelLength);
        foreach (GameObject part in frame.Tree())
            part.Layer = holder.Layer;
    }

    /// <summary>
    /// Path of the model for a suspension type: the vehicle's own model, or the general one that is fitted to any vehicle.
    /// </summary>
    string GetMySuspensionPrefabPath(bool front, SuspensionTypes type, bool general)
    {
        string name = $"{(front ? "Front" : "Rear")}/{type}";
        // The folder is named after the parent object, without the suffix of a copy:
        // "Truck(Clone)" leads to "Suspensions/Truck/Front/" and the type's name.
        if (!general)
            return $"Suspensions/{Object.Parent!.Name.Replace("(Clone)", "", StringComparison.Ordinal)}/{name}";
        string stout = "Suspensions/Heavy/" + name;
        // Heavy axles need both a mass above the limit and an existing file; exactly 2900 kg still
        // gives the generic path. That path is returned unchecked, so callers must expect that no
        // model is there.
        return carUpgrader!.Stock.Mass > LorryMass && Resources.FileOf(stout, ".glb") is not null
            ? stout
            : "Suspensions/Generic/" + name;
    }

    bool HasModel(bool front, SuspensionTypes type, bool general) =>
        Resources.FileOf(GetMySuspensionPrefabPath(front, type, general), ".glb") is not null;

    /// <summary>
    /// The vehicle's own model wins. If there is neither, this gives the general path, and
    /// EnableSelectedSuspension logs the failure.
    /// </summary>
    string PathOf(bool front, SuspensionTypes type) =>
        GetMySuspensionPrefabPath(front, type, !HasModel(front, type, false));

    void EnableSelectedSuspension(bool front, SuspensionTypes suspensionType)
    {
        string path = PathOf(front, suspensionType);
        // A missing model leaves this end without a new axle, but the run goes on with the other
        // end and FinishAxles.
        if (Resources.Load<GameObject>(path) is not { } template)
        {
            Log.Error($"Failed to load suspension prefab at {path}");
            return;
        }
        GameObject made = template.Copy(Object.Find(front ? "Front" : "Rear"));
        made.Name = template.Name;
        foreach (GameObject part in made.Tree())
            part.Layer = vehicleInfo!.Object.Layer;
        (front ? FrontAxleParents : RearAxleParents)[(int)suspensionType] = made;
        // Only a general model is sized to the vehicle; its own model is used as it is.
        if (!HasModel(front, suspensionType, false) && made.Get<AxleRefs>() is { } refs)
            Fit(refs, front);
        FinishSuspensionSetup(front, suspensionType);
    }

    void Fit(AxleRefs refs, bool front)
    {
        // The left wheels stand for both sides. The first one's sideways distance is taken without
        // its sign, so X = -0.8 gives 0.8. Without wheels the model keeps its size.
        Wheel[] wheels = front ? FrontLeftWheels : RearLeftWheels;
        if (wheels.Length > 0)
            // The axle model is sized for the stock tyres: larger tyres don't enlarge it.
            refs.Fit(MathF.Abs(wheels[0].Object.LocalPosition.X), carUpgrader!.Stock.Wheel.radius);
    }

    void FinishSuspensionSetup(bool front, SuspensionTypes type)
    {
        GameObject axle = (front ? FrontAxleParents : RearAxleParents)[(int)type]!;
        axle.Active = true;
        // Without AxleRefs the method ends here, so CheckLiveAxle sets neither beam nor damping
        // for these wheels.
        if (axle.GetInChildren<AxleRefs>() is not { } refs)
            return;
        Wheel[] left = front ? FrontLeftWheels : RearLeftWheels;
        Wheel[] right = front ? FrontRightWheels : RearRightWheels;
        ReparentCaliper(true, left, refs.LeftCalipers, refs.defaultLeftCaliperParents);
        ReparentCaliper(true, right, refs.RightCalipers, refs.defaultRightCaliperParents);
        if (refs.LeftTTBArm != null && refs.RightTTBArm != null)
        {
            HangOnArm(left, refs.LeftTTBArm!, refs.ttbAngleOffset);
            HangOnArm(right, refs.RightTTBArm!, refs.ttbAngleOffset);
        }
        // The drop box moves from its default position, so repeated runs don't add up. Height 1
        // leaves it there, 0.5 raises it by 0.5 * 0.075 = 0.0375, and 1.5 lowers it by as much.
        // From 0 downwards the factor is 0.1, so -1 raises it by 0.2.
        float height = carUpgrader!.SuspensionFitting.HeightOf(front);
        if (refs.diffDropBox != null)
            refs.diffDropBox!.LocalPosition =
                refs.diffDropBoxDefPos
                + new Vector3(0, (1 - height) * (height > 0 ? 0.075f : 0.1f), 0);
        if (front)
            vehicleInfo!.FrontCollidersToDisableAtSpeed = refs.collidersToDisableAtHighSpeed;
        else
            vehicleInfo!.RearCollidersToDisableAtSpeed = refs.collidersToDisableAtHighSpeed;
        refs.OffsetForNegativeStretch(StretchOf(front), front);
        // The rear axle is offset a second time, for the stretch that comes from the wheel
        // fitting.
        if (!front)
            refs.OffsetForNegativeStretch(
                carUpgrader.WheelFitting.attachmentRearStretch,
                false,
                out _,
                true
            );
        (front ? axleDriveshafts : axleDriveshaftsRear).AddRange(refs.AxleDriveshafts);
        CheckLiveAxle(axle, left, right, front);
    }

    float StretchOf(bool front)
    {
        float[] values = front
            ? carUpgrader!.SuspensionFitting.frontSuspensionValues
            : carUpgrader!.SuspensionFitting.rearSuspensionValues;
        // An empty or short array gives 0, which means no stretch.
        return values.ElementAtOrDefault(
            (int)DefaultAttachmentData.SuspensionSetupCategories.Stretch
        );
    }

    static void HangOnArm(Wheel[] wheels, GameObject arm, float offset)
    {
        // All wheels of a side share one arm. An arm without a Driveshaft counts as not inversed.
        foreach (Wheel wheel in wheels)
            wheel.Mount.HangOnArm(arm, arm.Get<Driveshaft>() is { inversed: true }, offset);
    }

    /// <summary>
    /// Links the wheels to the beam of a solid axle, if the model has one, and sets their damping curve: progressive or
    /// linear.
    /// </summary>
    void CheckLiveAxle(GameObject parent, Wheel[] leftWheels, Wheel[] rightWheels, bool front)
    {
        SuspensionTypes type = TypeOf(front);
        List<LiveAxle> beams = parent.GetAllInChildren<LiveAxle>();
        // The choice rests on the name of the enum member, so renaming a type can change its
        // damping.
        Curve damping = Is(type, "Comp") ? SharedCurves.Progressive : SharedCurves.Linear;
        Link(leftWheels, true);
        Link(rightWheels, false);

        void Link(Wheel[] wheels, bool left)
        {
            for (int i = 0; i < wheels.Length; i++)
            {
                Wheel wheel = wheels[i];
                // The index pairs wheels with beams, so left and right wheels with the same index
                // share one. With two wheels a side and one beam, the second wheel gets null but
                // still receives its damping curve.
                LiveAxle? beam = i < beams.Count ? beams[i] : null;
                wheel.Mount.HangOn(beam, Is(type, "TractionBeam"));
                if (beam != null && left)
                    beam!.leftWheel = wheel;
                else if (beam != null)
                    beam!.rightWheel = wheel;
                wheel.RefreshDriveshaftPos();
                wheel.newContavo.DampBy(damping);
            }
        }
    }

    /// <summary>Attaches the brake calipers to the wheels, or back to their original parents.</summary>
    void ReparentCaliper(
        bool toWheel,
        Wheel[] WheelCol,
        GameObject[] CaliperCol,
        GameObject[] defParents
    )
    {
        // Stops at the shorter array: surplus calipers stay on the axle model, and surplus wheels
        // get none.
        for (int i = 0; i < WheelCol.Length && i < CaliperCol.Length; i++)
        {
            GameObject caliper = CaliperCol[i];
            caliper.SetParent(toWheel ? WheelCol[i].Object : defParents[i], false);
            // The caliper takes over its new parent's origin, rotation and unit scale; its
            // placement in the axle model is dropped.
            caliper.SetLocalPose(Vector3.Zero, Quaternion.Identity);
            caliper.LocalScale = Vector3.One;
            if (toWheel)
                WheelCol[i].HangBrake(caliper);
        }
    }
}
