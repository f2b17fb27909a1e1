using System.Collections;
using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

public partial class AttachmentManager
{
    /// <summary>
    /// Fits all parts of the vehicle's build, a few per frame. If this is already running, a new call waits for its end.
    /// </summary>
    IEnumerator Spawner()
    {
        while (spawning)
            yield return null;
        spawning = true;
        double start = Clock.Time;
        bool hasSpare = false;
        bool mine = !vehicleInfo!.NotMyCar();
        try
        {
            if (vehicleInfo.vehiclePreset is { } build)
            {
                // Wait until the parts' models are loaded, because a rival's parts may have been chosen only now. The vehicle
                // isn't visible yet.
                string[] models = mine ? [] : [.. VehicleFactory.PartModelsOf(build)];
                ModelTemplates.ReadAhead(models);
                while (!Clock.IsStepped && !ModelTemplates.AreRead(models))
                    yield return null;
            }
            for (int c = 0; c < Categories; c++)
            for (int id = 0; id < PartsOf(c).Length; id++)
            {
                if (!Build.Wears(c, id) || IsFitted(c, id) || TryFit(c, id) is not { } part)
                    continue;
                hasSpare |= part.Object.GetInChildren<SpareTireLocation>(true) != null;
                if (vehicleInfo.aiCar && vehicleInfo.hlc != null)
                    vehicleInfo.hlc!.ToggleLights(false, true);
                if (!mine || c % 4 == 0)
                    yield return null;
            }
            yield return null;
            yield return null;
            Finish(hasSpare);
            Log.Detail(
                $"Spawn waiter waited {Clock.Time - start:F2} seconds attachments on {vehicleInfo.Name}"
            );
        }
        finally
        {
            fullyInitialized = true;
            spawning = false;
        }
    }

    bool IsFitted(int category, int id) =>
        SpawnedAttachments[category].Exists(part => part.thisAttachmentInfo.attachmentID == id);

    /// <summary>Fits a part. If that fails, logs an error and leaves the part out, so that the others are still fitted.</summary>
    Attachment? TryFit(int category, int id)
    {
        try
        {
            return Fit(category, id);
        }
        catch (Exception e)
        {
            Log.Error($"Error spawning part {id} from cat {(AttachmentCategories)category}", e);
            return null;
        }
    }

    /// <summary>
    /// Makes a part that is mounted on another one break off first; the part that carries it can only break off afterwards.
    /// </summary>
    void JoinPartsToTheirSupport()
    {
        foreach (Attachment part in SpawnedAttachments.SelectMany(static parts => parts))
        {
            AttachmentInfo info = part.thisAttachmentInfo;
            if (
                !info.requiresAnotherAttachment
                || !part.breakable
                || part.RestsOnAnother
                || GetSpawnedAttachment(
                    (int)info.requiredAttachmentCategory,
                    info.requiredAttachmentId
                )
                    is not { } support
            )
                continue;
            part.RestOn(support);
        }
    }

    void Finish(bool hasSpare)
    {
        VehicleInfo vehicle = vehicleInfo!;
        JoinPartsToTheirSupport();
        vehicle.Paint.RefreshChildrenRenderers(false, RefreshLights);
        RefreshMuffler();
        vehicle.drivetrain!.Engine.RefreshAirIntake();
        vehicle.Health.UpdateDamageMultiplier();
        vehicle.vCom.RefreshAffectors();
        vehicle.Paint.SetPlate();
        vehicle.SetLayer();
        if (hasSpare)
            upg!.WheelFitting.RefreshSpare();
        FindLights();
        ShowChosenLights();
        if (!vehicle.aiCar)
            upg!.FitWinchesToParts();
    }

    /// <summary>
    /// Fits one part to the vehicle now. Returns null if the model has no part with this id, or if it doesn't fit the
    /// vehicle's body.
    /// </summary>
    Attachment? Fit(int category, int id)
    {
        AttachmentDataContainerNonSo[] parts = PartsOf(category);
        if ((uint)id >= (uint)parts.Length || parts[id].prefabPath.Length == 0)
            return null;
        AttachmentDataContainerNonSo data = parts[id];
        if (
            vehicleInfo!.vehiclePreset is { } worn
            && !VehicleFactory.FitsBody(worn, data.attachmentInfo)
        )
            return null;
        Log.Detail($"Spawning part {(AttachmentCategories)category} {id} {data.attachmentName}");
        RemoveReplaced(category, data.attachmentInfo.nonExclusiveID);
        string path = vehicleInfo!.vehiclePreset is { } build
            ? VehicleFactory.PathOf(build, data.prefabPath[data.prefabPath.LastIndexOf('/')..])
            : data.prefabPath;
        if (Resources.Load<GameObject>(path) is not { } template)
        {
            Log.Error($"The part {path} is missing or damaged; the vehicle goes without");
            return null;
        }
        GameObject holder = AttachmentParents[category].Living() ?? Object;
        GameObject made = template.Copy(holder);
        made.Name = template.Name;
        int variant = vehicleInfo.vehiclePreset?.auxValues[AuxIndex.Variant] ?? 0;
        bool isBent = data.attachmentInfo.bentTo.Contains(variant);
        float shift =
            path == data.prefabPath && !isBent ? ShiftTo(vehicleInfo.vehiclePreset, data) : 0;
        made.SetLocalPose(new Vector3(0, 0, shift), Quaternion.Identity);
        made.LocalScale = Vector3.One;
        if (isBent)
            PartBender.Bend(made, data.attachmentInfo.vehicleID, variant);
        PartShapes.Fit(
            made,
            isBent ? $"{path} {variant}" : path,
            (AttachmentCategories)category == AttachmentCategories.FenderFlares
        );
        foreach (GameObject piece in made.Tree())
            piece.Layer = Object.Layer;
        // Give the part a slippery surface, so that bumpers and steps slide over the ground instead of getting stuck.
        foreach (Collider solid in made.GetAllInChildren<Collider>(true))
            solid.Material = SharedMaterials.Skidplate;
        Attachment? own = made.Get<Attachment>();
        Attachment part = own.Living() ?? made.Add<Attachment>();
        part.SetUp(
            data.attachmentInfo,
            (AttachmentCategories)category,
            vehicleInfo,
            own != null
                ? null
                : (AttachmentCategories)category
                    is not (
                        AttachmentCategories.Beds
                        or AttachmentCategories.Cages
                        or AttachmentCategories.WindowTint
                    )
        );
        SpawnedAttachments[category].Add(part);
        vehicleInfo!.Health.addedHealthByParts += data.attachmentInfo.affectHealth;
        AddWeight(part);
        vehicleInfo.Paint.RepaintChildren(made);
        ShowOwnCab(category);
        // A part can consist of several pieces, which can break off one by one.
        foreach (Attachment piece in made.GetAllInChildren<Attachment>(true))
        {
            piece.SetUp(piece.thisAttachmentInfo, part.myCategory, vehicleInfo, null);
            StartRoutine(AttachmentInitWaiter(piece));
        }
        return part;
    }

    /// <summary>
    /// Returns how many metres a part has to be moved forwards (or, if negative, backwards) to sit at the same wheel as on
    /// the model's first body. Returns 0 for the first body, and for parts that don't sit beside a wheel.
    /// </summary>
    static float ShiftTo(VehiclePreset? build, AttachmentDataContainerNonSo part)
    {
        if (
            build is null
            || build.auxValues[AuxIndex.Variant] == 0
            || WheelBeside(part.attachmentCategory) is not { } wheel
        )
            return 0;
        GameObject? own = Resources.Load<GameObject>(VehicleFactory.PathOf(build));
        GameObject? first = Resources.Load<GameObject>(VehicleFactory.FirstBodyOf(build));
        return own.Living()?.Find(wheel) is { } here && first.Living()?.Find(wheel) is { } there
            ? here.LocalPosition.Z - there.LocalPosition.Z
            : 0;
    }

    /// <summary>
    /// Name of the wheel with which the parts of a category move if another body has a longer or shorter wheelbase. Null for
    /// parts in the middle, which stay where they are.
    /// </summary>
    internal static string? WheelBeside(AttachmentCategories category) =>
        category switch
        {
            AttachmentCategories.Front
            or AttachmentCategories.Fascia
            or AttachmentCategories.Headlights
            or AttachmentCategories.Hoods => "WheelFL",
            AttachmentCategories.Rear => "WheelRL",
            _ => null,
        };

    /// <summary>Adds the part's weight to the vehicle, at the middle of the part.</summary>
    static void AddWeight(Attachment part)
    {
        if (part.thisAttachmentInfo.weight == 0)
            return;
        Bounds box = Bounds.Empty;
        foreach (MeshRenderer piece in part.Object.GetAllInChildren<MeshRenderer>(true))
            box.Include(piece.LocalBounds.Transformed(piece.Object.ToWorld * part.Object.ToLocal));
        GameObject middle = new("Weight", part.Object) { Layer = part.Object.Layer };
        if (!box.IsEmpty)
            middle.LocalPosition = box.Centre;
        middle.Add<MassAffector>().Weigh(part.thisAttachmentInfo.weight);
    }

    /// <summary>Removes the fitted parts that a new part replaces. The part that is selected in the workshop stays.</summary>
    /// <param name="group">Group of the new part; parts of a category that have the same group number replace each other.</param>
    void RemoveReplaced(int category, int group)
    {
        Attachment[] parts = [.. SpawnedAttachments[category]];
        for (int i = 0; i < parts.Length; i++)
        {
            AttachmentInfo old = parts[i].thisAttachmentInfo;
            if (
                old.nonExclusiveID != group
                || category == tempType && old.attachmentID == tempAttachmentIndex
            )
                continue;
            Log.Detail(
                $"Despawning samenonEx part {(AttachmentCategories)category} {group} {i} {false}"
            );
            Despawn(category, parts[i]);
        }
    }

    /// <summary>Shows the body's own doors, roof and windows, or hides them while a fitted cage has a cabin of its own.</summary>
    /// <param name="changed">Category whose parts have changed; nothing happens unless it is Cages.</param>
    void ShowOwnCab(int changed)
    {
        if (
            changed != (int)AttachmentCategories.Cages
            || vehicleInfo!.Object.Find("Body") is not { } body
            || body.Find("Cab") == null
        )
            return;
        OtherCab? other = SpawnedAttachments[(int)AttachmentCategories.Cages]
            .Select(static part => part.Object.Get<OtherCab>())
            .FirstOrDefault(static cab => cab != null);
        foreach (GameObject piece in body.Children)
            if (piece.Name == "Cab" || piece.Name.StartsWith("Glass", StringComparison.Ordinal))
                piece.Active = other == null;
        vehicleInfo.SitInside(other == null ? body.Find("GlassLeft") != null : !other.isOpen);
    }

    /// <summary>Initialises a part after a short random delay, so that not all parts do so in the same frame.</summary>
    static IEnumerator AttachmentInitWaiter(Attachment att)
    {
        yield return Wait.Seconds(Chance.Effects.Range(0.05f, 0.4f));
        while (att != null && !att.Object.ActiveInHierarchy)
            yield return null;
        if (att != null)
            att.Init();
    }

    void Despawn(int category, Attachment part)
    {
        Log.Detail($"Despawning part {(AttachmentCategories)category} {part.Name}");
        SpawnedAttachments[category].Remove(part);
        part.FreeSupport();
        vehicleInfo!.Health.addedHealthByParts -= part.thisAttachmentInfo.affectHealth;
        GameObject.Destroy(part.Object);
        ShowOwnCab(category);
        RefreshLights();
    }

    /// <summary>Returns the upper end of a fitted snorkel; null if there is none.</summary>
    public GameObject? SnorkelMouth()
    {
        Attachment? snorkel = SpawnedAttachments
            .SelectMany(static parts => parts)
            .FirstOrDefault(static part => part.isSnorkel);
        if (snorkel == null)
            return null;
        const string Name = "SnorkelMouth";
        if (snorkel!.Object.Find(Name) is { } known)
            return known;
        MeshRenderer pipe = snorkel.GetInChildren<MeshRenderer>(true)!;
        Bounds size = pipe.LocalBounds;
        return new GameObject(Name, pipe.Object)
        {
            LocalPosition = size.Centre with { Y = size.Max.Y },
        };
    }

    /// <summary>
    /// Finds out from the first fitted exhaust whether the engine is muffled, and moves the exhaust outlets to that exhaust.
    /// </summary>
    public void RefreshMuffler()
    {
        List<Attachment> exhausts = SpawnedAttachments[(int)AttachmentCategories.Exhaust];
        // Vehicles without a fitted exhaust part count as muffled, unless their stock exhaust was taken off.
        hasMuffler =
            exhausts.Count > 0
                ? exhausts[0].isMuffler
                : !IsBareWhereStockIsNot(AttachmentCategories.Exhaust);
        RefreshExhaust(hasMuffler);
        vehicleInfo!.Exhausts.MoveOutlets(exhausts.FirstOrDefault());
    }
}
