using System.Text.Json;
using System.Text.RegularExpressions;

namespace Vostrane.Makers;

/// <summary>Makes the game's price table from a catalogue of vehicles and their parts.</summary>
sealed class PriceTable(VehicleInfoList catalogue)
{
    static readonly JsonSerializerOptions form = new()
    {
        IncludeFields = true,
        WriteIndented = true,
        IndentSize = 1,
    };

    public VehiclePrices[] Prices { get; } =
    [
        .. catalogue.allStats.Select(static stats => new VehiclePrices
        {
            vehiclePrice = stats.vehiclePointPrice,
            engineUpgradePrices = stats.engineUpgradePrices,
            suspensionUpgradePrices = stats.suspensionUpgradePrices,
            wheelsUpgradePrices = stats.AwdUpgradePrices,
            winchUpgradePrices = stats.AwdUpgradePrices,
        }),
    ];

    /// <summary>Lists the parts of a body variant. Those that it comes with cost nothing, or it could be sold for more than it cost.</summary>
    public void AddVehiclesAttachmentsFromCont(int model, int variant)
    {
        VehiclePreset stock = new(model, true, variant);
        List<SerializableDictionaryNest> lists = Prices[model].attachmentPrices!.dict;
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
                            : PriceList.InWholeGold(part.attachmentInfo.attachmentPrice),
                }),
            ];
            // Parts without a price list are free, so empty lists are left out.
            if (prices.Exists(static part => part.value > 0))
                lists.Add(new() { key = VehiclePriceSerializer.KeyOf(category.myName, variant), dict = prices });
        }
    }

    /// <summary>Writes the table where the game reads it, a line for each list of prices.</summary>
    public void SerializeToJson()
    {
        string text = JsonSerializer.Serialize(new VehiclePriceContainer { priceArray = Prices }, form);
        text = Regex.Replace(
            text,
            @"\[[^\[\]]*\]",
            static list => Regex.Replace(list.Value, @"\s+", " ")
        );
        File.WriteAllText(Path.Combine(Resources.Folder, "Vehicles", "VehiclePrices.json"), text);
    }
}
