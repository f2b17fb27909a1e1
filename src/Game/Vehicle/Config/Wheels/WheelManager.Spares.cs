using System.Collections;

namespace Vostrane.Game;

public partial class WheelManager
{
    /// <summary>
    /// Paths, within a vehicle, of the objects that hold its load beds (Beds) and its roof parts (Roof). Spare wheels can be
    /// mounted on these parts.
    /// </summary>
    const string Beds = "VisualAttachments/Beds";
    const string Roof = "VisualAttachments/TopAttachments";
    static readonly string[] alwaysUsed =
    [
        "VisualAttachments/RearAttachments",
        "VisualAttachments/Tailgates",
    ];

    /// <summary>Positions where spare wheels are mounted, in the same order as their models.</summary>
    List<GameObject> SpareTireParents = [];
    WheelSet.Side Spares = new();
    ScalableTire[]? scalableSpareTires;
    bool isSpareWheelSpawning;
    int spareRun;

    /// <summary>
    /// Mounts a copy of the rear wheel at every spare wheel position that the build uses. A new call stops the previous one.
    /// </summary>
    IEnumerator SpareWheelSpawnRoutine(int rim, int variant, int tire, int bead)
    {
        int run = ++spareRun;
        isSpareWheelSpawning = true;
        try
        {
            if (!inited)
                Init();
            WheelParts parts = Valid(new WheelParts(rim, variant, tire, bead), Build);
            yield return Resources.LoadLater<GameObject>(RimPath(parts));
            if (run != spareRun)
                yield break;
            DestroySpareWheels();
            SpareTireParents = CollectPlaces();
            Spares.Mounts = [.. SpareTireParents];
            foreach (GameObject place in Spares.Mounts)
            {
                Unscale(place);
                SpawnWheelNow(parts, false, Spares, place);
                if (Spares.Rims is [.., var last] && last.Get<RimReference>() is { } rimModel)
                    HideCap(rimModel);
            }
            ScalableInitSpare();
        }
        finally
        {
            if (run == spareRun)
            {
                isSpareWheelSpawning = false;
                if (!Rear.Building && Rear.Pending is null)
                    Rear.Instantiating = false;
            }
        }
    }

    /// <summary>Cancels the part's own scale at a spare wheel's place, so that the wheel keeps its size.</summary>
    static void Unscale(GameObject place)
    {
        GameObject above = place.Parent!;
        place.SetParent(null, true);
        place.LocalScale = Vector3.One;
        place.SetParent(above, true);
    }

    static void HideCap(RimReference rim)
    {
        if (rim.RimCenterRenderer != null && rim.RimCenterRenderer != rim.RimRenderer)
            rim.RimCenterRenderer!.Object.Active = false;
    }

    List<GameObject> CollectPlaces()
    {
        List<GameObject> places = [];
        VehiclePreset? build = Build;
        foreach (SpareTireLocation place in PlacesBelow(Beds))
        {
            bool used = build is { bedSpare: true };
            if (place.IncompatibleObj != null)
                place.IncompatibleObj!.Active = !used;
            if (used)
                places.Add(place.Object);
        }
        if (build is { roofSpare: true })
            places.AddRange(PlacesBelow(Roof).Select(place => place.Object));
        foreach (string holder in alwaysUsed)
            places.AddRange(PlacesBelow(holder).Select(place => place.Object));
        return places;
    }

    List<SpareTireLocation> PlacesBelow(string holder) =>
        Object.Find(holder)?.GetAllInChildren<SpareTireLocation>(true) ?? [];

    void ScalableInitSpare()
    {
        scalableSpareTires =
        [
            .. SpareTireParents
                .Where(place => place != null)
                .Select(place => place.GetOrAdd<ScalableTire>()),
        ];
        if (Rear.Wheels is not [var like, ..])
            return;
        foreach (ScalableTire tire in scalableSpareTires)
        {
            tire.Take(null);
            tire.Init();
            if (!tire.inited || tire.tireRef == null)
                continue;
            // Spare wheels never get dented: a rim that bends inside its tyre would look like paper.
            foreach (MeshRenderer piece in tire.Object.GetAllInChildren<MeshRenderer>(true))
                piece.Object.GetOrAdd<NoDamage>();
            if (tire.tireRef!.Deformer is { } rubber)
            {
                rubber.isSpare = true;
                if (vehicleInfo!.vehiclePreset is { } worn)
                    rubber.Soil(worn.dirtiness, VehicleDirt.Earth(worn.dirtColor.ToColor()));
            }
            Scale(tire, like, Build?.rearWheelSetup ?? [], Build?.rearTireMaterial);
        }
        vehicleInfo!.Dirt.GetSpareTireDeformers();
    }

    /// <summary>
    /// Mounts the spare wheels anew, after the vehicle's parts have changed or the player has chosen whether to carry spare
    /// wheels. Then calls back.
    /// </summary>
    public void RefreshSpare(Action? then)
    {
        StartRoutine(Steps());

        IEnumerator Steps()
        {
            (int rim, int variant, int tire, int bead) = Rear.Selected;
            yield return SpareWheelSpawnRoutine(rim, variant, tire, bead);
            then?.Invoke();
        }
    }

    void DestroySpareWheels()
    {
        foreach (GameObject model in Spares.Rims.Concat(Spares.Tires).Concat(Spares.Beads))
            GameObject.Destroy(model);
        Spares.Rims.Clear();
        Spares.Tires.Clear();
        Spares.Beads.Clear();
    }

    /// <summary>Joins twin wheels with a drum between them, or hides the drums if there are no twin wheels.</summary>
    void SpawnOrUpdateDuallySpacers(bool front, bool dually)
    {
        WheelSet set = front ? Front : Rear;
        foreach (WheelSet.Side side in (WheelSet.Side[])[set.Left, set.Right])
            HandleDuallySpacers(side, dually);
    }

    void RefreshSpacersOf(WheelSet set) =>
        SpawnOrUpdateDuallySpacers(set == Front, set.Wheels[0].dually);

    static void HandleDuallySpacers(WheelSet.Side side, bool dually)
    {
        if (side.Spacers is null || side.Spacers.Length != side.Mounts.Length)
        {
            foreach (GameObject? old in side.Spacers ?? [])
                GameObject.Destroy(old);
            side.Spacers = new GameObject?[side.Mounts.Length];
        }
        for (int i = 0; i < side.Mounts.Length; i++)
        {
            if (side.DuallyMounts[i] is not { } second || side.DuallyMounts[i] == null || !dually)
            {
                if (side.Spacers[i] != null)
                    side.Spacers[i]!.Active = false;
                continue;
            }
            if (side.Spacers[i] == null)
                side.Spacers[i] = Hang(
                    ModelTemplates.LoadOrStandIn("Rims/Spacer"),
                    side.Mounts[i],
                    default,
                    default
                );
            GameObject spacer = side.Spacers[i]!;
            spacer.Active = true;
            Vector3 from = side.Mounts[i].Position;
            // Distance between the two wheels, measured to the object that holds the second wheel's tyre.
            Vector3 apart = second.Position - from;
            spacer.SetPose(
                from + apart / 2,
                Angles.LookRotation(apart, Vector3.UnitY) * Angles.ToRotation(0, 90, 90)
            );
            spacer.LocalScale = new Vector3(0.15f, apart.Length() * 0.5f * 0.95f, 0.15f);
        }
    }
}
