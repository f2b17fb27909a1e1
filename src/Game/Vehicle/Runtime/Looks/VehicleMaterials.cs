using System.Collections;
using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>
/// Materials of a vehicle. It has its own copies of a few dozen materials, which replace those with matching names in its
/// models. So a change of paint, dirt or lamps concerns one material, however many parts use it.
/// </summary>
public sealed partial class VehicleMaterials(VehicleInfo vehicle)
{
    // Names of the materials that all vehicles share. SharedMaterials contains one material for each, in the same order. A
    // material in a vehicle's model belongs to the name that its own name contains; of several, to the last one.
    internal static readonly string[] staticMatTypeNames =
    [
        "black1s",
        "black2s",
        "blackSemigloss",
        "ChrMirror",
        "glass1s",
        "glass2s",
        "glassDarkTr",
        "GlassDarkReflectiveOnly",
        "glassShiny",
        "interior",
        "interr",
        "medDarkGrey1s",
        "medDarkGrey2s",
        "medGrey",
        "car1Main",
        "car1LedMain",
        "car1blackedMain",
        "car1blackedalotMain",
        "car1whiteMain",
        "textMain",
        "fieldMain",
        "grilleDetail",
        "lightSetCMain",
        "LedLightMain",
        "lightSetAMain",
        "texturedLampMain",
        "PlateMain",
        "chassis",
        "chassis_2",
        "BrakeRotorMain",
        "lightSetBM",
        "lightSetB turn",
        "wheelMain",
        "lampSetMain",
        "tyreDetail",
        "rimSatin",
        "car14RoofL",
        "car14Roof dark",
        "car23Roof",
        "car26Cop",
        "rimBronze",
        "rimGunmetal",
        "OrangeGlassMain",
        "RedGlassMain",
        "lightgrey 1s",
        "canvas",
        "leather",
        "redmain",
        "diamondPlate",
        "trimDetail2",
        "RoughMetal",
        "BrakeRotor",
        "rallyLamp",
    ];
    internal static readonly string[] headlightMatNames =
    [
        "car1emissive",
        "car1whiteEmissive",
        "car1LedEmissive",
        "car1blackedEmissive",
        "car1blackedalotEmissive",
        "text emissiveW",
        "text emissive black",
        "grilleDetail emissive",
        "lightSetC emissive",
        "texturedLamp emissive",
        "texturedLamp black emissive",
        "lights Emissive",
        "lightSetAEmissive",
        "LedLight emissive",
        "fieldEmissive",
        "lampSetEmissive",
    ];
    internal static readonly string[] redLightMatNames =
    [
        "LedLight redEmissive",
        "car1lightbar-red",
    ];
    internal static readonly string[] blueLightMatNames =
    [
        "LedLight blueEmissive",
        "car1lightbar-blue",
    ];
    internal static readonly string[] amberLightMatNames =
    [
        "LedLight amberEmissive",
        "car1lightbar-amber1",
    ];
    internal static readonly string[] amber2LightMatNames =
    [
        "LedLight amber2emissive",
        "car1lightbar-amber2",
    ];
    internal static readonly string[] brakeMatNames =
    [
        "roundLamp brake",
        "roundLamp dark brake",
        "rallyLamp brake",
        "pure red brake",
        "lightSetB brake",
        "ledStrip brake",
        "roundLamp white brake",
    ];
    internal static readonly string[] reverseMatNames =
    [
        "roundLamp reverse",
        "roundLamp dark reverse",
        "rallyLamp reverse",
        "reverseLL",
        "lightSetB rev",
        "ledStrip reverse",
    ];

    // Materials of the painted parts, one for each colour that the player can choose.
    public Material? mainMat;
    public Material? chromeMat;
    public Material? rimMat;
    public Material? beadlockMat;
    public Material? glassMat;
    public Material? glassDarkMat;
    public Material? glassBrokenMat;
    public Material? glass2Smat;
    public Material? roughMetalMat;
    public Material? bedPGreyMat;
    public Material? undercarriageMat;
    public Material? exhaustMat;
    public Material? cageMat;
    public Material? bumper1Mat;
    public Material? bumper2Mat;
    public Material? sideAccentMat;
    Material? shocksMat;
    Material? coilsMat;

    // This vehicle's own copies of all shared materials. There is one array for plain materials, and one for each kind of
    // lamp. Each copy has the same index as its original in SharedMaterials.
    Material[]? nonPaintableSharedMats;
    Material[]? headlightSharedMats;
    Material[]? redLightSharedMats;
    Material[]? blueLightSharedMats;
    Material[]? amberLightSharedMats;
    Material[]? amber2LightSharedMats;
    Material[]? brakeSharedMats;
    Material[]? reverseSharedMats;

    // The vehicle's own copies of the shared materials, one list for each kind; only those that its parts really use.
    public readonly List<Material> existingGenericMats = [];
    public readonly List<Material> existingHeadlightMats = [];
    public readonly List<Material> existingRedLightMats = [];
    public readonly List<Material> existingBlueLightMats = [];
    public readonly List<Material> existingAmberLightMats = [];
    public readonly List<Material> existingAmber2LightMats = [];
    public readonly List<Material> existingBrakeMats = [];
    public readonly List<Material> existingRevMats = [];

    /// <summary>Renderers that contain headlamps.</summary>
    readonly HashSet<MeshRenderer> headlamps = [];
    public int amtHeadlights => headlamps.Count;
    public bool hasFlashers;

    // Renderers with body paint or glass: for wraps, dents and broken panes.
    public readonly List<MeshRenderer> paintableRenderers = [];
    readonly HashSet<MeshRenderer> glassRenderersSet = [];
    readonly HashSet<MeshRenderer> bodyPanelRenderersSet = [];

    /// <summary>
    /// Name of the material value for the distance in metres from the vehicle's middle to its axles, where mud is thrown up.
    /// </summary>
    const string Axles = "_Axles";

    /// <summary>
    /// The value that tells shaders where mud is thrown up: the distance of the axles from the vehicle's middle, which is less
    /// than 8 m, and 8 for each tenth of a metre that the body stands higher than usual, as on monster trucks.
    /// </summary>
    /// <param name="wheel">Position of a front wheel within the vehicle.</param>
    static float AxlesOf(Vector3 wheel)
    {
        // Hubs are usually at 0.28 of that distance, or a little higher. Higher ones carry much larger wheels and longer
        // springs, and lift the body by a multiple.
        float lift = 4 * MathF.Max(wheel.Y - 0.28f * wheel.Z - 0.2f, 0);
        return wheel.Z + 8 * MathF.Round(10 * lift);
    }

    /// <summary>True once the vehicle has its own copies of the shared materials; until then no part can get them.</summary>
    public bool materialRegistryBuilt;

    enum MaterialKind
    {
        Other,
        Static,
        Headlight,
        Red,
        Blue,
        Amber,
        Amber2,
        Brake,
        Reverse,
    }

    /// <summary>
    /// Kind of a shared material and its index among those of that kind, by the material's name; cached, because hundreds of
    /// material slots ask for it.
    /// </summary>
    static readonly Dictionary<string, (MaterialKind Kind, int Index)> kinds = [];

    (Material[]? Copies, List<Material> Existing) Group(MaterialKind kind) =>
        kind switch
        {
            MaterialKind.Headlight => (headlightSharedMats, existingHeadlightMats),
            MaterialKind.Red => (redLightSharedMats, existingRedLightMats),
            MaterialKind.Blue => (blueLightSharedMats, existingBlueLightMats),
            MaterialKind.Amber => (amberLightSharedMats, existingAmberLightMats),
            MaterialKind.Amber2 => (amber2LightSharedMats, existingAmber2LightMats),
            MaterialKind.Brake => (brakeSharedMats, existingBrakeMats),
            MaterialKind.Reverse => (reverseSharedMats, existingRevMats),
            _ => (nonPaintableSharedMats, existingGenericMats),
        };

    /// <summary>Renderers processed per frame; fewer for vehicles of other players, which may take longer.</summary>
    int RenderersPerFrame => vehicle.NotMyCar() ? 20 : 60;

    static void RunAtOnce(IEnumerator work)
    {
        while (work.MoveNext())
            continue;
    }

    /// <summary>
    /// Gives all parts the vehicle's own materials and sorts these by kind, after parts were added or removed. The work is
    /// spread over several frames, so that the game doesn't stutter when many vehicles appear at once. If
    /// <c>previewColors</c> is true, colours that the player is trying on in a menu are kept.
    /// </summary>
    public IEnumerator BuildMaterialRegistryAsync(bool previewColors, Action? OnComplete)
    {
        foreach (List<Material> group in vehicle.Dirt.MaterialGroups())
            group.Clear();
        paintableRenderers.Clear();
        glassRenderersSet.Clear();
        bodyPanelRenderersSet.Clear();
        headlamps.Clear();
        hasFlashers = false;
        InitializeMaterials(ref nonPaintableSharedMats, SharedMaterials.sharedMats, " MAIN");
        InitializeMaterials(
            ref headlightSharedMats,
            SharedMaterials.sharedHeadlightMats,
            " HEADLIGHTS"
        );
        InitializeMaterials(ref redLightSharedMats, SharedMaterials.sharedRedLightMats, " RED");
        InitializeMaterials(ref blueLightSharedMats, SharedMaterials.sharedBlueLightMats, " BLUE");
        InitializeMaterials(
            ref amberLightSharedMats,
            SharedMaterials.sharedAmberLightMats,
            " AMBER"
        );
        InitializeMaterials(
            ref amber2LightSharedMats,
            SharedMaterials.sharedAmber2LightMats,
            " AMBER2"
        );
        InitializeMaterials(ref brakeSharedMats, SharedMaterials.sharedBrakeMats, " BRAKE");
        InitializeMaterials(ref reverseSharedMats, SharedMaterials.sharedReverseMats, " REVERSE");
        materialRegistryBuilt = true;
        IEnumerator work = DoApplySharedMaterials(
            vehicle.Object.GetAllInChildren<MeshRenderer>(true)
        );
        while (work.MoveNext())
            yield return null;
        if (!previewColors)
            vehicle.Paint.RepaintMats();
        OnComplete?.Invoke();
    }

    /// <summary>
    /// Starts <see cref="BuildMaterialRegistryAsync"/>, which gives all parts the vehicle's own materials, without waiting
    /// for its end. If <c>preview</c> is true, colours that the player is trying on in a menu are kept.
    /// </summary>
    public void BuildMaterialRegistryExtAsync(bool preview, Action? OnComplete) =>
        vehicle.StartRoutine(BuildMaterialRegistryAsync(preview, OnComplete));

    /// <summary>
    /// Creates this vehicle's own copies of shared materials. If it has them already, they are kept, with their lamp and dirt
    /// values.
    /// </summary>
    /// <param name="suffix">Text that is added to the name of each copy.</param>
    void InitializeMaterials(ref Material[]? mats, Material[] sourceMats, string suffix) =>
        mats ??= Array.ConvertAll(sourceMats, source => Keep(source.Copy(), suffix));

    /// <summary>
    /// Gives renderers the vehicle's own materials; by default all renderers except those of bolt-on parts. Repeating it
    /// changes nothing.
    /// </summary>
    public void ApplySharedMaterials(IEnumerable<MeshRenderer>? renderers = null)
    {
        if (!materialRegistryBuilt)
            return;
        renderers ??= vehicle
            .Object.GetAllInChildren<MeshRenderer>(true)
            .Where(static renderer => !HasAttachment(renderer.Object));
        RunAtOnce(DoApplySharedMaterials(renderers));
    }

    /// <summary>Whether an object is a bolt-on part or belongs to one.</summary>
    static bool HasAttachment(GameObject transform) =>
        transform.GetInParents<Attachment>(true) != null;

    IEnumerator DoApplySharedMaterials(IEnumerable<MeshRenderer> renderers)
    {
        Log.Detail($"DamageLoad DoApplySharedMaterials start");
        int done = 0;
        foreach (MeshRenderer renderer in renderers)
        {
            if (done++ > 0 && done % RenderersPerFrame == 0)
                yield return null;
            // Skips parts that were removed in the meantime.
            if (renderer != null)
                ApplySharedMaterials(renderer);
        }
        Log.Detail($"DamageLoad DoApplySharedMaterials end");
    }

    void ApplySharedMaterials(MeshRenderer renderer)
    {
        Attachment? part = renderer.GetInParents<Attachment>(true);
        bool axle =
            renderer.GetInParents<AxleRefs>(true) != null
            || renderer.Object.Parent is { Name: "dropChassis" };
        bool low = axle || renderer.GetInParents<Wheel>(true) != null;
        for (int slot = 0; slot < renderer.Materials.Count; slot++)
        {
            if (renderer.Materials[slot] is not { } material)
                continue;
            renderer.Materials[slot] =
                PartSlot(material, renderer.Name, part, axle)
                ?? GeneralSlot(material, renderer, part)
                ?? SharedSlot(material, renderer)
                ?? material;
            // "low" is true for parts of wheels and axles. These get dirty all over, but the body mainly behind the wheels.
            if (low)
                renderer.SetValue(slot, Axles, 0f);
        }
    }

    /// <summary>Returns the vehicle's copy of a shared material; null if the material isn't a shared one.</summary>
    Material? SharedSlot(Material material, MeshRenderer renderer)
    {
        (MaterialKind kind, int index) = KindOf(material.Name);
        if (kind == MaterialKind.Other)
            return null;
        (Material[]? copies, List<Material> existing) = Group(kind);
        Material own = copies![index];
        if (!existing.Contains(own))
            existing.Add(own);
        if (kind == MaterialKind.Headlight)
            headlamps.Add(renderer);
        hasFlashers |= kind is >= MaterialKind.Red and <= MaterialKind.Amber2;
        return own;
    }

    static (MaterialKind Kind, int Index) KindOf(string text)
    {
        if (kinds.TryGetValue(text, out (MaterialKind, int) known))
            return known;
        (MaterialKind, int) found = default;
        // If names of several kinds match, the last one counts, because a lamp's name may contain that of a plain material.
        foreach (
            (MaterialKind kind, string[] names) in (ReadOnlySpan<(MaterialKind, string[])>)
                [
                    (MaterialKind.Static, staticMatTypeNames),
                    (MaterialKind.Headlight, headlightMatNames),
                    (MaterialKind.Red, redLightMatNames),
                    (MaterialKind.Blue, blueLightMatNames),
                    (MaterialKind.Amber, amberLightMatNames),
                    (MaterialKind.Amber2, amber2LightMatNames),
                    (MaterialKind.Brake, brakeMatNames),
                    (MaterialKind.Reverse, reverseMatNames),
                ]
        )
            if (Array.FindLastIndex(names, text.Contains) is >= 0 and int index)
                found = (kind, index);
        return kinds[text] = found;
    }

    /// <summary>
    /// Returns the separate paint that some parts have, such as bumpers and the trim on the sides; null for all other parts.
    /// </summary>
    Material? PartSlot(Material material, string rname, Attachment? part, bool axle)
    {
        string text = material.Name;
        bool chrome = text.Contains("Chromes01");
        bool dark = text.Contains("medDarkGrey2s");
        if (!chrome && !dark)
            return null;
        bool bead = rname.Contains("bead") || rname.Contains("BEAD");
        if (axle)
            return chrome && bead ? Painted(ref undercarriageMat, material, " UNDERC") : null;
        bool wheel = bead || rname.Contains("Bead") || rname.Contains("RIM") || IsRim(rname);
        return part.Living()?.myCategory switch
        {
            AttachmentCategories.Front or AttachmentCategories.Rear when chrome && !wheel =>
                Painted(ref bumper2Mat, material, " Bumper2"),
            AttachmentCategories.Front or AttachmentCategories.Rear when dark => Painted(
                ref bumper1Mat,
                material,
                " Bumper1"
            ),
            AttachmentCategories.Mid
                when dark && !part!.Name.Contains("Door") && !part.Name.Contains("door") => Painted(
                ref sideAccentMat,
                material,
                " sideAccent"
            ),
            AttachmentCategories.Cages when chrome => Painted(ref cageMat, material, " Bumper2"),
            AttachmentCategories.Exhaust when chrome => Painted(
                ref exhaustMat,
                material,
                " EXHAUST"
            ),
            _ => null,
        };
    }

    /// <summary>Whether a material's name stands for a wheel rim; "trim" doesn't.</summary>
    static bool IsRim(string rname) =>
        rname.Replace("trim", "").Replace("Trim", "") is var name
        && (name.Contains("rim") || name.Contains("Rim"));

    Material? GeneralSlot(Material material, MeshRenderer renderer, Attachment? part)
    {
        string text = material.Name;
        if (text.Contains("aintable"))
        {
            if (renderer.Enabled && !paintableRenderers.Contains(renderer))
                paintableRenderers.Add(renderer);
            if (
                part.Living()?.myCategory
                is null
                    or AttachmentCategories.Top
                    or AttachmentCategories.Mid
                    or AttachmentCategories.Hoods
                    or AttachmentCategories.Tailgate
                    or > AttachmentCategories.Taillights
            )
                bodyPanelRenderersSet.Add(renderer);
            return Painted(ref mainMat, material, " MAIN");
        }
        if (text.Contains("Chromes01"))
            return IsRim(renderer.Name) ? Painted(ref rimMat, material, " RIM")
                : renderer.Name.Contains("bead") || renderer.Name.Contains("BEAD")
                    ? Painted(ref beadlockMat, material, " BEAD")
                : Painted(ref chromeMat, material, " CHROME");
        if (text.Contains("glass"))
        {
            bool clear = text.Contains("glass1s");
            if (!clear && !text.Contains("glassDarkTr") && !text.Contains("glass2s"))
                return null;
            glassRenderersSet.Add(renderer);
            // The glass of separately fitted lamps keeps the material of its model, and doesn't get that of the vehicle's
            // windows.
            if (
                part.Living()?.myCategory
                    is AttachmentCategories.Headlights
                        or AttachmentCategories.Taillights
                || clear && part.Living()?.myCategory == AttachmentCategories.Fascia
            )
                return null;
            return clear ? Plain(ref glassMat, material, " GLASS1")
                : text.Contains("glass2s") ? Plain(ref glass2Smat, material, " GLASS2")
                : Plain(ref glassDarkMat, material, " GLASSD");
        }
        if (text.Contains("bedPgrey"))
            return Painted(ref bedPGreyMat, material, " BPG");
        if (text.Contains("RoughMetal"))
            return Plain(ref roughMetalMat, material, " RM");
        if (text.Contains("Coils"))
            return Plain(ref coilsMat, material, " COILS");
        return text.Contains("Shocks") ? Plain(ref shocksMat, material, " SHOCKS") : null;
    }

    /// <summary>Creates a material for a colour that the player can choose. Its shader follows from the colour's gloss.</summary>
    Material Painted(ref Material? slot, Material like, string suffix)
    {
        if (slot is not null)
            return slot;
        Material made = new(like.Name, vehicle.Paint.ReflectiveShader) { Colour = like.Colour };
        return slot = Keep(made, suffix);
    }

    /// <summary>
    /// Returns the vehicle's material in this slot. If the slot is empty, it is first filled with a copy of the model's
    /// material (<c>like</c>), which keeps its shader.
    /// </summary>
    Material Plain(ref Material? slot, Material like, string suffix) =>
        slot ??= Keep(like.Copy(), suffix);

    /// <summary>
    /// Prepares a new copy of a material for this vehicle: adds the suffix to its name, and shows the build's dirt on it.
    /// </summary>
    Material Keep(Material own, string suffix)
    {
        own.Name += suffix;
        if (suffix is not (" RIM" or " BEAD") && vehicle.Object.Find("WheelFL") is { } wheel)
            own.SetFloat(Axles, AxlesOf(wheel.LocalPosition));
        if (vehicle.vehiclePreset is { } build)
            VehicleDirt.DirtyMat(own, build.dirtiness, build.dirtColor.ToColor());
        if (vehicle.Dirt.lastCube is not null)
            own.SetTexture("_Cube", vehicle.Dirt.lastCube);
        return own;
    }

    /// <summary>
    /// Sets one of the shader's colours, such as the glow of lamps, on all given materials; <c>colorType</c> is the colour's
    /// name in the shader.
    /// </summary>
    public static void SetGroupEmission(List<Material> mats, string colorType, Color color)
    {
        foreach (Material material in mats)
            material.SetColor(colorType, color);
    }

    /// <summary>
    /// Middle of the lamps at one corner of the vehicle, in the vehicle's space; null if there are none. The lamps may be
    /// part of the body's mesh, so their vertices are used.
    /// </summary>
    /// <param name="lamps">Materials of the lamps.</param>
    /// <param name="side">1 for the side where x is positive, -1 for the other.</param>
    public Vector3? MiddleOfLamps(List<Material> lamps, int side, bool front)
    {
        float axle = vehicle.Object.Find("WheelFL") is { } wheel ? wheel.LocalPosition.Z : 0;
        Vector3 sum = default;
        int count = 0;
        foreach (MeshRenderer renderer in vehicle.Object.GetAllInChildren<MeshRenderer>())
        {
            // Bumpers are skipped, as they have small lamps of their own.
            if (
                renderer.GetInParents<Attachment>(true) is
                { myCategory: AttachmentCategories.Front or AttachmentCategories.Rear }
            )
                continue;
            Matrix4x4 place = renderer.Object.ToWorld * vehicle.Object.ToLocal;
            for (int slot = 0; slot < renderer.Mesh?.Parts.Length; slot++)
            {
                if (
                    slot >= renderer.Materials.Count
                    || renderer.Materials[slot] is not { } worn
                    || !lamps.Contains(worn)
                )
                    continue;
                foreach (int corner in renderer.Mesh.Parts[slot])
                {
                    Vector3 at = Vector3.Transform(renderer.Mesh.Positions[corner], place);
                    if (at.X * side > 0.2f && (front ? at.Z > axle : at.Z < 0))
                        (sum, count) = (sum + at, count + 1);
                }
            }
        }
        return count > 0 ? sum / count : null;
    }

    /// <summary>Switches off the lamps of a part that comes off.</summary>
    public static void PutOutLamps(GameObject part)
    {
        foreach (MeshRenderer renderer in part.GetAllInChildren<MeshRenderer>(true))
            for (int slot = 0; slot < renderer.Materials.Count; slot++)
                if (
                    renderer.Materials[slot] is { } material
                    && KindOf(material.Name).Kind > MaterialKind.Static
                )
                    renderer.OwnMaterial(slot).SetColor("_EmissionColor", Color.Black);
    }

    /// <summary>
    /// Makes the given parts plain black, or the whole vehicle if none are given, and marks the vehicle so that parts fitted
    /// later become black too. At present this is never used, because it is only called for vehicles that are already marked.
    /// </summary>
    public void OverrideMaterial(IEnumerable<MeshRenderer>? renderers)
    {
        foreach (
            MeshRenderer renderer in renderers
                ?? vehicle.Object.GetAllInChildren<MeshRenderer>(true)
        )
            for (int slot = 0; slot < renderer.Materials.Count; slot++)
                renderer.Materials[slot] = SharedMaterials.overridePitchBlack;
        vehicle.permaBlack = true;
    }
}
