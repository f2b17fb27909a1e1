namespace Vostrane.Game;

/// <summary>Old rim numbers and their rims in the catalogue, for builds from before it existed.</summary>
public class OldRimLUT
{
    public List<VehicleLUT> vehicleLUTs = [];

    /// <summary>
    /// The table for a catalogue that kept the old numbers: each stands for the same rim in its first variant, and the
    /// stock rim of a model for the variant that the model is delivered with.
    /// </summary>
    public static OldRimLUT For(RimInfoContainer catalogue)
    {
        var table = new OldRimLUT();
        for (int model = 0; model < DefaultAttachmentData.names.Length; model++)
        {
            var entries = new VehicleLUT { vehicleModelId = model };
            for (int rim = 0; rim < catalogue.rimInfos.Count; rim++)
            {
                if (catalogue.rimInfos[rim].prefabPaths.Length == 0)
                    continue;
                bool stock = rim == DefaultAttachmentData.defaultRim[model];
                int variant = stock
                    ? Math.Max(0, DefaultAttachmentData.defaultRimVariant[model])
                    : 0;
                entries.lutEntries.Add(
                    new()
                    {
                        oldId = rim,
                        newId = rim,
                        variant = variant,
                    }
                );
            }
            table.vehicleLUTs.Add(entries);
        }
        return table;
    }
}
