using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Tests;

public class StockTableTests
{
    [Fact]
    public void TablesAreComplete()
    {
        Assert.All(
            new Array[]
            {
                names,
                defaultRim,
                defaultRimVariant,
                defaultTireMat,
                defaultEngines,
                defaultInduction,
                defaultUpgradedInduction,
                DefaultFrontSuspension,
                DefaultRearSuspension,
                defaultColors,
                defaultSecColors,
                defaultRimColors,
            },
            table => Assert.Equal(31, table.Length)
        );
        // Totals of the design tables: one wrong or missing cell changes them.
        Assert.Equal(
            (487, 22, 41, 44, 55),
            (
                defaultRim.Sum(),
                defaultRimVariant.Sum(),
                defaultTireMat.Sum(),
                defaultTire.Sum(),
                amountOfVariants.Sum()
            )
        );
        int[] parts = [.. defaultAttachmentsExt.Cast<int>()];
        Assert.Equal((165, -408), (parts.Count(part => part >= 0), parts.Sum()));
        Assert.Equal(53.02f, DefaultStats.Stats.Cast<float>().Sum(), 0.001f);
        Assert.Equal(
            [48.23f, 48.55f, 61.39f],
            new[] { defaultColors, defaultSecColors, defaultRimColors }.Select(colors =>
                MathF.Round(colors.Sum(c => c.r + c.g + c.b + c.a), 2)
            )
        );
    }

    [Fact]
    public void EveryStockWheelIsInTheCatalogue()
    {
        var garage = Builds.Garage();
        for (int model = 0; model < names.Length; model++)
        {
            RimInfo rim = garage.RimInfoContainer.rimInfos[defaultRim[model]];
            string path = rim.prefabPaths[Math.Max(0, defaultRimVariant[model])];
            Assert.NotNull(Resources.FileOf($"Rims/{path}", ".glb"));
            Assert.NotNull(Resources.FileOf($"Tyres/{defaultTire[model]}", ".glb"));
        }
    }
}
