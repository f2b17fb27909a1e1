using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>A bolt-on part on its vehicle: it can be dented and repaired, come loose, swing and fall off.</summary>
public partial class Attachment : BaseComponent
{
    public AttachmentInfo thisAttachmentInfo = new();
    public AttachmentCategories myCategory;
    public VehicleInfo? vehicleInfo;

    /// <summary>Whether the part can break off.</summary>
    [LevelValue]
    public bool breakable { get; private set; }

    /// <summary>The part that can only break off after this one is gone.</summary>
    [LevelValue]
    Attachment? nextToBreak;

    [LevelValue]
    public bool isMuffler;

    [LevelValue]
    public bool isSnorkel;

    /// <summary>One or two exhaust outlets: position in the part's space, and heading in degrees.</summary>
    [LevelValue]
    public Vector4[] pipeEnds = [];
    public List<MeshRenderer> renderers { get; private set; } = [];
    public List<Collider> colliders { get; private set; } = [];
    public List<LightManager> lights = [];
    public RackGear[] rackGear = [];
    bool initialized;

    /// <summary>Describes a part that has just been added to a vehicle.</summary>
    /// <param name="canBreak">Whether it can break off; null if its model says so.</param>
    internal void SetUp(
        AttachmentInfo info,
        AttachmentCategories category,
        VehicleInfo? vehicle,
        bool? canBreak
    )
    {
        (thisAttachmentInfo, myCategory, vehicleInfo) = (info, category, vehicle);
        breakable = canBreak ?? breakable;
    }

    internal bool RestsOnAnother => nextToBreak != null;

    /// <summary>Mounts this part on another one, which can't break off as long as this one is there.</summary>
    internal void RestOn(Attachment support)
    {
        nextToBreak = support;
        support.breakable = false;
    }

    /// <summary>Lets the part below this one break off again, because this one is gone.</summary>
    internal void FreeSupport()
    {
        if (nextToBreak != null)
            nextToBreak!.breakable = true;
    }

    protected override void OnFirstFrame()
    {
        if (Object.GetInChildren<StretchMarker>(true) != null)
            thisAttachmentInfo.forceAdditionalRearStretch = true;
    }

    /// <summary>Finds the part's colliders, renderers and lights, once.</summary>
    public void Init()
    {
        if (initialized)
            return;
        colliders = Object.GetAllInChildren<Collider>();
        renderers = Object.GetAllInChildren<MeshRenderer>();
        lights = Object.GetAllInChildren<LightManager>();
        if (thisAttachmentInfo.attachmentPrice == 0)
            thisAttachmentInfo.attachmentPrice = 2000;
        if (colliders.Count > 0)
            springValue = defaultSpringValue * MathF.Max(colliders[0].Bounds.Size.X, 0.1f);
        initialized = true;
        rackGear = [.. Object.GetAllInChildren<RackGear>(true)];
        InitRackGear();
        if (
            (
                thisAttachmentInfo.forceAdditionalRearStretch
                || vehicleInfo!.Size.rearDistanceExtended
            ) && vehicleInfo!.carUpgrader is { startDone: true } upgrader
        )
        {
            upgrader.WheelFitting.RefreshAttachmentRearStretch();
            upgrader.SuspensionFitting.ApplySuspension();
        }
    }

    /// <summary>
    /// Shows the luggage on the part if the player has chosen to carry some; the vehicle's build stores this choice.
    /// </summary>
    public void InitRackGear()
    {
        if (!initialized || vehicleInfo.Living()?.vehiclePreset is not { } build)
            return;
        bool carried =
            myCategory == AttachmentCategories.Top && build.roofGear
            || myCategory == AttachmentCategories.Beds && build.bedGear;
        foreach (RackGear gear in rackGear)
            gear.Object.Active = carried;
    }

    /// <summary>Shows or hides the light bars on the part.</summary>
    void ToggleLights(bool on)
    {
        foreach (LightManager light in lights)
        {
            GameObject? bar = light == null ? null : light.SpawnedLight.Living() ?? light.Object;
            if (bar != null && bar != Object)
                bar!.Active = on;
        }
    }

    void ToggleRenderersAndColliders(bool state)
    {
        // Look for the renderers again, because a spare wheel may have been attached since the part was fitted.
        if (!state)
            renderers = [.. Object.GetAllInChildren<MeshRenderer>().Where(part => part.Visible)];
        foreach (MeshRenderer renderer in renderers)
            if (renderer != null)
                renderer.Visible = state;
        // A part that hangs loose no longer weighs on the vehicle, so its weight only counts while it is firmly fitted.
        if (Object.GetInChildren<MassAffector>(true) is { } load)
            load.Count(state ? 1 : 0);
    }

    /// <summary>
    /// Metres by which the part moves the rear axle back, from its stock position to the marker in the part's model.
    /// </summary>
    public float GetAddedRearStetch()
    {
        if (!thisAttachmentInfo.forceAdditionalRearStretch)
            return 0;
        if (
            Object.GetInChildren<StretchMarker>(true) is not { } marker
            || vehicleInfo == null
            || vehicleInfo!.carUpgrader == null
        )
            return 0;
        float z = vehicleInfo.Object.InverseTransformPoint(marker.Position).Z;
        return vehicleInfo.carUpgrader!.defaultRearWheelZ - z;
    }
}
