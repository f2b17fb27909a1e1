using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Mount for an off-road light bar on a bolt-on part. It shows one of the part's own light bars, or one of those that fit
/// everywhere.
/// </summary>
public class LightManager : BaseComponent
{
    /// <summary>The part's own light bars; null if the general ones are used.</summary>
    [LevelValue]
    public GameObject[]? Models { get; private set; }

    /// <summary>Index of the visible light bar; -1 for none.</summary>
    [LevelValue]
    public int currentLight = -1;

    public record CachedObjectEntry(string path, bool isActive);

    public record CachedMaterialEntry(string path, Material Material, int slot);

    public record CachedTRSEntry(string path, CachedTransform TransformInfo);

    // How this part changes the general light bars: visibility, materials and poses of their pieces, by path. "OffRoadLight"
    // is the light bar itself.
    public List<CachedObjectEntry> cachedObjects { get; private set; } = [];
    List<CachedMaterialEntry> cachedMaterials = [];
    public List<CachedTRSEntry> cachedTransforms { get; private set; } = [];

    /// <summary>True for a copy of the part, whose lamps look lit but have no glare.</summary>
    public bool clone;

    /// <summary>True while a new light bar is being fitted.</summary>
    public bool waitingToSet { get; private set; }
    public GameObject? SpawnedLight { get; private set; }

    /// <summary>Changes to the next light bar; after the last one comes none.</summary>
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
    /// Applies this part's changes to all pieces in one go, so that the light bar doesn't visibly change piece by piece.
    /// Pieces that this light bar doesn't have are skipped.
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

    /// <summary>Places the light bar on the part's upper front edge. If the object has no mesh, its own position is used.</summary>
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
