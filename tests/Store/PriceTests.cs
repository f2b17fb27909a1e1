/*
 * Checks the price table: what a model, an upgrade level or a part costs, and how these add up to
 * the worth of a build. The tests ask one serializer component that the constructor makes, and
 * some first overwrite entries of its container to get round numbers. Later tests feed it JSON,
 * directly or by way of title data, to see which tables it takes.
 */
using System.Text.Json;
using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Tests;

public sealed class PriceTests : EngineTest
{
    readonly VehiclePriceSerializer table;

    public PriceTests() => table = new GameObject("Prices").Add<VehiclePriceSerializer>();

    /// <summary>
    /// Gives the table's own entry, not a copy, so a test that assigns to it changes what the table
    /// answers afterwards.
    /// </summary>
    VehiclePrices Entry(int model) => table.VehiclePriceContainer.priceArray![model];

    static VehiclePreset Stock(int model, int variant = 0) => new(model, true, variant);

    [Fact]
    public void EverythingOnAStockVehicleComesWithItsPrice()
    {
        // A model that counts no variants is still asked once, as variant 0.
        for (int model = 0; model < names.Length; model++)
        for (int variant = 0; variant < Math.Max(1, amountOfVariants[model]); variant++)
        {
            int price = table.GetVehiclePrice(model, variant);
            Assert.InRange(price, 5000, 500000);
            // Else it could be sold for more than it cost.
            Assert.Equal(price, table.EvaluateTotalVehiclePrice(Stock(model, variant), null));
        }
        // Variant 40 lies outside the list, so the model's base price answers.
        Assert.Equal(Entry(11).vehiclePrice, table.GetVehiclePrice(11, 40));
        // All levels that a vehicle can have are sold, and each costs more than the one before.
        int[] highest = [7, 5, 10, 10];
        for (int type = 0; type < highest.Length; type++)
        for (int level = 1; level <= highest[type]; level++)
            Assert.True(
                table.GetUpgradePrice(5, type, level) > table.GetUpgradePrice(5, type, level - 1)
            );
        // One level above the highest of type 1. The error names model, type and level run
        // together: 5, 1, 6.
        table.GetUpgradePrice(5, 1, 6);
        ExpectError("requested for 516");
    }

    [Fact]
    public void ABuildIsWorthWhatWasPutIntoIt()
    {
        // Level 2 costs the sum of the steps up to it, 10 + 20 = 30, not just the last entry.
        Entry(11).engineUpgradePrices = [0, 10, 20];
        VehiclePreset build = Stock(11);
        int price = table.GetVehiclePrice(11, 0);
        build.engineUpgradeLevel = 2;
        build.auxValues[AuxIndex.WinchLevel] = 1;
        build.wrapLayers = [new(), new()];
        build.Own((int)AttachmentCategories.Front, 1);
        // Unknown to the table: worth what was noted while the vehicle could be asked.
        build.Own((int)AttachmentCategories.Front, 90);
        build.additionalPrice = 7;
        build.ownedRearSuspensions[(int)SuspensionTypes.ProIndependent] = true;
        build.ownedFrontSuspensions[(int)DefaultFrontSuspension[11]] = true;
        int total = table.EvaluateTotalVehiclePrice(
            build,
            out int only,
            out int upgrades,
            out int parts,
            null
        );
        int winch = table.GetUpgradePrice(11, 3, 1);
        // The noted additional price of 7 is counted with the parts, not with the upgrades.
        Assert.Equal((price, 30 + winch + 37500, 2250 + 30000 + 7), (only, upgrades, parts));
        Assert.Equal(only + upgrades + parts, total);
        // A level from a longer list counts up to where the list ends, and nothing behind it is lost.
        build.engineUpgradeLevel = 7;
        Assert.Equal(total, table.EvaluateTotalVehiclePrice(build, null));
    }

    [Fact]
    public void APartsPriceStandsInTheListOfItsVariant()
    {
        // The variant number stands before the category in the key, and variant 0 has none. A
        // variant without a list gets 0, not the price from the plain list, while an id past the
        // end of a list gets -1.
        Entry(11).attachmentPrices!.dict =
        [
            new() { key = "Rear", dict = [new(), new() { value = 5 }] },
            new() { key = "4Rear", dict = [new(), new() { value = 6 }] },
        ];
        int Price(int variant, int id) => table.GetAttachmentPrice(11, 1, id, variant, null, false);
        Assert.Equal((5, 6, 0, -1), (Price(0, 1), Price(4, 1), Price(3, 1), Price(0, 2)));
    }

    [Theory]
    [InlineData("")]
    [InlineData("null")]
    [InlineData("{}")]
    [InlineData("""{"priceArray":[{"vehiclePrice":1}]}""")]
    public void ATableThatLacksModelsIsRefused(string text)
    {
        VehiclePriceContainer before = table.VehiclePriceContainer;
        Assert.Throws<JsonException>(() => table.DeserializeFromJson(text));
        // The same text that throws above is swallowed here, and the old container must stay in
        // place as the same object.
        table.ReadTitleData(new Dictionary<string, string> { ["VehiclePrices"] = text });
        Assert.Same(before, table.VehiclePriceContainer);
    }

    [Fact]
    public void TheAccountMayDeliverNewPrices()
    {
        string models = string.Join(
            ',',
            Enumerable.Repeat("""{"vehiclePrice":3,"variantPrices":[0,15000]}""", 31)
        );
        table.ReadTitleData(
            new Dictionary<string, string>
            {
                ["VehiclePrices"] = $$"""{"priceArray":[{{models}}]}""",
            }
        );
        // A variant price of 0 means the base price, so variant 0 costs 3. Variant 2 is past the
        // end of the list and costs 3 too.
        Assert.Equal((3, 15000, 3), (Of(0), Of(1), Of(2)));

        int Of(int variant) => table.GetVehiclePrice(30, variant);
    }
}
