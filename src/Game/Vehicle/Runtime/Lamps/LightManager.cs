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
        if (Models is null)
        {
            currentLight = index < OffRoadLights.Count ? index : -1;
            SpawnLight(currentLight);
            return;
        }
        currentLight = index > Models.Length ? 0 : index;
        for (int i = 0; i < Models.Length; i++)
            Models[i].Active = i == currentLight;
        RefreshVehicleInfoStuff();
    }

    /// <summary>Replaces the light bar by another, or with -1 by none. On a hidden part nothing changes.</summary>
    void SpawnLight(int index)
    {
        if (Object.ActiveInHierarchy)
            StartRoutine(SpawnerLight(index));
    }

    IEnumerator SpawnerLight(int index)
    {
        if (SpawnedLight != null)
            GameObject.Destroy(SpawnedLight);
        SpawnedLight = null;
        yield return null;
        if (index >= 0 && SpawnedLight == null)
            Fit(index);
        RefreshVehicleInfoStuff();
    }

    /// <summary>Updates the vehicle's materials and lamps after the light bar was changed.</summary>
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
    /// Places the light bar on the upper front edge of the part that carries it. If that part has no mesh, the light bar
    /// stays at the part's own position.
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
        JiggleBone loose = SpawnedLight.Add<JiggleBone>();
        (loose.maxTranslation, loose.maxRotationDegrees) = (0.006f, 1.5f);
    }
}
