using Vostrane.Backend;
using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Tests;

/// <summary>Whatever a player can buy: a picture of it, its name in each language, and its price.</summary>
public sealed class AssortmentTests : EngineTest
{
    /// <param name="HasPicture">Whether the game finds the picture that it shows of it.</param>
    /// <param name="Name">Id of the text with its name; null for trucks, which have the same name in each language.</param>
    sealed record Ware(string What, bool HasPicture, int Price, string? Name);

    readonly VehiclePriceSerializer prices = new GameObject("Prices").Add<VehiclePriceSerializer>();

    static readonly ServiceRules service = ServiceRules.Read(
        Path.Combine(Resources.Folder, "Backend")
    );

    [Fact]
    public void EverythingForSaleHasAPictureANameInEachLanguageAndAPrice()
    {
        Ware[] all =
        [
            .. Trucks(),
            .. Parts(),
            .. Rims(),
            .. Tyres(),
            .. Axles(),
            .. Setups(),
            .. Wraps(),
            .. Supplies(),
            .. Stories(),
            .. StoreGoods(),
        ];
        Assert.Empty(
            all.Where(static ware => !ware.HasPicture || ware.Price <= 0)
                .Select(static ware => ware.What)
        );
        foreach (string language in Enum.GetNames<LanguageManager.languages>())
        {
            Dictionary<string, string> texts = [];
            string file = Path.Combine(Resources.Folder, "Languages-new", language + ".txt");
            TextManager.Read(File.ReadLines(file), texts);
            Assert.DoesNotContain(
                all,
                ware =>
                    ware.Name is { } id && string.IsNullOrWhiteSpace(texts.GetValueOrDefault(id))
            );
        }
    }

    static bool Shows(string path) => Resources.FileOf(path, ".webp") is not null;

    IEnumerable<Ware> Trucks() =>
        from model in Enumerable.Range(0, names.Length)
        from variant in Enumerable.Range(0, amountOfVariants[model])
        select new Ware(
            $"truck {model}_{variant}",
            Shows($"Interface/Vehicles/{model}"),
            names[model] == "" ? 0 : prices.GetVehiclePrice(model, variant),
            null
        );

    /// <summary>Parts that trucks come with may cost nothing.</summary>
    IEnumerable<Ware> Parts() =>
        from model in Enumerable.Range(0, names.Length)
        from category in VehicleDataContainer.For(model).attachmentDataCollection.attachmentDatas
        from part in category.attachments
        where part.prefabPath != ""
        let kind = (int)part.attachmentCategory
        let price = prices.GetAttachmentPrice(model, kind, part.attachmentId, 0, null, false)
        select new Ware(
            $"part {part.attachmentName} of {model}",
            Shows("Vehicles/Thumbnails/" + PartEntry.PictureOf(part.attachmentName)),
            part.attachmentInfo.isDefaultAttachment ? 1 : price,
            "part_" + part.attachmentName
        );

    static IEnumerable<Ware> Rims() =>
        from rim in RimInfoContainer.All.rimInfos
        where rim.prefabPaths.Length > 0
        select new Ware(
            $"rim {rim.rimName}",
            Shows("Rims/Thumbnails/" + rim.prefabPaths[0]),
            rim.rimPrice,
            "rim_" + rim.rimName
        );

    /// <summary>All trucks have the second tyre, and wheels without beadlock rings are the first kind of these.</summary>
    static IEnumerable<Ware> Tyres()
    {
        for (int i = 0; i < WheelCatalogue.TyreNames.Length; i++)
            yield return new(
                $"tyre {i}",
                Shows($"Tyres/Thumbnails/{i}"),
                i == 1 ? 1 : WheelCatalogue.TyrePrices[i],
                "tyre_" + WheelCatalogue.TyreNames[i]
            );
        for (int i = 1; i < WheelCatalogue.BeadlockNames.Length; i++)
            yield return new(
                $"beadlock {i}",
                true,
                WheelCatalogue.BeadlockPrices[i],
                "beadlock_" + WheelCatalogue.BeadlockNames[i]
            );
    }

    static IEnumerable<Ware> Axles() =>
        from type in Enum.GetValues<SuspensionTypes>()
        let price = VehiclePriceSerializer.EvaluateSuspensionPrice(type)
        where price > 0
        select new Ware($"{type}", true, price, $"susp{type}");

    /// <summary>Complete set-ups of a suspension, beside those that players make.</summary>
    static IEnumerable<Ware> Setups() =>
        from style in Enum.GetValues<SuspensionBuildStyle>()
        where style != SuspensionBuildStyle.User
        let offer = SuspensionOffer.For(new VehiclePreset(1), new SuspensionPrebuilt(style))
        select new Ware($"{style}", true, offer.Gold, $"{style}");

    /// <summary>Pictures for wraps are told apart by sight; their group has a name.</summary>
    static IEnumerable<Ware> Wraps() =>
        from kind in WrapResourcePathContainer.All.spritePathGroups
        from picture in kind.spritePaths
        select new Ware($"wrap {picture}", Shows("Wraps/" + picture), PaintOffer.Layer, kind.name);

    static IEnumerable<Ware> Supplies() =>
        from bundle in service.Items
        where bundle.Tags.Contains("ConsumableBundle")
        let kind = (PremiumConsumable.ConsumableType)
            PremiumConsumable.GetConsumableId(bundle.Items[0])
        select new Ware(
            bundle.Id,
            PremiumConsumable.PictureOf(kind) is not null,
            bundle.Prices.GetValueOrDefault("GD"),
            $"item_{kind}"
        );

    /// <summary>What the account sells for real money, where there is a store.</summary>
    static IEnumerable<Ware> StoreGoods() =>
        from item in service.Items
        where item.Prices.ContainsKey("RM")
        select new Ware(item.Id, true, item.Prices["RM"], null);

    /// <summary>
    /// Missions of the stories, which people with a picture offer, and the restored trucks at their end.
    /// </summary>
    static IEnumerable<Ware> Stories() =>
        from item in service.Items
        where item.Catalog == SpecialMissionsInfo.Catalogue
        let track = item.Id["Special".Length] - '0'
        let isMission = item.Id.Contains("Stage")
        select new Ware(
            item.Id,
            Shows(
                isMission
                    ? $"Interface/Story{people[track]}Glad"
                    : $"Interface/Vehicles/{SpecialMissionManager.vehicleIds[track]}"
            ),
            item.Prices.GetValueOrDefault("GD") + item.Prices.GetValueOrDefault("RP"),
            isMission ? item.Id : null
        );

    static readonly string[] people = ["Ines", "Marta", "Bruno"];
}
