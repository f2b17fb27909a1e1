/*
 * Pins down the binary format of the stored player and garage records, and checks that
 * RecordReader reads what RecordWriter writes. The first test decodes the writer's output with the
 * platform's NrbfDecoder instead of RecordReader, so a mistake that writer and reader share can't
 * hide, and compares member names, types and order with the list in Stored. The other tests go
 * through RecordReader: a round trip, a stream with renamed members, and damaged or foreign input.
 * FullGarage is the common sample; it puts elements into lists because an empty list would leave
 * no record of its element class in the stream.
 */
using System.Formats.Nrbf;
using System.Reflection.Metadata;
using System.Text;
using System.Text.RegularExpressions;

namespace Vostrane.Tests;

public class RecordFormatTests
{
    /// <summary>The files of every player hold these names, types and orders: they can't change any more.</summary>
    const string Stored = """
        VehiclePreset
          Int32: modelId
          Boolean[]: ownedRims ownedTires
          Int32: installedRims installedTires rimLevel tireLevel wheelWidthLevel engineUpgradeLevel suspensionUpgradeLevel
          Int32: wheelUpgradeLevel
          SerializableColor: mainColor
          Boolean[]: ownedAttachments installedAttachments
          Int32[]: auxValues setupValues
          String: vehicleName
          SerializableColor: secColor terColor dirtColor
          Single: dirtiness health
          Boolean: convertedToSeparateAttachmentSystem
          Boolean[]: ownedFrontAttachments ownedRearAttachments ownedMidAttachments ownedTopAttachments
          Boolean[]: ownedMiscAttachments ownedHeadlightsAttachments installedFrontAttachments installedRearAttachments
          Boolean[]: installedMidAttachments installedTopAttachments installedMiscAttachments
          Boolean[]: InstalledHeadlightsAttachments
          Boolean: convertedToExtensibleAttachmentSystem
          Boolean[,]: ownedAttachmentsExtensible installedAttachmentsExtensible
          Int32: installedRearRims installedRearTires rimRearLevel tireRearLevel wheelWidthRearLevel
          Boolean[]: ownedRearRims ownedRearTires
          SerializableColor: lightsColor
          Single: WaxKmsLeft HydroCoatKmsLeft
          Boolean[]: ownedFrontBeadLock ownedRearBeadLock
          Int32: installedFrontBeadlock installedRearBeadlock
          SerializableColor: beadlockColor
          String: sourcePresetName
          List<WrapLayerInfo>: wrapLayers
          Boolean: roofGear roofSpare bedGear bedSpare
          GarageManager+ShiftingType: gearShiftingType
          Boolean[]: ownedDuallyRims ownedDuallyTires ownedDuallyBeadlocks ownedRearDuallyRims ownedRearDuallyTires
          Boolean[]: ownedRearDuallyBeadlocks
          Boolean: frontDually rearDually
          DefaultAttachmentData+SuspensionTypes: frontSuspensionType rearSuspensionType
          Single[]: frontSuspensionSetup rearSuspensionSetup
          Boolean: hasNewSuspensionValues
          Boolean[]: ownedFrontSuspensions ownedRearSuspensions
          List<SuspensionBuildStyle>: ownedPrebuiltSuspensions
          Single[]: frontWheelSetup rearWheelSetup
          Boolean: hasNewWheelValues
          Single: frontCompressionAtRest rearCompressionAtRest rakeAngleAtRest kilometrage
          String: ugcId
          Int32: additionalPrice
          SerializableColor: glassColor
          Boolean: hasGlassColor
          SerializableColor: bedColor
          Boolean: hasBedColor convertedOldGarbage
          List<Int32>[]: ownedAttachmentsSparse installedAttachmentsSparse
          List<Int32>: listOwnedRims listOwnedTires listOwnedRearRims listOwnedRearTires listOwnedDuallyRims
          List<Int32>: listOwnedDuallyTires listOwnedRearDuallyRims listOwnedRearDuallyTires listOwnedFrontBeadLock
          List<Int32>: listOwnedRearBeadLock listOwnedDuallyBeadlocks listOwnedRearDuallyBeadlocks
          SerializableColor: undercarriageColor
          Boolean: hasUndercarriageColor
          SerializableColor: exhaustColor cageColor bumperColor1 bumperColor2 sideAccentColor
          Boolean: convertedRimsToVariantSystem
          Dictionary<Int32,List<Int32>>: ownedRimsVar ownedRearRimsVar ownedDuallyRimsVar ownedDuallyRearRimsVar
          KeyValuePair<Int32,Int32>: installedRim installedRearRim
          Int32: frontTireMaterial rearTireMaterial
          List<SavedHitInfo>: savedHits
          PerWheelHealthContainer[]: savedWheelHealth
          Boolean: hasPenetrationAndNormalFront
        WrapLayerInfo
          Int32: wrapCategory wrapId
          String: spritePath
          SerializableVector3: localPosition localScale
          SerializableQuaternion: localRotation
          Boolean: mirror flip backface mirrorFlip
          SerializableColor: color
          SerializableVector3: pivotPosition
          Single: camXRot camYRot
          MainMenuCameraController+CameraOrthoMode: OrthoMode
          Boolean: textLayer
          String: text layerGuid
          null: lastValues
          Single: penetrationDepth normalFrontMult
          Boolean: hasPenetrationAndNormalFront
        SavedHitInfo
          SerializableVector3: localPoint
          Single: impulseMagnitude timeStamp derbyMult
          Boolean: isAttachment
          Int32: attachmentCat attachmentId
          Single: cos
          Boolean: bumperHit
          SerializableVector3: relVelocity colRelVelocity
        PlayerData3
          Boolean[,]: ownedRims ownedTires
          Int32[,]: auxData
          Int32[]: installedRims installedTires
          Single[]: rimScales tireScales
          Int32[]: rimColors wheelLevels wheelWidthLevels
          String[]: lastAliases
          String: lastId
          PlayerData: data1
          PlayerData2: data2
          Boolean: containsOldData
          List<String>: idHistory
          PlayerProgress: progress
        PlayerProgress
          Dictionary<String,MissionRecord>: missions
          Int32: missionsCompleted
          SavedGoals: goals
          Single: racePace
          Dictionary<Int32,List<String>>: errands
          String: lastWon
          Int32: winsInARow
          DateTime: lastWonOn
        SavedGoals
          List<GameGoal>: goals
          DateTime: goalsExpiryTime
        PlayerGarageData
          List<VehiclePreset>: ownedVehicles
          VehiclePreset: selectedVehicle
          Int32[]: garageAuxValues
          List<VehiclePreset>: ownedProjects
          List<String>: projectFinalizerIds
          null: SavedLayerSets
          CustomSuspensionPresetContainer[]: customSuspensionContainers
        SuspensionPrebuilt
          String: name
          SuspensionBuildStyle: BuildStyle
          Int32: requiredSuspensionLevel
          Single[]: frontSuspensionValues rearSuspensionValues
          DefaultAttachmentData+SuspensionTypes: frontSuspensionType rearSuspensionType
        PerWheelHealthContainer
          Single: springHealth damperHealth hubHealth
        """;

    /// <summary>
    /// Makes a new garage for each call, filled so that the classes Stored lists for the garage
    /// side turn up in the stream. The null before the suspension container makes the writer and
    /// reader deal with a gap in an array of records.
    /// </summary>
    static PlayerGarageData FullGarage()
    {
        var build = new VehiclePreset(9)
        {
            wrapLayers =
            [
                new()
                {
                    // The umlaut takes two bytes in UTF-8, so a string length counted in
                    // characters instead of bytes would show.
                    text = "Ä 7",
                    spritePath = "Fonts/A",
                    layerGuid = "1",
                },
            ],
            ownedPrebuiltSuspensions = [SuspensionBuildStyle.RacerPro],
            savedHits = [new() { impulseMagnitude = 3, localPoint = new(1, 2, 3) }],
        };
        // Both arrays get the very same list in each row, so row 3 of either is one list holding
        // 3. The stream thus has to express two references to one object.
        for (int row = 0; row < 25; row++)
            build.ownedAttachmentsSparse![row] = build.installedAttachmentsSparse![row] = [row];
        return new()
        {
            ownedVehicles = [build],
            ownedProjects = [],
            projectFinalizerIds = ["a"],
            customSuspensionContainers =
            [
                null,
                new() { customSuspensions = [new(new SuspensionPrebuilt()) { name = "Mine" }] },
            ],
        };
    }

    /// <summary>
    /// The garage doesn't lead to the player's data, so two streams are decoded into one table. A
    /// class that Stored names but neither stream reaches fails at the lookup in found.
    /// </summary>
    [Fact]
    public void RecordsHaveTheirStoredNamesTypesAndOrder()
    {
        // Maps a class name to its members in stream order, each as type and name, such as "Int32
        // modelId".
        Dictionary<string, string[]> found = [];
        Describe(NrbfDecoder.Decode(new MemoryStream(RecordWriter.Write(FullGarage()))));
        // The goals, errands and last winner are set because a null member would be described as
        // "null" instead of by its type.
        Describe(
            NrbfDecoder.Decode(
                new MemoryStream(
                    RecordWriter.Write(
                        new PlayerData3
                        {
                            data1 = new(),
                            data2 = new(),
                            progress = new()
                            {
                                goals = new(),
                                errands = [],
                                lastWon = "",
                            },
                        }
                    )
                )
            )
        );

        // The raw string loses its common indentation, so a line that starts with a space belongs
        // to the class named last before it. "Int32: wrapCategory wrapId" becomes "Int32
        // wrapCategory" and "Int32 wrapId". Type names in Stored may hold no space, since the
        // first word is dropped as the type, and an empty line would fail at line[0].
        string record = "";
        Dictionary<string, List<string>> expected = [];
        foreach (string line in Stored.Split('\n'))
            if (line[0] != ' ')
                expected.Add(record = line, []);
            else
                expected[record]
                    .AddRange(
                        line.Trim()
                            .Split(' ')[1..]
                            .Select(name => $"{line.Trim().Split(':')[0]} {name}")
                    );
        // The lists are compared in order, so two swapped members fail as well as a renamed one.
        // Classes that are found but not listed pass unnoticed.
        Assert.All(expected, pair => Assert.Equal(pair.Value, found[pair.Key]));
        // These two classes aren't spelled out in Stored; for them the number of members and the
        // last one are checked.
        Assert.Equal((72, 37), (found["PlayerData"].Length, found["PlayerData2"].Length));
        Assert.Equal("DateTime utcTimestamp", found["PlayerData"][^1]);

        // Walks the decoded records depth first and enters each class once, from the first
        // instance it meets. A list type that is empty at its first appearance therefore hides its
        // element class, even if a later list of that type is filled.
        void Describe(object? value)
        {
            // Lists keep their elements in an inner array, so this step leads from a list to the
            // records in it. A null element matches neither check and ends there.
            if (value is SZArrayRecord<SerializationRecord> array)
                foreach (SerializationRecord? item in array.GetArray())
                    Describe(item);
            // TryAdd both asks whether the class is new and claims its name, which also ends the
            // recursion when records refer back to each other.
            if (value is not ClassRecord members || !found.TryAdd(Name(members.TypeName), []))
                return;
            // Nothing is removed from this dictionary, so it gives the members back in the order
            // they were added, and the order check rests on that.
            var values = members.MemberNames.ToDictionary(name => name, members.GetRawValue);
            found[Name(members.TypeName)] =
            [
                .. values.Select(member => $"{NameOf(member.Value)} {member.Key}"),
            ];
            foreach (object? member in values.Values)
                Describe(member);
        }

        // A null carries no type in the decoded value, which is why lastValues and SavedLayerSets
        // stand under "null" in Stored.
        static string NameOf(object? value) =>
            value is SerializationRecord record
                ? Name(record.TypeName)
                : value?.GetType().Name ?? "null";

        // Turns a type into the short spelling of Stored, working from the outside in: an array of
        // rank 2 gets one comma, as in "Boolean[,]", and "List`1" with its argument becomes
        // "List<Int32>". Arrays come first, so that a list array gives "List<Int32>[]". A nested
        // type keeps its plus sign, as in "GarageManager+ShiftingType".
        static string Name(TypeName type) =>
            type.IsArray
                ? $"{Name(type.GetElementType())}[{new string(',', type.GetArrayRank() - 1)}]"
            : type.IsConstructedGenericType
                ? $"{type.GetGenericTypeDefinition().Name.Split('`')[0]}<{string.Join(",", type.GetGenericArguments().Select(Name))}>"
            : type.FullName.Replace("System.", "");
    }

    /// <summary>
    /// Compares the bytes of a second writing with the first, which covers the stored members
    /// without naming them, then looks at single values, since a value lost by the first writing
    /// would be missing from both.
    /// </summary>
    [Fact]
    public void EverythingReadsBack()
    {
        byte[] bytes = RecordWriter.Write(FullGarage());
        var garage = RecordReader.Read<PlayerGarageData>(bytes);
        Assert.Equal(bytes, RecordWriter.Write(garage));
        VehiclePreset build = garage.ownedVehicles![0];
        Assert.Equal(("Ä 7", null), (build.wrapLayers![0].text, garage.SavedLayerSets));
        Assert.Equal(new Vector3(1, 2, 3), build.savedHits[0].localPoint.ToVector3());
        // Front and rear share the list of the stock rim's finishes.
        Assert.Same(build.ownedRimsVar[26], build.ownedRearRimsVar[26]);

        // DateTime compares ticks and ignores the kind, so the kind is checked separately below; a
        // UTC time read back as local would otherwise pass.
        var data = new PlayerData
        {
            score = 7,
            utcTimestamp = new(2026, 12, 23, 1, 2, 3, DateTimeKind.Utc),
        };
        var main = RecordReader.Read<PlayerData3>(
            RecordWriter.Write(new PlayerData3 { data1 = data, idHistory = ["x"] })
        );
        Assert.Equal(
            (7, data.utcTimestamp, DateTimeKind.Utc),
            (main.data1!.score, main.data1.utcTimestamp, main.data1.utcTimestamp.Kind)
        );
        // The data2 left null must stay null, and lastAliases, not set here, must come back with
        // 30 entries.
        Assert.Equal((null, 30, "x"), (main.data2, main.lastAliases.Length, main.idHistory[0]));
    }

    /// <summary>Members come and go between versions of the game; the rest is read all the same.</summary>
    [Fact]
    public void MissingMembersStayEmptyAndUnknownOnesArePassedOver()
    {
        // Latin-1 maps each byte to one character and back, so the binary stream can be edited as
        // text without harm to other bytes. Both replacements keep the length of the name, so the
        // stored string lengths still hold.
        string text = Encoding.Latin1.GetString(RecordWriter.Write(new VehiclePreset(9)));
        byte[] renamed = Encoding.Latin1.GetBytes(
            text.Replace("hasGlassColor", "hasGrassColor").Replace("savedHits", "savedHots")
        );
        var build = RecordReader.Read<VehiclePreset>(renamed);
        // Each renamed member is a missing one and an unknown one at once. The absent ones end as
        // false and null, while modelId still arrives.
        Assert.Equal((9, false, null), (build.modelId, build.hasGlassColor, build.savedHits));
    }

    [Fact]
    public void DamagedAndForeignStreamsAreRefused()
    {
        byte[] good = RecordWriter.Write(FullGarage());
        // A well-formed stream whose root is another class is refused too, as are an empty one and
        // a file of a wholly different kind.
        Assert.Throws<InvalidDataException>(() => RecordReader.Read<PlayerData3>(good));
        Assert.Throws<InvalidDataException>(() => RecordReader.Read<PlayerGarageData>([]));
        Assert.Throws<InvalidDataException>(() =>
            RecordReader.Read<PlayerGarageData>(
                File.ReadAllBytes(typeof(VehiclePreset).Assembly.Location)
            )
        );
        // One byte more than the limit is enough: 5000 bytes against 4999.
        Assert.Throws<InvalidDataException>(() =>
            Zlib.Decompress(Zlib.Compress(new byte[5000]), 4999)
        );
        // A compressed stream without its last 9 bytes must be refused, not unpacked to a shorter
        // result.
        Assert.Throws<InvalidDataException>(() => Zlib.Decompress(Zlib.Compress(good)[..^9]));

        // Whatever a flipped bit or a cut does, the answer is a garage or this one exception.
        var random = new Random(1);
        // The fixed seed gives the same damage in each run, so a failure can be repeated.
        int refused = 0;
        for (int i = 0; i < 3000; i++)
        {
            // Each round starts from a new copy, so there is one piece of damage at a time and
            // good stays intact.
            byte[] bad = [.. good];
            // One round in ten cuts the stream, to a length from 0 to one byte short of whole; the
            // other nine flip a single bit.
            if (i % 10 == 0)
                bad = bad[..random.Next(bad.Length)];
            else
                bad[random.Next(bad.Length)] ^= (byte)(1 << random.Next(8));
            // Other exceptions aren't caught and fail the test.
            try
            {
                RecordReader.Read<PlayerGarageData>(bad);
            }
            catch (InvalidDataException)
            {
                refused++;
            }
        }
        // The lower bound equals the 300 cuts among 3000 rounds. The upper one demands that at
        // least one damaged stream is still read, as when a bit flips inside a plain number.
        Assert.InRange(refused, 300, 2999);
    }
}
