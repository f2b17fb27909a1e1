namespace Vostrane.Game;

/// <summary>Maps old rim numbers to rims of the catalogue, for builds from before the catalogue existed.</summary>
public class OldRimLUT
{
    public List<VehicleLUT> vehicleLUTs = [];

    /// <summary>
    /// Creates the table for a catalogue in which the rims have kept their old numbers. Each number leads to the first
    /// variant of the same rim, or for a model's stock rim to the variant that the model is sold with.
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
