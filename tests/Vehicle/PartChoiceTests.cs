/*
 * Checks how parts are tried on, bought and taken off, and which others they need or push out. The
 * constructor spawns a vehicle for each test, since xUnit makes a new instance for each; tests
 * about other models spawn one more. Two states are compared: Build, with what is owned and worn,
 * and the parts that hang on the vehicle now. A preview changes the second alone, a purchase
 * brings the build into line, and LoadInstalledAttachments goes back to the build. Purchase and
 * uninstall act on the part last chosen, so a preview comes first.
 */
using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Tests;

/// <summary>Parts are tried on, bought and taken off.</summary>
public class PartChoiceTests : AssemblyTest
{
    const int Front = (int)AttachmentCategories.Front;
    const int Top = (int)AttachmentCategories.Top;

    readonly VehicleInfo vehicle;
    readonly AttachmentManager parts;

    public PartChoiceTests()
    {
        // The price component is added before a vehicle is spawned or a part is bought; the bonnet
        // test gets at it through Instance.
        new GameObject("Prices").Add<VehiclePriceSerializer>();
        vehicle = Spawn(new VehiclePreset(11));
        parts = vehicle.attachmentManager!;
    }

    /// <summary>
    /// Sorted by number, so that the order in which parts were hung on doesn't matter to a
    /// comparison.
    /// </summary>
    int[] Fitted(int category) =>
        [
            .. parts
                .SpawnedAttachments[category]
                .Select(part => part.thisAttachmentInfo.attachmentID)
                .Order(),
        ];

    VehiclePreset Build => vehicle.vehiclePreset!;

    [Fact]
    public void What_is_only_tried_on_stays_out_of_the_build()
    {
        // Taken as a copy: the live table would change along with the build and match it whatever
        // happened.
        bool[,] before = Build.CopyOfWorn();
        parts.PreviewAttachment(Front, 1, true);
        Assert.Equal([1], Fitted(Front));
        Assert.False(parts.tempOwned);
        Assert.True(PartOffer.For(parts.vehicleInfo!, Front, 1).Points > 0);
        // Quicker than the parts can be hung on.
        parts.LoadInstalledAttachments();
        parts.PreviewAttachment(Top, 14, true);
        parts.PreviewAttachment(Front, 1, true);
        // No frame has run between the last three calls, so the later ones must win over the
        // reload still under way.
        Frames(30);
        Assert.Equal([1], Fitted(Front));
        Assert.Equal(before, Build.CopyOfWorn());
        // Nothing was bought, so loading the build puts front part 0 back.
        parts.LoadInstalledAttachments();
        Frames(30);
        Assert.Equal([0], Fitted(Front));
    }

    [Fact]
    public void A_bought_part_takes_the_place_of_the_one_before()
    {
        parts.PreviewAttachment(Front, 1, false);
        parts.PurchaseAndInstallAttachment(false);
        // The purchase swaps the two in one go, yet the part replaced stays owned and can be put
        // on again without buying it.
        Assert.Equal((false, true), (Build.Wears(Front, 0), Build.Wears(Front, 1)));
        Assert.True(Build.Owns(Front, 0));
        // Acts on front part 1, still the chosen one. It comes off both the vehicle and the build
        // but remains owned.
        parts.UninstallAttachment(false);
        Assert.Empty(Fitted(Front));
        Assert.False(Build.Wears(Front, 1));
        Assert.True(parts.tempOwned);
    }

    [Fact]
    public void Another_cab_takes_the_place_of_doors_roof_and_panes()
    {
        const int Cages = (int)AttachmentCategories.Cages;
        // Lists the active pieces of the body that are the cab or a pane; an empty list means that
        // the cage has hidden them.
        string[] Shown() =>
            [
                .. vehicle
                    .Object.Find("Body")!
                    .Children.Where(piece =>
                        piece.Active && (piece.Name == "Cab" || piece.Name.StartsWith("Glass"))
                    )
                    .Select(piece => piece.Name),
            ];
        string[] whole = Shown();
        Assert.Contains("Cab", whole);
        Assert.Contains(18, Fitted(Top));
        parts.PreviewAttachment(Cages, 9, false);
        Frames(10);
        Assert.Empty(Shown());
        Assert.True(vehicle.hasNoisyInterior);
        // The lamps would hang over it in the air.
        Assert.DoesNotContain(18, Fitted(Top));
        // This cab hides the same pieces but is quiet inside, so the noise can't be derived from
        // the hidden cab.
        parts.PreviewAttachment(Cages, 7, false);
        Frames(10);
        Assert.Empty(Shown());
        Assert.False(vehicle.hasNoisyInterior);
        parts.LoadInstalledAttachments();
        Frames(30);
        // The names are compared with those from the start, so a pane that failed to come back
        // would show.
        Assert.Equal(whole, Shown());
        Assert.Contains(18, Fitted(Top));
    }

    [Theory]
    [InlineData(1, 7)]
    [InlineData(0, 9)]
    public void A_cab_decides_whether_one_sits_in_the_open(int model, int cab)
    {
        // Set 20 m or so aside from the vehicle that the constructor spawned.
        VehicleInfo car = Spawn(new VehiclePreset(model), new Vector3(120, 0, 100));
        bool isOpen = car.hasNoisyInterior;
        Assert.Equal(model == 1, isOpen);
        car.attachmentManager!.PreviewAttachment((int)AttachmentCategories.Cages, cab, false);
        Frames(10);
        // The rows go both ways: the open model gets a closed cab, the closed one an open cab, so
        // the value must flip in either case.
        Assert.Equal(!isOpen, car.hasNoisyInterior);
        GameObject.Destroy(car.Object);
        Frames(1);
    }

    [Fact]
    public void A_bonnet_that_came_with_the_body_is_on_until_it_is_taken_off()
    {
        VehiclePreset build = new(0);
        VehiclePriceSerializer prices = VehiclePriceSerializer.Instance;
        // The worth is taken with the bonnet on and must be the same without it: what came with
        // the body adds nothing to the price.
        int worth = prices.EvaluateTotalVehiclePrice(build, null);
        const int Hoods = (int)AttachmentCategories.Hoods;
        VehicleInfo car = Spawn(build, new Vector3(120, 0, 100));
        AttachmentManager worn = car.attachmentManager!;
        Assert.Single(worn.SpawnedAttachments[Hoods]);
        // The preview is there to choose the bonnet, which is on already, for the uninstall that
        // follows.
        worn.PreviewAttachment(Hoods, 0, false);
        worn.UninstallAttachment(false);
        Assert.Empty(worn.SpawnedAttachments[Hoods]);
        Assert.Equal(worth, prices.EvaluateTotalVehiclePrice(build, null));
        // The same build is spawned again. The bonnet must stay off, which shows that its removal
        // is kept in the build and not just on the vehicle.
        GameObject.Destroy(car.Object);
        Frames(1);
        Assert.Empty(
            Spawn(build, new Vector3(120, 0, 100)).attachmentManager!.SpawnedAttachments[Hoods]
        );
    }

    [Fact]
    public void Tail_lamps_glare_where_another_bed_has_them()
    {
        VehicleInfo truck = Spawn(new VehiclePreset(5), new Vector3(120, 0, 100));
        Frames(30);
        // Run anew at each call, as the glares may be moved or replaced with the bed.
        float[] Glares() =>
            [
                .. truck
                    .Object.GetAllInChildren<Flare>(true)
                    .Where(static flare => flare.Name == BrakeLights.Glare)
                    .Select(static flare => flare.Object.LocalPosition.Z),
            ];
        float[] before = Glares();
        Assert.Equal(2, before.Length);
        // The car carrier ends further back.
        truck.attachmentManager!.PreviewAttachment((int)AttachmentCategories.Beds, 2, false);
        Frames(30);
        // Still two: the old glares must not stay behind next to the new ones.
        Assert.Equal(2, Glares().Length);
        // Even the foremost new glare must lie more than 0.1 behind the rearmost old one.
        Assert.True(Glares().Max() < before.Min() - 0.1f, $"{before[0]} to {Glares()[0]}");
    }

    /// <summary>The catalogue is shared by all tests.</summary>
    void With(int category, int id, Action<AttachmentInfo> rule, Action check)
    {
        AttachmentDataContainerNonSo part = vehicle
            .vehicleDataContainer!
            .attachmentDataCollection
            .attachmentDatas[category]
            .attachments[id];
        // The entry is swapped for a new one and not edited, so the usual one stays as it was and
        // can be put back, even when the check throws.
        AttachmentInfo usual = part.attachmentInfo;
        // Apart from its numbers the new entry starts without rules, so the test depends on those
        // that its caller sets.
        part.attachmentInfo = new()
        {
            attachmentID = id,
            nonExclusiveID = usual.nonExclusiveID,
            uninstallable = true,
        };
        rule(part.attachmentInfo);
        try
        {
            check();
        }
        finally
        {
            part.attachmentInfo = usual;
        }
    }

    [Fact]
    public void A_part_that_sits_on_another_is_passed_over_without_it() =>
        With(
            Top,
            17,
            rule =>
            {
                // Part 17 now needs front part 1, or 55 in its stead. The vehicle starts with
                // front part 0, so neither is there.
                rule.requiresAnotherAttachment = rule.canSubstituteRequiredAttachment = true;
                (rule.requiredAttachmentCategory, rule.requiredAttachmentId) = (
                    AttachmentCategories.Front,
                    1
                );
                rule.substituteAttachmentCategory = AttachmentCategories.Front;
                rule.substituteAttachmentId = 55;
            },
            () =>
            {
                (parts.tempType, parts.tempAttachmentIndex) = (Top, 14);
                // The rule was changed after the vehicle had been spawned, so the dependencies are
                // worked out again before the search.
                parts.RefreshDependencies();
                // Going on from 14, the search passes over 17 and ends at 18.
                Assert.True(parts.GetNextAttId(true));
                Assert.Equal(18, parts.tempAttachmentIndex);
                // The free numbers before the first are no parts.
                parts.tempAttachmentIndex = parts.amountsOfAttachments[Top] - 1;
                // From the last number it goes round to the first part, 3, and answers false.
                Assert.False(parts.GetNextAttId(true));
                Assert.Equal(3, parts.tempAttachmentIndex);

                // With front part 1 bought, 17 can be fitted.
                parts.PreviewAttachment(Front, 1, false);
                parts.PurchaseAndInstallAttachment(false);
                parts.PreviewAttachment(Top, 17, false);
                parts.PurchaseAndInstallAttachment(false);
                Assert.Contains(17, Fitted(Top));
                // Without what it sits on it comes off too.
                parts.PreviewAttachment(Front, 0, false);
                Assert.DoesNotContain(17, Fitted(Top));
                // The preview took 17 off the vehicle; installing front part 0 strikes it from the
                // build too.
                parts.InstallAttachment(false);
                Assert.False(Build.Wears(Top, 17));
            }
        );

    [Fact]
    public void An_exclusive_part_stands_alone_and_an_excluded_one_comes_off() =>
        With(
            Top,
            17,
            static rule =>
            {
                // With this number 17 shares its place with none of the parts on the top, so the
                // lamps, 18, have to go.
                rule.nonExclusiveID = 99;
                rule.multiplePossibleIncompatibleAttachments = true;
                // The second category has no number beside it.
                rule.incompatibleAttachmentCategories =
                [
                    AttachmentCategories.Front,
                    AttachmentCategories.Rear,
                ];
                // One number for two categories: front part 0 is excluded, while the rear has no
                // number to match and must keep its part 0.
                rule.incompatibleAttachmentIds = [0];
            },
            () =>
            {
                parts.PreviewAttachment(Top, 17, false);
                Assert.Equal([17], Fitted(Top));
                Assert.Empty(Fitted(Front));
                Assert.Equal([0], Fitted((int)AttachmentCategories.Rear));
                parts.PurchaseAndInstallAttachment(false);
                // The excluded part leaves the build with the purchase.
                Assert.False(Build.Wears(Front, 0));
            }
        );

    /// <summary>Tailgate and lamps hang on the bed's sides, and a rack stands on them.</summary>
    [Theory]
    [InlineData(30, AttachmentCategories.Tailgate, 1)]
    [InlineData(30, AttachmentCategories.Taillights, 1)]
    [InlineData(11, AttachmentCategories.Top, 3)]
    public void A_flatbed_leaves_nothing_in_the_air(
        int model,
        AttachmentCategories category,
        int hanging
    )
    {
        VehicleInfo truck = Spawn(new VehiclePreset(model));
        AttachmentManager own = truck.attachmentManager!;
        // The hanging part is bought first, so that the bed has something to push out; the check
        // after it makes sure of that.
        Buy(category, hanging);
        Assert.True(IsWorn());
        Buy(AttachmentCategories.Beds, 1);
        Assert.False(IsWorn());

        // Asks the build, not the vehicle: a part that was merely hidden would still count as
        // worn.
        bool IsWorn() => truck.vehiclePreset!.Wears((int)category, hanging);

        void Buy(AttachmentCategories row, int id)
        {
            // The preview chooses the part and the purchase writes it into the build, along with
            // what has to come off for it.
            own.PreviewAttachment((int)row, id, false);
            own.PurchaseAndInstallAttachment(false);
        }
    }
}
