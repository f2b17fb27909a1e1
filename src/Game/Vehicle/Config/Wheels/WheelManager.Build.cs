/*
 * Builds, scales and removes the wheel models of a vehicle's front and rear sets. Request starts
 * the routine BuildAndGoOn, which runs BuildWheels and then either reports the end through Finish
 * or goes on with the request left in Pending. BuildWheels hangs either whole-wheel models or a
 * separate rim, tyre and beadlock on each mount. The models are recorded in the lists of their
 * WheelSet.Side, from which DestroyWheels later removes them. Separate parts are sized through
 * ScalableInit, whole wheels through ScaleWholeWheels.
 */
using System.Collections;

namespace Vostrane.Game;

public partial class WheelManager
{
    /// <summary>
    /// Builds new wheels for the front or rear. If another request comes while wheels are being built, only the latest one is
    /// carried out afterwards.
    /// </summary>
    void Request(WheelSet set, WheelParts parts)
    {
        Log.Detail($"Instantiate{(set == Front ? "Front" : "Rear")}Wheels");
        if (set.Building)
            set.Pending = parts;
        else
            StartRoutine(BuildAndGoOn(set, parts));
    }

    /// <summary>
    /// Runs one build, then the waiting request, if there is one. In that case Finish is skipped,
    /// so Instantiating is not cleared between the two builds and the stored action waits for the
    /// later one.
    /// </summary>
    IEnumerator BuildAndGoOn(WheelSet set, WheelParts parts)
    {
        set.Building = true;
        try
        {
            yield return BuildWheels(set, parts);
        }
        finally
        {
            set.Building = false;
            if (set.Pending is null)
                Finish(set);
        }
        if (set.Pending is null)
            yield break;
        yield return Wait.Seconds(0.25f);
        // Another request may have started a build during the pause, since Building was already
        // false; two builds of one set must not overlap.
        if (set.Pending is { } next && !set.Building)
        {
            // Emptied before the request, or the next build would find its own parts still pending
            // and repeat itself.
            set.Pending = null;
            Request(set, next);
        }
    }

    /// <summary>Marks the wheels as finished even if building them failed, so that nothing waits for them forever.</summary>
    void Finish(WheelSet set)
    {
        if (set != Rear)
        {
            set.Instantiating = false;
            return;
        }
        // A spare wheel that is still spawning keeps the rear set marked as unfinished, but does
        // not hold back the stored action.
        if (!isSpareWheelSpawning)
            set.Instantiating = false;
        (Action? then, cachedAction) = (cachedAction, null);
        // The field was emptied before this call, so the action runs once, and a new action that
        // it stores is kept for a later build.
        then?.Invoke();
    }

    /// <summary>
    /// Builds one set over several frames. Built changes only once the new models hang on their
    /// mounts, so until then it describes the wheels that were there before, or is null after
    /// DestroyWheels.
    /// </summary>
    IEnumerator BuildWheels(WheelSet set, WheelParts parts)
    {
        if (!inited)
            Init();
        parts = Valid(parts, Build);
        set.Selected = parts with { Variant = set.Selected.Variant };
        bool twins = set.Wheels[0].dually;
        if (WholeWheel(parts) is { } whole)
        {
            // This must come before the fitting, because it resets WholeScale and Built, which are
            // set anew below.
            DestroyWheels(set == Rear);
            FitWholeWheels(set, whole, parts.Rim);
            (set.Built, set.BuiltTwins) = (set.Selected, twins);
            yield break;
        }
        // The old wheels stay until the new rim is loaded.
        Loading loading = Resources.LoadLater<GameObject>(RimPath(parts));
        yield return loading;
        // If the rim can't be loaded, the old wheels and Built stay as they are, though Selected
        // already holds the new choice.
        if (loading.Result is not GameObject rim)
            yield break;
        DestroyWheels(set == Rear);
        foreach (WheelSet.Side side in (WheelSet.Side[])[set.Left, set.Right])
        {
            bool left = side == set.Left;
            for (int i = 0; i < side.Mounts.Length; i++)
            {
                GameObject mount = side.Mounts[i];
                if (mount == null)
                    continue;
                FitWheel(rim, parts, left, side, mount);
                if (!twins)
                    continue;
                // The twin gets its own parent object, where ScalableInit looks for its parts. Its
                // models go into the same lists as those of the main wheel, so with twins the
                // lists hold two entries per mount and their indexes don't match those of Mounts.
                side.DuallyMounts[i] = new GameObject("DuallyParent", mount)
                {
                    Layer = mount.Layer,
                };
                FitWheel(rim, parts, left, side, side.DuallyMounts[i]!);
            }
        }
        (set.Built, set.BuiltTwins) = (set.Selected, twins);
        ScalableInit(set);
        if (set.Left.Tires.Count > 0)
            set.NumberOfMats = set.Left.Tires[0].Get<TireReference>() is { } tire
                ? tire.texturePaths.Length
                : 0;
        yield return null;
        // Scale the new wheels again, because the player may have changed their sizes while they were being built.
        ScalableInit(set);
        set.HasPaintableMat = set.Scalables is [var first, ..] && first.hasPaintableMat;
        set.WaitingToInit = false;
        RefreshSpacersOf(set);
    }

    /// <summary>
    /// Returns the model of the whole wheel for a rim, or null. Such a model includes the vehicle's stock tyre, so any other
    /// tyre needs a separate rim.
    /// </summary>
    GameObject? WholeWheel(WheelParts parts) =>
        hasScalableWheels || parts.Tire != DefaultAttachmentData.defaultTire[Build!.modelId]
            ? null
            : WheelPrefabs.ElementAtOrDefault(parts.Rim);

    /// <summary>
    /// Fits wheels whose rim and tyre are a single model. They keep their proportions and are only scaled to the wheel's
    /// radius.
    /// </summary>
    void FitWholeWheels(WheelSet set, GameObject model, int rim)
    {
        // The radius is measured on the first wheel only, as the others are copies of the same
        // model.
        float own = 0;
        foreach (WheelSet.Side side in (WheelSet.Side[])[set.Left, set.Right])
        foreach (GameObject mount in side.Mounts)
        {
            bool left = side == set.Left;
            GameObject wheel = Hang(model, mount, Vector3.Zero, ModelTurn(side, left));
            if (own == 0)
            {
                own = RadiusOf(wheel);
                Log.Detail($"realRadius is {own}");
            }
            side.Rims.Add(wheel);
            vehicleInfo!.Paint.RepaintChildren(wheel);
        }
        foreach (Wheel wheel in set.Wheels)
            wheel.Wear(wheel.model!.GetInChildren<TireReference>(true));
        // A model of radius 0.4 gives 1 / 0.4 = 2.5; for a wheel of radius 0.5 the scale is then
        // 0.5 * 2.5 = 1.25.
        set.WholeScale = 1 / own;
        ScaleWholeWheels(set, set.Wheels[0].radius);
        (set.HasPaintableMat, set.NumberOfMats, set.WaitingToInit) = (false, 0, false);
    }

    /// <summary>
    /// Does nothing for a set with separate rims, whose WholeScale is 0 since DestroyWheels.
    /// </summary>
    static void ScaleWholeWheels(WheelSet set, float radius)
    {
        foreach (GameObject wheel in set.WholeScale > 0 ? set.Left.Rims.Concat(set.Right.Rims) : [])
            wheel.LocalScale = new Vector3(radius * set.WholeScale);
    }

    /// <summary>
    /// Measures in the wheel's own axes, so neither its turn nor its present scale matters. The
    /// longest side of the box counts as the diameter: 0.8 by 0.8 by 0.3 gives 0.4. A model without
    /// any mesh bounds gives 1, which avoids a division by zero in FitWholeWheels.
    /// </summary>
    static float RadiusOf(GameObject wheel)
    {
        Bounds box = Bounds.Empty;
        foreach (MeshRenderer part in wheel.GetAllInChildren<MeshRenderer>())
            box.Include(part.LocalBounds.Transformed(part.Object.ToWorld * wheel.ToLocal));
        Vector3 half = box.Size / 2;
        return box.IsEmpty ? 1 : MathF.Max(half.X, MathF.Max(half.Y, half.Z));
    }

    /// <summary>Creates rim, tyre and beadlock ring on a mount immediately, without loading the rim in the background.</summary>
    void SpawnWheelNow(WheelParts parts, bool left, WheelSet.Side side, GameObject mount)
    {
        // The cast turns a negative index into a huge number, so one comparison rejects both ends.
        // These checks come first because RimPath would throw on a bad index; after a failure the
        // mount is left without a wheel.
        if ((uint)parts.Rim >= (uint)Rims.rimInfos.Count)
            Log.Error($"Invalid rimIndex: {parts.Rim}. Check RimInfoContainer.");
        else if (!RimExists(parts.Rim, parts.Variant))
            Log.Error(
                $"Invalid rimVariant: {parts.Variant} for rimIndex: {parts.Rim}. Check RimInfoContainer."
            );
        else if (Resources.Load<GameObject>(RimPath(parts)) is { } rim)
            FitWheel(rim, parts, left, side, mount);
        else
            Log.Error($"Rim prefab not found at path: {RimPath(parts)}.");
    }

    /// <summary>
    /// Indexes both lists unchecked, so callers must make sure that rim and variant exist.
    /// </summary>
    static string RimPath(WheelParts parts) =>
        $"Rims/{Rims.rimInfos[parts.Rim].prefabPaths[parts.Variant]}";

    /// <summary>
    /// Hangs the three parts on a mount and adds each to its list; a model missing from the lists
    /// would be left behind by DestroyWheels. Needs vehicleInfo, whose paint is applied to the rim
    /// and the ring.
    /// </summary>
    void FitWheel(
        GameObject rimModel,
        WheelParts parts,
        bool left,
        WheelSet.Side side,
        GameObject mount
    )
    {
        Vector3 turn = ModelTurn(side, left);
        GameObject rim = Hang(rimModel, mount, Vector3.Zero, turn);
        side.Rims.Add(rim);
        side.Tires.Add(Hang(WheelCatalogue.Tyre(parts.Tire), mount, rim.LocalPosition, turn));
        GameObject bead = Hang(WheelCatalogue.Beadlock(parts.Bead), mount, rim.LocalPosition, turn);
        side.Beads.Add(bead);
        vehicleInfo!.Paint.RepaintChildren(rim);
        vehicleInfo.Paint.RepaintChildren(bead);
        // Tyres aren't painted, except when the whole vehicle is shown in plain black.
        if (vehicleInfo.permaBlack)
            vehicleInfo.Paint.RepaintChildren(side.Tires[^1]);
    }

    /// <summary>
    /// Spares are tested first, so for them the value of left has no effect.
    /// </summary>
    Vector3 ModelTurn(WheelSet.Side side, bool left) =>
        side == Spares ? new Vector3(0, 180, 0)
        : left ? LeftWheelModelRotation
        : RightWheelModelRotation;

    static GameObject Hang(GameObject model, GameObject mount, Vector3 place, Vector3 turn)
    {
        GameObject made = model.Copy(mount);
        made.Name = model.Name;
        made.SetLocalPose(place, Angles.ToRotation(turn));
        // The whole tree gets the mount's layer, not just its root, because each object has a
        // layer of its own.
        foreach (GameObject part in made.Tree())
            part.Layer = mount.Layer;
        return made;
    }

    /// <summary>
    /// Connects each ScalableTire with the models now on its mount and scales them. Scalables[i]
    /// must belong to Wheels[i], and the mounts of a side must be in the order of that side's
    /// wheels. The whole set takes its size from the first wheel.
    /// </summary>
    void ScalableInit(WheelSet set)
    {
        if (set.Wheels is not [var first, ..])
            return;
        // Without a build the array is empty, and Scale then passes 0 for each missing value.
        float[] setup = Build is { } build
            ? set == Front
                ? build.frontWheelSetup
                : build.rearWheelSetup
            : [];
        int[] next = [0, 0];
        for (int i = 0; i < set.Scalables.Length; i++)
        {
            bool left = set.Wheels[i].isLeft;
            WheelSet.Side side = left ? set.Left : set.Right;
            // Counts the wheels of each side separately: the order left, right, left, right gives
            // mounts 0, 0, 1, 1.
            int at = next[left ? 0 : 1]++;
            ScalableTire tire = set.Scalables[i];
            GameObject mount = side.Mounts[at];
            tire.Take(mount);
            tire.hasSecondDuallyWheel = side.DuallyMounts[at] != null;
            if (tire.hasSecondDuallyWheel)
            {
                GameObject second = side.DuallyMounts[at]!;
                (tire.duallyRimRef, tire.duallyTireRef, tire.duallyBeadRef) = (
                    second.GetInChildren<RimReference>(true),
                    second.GetInChildren<TireReference>(true),
                    second.GetInChildren<BeadlockRef>(true)
                );
            }
            tire.Init();
            // A tyre that could not be initialised is left unscaled, but the rest of the set goes
            // on.
            if (!tire.inited)
                continue;
            Scale(
                tire,
                first,
                setup,
                set == Front ? Build?.frontTireMaterial : Build?.rearTireMaterial
            );
        }
    }

    /// <summary>
    /// Scales a tyre's visible models to the size of the physical wheel <c>like</c>, and shapes them as the wheel set-up asks
    /// for.
    /// </summary>
    static void Scale(ScalableTire tire, Wheel like, float[] setup, int? texture) =>
        tire.ScaleWheel(
            like.radius,
            Math.Clamp(like.rimRadius, 0.15f, 5),
            like.width,
            like.tireWidth,
            setup.ElementAtOrDefault(6),
            setup.ElementAtOrDefault(7),
            setup.ElementAtOrDefault(8),
            setup.ElementAtOrDefault(9),
            setup.ElementAtOrDefault(10),
            setup.ElementAtOrDefault(12),
            setup.ElementAtOrDefault(11),
            setup.ElementAtOrDefault(13),
            texture ?? 0
        );

    /// <summary>Removes the models of the front or rear wheels.</summary>
    void DestroyWheels(bool rear)
    {
        WheelSet set = rear ? Rear : Front;
        (set.WholeScale, set.Built) = (0, null);
        foreach (ScalableTire tire in set.Scalables)
            tire.Strip();
        foreach (WheelSet.Side side in (WheelSet.Side[])[set.Left, set.Right])
        {
            foreach (GameObject model in side.Rims.Concat(side.Tires).Concat(side.Beads))
                GameObject.Destroy(model);
            side.Rims.Clear();
            side.Tires.Clear();
            side.Beads.Clear();
            foreach (GameObject? mount in side.DuallyMounts)
                GameObject.Destroy(mount);
            // The array keeps its length, because BuildWheels writes to it by mount index. An
            // entry left over would make ScalableInit look for a twin after a change to single
            // wheels.
            Array.Clear(side.DuallyMounts);
        }
    }
}
