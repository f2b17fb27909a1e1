using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>
/// Each vehicle has its own copies of a few dozen materials, chosen by the names that models give theirs. Paint, dirt and
/// lamps then change one material each, however many parts wear it.
/// </summary>
public partial class VehicleInfo
{
    // What models call their materials. Of several names that fit, the last counts.
    static readonly string[] staticMatTypeNames =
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
        "PlateMain",
        "lightSetB turn",
        "OrangeGlassMain",
        "RedGlassMain",
        "lightgrey 1s",
        "redmain",
        "diamondPlate",
        "RoughMetal",
        "BrakeRotor",
        "canvas",
    ];
    static readonly string[] headlightMatNames = ["lights Emissive", "LedLight emissive"];
    static readonly string[] redLightMatNames = ["LedLight redEmissive", "car1lightbar-red"];
    static readonly string[] blueLightMatNames = ["LedLight blueEmissive", "car1lightbar-blue"];
    static readonly string[] amberLightMatNames = ["LedLight amberEmissive", "car1lightbar-amber1"];
    static readonly string[] amber2LightMatNames =
    [
        "LedLight amber2emissive",
        "car1lightbar-amber2",
    ];
    static readonly string[] brakeMatNames = ["pure red brake", "lightSetB brake"];
    static readonly string[] reverseMatNames = ["reverseLL", "lightSetB rev"];

    // One for each paint of the build.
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
    public Material? shocksMat;
    public Material? coilsMat;

    // This vehicle's copies of the others, in the order they were met.
    public readonly List<Material> existingGenericMats = [];
    public readonly List<Material> existingHeadlightMats = [];
    public readonly List<Material> existingRedLightMats = [];
    public readonly List<Material> existingBlueLightMats = [];
    public readonly List<Material> existingAmberLightMats = [];
    public readonly List<Material> existingAmber2LightMats = [];
    public readonly List<Material> existingBrakeMats = [];
    public readonly List<Material> existingRevMats = [];

    /// <summary>Who wears lamps that shine ahead.</summary>
    readonly HashSet<MeshRenderer> headlamps = [];
    public int amtHeadlights => headlamps.Count;
    public bool hasFlashers;

    // Who wears body paint and glass: for wraps, dents and broken panes.
    public readonly List<MeshRenderer> paintableRenderers = [];
    public readonly HashSet<MeshRenderer> glassRenderersSet = [];
    public readonly HashSet<MeshRenderer> bodyPanelRenderersSet = [];

    /// <summary>Before the first registry build nothing gets the vehicle's own materials.</summary>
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

    /// <summary>What a material's name says it is; asked for hundreds of slots, so kept.</summary>
    static readonly Dictionary<string, MaterialKind> kinds = [];

    /// <summary>The vehicle's copies by the name of what they are copies of, and the other way round.</summary>
    readonly Dictionary<string, Material> copies = [];
    readonly Dictionary<Material, string> origins = [];

    List<Material> ExistingOf(MaterialKind kind) =>
        kind switch
        {
            MaterialKind.Headlight => existingHeadlightMats,
            MaterialKind.Red => existingRedLightMats,
            MaterialKind.Blue => existingBlueLightMats,
            MaterialKind.Amber => existingAmberLightMats,
            MaterialKind.Amber2 => existingAmber2LightMats,
            MaterialKind.Brake => existingBrakeMats,
            MaterialKind.Reverse => existingRevMats,
            _ => existingGenericMats,
        };

    /// <summary>Sorts all materials anew, after parts came or went. Colours that a menu tries on stay with previewColors.</summary>
    public void BuildMaterialRegistry(bool previewColors)
    {
        foreach (List<Material> group in MaterialGroups())
            group.Clear();
        paintableRenderers.Clear();
        glassRenderersSet.Clear();
        bodyPanelRenderersSet.Clear();
        headlamps.Clear();
        hasFlashers = false;
        materialRegistryBuilt = true;
        ApplySharedMaterials(Object.GetAllInChildren<MeshRenderer>(true));
        if (!previewColors && vehiclePreset is { } build)
            RepaintMats(build);
    }

    /// <summary>After wheels, tyres or beadlocks changed; what a menu shows on them stays.</summary>
    public void RepaintRims() => BuildMaterialRegistry(true);

    /// <summary>Gives renderers the vehicle's own materials. Doing it again changes nothing.</summary>
    public void ApplySharedMaterials(IEnumerable<MeshRenderer> renderers)
    {
        if (!materialRegistryBuilt)
            return;
        foreach (MeshRenderer renderer in renderers)
        {
            Attachment? part = renderer.GetInParents<Attachment>(true);
            bool axle = renderer.GetInParents<AxleRefs>(true) != null;
            for (int slot = 0; slot < renderer.Materials.Count; slot++)
                if (renderer.Materials[slot] is { } material)
                    renderer.Materials[slot] = Own(material, renderer, part, axle);
        }
    }

    Material Own(Material material, MeshRenderer renderer, Attachment? part, bool axle)
    {
        string text = origins.GetValueOrDefault(material, material.Name);
        if (PartSlot(material, text, renderer.Name, part, axle) is { } slot)
            return slot;
        if (GeneralSlot(material, text, renderer, part) is { } general)
            return general;
        MaterialKind kind = KindOf(text);
        if (kind == MaterialKind.Other)
            return material;
        if (!copies.TryGetValue(text, out Material? own))
            copies[text] = own = Keep(
                material.Copy(),
                text,
                $" {kind.ToString().ToUpperInvariant()}"
            );
        List<Material> known = ExistingOf(kind);
        if (!known.Contains(own))
            known.Add(own);
        if (kind == MaterialKind.Headlight)
            headlamps.Add(renderer);
        hasFlashers |= kind is >= MaterialKind.Red and <= MaterialKind.Amber2;
        return own;
    }

    static MaterialKind KindOf(string text)
    {
        if (kinds.TryGetValue(text, out MaterialKind known))
            return known;
        MaterialKind kind = MaterialKind.Other;
        // The later table goes first: a lamp's name may hold that of a plain material.
        foreach (
            (MaterialKind its, string[] names) in (ReadOnlySpan<(MaterialKind, string[])>)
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
            if (Array.Exists(names, text.Contains))
                kind = its;
        return kinds[text] = kind;
    }

    /// <summary>Parts of some categories have a paint of their own.</summary>
    Material? PartSlot(Material material, string text, string rname, Attachment? part, bool axle)
    {
        bool chrome = text.Contains("Chromes01");
        bool dark = text.Contains("medDarkGrey2s");
        if (!chrome && !dark)
            return null;
        bool bead = rname.Contains("bead", StringComparison.OrdinalIgnoreCase);
        if (axle)
            return chrome && bead ? Painted(ref undercarriageMat, material, text, " UNDERC") : null;
        bool wheel = bead || rname.Contains("rim", StringComparison.OrdinalIgnoreCase);
        return part.Living()?.myCategory switch
        {
            AttachmentCategories.Front or AttachmentCategories.Rear when chrome && !wheel =>
                Painted(ref bumper2Mat, material, text, " Bumper2"),
            AttachmentCategories.Front or AttachmentCategories.Rear when dark => Painted(
                ref bumper1Mat,
                material,
                text,
                " Bumper1"
            ),
            AttachmentCategories.Mid
                when dark && !part!.Name.Contains("door", StringComparison.OrdinalIgnoreCase) =>
                Painted(ref sideAccentMat, material, text, " sideAccent"),
            AttachmentCategories.Cages when chrome => Painted(ref cageMat, material, text, " Cage"),
            AttachmentCategories.Exhaust when chrome => Painted(
                ref exhaustMat,
                material,
                text,
                " EXHAUST"
            ),
            _ => null,
        };
    }

    Material? GeneralSlot(Material material, string text, MeshRenderer renderer, Attachment? part)
    {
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
            return Painted(ref mainMat, material, text, " MAIN");
        }
        if (text.Contains("Chromes01"))
            return renderer.Name.Contains("bead", StringComparison.OrdinalIgnoreCase)
                    ? Painted(ref beadlockMat, material, text, " BEAD")
                : renderer.Name.Contains("rim", StringComparison.OrdinalIgnoreCase)
                    ? Painted(ref rimMat, material, text, " RIM")
                : Painted(ref chromeMat, material, text, " CHROME");
        if (text.Contains("glass"))
        {
            bool clear = text.Contains("glass1s");
            if (!clear && !text.Contains("glassDarkTr") && !text.Contains("glass2s"))
                return null;
            glassRenderersSet.Add(renderer);
            // The covers of lamps stay as their model has them.
            if (
                part.Living()?.myCategory
                    is AttachmentCategories.Headlights
                        or AttachmentCategories.Taillights
                || clear && part.Living()?.myCategory == AttachmentCategories.Fascia
            )
                return null;
            return clear ? Plain(ref glassMat, material, text, " GLASS1")
                : text.Contains("glass2s") ? Plain(ref glass2Smat, material, text, " GLASS2")
                : Plain(ref glassDarkMat, material, text, " GLASSD");
        }
        if (text.Contains("bedPgrey"))
            return Painted(ref bedPGreyMat, material, text, " BPG");
        if (text.Contains("RoughMetal"))
            return Plain(ref roughMetalMat, material, text, " RM");
        if (text.Contains("Coils"))
            return Plain(ref coilsMat, material, text, " COILS");
        return text.Contains("Shocks") ? Plain(ref shocksMat, material, text, " SHOCKS") : null;
    }

    /// <summary>A material whose surface follows from its gloss.</summary>
    Material Painted(ref Material? slot, Material like, string text, string suffix)
    {
        if (slot is not null)
            return slot;
        Material made = new(like.Name, ReflectiveShader) { Colour = like.Colour };
        return slot = Keep(made, text, suffix);
    }

    /// <summary>A material that keeps its model's surface.</summary>
    Material Plain(ref Material? slot, Material like, string text, string suffix) =>
        slot ??= Keep(like.Copy(), text, suffix);

    /// <summary>Names a new copy and gives it the build's dirt.</summary>
    Material Keep(Material own, string text, string suffix)
    {
        own.Name = text + suffix;
        origins[own] = text;
        // Mud flies from the wheels: the shaders need to know where these are.
        if (suffix is not (" RIM" or " BEAD") && Object.Find("WheelFL") is { } wheel)
            own.SetFloat("_Axles", wheel.LocalPosition.Z);
        if (vehiclePreset is { } build)
            DirtyMat(own, build.dirtiness, build.dirtColor.ToColor());
        return own;
    }

    /// <summary>Sets one colour value on all lamps of a kind.</summary>
    public static void SetGroupEmission(List<Material> mats, string colorType, Color color)
    {
        foreach (Material material in mats)
            material.SetColor(colorType, color);
    }

    /// <summary>Makes all of it one plain black, as the dealer shows what can't be had yet.</summary>
    public void OverrideMaterial(IEnumerable<MeshRenderer>? renderers)
    {
        foreach (MeshRenderer renderer in renderers ?? Object.GetAllInChildren<MeshRenderer>(true))
            for (int slot = 0; slot < renderer.Materials.Count; slot++)
                renderer.Materials[slot] = StartGame.overridePitchBlack;
        permaBlack = true;
    }
}
