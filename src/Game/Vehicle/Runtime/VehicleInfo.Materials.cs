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

    /// <summary>Lamps that shine ahead.</summary>
    public int amtHeadlights;
    public bool hasFlashers;

    /// <summary>Gives renderers the vehicle's own materials. Doing it again changes nothing.</summary>
    public void ApplySharedMaterials(IEnumerable<MeshRenderer> renderers)
    {
        foreach (MeshRenderer renderer in renderers)
        {
            Attachment? part = renderer.GetInParents<Attachment>(true);
            bool axle = renderer.GetInParents<AxleRefs>(true) != null;
            for (int slot = 0; slot < renderer.Materials.Count; slot++)
                if (renderer.Materials[slot] is { } material)
                    renderer.Materials[slot] = Own(material, renderer.Name, part, axle);
        }
    }

    Material Own(Material material, string rname, Attachment? part, bool axle)
    {
        string text = material.Name;
        // A copy keeps its place: the name of its kind stands behind the model's.
        if (text.EndsWith(Mine, StringComparison.Ordinal))
            return material;
        Material own = Copy(material, staticMatTypeNames, existingGenericMats) ?? material;
        if (Copy(material, headlightMatNames, existingHeadlightMats) is { } lamp)
        {
            amtHeadlights++;
            own = lamp;
        }
        own = Flasher(material, redLightMatNames, existingRedLightMats) ?? own;
        own = Flasher(material, blueLightMatNames, existingBlueLightMats) ?? own;
        own = Flasher(material, amberLightMatNames, existingAmberLightMats) ?? own;
        own = Flasher(material, amber2LightMatNames, existingAmber2LightMats) ?? own;
        own = Copy(material, brakeMatNames, existingBrakeMats) ?? own;
        own = Copy(material, reverseMatNames, existingRevMats) ?? own;
        return PartSlot(material, rname, part, axle) ?? GeneralSlot(material, rname, part) ?? own;
    }

    /// <summary>Behind the names of all materials that belong to one vehicle.</summary>
    const string Mine = " OWN";

    Material? Flasher(Material material, string[] names, List<Material> copies)
    {
        Material? own = Copy(material, names, copies);
        hasFlashers |= own is not null;
        return own;
    }

    Material? Copy(Material material, string[] names, List<Material> copies)
    {
        if (Array.FindLast(names, material.Name.Contains) is null)
            return null;
        string name = material.Name + Mine;
        if (copies.Find(copy => copy.Name == name) is { } known)
            return known;
        Material own = material.Copy();
        own.Name = name;
        Soil(own);
        copies.Add(own);
        return own;
    }

    /// <summary>Parts of some categories have a paint of their own.</summary>
    Material? PartSlot(Material material, string rname, Attachment? part, bool axle)
    {
        bool chrome = material.Name.Contains("Chromes01");
        bool dark = material.Name.Contains("medDarkGrey2s");
        if (axle)
            return chrome && rname.Contains("bead", StringComparison.OrdinalIgnoreCase)
                ? Painted(ref undercarriageMat, material)
                : null;
        return part?.myCategory switch
        {
            AttachmentCategories.Front or AttachmentCategories.Rear when chrome => Painted(
                ref bumper2Mat,
                material
            ),
            AttachmentCategories.Front or AttachmentCategories.Rear when dark => Painted(
                ref bumper1Mat,
                material
            ),
            AttachmentCategories.Mid when dark => Painted(ref sideAccentMat, material),
            AttachmentCategories.Cages when chrome => Painted(ref cageMat, material),
            AttachmentCategories.Exhaust when chrome => Painted(ref exhaustMat, material),
            _ => null,
        };
    }

    Material? GeneralSlot(Material material, string rname, Attachment? part)
    {
        string text = material.Name;
        bool onLamp =
            part != null
            && part!.myCategory
                is AttachmentCategories.Headlights
                    or AttachmentCategories.Taillights;
        if (text.Contains("aintable"))
            return Painted(ref mainMat, material);
        if (text.Contains("Coils"))
            return Glassy(ref coilsMat, material);
        if (text.Contains("Shocks"))
            return Glassy(ref shocksMat, material);
        if (text.Contains("Chromes01"))
            return rname.Contains("bead", StringComparison.OrdinalIgnoreCase)
                    ? Painted(ref beadlockMat, material)
                : rname.Contains("rim", StringComparison.OrdinalIgnoreCase)
                    ? Painted(ref rimMat, material)
                : Painted(ref chromeMat, material);
        if (text.Contains("glass1s") && part?.myCategory != AttachmentCategories.Fascia && !onLamp)
            return Glassy(ref glassMat, material);
        if (text.Contains("glassDarkTr") && !onLamp)
            return Glassy(ref glassDarkMat, material);
        if (text.Contains("glass2s") && !onLamp)
            return Glassy(ref glass2Smat, material);
        if (text.Contains("bedPgrey"))
            return Painted(ref bedPGreyMat, material);
        return text.Contains("RoughMetal") ? Glassy(ref roughMetalMat, material) : null;
    }

    /// <summary>A material whose roughness follows from its gloss.</summary>
    Material Painted(ref Material? slot, Material like)
    {
        if (slot is not null)
            return slot;
        slot = new Material(like.Name + Mine, ReflectiveShader);
        slot.Colour = like.Colour;
        Soil(slot);
        return slot;
    }

    /// <summary>A material that keeps its model's surface.</summary>
    Material Glassy(ref Material? slot, Material like)
    {
        if (slot is not null)
            return slot;
        slot = like.Copy();
        slot.Name += Mine;
        Soil(slot);
        return slot;
    }

    void Soil(Material material)
    {
        if (vehiclePreset is not { } build)
            return;
        material.SetColor("_DirtColor", Earth(build.dirtColor.ToColor()));
        material.SetFloat("_Dirtiness", build.dirtiness);
    }

    /// <summary>Sets one colour value on all lamps of a kind.</summary>
    public static void SetGroupEmission(List<Material> mats, string colorType, Color color)
    {
        foreach (Material material in mats)
            material.SetColor(colorType, color);
    }
}
