using System.Text.Json;

namespace Vostrane.Game;

/// <summary>
/// Reads and writes vehicle builds (vehicles with their parts) outside the garage file: those delivered with the game, and
/// entries for the truck show.
/// </summary>
public partial class GarageManager
{
    /// <summary>Size limit in bytes for a truck show entry, packed or unpacked; real ones stay far below.</summary>
    const int EntryLimit = 4 << 20;

    /// <summary>
    /// Reads a build delivered with the game, stored as JSON or as a binary record. Suspensions that came with the build but
    /// aren't fitted are removed.
    /// </summary>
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
            preset.ConvertPresetAttachmentsExtensible();
            preset.FillFuelMixture();
        }
        else
            preset = DeserializeStaticJsonPreset(asset);
        preset?.GiveUpSpareSuspensions();
        return preset;
    }

    /// <summary>
    /// Reads a vehicle build that was delivered with the game as a binary record (not as JSON, despite the name). Returns
    /// null if the file isn't a valid record.
    /// </summary>
    public static VehiclePreset? DeserializeStaticJsonPreset(TextAsset asset)
    {
        if (asset.Bytes.Length < 2)
            return null;
        try
        {
            var preset = RecordReader.Read<VehiclePreset>(asset.Bytes);
            preset.FillFuelMixture();
            return preset;
        }
        catch (InvalidDataException e)
        {
            Log.Error($"The build {asset.Path} can't be read: {e.Message}");
            return null;
        }
    }

    /// <summary>
    /// Removes owned parts that aren't fitted, so that an entry for the truck show contains only what is visible. The first
    /// part of each category stays.
    /// </summary>
    public VehiclePreset SanitizeParts(VehiclePreset preset)
    {
        preset.GiveUpSpares(1);
        return preset;
    }

    /// <summary>Packs a build as the truck show stores it.</summary>
    public byte[] CompressPreset(VehiclePreset input) => Zlib.Compress(RecordWriter.Write(input));

    /// <summary>
    /// Unpacks a build from the truck show. As anybody may have written it, this throws an <see cref="InvalidDataException"/>
    /// unless it is a build of a known model.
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
