/*
 * Checks how vehicle builds reach and leave the garage: from JSON text, from binary records,
 * through the packed show form, and through conversions of older rim, part and list layouts. The
 * tests share the set-up of one GarageManager, and Read leads from a JSON string to a build or
 * null. Has fails by itself when a part is owned but not fitted or the reverse, so tests of such
 * parts ask Owns or Wears directly.
 */
using System.Text;
using static Vostrane.Game.DefaultAttachmentData;
using static Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Tests;

public class BuildFormTests : EngineTest
{
    readonly GarageManager garage = Builds.Garage();

    VehiclePreset? Read(string json) =>
        garage.DeserializeJsonPreset(new(Encoding.UTF8.GetBytes(json)));

    [Fact]
    public void TextBuildsTakeEveryKindOfField()
    {
        var build = Read(
            """
            {
                "modelId": 9, "vehicleName": "DUNE FOX", "mainColor": {"r": 0.5, "g": 0.25, "b": 0, "a": 1},
                "ownedAttachments": [true, false, true], "installedAttachments": [true],
                "frontSuspensionType": 5, "ownedFrontSuspensions": [false, true, false, false, true, true],
                "installedRim": {"key": 26, "value": 1}, "ownedRimsVar": {"26": [0, 1]},
                "wrapLayers": [{"wrapCategory": 99, "text": "7"}], "unknown": 3
            }
            """
        )!;
        Assert.Equal(
            (9, "DUNE FOX", 0.25f, -1),
            (build.modelId, build.vehicleName, build.mainColor.g, build.installedRearRims)
        );
        // installedAttachments has one entry, so id 2 is owned but reads as not worn past the
        // array's end. Has would fail on it, hence Wears.
        Assert.Equal((true, false), (build.Has(Front, 0), build.Wears(0, 2)));
        // Types 1, 4 and 5 come in as owned, but with type 5 fitted it alone is left.
        Assert.Equal([5], Set(build.ownedFrontSuspensions));
        Assert.Equal(
            (1, 2, 1f),
            (build.installedRim.Value, build.ownedRimsVar[26].Count, build.wrapLayers![0].color.a)
        );
        // Neither is in the JSON: the missing mixture reads as 2 and the missing list as an empty
        // one, not null.
        Assert.Equal(
            (2, 0),
            (build.auxValues[AuxIndex.FuelMixture], build.ownedPrebuiltSuspensions!.Count)
        );
    }

    static int[] Set(bool[] array) => [.. Enumerable.Range(0, array.Length).Where(i => array[i])];

    [Theory]
    [InlineData(-3, 2)]
    [InlineData(7, 7)]
    public void DeliveredBuildsHaveAFuelMixture(int stored, int read)
    {
        var build = new VehiclePreset(9);
        build.auxValues[AuxIndex.FuelMixture] = stored;
        build.ownedFrontSuspensions[6] = true;
        // The asset holds RecordWriter's bytes, not JSON, so both readers have to take this form
        // too, despite their names. A stored mixture of -3 is replaced by 2, while 7 passes
        // unchanged.
        TextAsset asset = new(RecordWriter.Write(build));
        Assert.Equal(
            read,
            GarageManager.DeserializeStaticJsonPreset(asset)!.auxValues[AuxIndex.FuelMixture]
        );
        // The fitted suspension is the stock one, so the others stay owned.
        Assert.Equal([1, 6], Set(garage.DeserializeJsonPreset(asset)!.ownedFrontSuspensions));
    }

    [Fact]
    public void WhatIsNoBuildGivesNone()
    {
        Assert.Null(Read("x"));
        Assert.Null(Read("null"));
        Assert.Null(Read("[1, 2]"));
        Assert.Null(Read("not a build at all"));
        for (int asset = 0; asset < 3; asset++)
            ExpectError("can't be read");
    }

    [Fact]
    public void CarShowEntriesComeBackWholeOrNotAtAll()
    {
        var build = new VehiclePreset(14, true, 3) { ugcId = null!, vehicleName = "SHOW" };
        byte[] packed = garage.CompressPreset(build);
        Assert.Equal(
            RecordWriter.Write(build),
            RecordWriter.Write(garage.DecompressPreset(packed))
        );
        // There are 31 models, numbered from 0, so 31 is the first id out of range. packed still
        // holds the bytes made with id 14, which the next check cuts short by three.
        build.modelId = 31;
        Assert.Throws<InvalidDataException>(() =>
            garage.DecompressPreset(garage.CompressPreset(build))
        );
        Assert.Throws<InvalidDataException>(() => garage.DecompressPreset(packed[..^3]));
        // 5 << 20 is 5,242,880 zero bytes, which deflate to a tiny stream, so the packed length
        // alone gives no hint of the trouble.
        Assert.Throws<InvalidDataException>(() =>
            garage.DecompressPreset(Zlib.Compress(new byte[5 << 20]))
        );
    }

    [Fact]
    public void UnfittedPartsAreTakenAwayExceptTheFirst()
    {
        var build = new VehiclePreset(8);
        build.Own((int)Cages, 0);
        build.Own((int)Cages, 3);
        garage.SanitizeParts(build);
        // Both cages were owned but not fitted; 3 goes and 0 stays. Mid 5 came from the
        // constructor, owned and fitted, and is left alone.
        Assert.Equal((true, false), (build.Owns((int)Cages, 0), build.Owns((int)Cages, 3)));
        Assert.True(build.Has(Mid, 5));
    }

    /// <summary>
    /// Stock parts depend on model and variant together, so each row gives both. A part is absent
    /// when it is neither owned nor fitted; one without the other fails inside Has.
    /// </summary>
    [Theory]
    [InlineData(11, 4, "Top 14, Top 17", "Top 18")]
    [InlineData(14, 2, "Fascia 1", "Top 10, Top 14")]
    [InlineData(9, 0, "Rear 0, Rear 2, Rear 13", "Rear 1")]
    [InlineData(13, 2, "Rear 0, Mid 5", "Rear 6, Mid 6")]
    [InlineData(30, 6, "Top 9, Fascia 5, FenderFlares 45", "Beds 0, Tailgate 0")]
    public void BoughtStockVehiclesHaveTheirParts(
        int model,
        int variant,
        string fitted,
        string absent
    )
    {
        var build = garage.CreateStockVehicle(model, variant);
        Assert.All(
            Builds.Parts(fitted),
            part => Assert.True(build.Has(part.Category, part.Id), part.ToString())
        );
        Assert.All(
            Builds.Parts(absent),
            part => Assert.False(build.Has(part.Category, part.Id), part.ToString())
        );
        Assert.Equal(
            (names[model], variant, 2.5f),
            (build.vehicleName, build.auxValues[AuxIndex.Variant], build.WaxKmsLeft)
        );
    }

    [Fact]
    public void OldRimNumbersBecomeCatalogueRims()
    {
        OldRimLUT oldRims = new()
        {
            vehicleLUTs =
            [
                new()
                {
                    vehicleModelId = 4,
                    lutEntries =
                    [
                        new()
                        {
                            oldId = 1,
                            newId = 5,
                            variant = 0,
                        },
                        new()
                        {
                            oldId = 1,
                            newId = 5,
                            variant = 2,
                        },
                        new()
                        {
                            oldId = 2,
                            newId = 5,
                            variant = 0,
                        },
                        new()
                        {
                            oldId = 3,
                            newId = -1,
                            variant = 0,
                        },
                    ],
                },
            ],
        };
        var build = new VehiclePreset(4) { installedRims = 1, installedRearRims = 9 };
        build.ownedRims[1] = build.ownedRims[2] = build.ownedRims[3] = build.ownedRims[8] = true;
        build.ConvertRimSystemWithBoolArrays(oldRims);
        // Old rims 1 and 2 both lead to (5, 0), yet variant 0 is listed once. Old 3 leads to -1
        // and 8 has no entry, so neither adds anything. The fitted rim 1 takes the first of its
        // two entries, and the rear 9, which has none, becomes the default pair.
        Assert.Equal([5], build.ownedRimsVar.Keys);
        Assert.Equal([0, 2], build.ownedRimsVar[5]);
        Assert.Equal(
            (KeyValuePair.Create(5, 0), default),
            (build.installedRim, build.installedRearRim)
        );
    }

    [Fact]
    public void SecondLayoutPartsComeOver()
    {
        var build = new VehiclePreset { modelId = 8, convertedToSeparateAttachmentSystem = true };
        bool[] third = new bool[100];
        third[3] = true;
        // Owned and installed share one array, so a set id is both owned and fitted, as Has
        // requires. Id 3 is set for the top alone and must not slip into another category.
        build.ownedFrontAttachments = build.installedFrontAttachments = new bool[100];
        build.ownedTopAttachments = build.installedTopAttachments = third;
        build.ownedMidAttachments = build.ownedRearAttachments = new bool[100];
        build.ConvertPresetAttachmentsExtensible();
        Assert.Equal(
            (true, false, false),
            (build.Has(Top, 3), build.Has(Mid, 3), build.Has(Front, 3))
        );
    }

    [Fact]
    public void ListedIdsThatCantExistAreLeftOut()
    {
        var build = new VehiclePreset(9);
        build.ConvertOldGarbage();
        build.ownedAttachmentsSparse![(int)Cages]!.AddRange([3, 100, -1]);
        build.listOwnedTires!.AddRange([7, 4000]);
        build.ownedAttachmentsSparse = [.. build.ownedAttachmentsSparse, [1]];
        build.ConvertBackToOldGarbage();
        // Ids run from 0 to 99, so 3 stays while 100 and -1 go; cage 0 was there before. Tyre 4000
        // goes too, and the extra list at the end belongs to no category.
        Assert.Equal([0, 3], Enumerable.Range(0, 100).Where(id => build.Owns((int)Cages, id)));
        Assert.Equal([7], Set(build.ownedTires));
    }

    [Fact]
    public void AFinishBoughtForTheStockRimFitsFrontAndRear()
    {
        var build = new VehiclePreset(9);
        // Ownership is added with the first argument true and found with it false, so it isn't
        // tied to one axle. A different last argument, or rim 27, is still not owned.
        build.AddRimOwnership(true, 26, 0, false);
        Assert.True(build.OwnsRimVariant(false, 26, 0, false));
        Assert.False(
            build.OwnsRimVariant(true, 26, 0, true) || build.OwnsRimVariant(true, 27, 0, false)
        );
    }
}
