/*
 * Brings builds from old saves up to date in two independent steps, one for parts and one for
 * rims, each guarded by its own flag so that a second call changes nothing. Parts are read from
 * flat or per-area arrays and written to the grid through SetPart. Rims are translated with the
 * model's table of old numbers, which yields owned variants by rim id and one fitted pair each for
 * front and rear. The rim step reads the bool arrays, so it has to run while they are filled:
 * after DeleteOldGarbage it would find no owned rims.
 */
namespace Vostrane.Game;

/// <summary>Converts a build from the layouts in which parts and rims were stored before.</summary>
public partial class VehiclePreset
{
    /// <summary>Tells for each vehicle model which rim of today's catalogue each rim number in old saves stands for.</summary>
    static OldRimLUT OldRims => field ??= OldRimLUT.For(RimInfoContainer.All);

    /// <summary>
    /// Converts a build to the current storage of parts, a grid by category and id. The oldest builds have one array for all
    /// parts, later ones an array for each area. The old arrays are kept.
    /// </summary>
    public void ConvertPresetAttachmentsExtensible()
    {
        if (convertedToExtensibleAttachmentSystem)
            return;
        if (!convertedToSeparateAttachmentSystem)
        {
            MakePartGrids();
            // The longer array sets the count, so a part that only one of the two arrays reaches
            // is still carried over.
            int count = Math.Max(ownedAttachments?.Length ?? 0, installedAttachments?.Length ?? 0);
            // Ids from 100 on have no column in the grid, so the pattern drops them.
            for (int i = 0; i < count; i++)
                if (FromFirstLayout(i) is (var category, < 100 and var id))
                    SetPart(category, id, At(ownedAttachments, i), At(installedAttachments, i));
        }
        else if (ownedFrontAttachments is { Length: > 0 })
        {
            MakePartGrids();
            bool[]?[] owned =
            [
                ownedFrontAttachments,
                ownedRearAttachments,
                ownedTopAttachments,
                ownedMidAttachments,
            ];
            bool[]?[] installed =
            [
                installedFrontAttachments,
                installedRearAttachments,
                installedTopAttachments,
                installedMidAttachments,
            ];
            // The position in both lists is the category number, so their order must match
            // FromFirstLayout: front 0, rear 1, top 2, mid 3.
            for (int category = 0; category < owned.Length; category++)
            for (int id = 0; id < 100; id++)
                SetPart(category, id, At(owned[category], id), At(installed[category], id));
        }
        // Also set if there were no old arrays to copy, in which case no grids are made here.
        convertedToExtensibleAttachmentSystem = true;

        // Old arrays may be missing or shorter than the loop; what lies beyond their end counts as
        // not owned or not fitted.
        static bool At(bool[]? array, int index) =>
            array != null && index < array.Length && array[index];
    }

    /// <summary>
    /// Splits a flat index into category and id by subtracting the category's offset:
    /// rearAttachmentIndexOffset + 4 becomes (1, 4). The arms are tried from top to bottom, so the
    /// offsets must rise from rear to top to mid. The last arm has no upper limit, which is why the
    /// caller checks the id.
    /// </summary>
    static (int Category, int Id) FromFirstLayout(int index) =>
        index switch
        {
            < DefaultAttachmentData.rearAttachmentIndexOffset => (0, index),
            < DefaultAttachmentData.topAttachmentIndexOffset => (
                1,
                index - DefaultAttachmentData.rearAttachmentIndexOffset
            ),
            < DefaultAttachmentData.midAttachmentIndexOffset => (
                2,
                index - DefaultAttachmentData.topAttachmentIndexOffset
            ),
            _ => (3, index - DefaultAttachmentData.midAttachmentIndexOffset),
        };

    /// <summary>Turns the old rim numbers of a build into catalogue rims with their variants.</summary>
    void ConvertRimSystemWithBoolArrays() => ConvertRimSystemWithBoolArrays(OldRims);

    internal void ConvertRimSystemWithBoolArrays(OldRimLUT oldRims)
    {
        if (convertedRimsToVariantSystem)
        {
            Log.Warning("VehiclePreset has already been converted to the variant system.");
            return;
        }
        // Without a table for the model the flag stays unset and the build unchanged, so a later
        // call tries again.
        if (oldRims.vehicleLUTs.Find(table => table.vehicleModelId == modelId) is not { } table)
        {
            Log.Error($"No LUT found for Vehicle Model ID {modelId}.");
            return;
        }
        // One old number may stand for several rims. Grouping keeps them in table order, which
        // matters because ConvertInstalledRim takes the first.
        var lut = table
            .lutEntries.GroupBy(entry => entry.oldId)
            .ToDictionary(
                entries => entries.Key,
                entries =>
                    entries
                        .Select(entry => KeyValuePair.Create(entry.newId, entry.variant))
                        .ToList()
            );
        ownedRimsVar = ConvertOwnedRimsFromBoolArray(ownedRims, lut);
        ownedRearRimsVar = ConvertOwnedRimsFromBoolArray(ownedRearRims, lut);
        ownedDuallyRimsVar = ConvertOwnedRimsFromBoolArray(ownedDuallyRims, lut);
        ownedDuallyRearRimsVar = ConvertOwnedRimsFromBoolArray(ownedRearDuallyRims, lut);
        installedRim = ConvertInstalledRim(installedRims, lut);
        installedRearRim = ConvertInstalledRim(installedRearRims, lut);
        convertedRimsToVariantSystem = true;
        Log.Info($"Converted VehiclePreset for Model ID {modelId} to the new rim system.");
    }

    /// <summary>
    /// Collects the variants of all owned old rims under their new ids. If old rims 3 and 5 stand
    /// for (7, 0) and (7, 2), owning both gives 7: [0, 2]. An empty array gives an empty
    /// dictionary, but null throws.
    /// </summary>
    static Dictionary<int, List<int>> ConvertOwnedRimsFromBoolArray(
        bool[] ownedRims,
        Dictionary<int, List<KeyValuePair<int, int>>> lut
    )
    {
        Dictionary<int, List<int>> rims = [];
        for (int old = 0; old < ownedRims.Length; old++)
        {
            if (!ownedRims[old])
                continue;
            if (!lut.TryGetValue(old, out var entries))
            {
                Log.Warning($"Old Rim ID {old} not found in LUT or has invalid entries. Skipping.");
                continue;
            }
            foreach (var (id, variant) in entries)
            {
                if (id < 0 || variant < 0)
                {
                    Log.Warning($"Invalid entry for Old Rim ID {old}: Key={id}, Value={variant}");
                    continue;
                }
                if (!rims.TryGetValue(id, out List<int>? variants))
                    rims.Add(id, variants = []);
                // Several old numbers may lead to the same variant, which is listed once.
                if (!variants.Contains(variant))
                    variants.Add(variant);
            }
        }
        Log.Info($"Converted {rims.Count} rim entries.");
        foreach (var (id, variants) in rims)
            Log.Info($"Rim ID {id}: Variants = [{string.Join(", ", variants)}]");
        return rims;
    }

    /// <summary>
    /// Only one rim can be fitted, so the first entry wins even if the old number stands for
    /// several. A number without entries, such as -1 for a rear rim, falls back to rim 0, variant
    /// 0.
    /// </summary>
    static KeyValuePair<int, int> ConvertInstalledRim(
        int oldId,
        Dictionary<int, List<KeyValuePair<int, int>>> lut
    )
    {
        if (lut.TryGetValue(oldId, out var entries) && entries.Count > 0)
            return entries[0];
        Log.Warning($"Installed Rim ID {oldId} not found in LUT. Defaulting to (0, 0).");
        return default;
    }
}
