using System.Text.Json;

namespace Vostrane.Game;

/// <summary>Builds outside the garage file: those delivered with the game, and car-show entries.</summary>
public partial class GarageManager
{
    /// <summary>The largest size in bytes of a car show entry, packed or unpacked; real ones stay far below.</summary>
    const int EntryLimit = 4 << 20;

    /// <summary>A delivered build, stored as JSON or as a binary record, with the ownership that its price pays for.</summary>
    public VehiclePreset? DeserializeJsonPreset(TextAsset asset)
    {
        VehiclePreset? preset = null;
        try
        {
            preset = BuildJson.Read(asset.Bytes);
        }
        catch (JsonException)
        {
            Log.Warning("Not a valid Json preset");
        }
        if (preset != null)
        {
            BuildMigration.ConvertPresetAttachmentsExtensible(preset);
            DefaultFuelMixture(preset);
        }
        else
            preset = DeserializeStaticJsonPreset(asset);
        if (preset != null)
            StripPresetOfOwnedUninstalled(ref preset);
        return preset;
    }

    /// <summary>A delivered build that is stored as a binary record; none when it is not one.</summary>
    public static VehiclePreset? DeserializeStaticJsonPreset(TextAsset asset)
    {
        if (asset.Bytes.Length < 2)
            return null;
        try
        {
            var preset = RecordReader.Read<VehiclePreset>(asset.Bytes);
            DefaultFuelMixture(preset);
            return preset;
        }
        catch (InvalidDataException e)
        {
            Log.Error($"The build {asset.Path} can't be read: {e.Message}");
            return null;
        }
    }

    static void DefaultFuelMixture(VehiclePreset preset)
    {
        if (preset.auxValues is not { Length: > AuxIndex.FuelMixture })
            Array.Resize(ref preset.auxValues, 40);
        ref int mixture = ref preset.auxValues[AuxIndex.FuelMixture];
        if (mixture <= 0)
            mixture = 2;
    }

    /// <summary>
    /// Removes suspensions that are owned but not fitted, and the ready suspension builds of a build with one of its
    /// own.
    /// </summary>
    void StripPresetOfOwnedUninstalled(ref VehiclePreset preset)
    {
        if (preset.IsKnownModel)
        {
            KeepFitted(
                preset.ownedFrontSuspensions,
                preset.frontSuspensionType,
                DefaultAttachmentData.DefaultFrontSuspension[preset.modelId]
            );
            KeepFitted(
                preset.ownedRearSuspensions,
                preset.rearSuspensionType,
                DefaultAttachmentData.DefaultRearSuspension[preset.modelId]
            );
        }
        preset.ownedPrebuiltSuspensions = [];

        static void KeepFitted(
            bool[]? owned,
            DefaultAttachmentData.SuspensionTypes fitted,
            DefaultAttachmentData.SuspensionTypes stock
        )
        {
            for (int type = 0; fitted != stock && type < (owned?.Length ?? 0); type++)
                owned![type] &= type == (int)fitted;
        }
    }

    /// <summary>Takes away the parts that are owned but not fitted, except the first of each category.</summary>
    public VehiclePreset SanitizeParts(VehiclePreset preset)
    {
        preset.GiveUpSpares(1);
        return preset;
    }

    /// <summary>A build as the car show stores it.</summary>
    public byte[] CompressPreset(VehiclePreset input) => Zlib.Compress(RecordWriter.Write(input));

    /// <summary>
    /// A build from the car show, where anybody may have written it: an <see cref="InvalidDataException"/> unless it is
    /// a build of a known model.
    /// </summary>
    public VehiclePreset DecompressPreset(byte[] input)
    {
        if (input.Length > EntryLimit)
            throw new InvalidDataException("The car-show entry is too large.");
        var preset = RecordReader.Read<VehiclePreset>(Zlib.Decompress(input, EntryLimit));
        return preset.IsKnownModel
            ? preset
            : throw new InvalidDataException($"There is no vehicle model {preset.modelId}.");
    }
}
