/*
 * Guards the stock vehicle tables. The first test checks lengths and totals, so that a slip in a
 * cell is noticed, and the second follows each model's default rim and tyre to the model files
 * they need. An intended change to a table therefore needs its total changed here too.
 */
using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Tests;

public class StockTableTests : EngineTest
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
        // Negative cells are left out of the count of 165 but go into the sum, which is how that
        // comes to -408.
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
    public void EveryStockWheelHasItsModel()
    {
        ModelTemplates.Install();
        for (int model = 0; model < names.Length; model++)
        {
            // A default variant below zero falls back to the rim's first model.
            string rim = RimInfoContainer.All.rimInfos[defaultRim[model]].prefabPaths[
                Math.Max(0, defaultRimVariant[model])
            ];
            GameObject? made = Resources.Load<GameObject>($"Rims/{rim}");
            Assert.True(made!.Get<RimReference>()!.RimRenderer != null);
            // The tyre's .glb file is looked up but, unlike the rim, not loaded.
            Assert.NotNull(Resources.FileOf($"Tyres/{defaultTire[model]}", ".glb"));
        }
    }
}
