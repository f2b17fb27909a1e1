using System.Collections;

namespace Vostrane.Game;

public sealed class VehicleDirt(VehicleInfo vehicle)
{
    /// <summary>The colour that new dirt brings; the old dirt blends towards it.</summary>
    public Color currentDirtColorGoal = new(0.5f, 0.5f, 0.5f);
    float dirtDelta;

    /// <summary>Dirt, on the scale from 0 to 1, that completes the player's task of getting dirty.</summary>
    public const float Muddy = 0.8f;
    float oldDirt;

    /// <summary>Sets how dirty the vehicle is, in percent, and saves it in the vehicle's build.</summary>
    public void SetDirty(float dirt)
    {
        if (vehicle.vehiclePreset is not { } build)
            return;
        if (!float.IsFinite(dirt) || !float.IsFinite(build.dirtColor.a))
        {
            Log.Error("tried to set infinite dirtiness");
            build.Soil(0);
            return;
        }
        oldDirt = build.dirtiness;
        build.Soil(Math.Clamp(dirt * 0.01f, 0, 0.95f));
        dirtDelta = build.dirtiness - oldDirt;
        CountDirt();
        vehicle.Ropes.SetSmoothing();
        RefreshWindows();
        if (vehicle.IsActiveAndEnabled && !isForced)
            Dirter(Seen);
    }

    /// <summary>How wet the vehicle is, from 0 (dry) to 1 (just out of the water).</summary>
    float wetness;

    /// <summary>Seconds until a dripping wet vehicle is dry.</summary>
    const float Drying = 50;

    /// <summary>
    /// Updates how wet the vehicle is after some more seconds: it dries with time, but never below <c>share</c>, which says
    /// how wet its surroundings make it now (0 dry, 1 dripping wet). The change becomes visible when the dirt is next
    /// updated.
    /// </summary>
    public void Wet(float share, float seconds) =>
        wetness = MathF.Max(share, wetness - seconds / Drying);

    /// <summary>
    /// Counts new dirt for the player's daily task of getting dirty. Not in the menu, where vehicles under restoration are
    /// dirty from the start.
    /// </summary>
    void CountDirt()
    {
        if (
            (dirtDelta > 0 || vehicle.vehiclePreset!.dirtiness > Muddy)
            && PlayerVehicle.Current == vehicle
            && !GameStateManager.isMenu
        )
            PlayerVehicle.TellDirt(MathF.Max(dirtDelta, 0), vehicle.vehiclePreset!.dirtiness);
    }

    /// <summary>How dirty a vehicle covered with dust looks, on the scale for dirt from 0 to 1.</summary>
    const float Dusty = 0.03f;

    /// <summary>Metres on loose ground after which a clean vehicle has about two thirds of the dust that it ever gets.</summary>
    const float DustyWay = 150;

    /// <summary>
    /// Light dust from driving, 0 to 1. It shows on sills, wheels and tail long before the vehicle gets really dirty. Unlike
    /// dirt, it isn't saved with the build.
    /// </summary>
    float dust;

    /// <summary>Adds the dust of some metres on loose ground.</summary>
    public void AddDust(float metres) => dust += (1 - dust) * MathF.Min(metres / DustyWay, 1);

    /// <summary>Washes the dust off.</summary>
    public void RemoveDust() => dust = 0;

    /// <summary>Share of the dirt that is seen in the far north: dry snow falls off again, and hides less paint than mud.</summary>
    const float SnowStays = 0.3f;

    /// <summary>
    /// How dirty the vehicle looks, 0 to 1. Other players' vehicles always look at least dusty, as after a long drive.
    /// </summary>
    public float Seen =>
        vehicle.vehiclePreset is not { } build ? 0
        : GameStateManager.isMenu ? build.dirtiness
        : MathF.Max(
            build.dirtiness * (LevelList.Current.IsSnowy ? SnowStays : 1),
            Dusty * (vehicle.NotMyCar() ? 1 : dust)
        );

    bool climateSet;

    /// <summary>
    /// Allows dirt to be shown from now on. Call this once the vehicle has its own materials, which show the dirt. It has
    /// nothing to do with the climate, despite the name.
    /// </summary>
    public void SetClimate() => climateSet = true;

    /// <summary>True while photo mode shows its own amount of dirt instead of the build's.</summary>
    bool isForced;

    /// <summary>Shows dirt from 0 to 1 on all materials, without a change to the build's.</summary>
    public void ForceDirt(float dirt)
    {
        isForced = true;
        if (vehicle.vehiclePreset is { } build)
            Show(dirt, build.dirtColor.ToColor());
    }

    /// <summary>Shows the build's own dirt again.</summary>
    public void ShowOwnDirt()
    {
        if (!isForced || vehicle.vehiclePreset is not { } build)
            return;
        isForced = false;
        Show(Seen, build.dirtColor.ToColor());
    }

    /// <summary>
    /// Shows the given amount of dirt, 0 to 1, on all materials. The dirt's colour changes towards that of the newest dirt,
    /// faster if much was added.
    /// </summary>
    void Dirter(float dirt)
    {
        if (vehicle.vehiclePreset is not { } build)
            return;
        float t = Math.Clamp(dirtDelta / Math.Clamp(build.dirtiness, 0.1f, 1), 0.01f, 0.4f);
        Color colour = Color.Lerp(build.dirtColor.ToColor(), currentDirtColorGoal, t);
        build.TintDirt(colour);
        Show(dirt, colour);
    }

    void Show(float dirt, Color colour)
    {
        if (!climateSet)
            return;
        foreach (List<Material> group in MaterialGroups())
        foreach (Material material in group)
            Cover(material, dirt, colour);
        foreach (Material? slot in DirtySlots())
            if (slot is not null)
                Cover(slot, dirt, colour);
        foreach (Material? pane in Panes())
            if (pane is not null)
                DirtyMat(pane, cleanedWindows ? 0 : dirt, colour);
        foreach (TireDeformation tyre in SpareTireDeformers)
            if (tyre != null)
                tyre.Soil(dirt, Earth(colour));
    }

    void Cover(Material material, float dirt, Color colour)
    {
        DirtyMat(material, dirt, colour);
        material.SetFloat("_Wetness", MathF.Round(wetness * 8) / 8);
    }

    /// <summary>True while the windows are shown clean, because the player looks through them from the cab.</summary>
    public bool cleanedWindows;

    /// <summary>Refreshes the window panes after the view went into the cab or out of it.</summary>
    public void RefreshWindows()
    {
        bool clean = PlayerVehicle.IsSeenFromInside && PlayerVehicle.Current == vehicle;
        if (clean == cleanedWindows || vehicle.vehiclePreset is not { } build)
            return;
        cleanedWindows = clean;
        Color tint = new PaintColors(build).glassColor;
        foreach (Material? pane in Panes())
            if (pane is not null && clean)
                pane.Colour = new Color(0, 0, 0, 5 / 255f);
            else
                vehicle.Paint.PaintTempMat(tint, pane);
    }

    public Material?[] Panes() =>
        Fill(
            panes,
            [
                vehicle.Materials.glassMat,
                vehicle.Materials.glass2Smat,
                vehicle.Materials.glassDarkMat,
            ]
        );

    /// <summary>Texture that the vehicle reflects instead of the level's surroundings; null for the surroundings.</summary>
    public Texture? lastCube;

    /// <summary>
    /// Lets the vehicle reflect a fixed texture, after a wait in seconds and once it is fully built; null restores the
    /// reflection of its surroundings.
    /// </summary>
    public void SetCube(Texture? cube, float wait = 0)
    {
        lastCube = cube;
        if (vehicle.Object.ActiveInHierarchy)
            vehicle.StartRoutine(Cuber(cube, wait));
        else
            DoSetCube(cube);
    }

    IEnumerator Cuber(Texture? cube, float wait)
    {
        if (wait > 0)
            yield return Wait.Seconds(wait);
        while (vehicle.spawning || vehicle.Materials.mainMat is null)
            yield return null;
        DoSetCube(cube);
    }

    void DoSetCube(Texture? cube)
    {
        foreach (List<Material> group in MaterialGroups())
        foreach (Material material in group)
            material.SetTexture("_Cube", cube);
        foreach (Material? slot in (Material?[])[.. DirtySlots(), .. Panes()])
            slot?.SetTexture("_Cube", cube);
    }

    /// <summary>Makes the vehicle dirtier and cleaner again, to test how dirt looks.</summary>
    public void DebugDirty()
    {
        if (vehicle.IsActiveAndEnabled)
            vehicle.StartRoutine(DebugDorty());
    }

    IEnumerator DebugDorty()
    {
        float pause = 0.2f;
        foreach (int percent in (int[])[10, 15, 20, 15, 10, 5])
        {
            yield return Wait.Seconds(pause);
            SetDirty(percent);
            pause = 3.2f;
        }
    }

    /// <summary>Spare tyres. They touch no ground, so they get dirty along with the body.</summary>
    List<TireDeformation> SpareTireDeformers = [];

    public void GetSpareTireDeformers() =>
        SpareTireDeformers = vehicle
            .Object.GetAllInChildren<TireDeformation>(true)
            .FindAll(static tyre => tyre.isSpare);

    public static void DirtyMat(Material mat, float dirt, Color dirtCol)
    {
        // Dirt changes in steps too small to see, because each new value costs the renderer some work.
        mat.SetFloat("_Dirtiness", MathF.Round(dirt * 200) / 200);
        mat.SetColor("_DirtColor", Earth(dirtCol));
    }

    /// <summary>Colour of dirt: the build's dirt colour tints plain earth. In the far north it is snow instead.</summary>
    public static Color Earth(Color tint) =>
        LevelList.Current.IsSnowy
            ? new(0.62f + 0.4f * tint.R, 0.67f + 0.4f * tint.G, 0.74f + 0.4f * tint.B)
            : new(0.92f * tint.R, 0.75f * tint.G, 0.56f * tint.B);

    // Materials that show the vehicle's dirt. The arrays are refilled for each update, not created anew, because dirt changes
    // all the time while driving.
    readonly List<Material>[] groups = new List<Material>[8];
    readonly Material?[] slots = new Material?[11];
    readonly Material?[] panes = new Material?[3];

    static T[] Fill<T>(T[] list, ReadOnlySpan<T> values)
    {
        values.CopyTo(list);
        return list;
    }

    public List<Material>[] MaterialGroups() =>
        Fill(
            groups,
            [
                vehicle.Materials.existingBrakeMats,
                vehicle.Materials.existingRevMats,
                vehicle.Materials.existingHeadlightMats,
                vehicle.Materials.existingRedLightMats,
                vehicle.Materials.existingBlueLightMats,
                vehicle.Materials.existingAmberLightMats,
                vehicle.Materials.existingAmber2LightMats,
                vehicle.Materials.existingGenericMats,
            ]
        );

    Material?[] DirtySlots() =>
        Fill(
            slots,
            [
                vehicle.Materials.mainMat,
                vehicle.Materials.chromeMat,
                vehicle.Materials.rimMat,
                vehicle.Materials.beadlockMat,
                vehicle.Materials.bedPGreyMat,
                vehicle.Materials.undercarriageMat,
                vehicle.Materials.exhaustMat,
                vehicle.Materials.cageMat,
                vehicle.Materials.bumper1Mat,
                vehicle.Materials.bumper2Mat,
                vehicle.Materials.sideAccentMat,
            ]
        );
}
