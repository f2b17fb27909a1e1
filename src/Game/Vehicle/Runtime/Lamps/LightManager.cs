using System.Collections;

namespace Vostrane.Game;

/// <summary>A place for an off-road light bar on a bolt-on part: shows one of the part's own, or one of those that fit everywhere.</summary>
public class LightManager : BaseComponent
{
    /// <summary>The part's own light bars; without any, the common ones fit.</summary>
    [LevelValue]
    public GameObject[]? Models { get; private set; }

    /// <summary>The light bar that is shown; -1 for none.</summary>
    [LevelValue]
    public int currentLight = -1;

    public record CachedObjectEntry(string path, bool isActive);

    public record CachedMaterialEntry(string path, Material Material, int slot);

    public record CachedTRSEntry(string path, CachedTransform TransformInfo);

    // How this part wants the common light bars: by the path of their pieces from here, "OffRoadLight" being the bar itself.
    public List<CachedObjectEntry> cachedObjects { get; private set; } = [];
    List<CachedMaterialEntry> cachedMaterials = [];
    public List<CachedTRSEntry> cachedTransforms { get; private set; } = [];

    /// <summary>Lamps on a copy only look lit: without glare.</summary>
    public bool clone;

    /// <summary>A new lamp is being fitted.</summary>
    public bool waitingToSet { get; private set; }
    public GameObject? SpawnedLight { get; private set; }

    /// <summary>Changes the lamp: none, then one kind after the other, then none again.</summary>
    public void CycleLight()
    {
        int kinds = Models?.Length ?? OffRoadLights.Count;
        int next = currentLight + 1;
        SetLight(next >= kinds ? -1 : next);
    }

    public void SetLight(int index)
    {
        waitingToSet = true;
        if (Models is null)
        {
            currentLight = index < OffRoadLights.Count ? index : -1;
            SpawnLight(currentLight);
            return;
        }
        currentLight = index > Models.Length ? 0 : index;
        for (int i = 0; i < Models.Length; i++)
            Models[i].Active = i == currentLight;
        waitingToSet = false;
        RefreshVehicleInfoStuff();
    }

    /// <summary>Replaces the light bar by another, or with -1 by none. On a hidden part nothing changes.</summary>
    void SpawnLight(int index)
    {
        if (Object.ActiveInHierarchy)
            StartRoutine(SpawnerLight(index));
        else
            waitingToSet = false;
    }

    IEnumerator SpawnerLight(int index)
    {
        try
        {
            if (SpawnedLight != null)
                GameObject.Destroy(SpawnedLight);
            SpawnedLight = null;
            yield return null;
            if (index >= 0 && SpawnedLight == null)
                Fit(index);
        }
        finally
        {
            waitingToSet = false;
        }
        RefreshVehicleInfoStuff();
    }

    /// <summary>
    /// Restores all pieces at once, so that nobody sees a light bar settle piece by piece. What a kind of bar lacks is
    /// left out.
    /// </summary>
    void RestoreChildren()
    {
        foreach ((string path, bool isActive) in cachedObjects)
            if (Object.Find(path) is { } child)
                child.Active = isActive;
        foreach ((string path, Material material, int slot) in cachedMaterials)
            if (Object.Find(path)?.Get<MeshRenderer>() is { } piece && slot < piece.Materials.Count)
                piece.Materials[slot] = material;
        foreach ((string path, CachedTransform pose) in cachedTransforms)
            if (Object.Find(path) is { } child)
                pose.SetTransform(child);
        if (clone)
            foreach (Flare flare in Object.GetAllInChildren<Flare>(true))
                GameObject.Destroy(flare.Object);
    }

    /// <summary>Updates the vehicle's materials and lamps after pieces came or went.</summary>
    void RefreshVehicleInfoStuff()
    {
        if (GetInParents<VehicleInfo>(true) is not { } vehicle)
            return;
        vehicle.Paint.RefreshChildrenRenderers(
            true,
            () => vehicle.hlc.Living()?.RefreshAttachmentLights()
        );
    }

    /// <summary>
    /// Places the light bar on the front upper edge of the part. An object without any shape is the very place.
    /// </summary>
    void Fit(int index)
    {
        Bounds part = Bounds.Empty;
        foreach (MeshRenderer piece in Object.GetAllInChildren<MeshRenderer>())
            part.Include(piece.LocalBounds.Transformed(piece.Object.ToWorld * Object.ToLocal));
        SpawnedLight = OffRoadLights.Create(index, Object);
        if (!part.IsEmpty)
            SpawnedLight.LocalPosition = new Vector3(
                part.Centre.X,
                part.Max.Y + 0.05f,
                part.Max.Z - 0.12f
            );
        RestoreChildren();
        JiggleBone loose = SpawnedLight.Add<JiggleBone>();
        (loose.maxTranslation, loose.maxRotationDegrees) = (0.006f, 1.5f);
    }
}
