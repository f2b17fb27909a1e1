/*
 * Checks HandleNewParts, which brings a stored build up to the current state, together with the
 * list conversion and the return of lent parts. Tests start from stock builds, from empty part
 * grids at a chosen stage, or from old and damaged data, then run it and look at parts, wheels and
 * counters. A recurring rule is that a finished build must not change again: its written bytes are
 * compared before and after another pass.
 */
using static Vostrane.Game.DefaultAttachmentData;
using static Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Tests;

public class MigrationTests : EngineTest
{
    readonly GarageManager garage = Builds.Garage();

    /// <summary>
    /// Pairs of model and variant for the theories. A variant count of 0 still gives a row for
    /// variant 0; a count of 5 gives 0 to 4.
    /// </summary>
    public static TheoryData<int, int> EveryBody()
    {
        TheoryData<int, int> bodies = [];
        for (int model = 0; model < names.Length; model++)
        for (int variant = 0; variant < Math.Max(1, amountOfVariants[model]); variant++)
            bodies.Add(model, variant);
        return bodies;
    }

    [Theory]
    [MemberData(nameof(EveryBody))]
    public void NewStockBuildIsUpToDateAfterOnePass(int model, int variant)
    {
        foreach (
            var build in new[]
            {
                new VehiclePreset(model, true, variant),
                garage.CreateStockVehicle(model, variant),
            }
        )
        {
            build.HandleNewParts();
            byte[] once = RecordWriter.Write(build);
            build.HandleNewParts();
            Assert.Equal(once, RecordWriter.Write(build));

            // Through the file and back: the same parts and wheels, and still nothing to do.
            build.ConvertOldGarbage();
            // The list form is what goes into the file. After reading, HandleNewParts has to turn
            // it back into arrays, which clears convertedOldGarbage, and converting once more must
            // give the same bytes.
            byte[] file = RecordWriter.Write(build);
            var read = RecordReader.Read<VehiclePreset>(file);
            read.HandleNewParts();
            Assert.False(read.convertedOldGarbage);
            read.ConvertOldGarbage();
            Assert.Equal(file, RecordWriter.Write(read));
        }
    }

    [Theory]
    [MemberData(nameof(EveryBody))]
    public void EveryStockPartIsMadeForItsBody(int model, int variant)
    {
        VehiclePreset build = garage.CreateStockVehicle(model, variant);
        CategoryAttachmentData[] parts = VehicleDataContainer
            .For(model)
            .attachmentDataCollection.attachmentDatas;
        // Gathers the failing parts into one string, so that a failure names them together. A
        // fitted part fails if its category has no entry at that id, where ElementAtOrDefault
        // gives null, or if the factory has nothing for it on this build.
        string missing = string.Join(
            ' ',
            from category in Enumerable.Range(0, parts.Length)
            from id in Enumerable.Range(0, 100)
            where
                build.Has((AttachmentCategories)category, id)
                && (
                    parts[category].attachments.ElementAtOrDefault(id) is not { } part
                    || !VehicleFactory.HasPart(build, part)
                )
            select $"{(AttachmentCategories)category}{id}"
        );
        Assert.Equal("", missing);
    }

    /// <summary>As it was saved while it wore another's body, with that one's parts and some bought for it.</summary>
    [Theory]
    [InlineData(14, 0, true, 4800)]
    [InlineData(14, 4, true, 0)]
    [InlineData(3, 0, false, 4800)]
    public void WhatBelongedToALentBodyIsGivenBackOnce(
        int model,
        int variant,
        bool keepsBumper,
        int points
    )
    {
        VehiclePreset build = garage.CreateStockVehicle(model, variant);
        string stock = Parts(build);
        VehiclePreset lender = new(model == 3 ? 5 : 11);
        for (int category = 0; category < 16; category++)
        for (int id = 0; id < 100; id++)
            if (lender.Has((AttachmentCategories)category, id))
                build.Fit((AttachmentCategories)category, id);
        build.Fit(Beds, model == 3 ? [1, 2] : [1]);
        if (keepsBumper)
            build.Fit(Front, 1);

        // The first call takes back the foreign parts and gives the points for them; the second
        // finds nothing left and gives 0, so repeating it doesn't pay twice.
        Assert.Equal(points, LentParts.Return(build));
        Assert.Equal(0, LentParts.Return(build));
        // Return may leave two parts that stock lacks: bed 1, and front 1 or, without the kept
        // bumper, front 0. With those taken off, the rest must equal stock, so for model 3 bed 2
        // has to be gone already.
        build.Remove(Front, keepsBumper ? 1 : 0);
        build.Remove(Beds, 1);
        Assert.Equal(stock, Parts(build));

        static string Parts(VehiclePreset build) =>
            string.Join(
                ' ',
                from category in Enumerable.Range(0, 16)
                from id in Enumerable.Range(0, 100)
                where build.Has((AttachmentCategories)category, id)
                select $"{(AttachmentCategories)category}{id}"
            );
    }

    [Theory]
    [MemberData(nameof(EveryBody))]
    public void BuildOlderThanAllLaterFieldsBecomesAWholeOne(int model, int variant)
    {
        var build = Builds.FromOldFile(model);
        build.auxValues[AuxIndex.Variant] = variant;
        // Index 72 of the old 150-entry grid has to come out as Mid 2, which shows that the part
        // moved along with the layout.
        build.ownedAttachments[72] = build.installedAttachments[72] = true;
        // A build this old gets two passes to settle; the third, after the checks, must change
        // nothing.
        for (int pass = 0; pass < 2; pass++)
            build.HandleNewParts();

        Assert.True(build.Has(Mid, 2));
        Assert.False(build.Has(Front, 12));
        var springs =
            model == 11 && variant == 4
                ? SuspensionTypes.StockSolidAxleCoil
                : DefaultFrontSuspension[model];
        Assert.Equal(springs, build.frontSuspensionType);
        Assert.True(build.ownedRims[defaultRim[model]] && build.ownedRearTires[defaultTire[model]]);
        Assert.True(
            build.OwnsRimVariant(
                false,
                build.installedRearRim.Key,
                build.installedRearRim.Value,
                true
            )
        );
        byte[] done = RecordWriter.Write(build);
        build.HandleNewParts();
        Assert.Equal(done, RecordWriter.Write(build));
    }

    /// <summary>A build with empty part grids whose model gained parts after the given stage.</summary>
    VehiclePreset AtStage(int model, int variant, int stage)
    {
        // The stage in auxValues tells HandleNewParts which additions the build has behind it, so
        // setting it picks those still to come.
        var build = new VehiclePreset(model, false, variant);
        build.auxValues[AuxIndex.MigrationStage] = stage;
        return build;
    }

    /// <summary>
    /// from and to are the stages before and after one call. Model 2 shows the steps: from stage 1
    /// it gains Fascia 0 and stops at 2, from stage 2 it gains Fascia 4 and reaches 3, without the
    /// part of the earlier step. Where gained is empty the stage stays put, as for variant 1 of
    /// model 14, although its variant 0 does gain parts.
    /// </summary>
    [Theory]
    [InlineData(1, 0, 0, 2, "Hoods 0, Mid 4, FenderFlares 0, FenderFlares 2", "Front 0")]
    [InlineData(13, 2, 0, 2, "Mid 5, Rear 0, Beds 0, FenderFlares 1", "Mid 6, Top 10, Tailgate 0")]
    [InlineData(13, 1, 1, 2, "Mid 4", "Mid 6, Hoods 0")]
    [InlineData(9, 0, 0, 1, "FenderFlares 0, FenderFlares 10, Cages 0", "Mid 4, Front 0")]
    [InlineData(7, 0, 0, 1, "Mid 3, Mid 8, Top 16", "Front 0")]
    [InlineData(
        14,
        0,
        0,
        1,
        "Top 10, Top 14, Fascia 1, Tailgate 1, FenderFlares 30, Mid 5",
        "Front 0"
    )]
    [InlineData(14, 1, 0, 0, "", "Top 10, FenderFlares 22")]
    [InlineData(11, 4, 1, 2, "Top 14, Top 17, FenderFlares 44, Fascia 4", "Top 18")]
    [InlineData(11, 0, 1, 2, "Top 18, Exhaust 0", "Top 14")]
    [InlineData(3, 0, 1, 2, "Beds 0, Front 10", "Fascia 0")]
    [InlineData(2, 0, 1, 2, "Fascia 0", "Fascia 4")]
    [InlineData(2, 0, 2, 3, "Fascia 4, Hoods 0, FenderFlares 3", "Fascia 0")]
    [InlineData(5, 0, 0, 2, "Fascia 0, Front 13, Mid 3", "Hoods 0")]
    [InlineData(15, 0, 0, 2, "Headlights 0, Cages 2, Exhaust 1", "Fascia 0")]
    [InlineData(15, 1, 0, 0, "", "Headlights 0, Cages 2")]
    [InlineData(23, 0, 0, 1, "FenderFlares 16, Rear 1", "Rear 0")]
    [InlineData(16, 0, 2, 2, "", "Mid 4, Hoods 0")]
    public void ModelsGainTheirLaterParts(
        int model,
        int variant,
        int from,
        int to,
        string gained,
        string absent
    )
    {
        var build = AtStage(model, variant, from);
        build.HandleNewParts();
        Assert.Equal(to, build.auxValues[AuxIndex.MigrationStage]);
        Assert.All(
            Builds.Parts(gained),
            part => Assert.True(build.Has(part.Category, part.Id), part.ToString())
        );
        Assert.All(
            Builds.Parts(absent),
            part => Assert.False(build.Has(part.Category, part.Id), part.ToString())
        );
    }

    [Fact]
    public void RollBarsMoveToTheirOwnCategory()
    {
        var build = AtStage(4, 0, 1);
        // Top 13 is the old place of the roll bar. The pass must clear it there and give cage 0
        // for it, not cage 2.
        build.SetOwnedAndInstalled((int)Top, 13, true);
        build.HandleNewParts();
        Assert.Equal(
            (true, false, false),
            (build.Has(Cages, 0), build.Has(Cages, 2), build.Has(Top, 13))
        );
    }

    [Fact]
    public void OwnRearWheelsStayAndMissingOnesFollowTheFront()
    {
        var build = new VehiclePreset(8);
        build.installedRearTires = 3;
        build.auxValues[AuxIndex.RearSpring] = 6;
        build.setupValues[SetupIndex.FrontSpring] = 2;
        build.HandleNewParts();
        Assert.Equal((3, 6), (build.installedRearTires, build.auxValues[AuxIndex.RearSpring]));
        // A rear level of -1 marks the rear wheels as missing, so they are filled in: the rear
        // spring goes from 6 to the front's 2, the tyres from 3 to 1, and the level becomes 0.
        build.rimRearLevel = -1;
        build.HandleNewParts();
        Assert.Equal(
            (1, 2, 0),
            (build.installedRearTires, build.auxValues[AuxIndex.RearSpring], build.rimRearLevel)
        );
    }

    [Fact]
    public void WheelSetupsGrowAndWrapsGetWhatTheyLack()
    {
        var build = new VehiclePreset(0) { frontWheelSetup = [1, 2, 3, 4, 5], wrapLayers = [] };
        for (int i = 0; i < 7; i++)
            build.wrapLayers.Add(new() { penetrationDepth = 0 });
        build.HandleNewParts();
        // Five values grow to 14: the given ones stay, the sixth becomes 3 and the rest 0.
        Assert.Equal([1, 2, 3, 4, 5, 3, 0, 0, 0, 0, 0, 0, 0, 0], build.frontWheelSetup);
        // The limit rises to the seven layers present. Each also gets a depth of 1 for its 0 and
        // its own 36-character id, the length of a GUID with hyphens.
        Assert.Equal(7, build.auxValues[AuxIndex.WrapLayerLimit]);
        Assert.Equal(7, build.wrapLayers.Select(layer => layer.layerGuid).Distinct().Count());
        Assert.All(
            build.wrapLayers,
            layer => Assert.Equal((36, 1f), (layer.layerGuid!.Length, layer.penetrationDepth))
        );
    }

    [Fact]
    public void DamagedBuildsAreMendedOrKeptAsTheyAre()
    {
        var short1 = new VehiclePreset(14, true, 5) { auxValues = [5], setupValues = [1, 2] };
        var lost = new VehiclePreset(9);
        lost.DeleteOldGarbage();
        var broken = new VehiclePreset(7)
        {
            dirtiness = float.NaN,
            kilometrage = float.PositiveInfinity,
            installedRims = -1,
        };
        broken.frontSuspensionSetup[2] = float.NaN;
        broken.hasNewSuspensionValues = true;
        broken.mainColor.g = float.NegativeInfinity;
        broken.frontWheelSetup[WheelSetupSliders.Dually] = 1;
        broken.auxValues[AuxIndex.Variant] = 77;
        var foreign = new VehiclePreset(3) { modelId = 400, vehicleName = "X" };
        foreach (var build in new[] { short1, lost, broken, foreign })
            build.HandleNewParts();
        ExpectError("parts (now stock)");
        ExpectError("body version 77, colours or counters, suspension values");
        ExpectError("dirty NaN");
        ExpectError("of a model that this game does not know");

        // Short arrays are extended, not replaced: 5 and 2 stay where they were, and the missing
        // setup value at index 2 becomes 4.
        Assert.Equal(
            (40, 5, 39, 2, 4),
            (
                short1.auxValues.Length,
                short1.auxValues[0],
                short1.setupValues.Length,
                short1.setupValues[1],
                short1.setupValues[2]
            )
        );
        Assert.True(lost.Has(Rear, 13));
        // Unusable values get a replacement each: NaN dirt becomes 0.1, infinite distance 0, rim
        // -1 becomes 2 and the unknown variant 77 becomes 0.
        Assert.Equal(
            (0.1f, 0f, 2, 0),
            (
                broken.dirtiness,
                broken.kilometrage,
                broken.installedRims,
                broken.auxValues[AuxIndex.Variant]
            )
        );
        // One bad channel costs the whole colour, which goes back to the model's default, and a
        // NaN among the suspension values clears their flag.
        Assert.Equal(defaultColors[7], broken.mainColor);
        Assert.False(broken.hasNewSuspensionValues);
        // An unknown model keeps its id and name, so the build isn't turned into another vehicle.
        Assert.Equal(
            (400, "X", 1),
            (foreign.modelId, foreign.vehicleName, foreign.auxValues[AuxIndex.MigrationStage])
        );
    }
}
