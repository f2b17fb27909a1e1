using System.Text.Json;
using System.Text.RegularExpressions;

namespace Vostrane.Game;

/// <summary>How the table is made from the catalogue. The game itself never does it.</summary>
public partial class VehiclePriceSerializer
{
    /// <summary>The catalogue that a new table is made from.</summary>
    public VehicleInfoList? vehicleInfoList;

    /// <summary>Makes a new table without parts.</summary>
    public void PopulateVehiclePriceArray() =>
        VehiclePriceContainer = new()
        {
            priceArray =
            [
                .. vehicleInfoList!.allStats.Select(static stats => new VehiclePrices
                {
                    vehiclePrice = stats.vehiclePointPrice,
                    engineUpgradePrices = stats.engineUpgradePrices,
                    suspensionUpgradePrices = stats.suspensionUpgradePrices,
                    wheelsUpgradePrices = stats.AwdUpgradePrices,
                    winchUpgradePrices = stats.AwdUpgradePrices,
                }),
            ],
        };

    /// <summary>Lists the parts of a body variant. Those that it comes with cost nothing, or it could be sold for more than it cost.</summary>
    public void AddVehiclesAttachmentsFromCont(int model, int variant)
    {
        VehiclePreset stock = new(model, true, variant);
        List<SerializableDictionaryNest> lists = Prices![model].attachmentPrices!.dict;
        CategoryAttachmentData[] categories = VehicleDataContainer
            .For(VehicleFactory.BodyOf(model))
            .attachmentDataCollection.attachmentDatas;
        foreach (CategoryAttachmentData category in categories)
        {
            List<SerializableDictionaryEntry> prices =
            [
                .. category.attachments.Select(part => new SerializableDictionaryEntry
                {
                    key = $"{part.attachmentId}-{part.attachmentName}",
                    value =
                        stock.Owns((int)part.attachmentCategory, part.attachmentId)
                        || part.attachmentInfo.comesWithBody
                            ? 0
                            : part.attachmentInfo.attachmentPrice,
                }),
            ];
            // Parts without a price list are free, so empty lists are left out.
            if (prices.Exists(static part => part.value > 0))
                lists.Add(new() { key = KeyOf(category.myName, variant), dict = prices });
        }
    }

    /// <summary>Writes the table where the game reads it, a line for each list of prices.</summary>
    public void SerializeToJson()
    {
        string text = JsonSerializer.Serialize(
            VehiclePriceContainer,
            PriceJson.Default.VehiclePriceContainer
        );
        text = Regex.Replace(
            text,
            @"\[[^\[\]]*\]",
            static list => Regex.Replace(list.Value, @"\s+", " ")
        );
        File.WriteAllText(Path.Combine(Resources.Folder, "Vehicles", "VehiclePrices.json"), text);
    }
}
