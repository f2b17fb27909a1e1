/*
 * Makes the broken look of glass and lamps on demand: the three window materials share one broken
 * pane, and each lamp or cover name gets one darkened or cracked copy, which is kept for reuse.
 */
namespace Vostrane.Game;

public sealed partial class VehicleMaterials
{
    /// <summary>Materials of broken lamps and their cracked covers, by the names of the undamaged materials.</summary>
    readonly Dictionary<string, Material> lightDamageMap = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Broken version of a material; null if it can't break or is broken already.</summary>
    public Material? GetOrCreateBrokenMat(Material whole)
    {
        if (IsBroken(whole))
            return null;
        if (whole == glassMat || whole == glass2Smat || whole == glassDarkMat)
            return glassBrokenMat ??= MakeBrokenPane();
        bool cover = whole.Shader == "Glass";
        string text = whole.Name;
        // This relies on the order of MaterialKind, where Headlight and all later kinds are lamps.
        // The turn lamps of lightSetB are listed among the plain materials, so their name is
        // checked separately.
        if (
            !cover
            && KindOf(text).Kind < MaterialKind.Headlight
            && !text.Contains("lightSetB turn")
        )
            return null;
        if (lightDamageMap.TryGetValue(text, out Material? broken))
            return broken;
        broken = whole.Copy();
        // The new name matches no shared material, so SharedSlot leaves the broken lamp in place
        // when materials are applied again. Under its old name it would be swapped for the
        // undamaged one.
        broken.Name = $"Lamp{lightDamageMap.Count} BROKEN";
        broken.SetColor("_EmissionColor", Color.Clear);
        if (cover)
            broken.Shader = "Cracked";
        else
            broken.Colour = Color.Lerp(whole.Colour, Color.Black, 0.75f).WithAlpha(1);
        return lightDamageMap[text] = broken;
    }

    Material MakeBrokenPane()
    {
        Material pane = glassBrokenMat = Keep(
            SharedMaterials.GlassMaterialBroken.Copy(),
            " GLASSBROKEN1"
        );
        if (vehicle.vehiclePreset is { } build)
            vehicle.Paint.PaintGlass(new PaintColors(build).glassColor, pane);
        return pane;
    }

    public static bool IsBroken(Material? material) => material?.Name.Contains("BROKEN") == true;
}
