using System.Buffers.Binary;
using System.IO.Compression;
using System.Runtime.InteropServices;

namespace Vostrane.Game;

/// <summary>
/// Replaces a level's ground by heights from a file "ter/NAME.bytes", if the player wants the fine terrain: two 32-bit integers
/// (values in a row, rows), then 32-bit floats row by row from z = 0, as parts of the height scale; all little-endian.
/// Terrain files are written here too, for makers of levels.
/// </summary>
public class TerrainLoader : BaseComponent
{
    const int Header = 8;

    public TerrainCollider? ter;

    /// <summary>Metres along x, the height scale, metres along z.</summary>
    public Vector3 size;
    public string pathHiRes = "";
    string pathLowRes = "";

    // Files in the older form, a stored array of rows, have not been converted.
    public bool convertedHi = true;
    public bool convertedLow { get; private set; } = true;
    string fileNameToSave = "";

    protected override void OnFirstFrame()
    {
        if (!SettingsDataManager.hqTerrain.Value)
        {
            Log.Info("keeping Low Res Terrain");
            return;
        }
        if (convertedHi)
            LoadHeightMapCustom(pathHiRes);
        else
            LoadHeightMap(pathHiRes);
    }

    void Init()
    {
        ter = Get<TerrainCollider>();
        size = ter!.Size with { Y = TerrainDeformer.HeightScale };
    }

    public void LoadHiRes() => LoadHeightMapCustom(pathHiRes);

    public void LoadLoRes() => LoadHeightMapCustom(pathLowRes);

    public void LoadWithFileName() => LoadHeightMapCustom(fileNameToSave);

    public void SaveHiRes() => SaveHeightMapCustom(pathHiRes);

    public void SaveLoRes() => SaveHeightMapCustom(pathLowRes);

    public void SaveWithFileName() => SaveHeightMapCustom(fileNameToSave);

    public void LoadHeightMapCustom(string name)
    {
        if (ReadBytes(name) is not { } data)
        {
            Log.Warning($"Heightmap not found at: ter/{name}");
            return;
        }
        if (FromCustomForm(data) is var (heights, across))
            Show(heights, across, heights.Length / across);
        else
            Log.Error($"ter/{name} is cut short or no height map");
    }

    /// <summary>Heights row by row, and how many a row has; null if the data are cut short.</summary>
    internal static (float[] Heights, int Across)? FromCustomForm(byte[] data)
    {
        int across = data.Length < Header ? 0 : BinaryPrimitives.ReadInt32LittleEndian(data);
        int rows = across == 0 ? 0 : BinaryPrimitives.ReadInt32LittleEndian(data.AsSpan(4));
        if (across < 2 || rows < 2 || data.Length - Header < 4L * across * rows)
            return null;
        float[] heights = new float[across * rows];
        for (int i = 0; i < heights.Length; i++)
            heights[i] = BinaryPrimitives.ReadSingleLittleEndian(data.AsSpan(Header + 4 * i));
        return (heights, across);
    }

    /// <summary>Reads the older form.</summary>
    void LoadHeightMap(string name)
    {
        if (ReadOlderForm(name) is { } grid && grid.GetLength(0) > 1 && grid.GetLength(1) > 1)
            Show(Values(grid).ToArray(), grid.GetLength(1), grid.GetLength(0));
    }

    public void SaveHeightMapCustom(string name)
    {
        Init();
        Write(name, InCustomForm(ter!.Side, ter.Side, Parts()));
    }

    /// <summary>Writes the older form.</summary>
    public void SaveHeightMap(string name)
    {
        Init();
        float[,] grid = new float[ter!.Side, ter.Side];
        Parts().CopyTo(Values(grid));
        Write(name, RecordWriter.Write(grid));
    }

    public void ConvertHi()
    {
        Convert(pathHiRes, pathHiRes);
        convertedHi = true;
    }

    public void ConvertLo()
    {
        Convert(pathLowRes, pathLowRes);
        convertedLow = true;
    }

    static void Convert(string oldName, string newName)
    {
        if (ReadOlderForm(oldName) is not { } grid)
        {
            Log.Warning($"Legacy heightmap not found: ter/{oldName}");
            return;
        }
        Write(newName, InCustomForm(grid.GetLength(0), grid.GetLength(1), Values(grid)));
        Log.Info($"Converted {oldName} to custom format as {newName}");
    }

    /// <summary>The file with a ground's heights; what comes with the game is packed.</summary>
    public static string? FileOf(string name) =>
        Resources.FileOf("ter/" + name, ".bytes", ".bytes.gz");

    static byte[]? ReadBytes(string name)
    {
        if (FileOf(name) is not { } file)
            return null;
        if (!file.EndsWith(".gz", StringComparison.Ordinal))
            return File.ReadAllBytes(file);
        using MemoryStream data = new();
        try
        {
            using GZipStream packed = new(File.OpenRead(file), CompressionMode.Decompress);
            packed.CopyTo(data);
        }
        catch (InvalidDataException)
        {
            return [];
        }
        return data.ToArray();
    }

    static float[,]? ReadOlderForm(string name)
    {
        if (ReadBytes(name) is not { } data)
            return null;
        Log.Info(name);
        return data.Length > 1 ? RecordReader.Read<float[,]>(data) : new float[0, 0];
    }

    static Span<float> Values(float[,] grid) =>
        grid.Length == 0 ? default : MemoryMarshal.CreateSpan(ref grid[0, 0], grid.Length);

    /// <summary>Present heights of the ground, as parts of the height scale.</summary>
    float[] Parts()
    {
        float part = ter!.Size.Y / size.Y;
        return [.. ter.Heights.ToArray().Select(height => height * part)];
    }

    static byte[] InCustomForm(int first, int second, ReadOnlySpan<float> values)
    {
        byte[] data = new byte[Header + 4 * values.Length];
        BinaryPrimitives.WriteInt32LittleEndian(data, first);
        BinaryPrimitives.WriteInt32LittleEndian(data.AsSpan(4), second);
        for (int i = 0; i < values.Length; i++)
            BinaryPrimitives.WriteSingleLittleEndian(data.AsSpan(Header + 4 * i), values[i]);
        return data;
    }

    static void Write(string name, byte[] data)
    {
        string file = Path.Combine(Resources.Folder, "ter", name + ".bytes");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, data);
    }

    /// <summary>
    /// Shows the loaded heights. The ground gets as many along each side as the file has in a row; another number of
    /// rows is spread over it.
    /// </summary>
    void Show(float[] heights, int side, int rows)
    {
        Init();
        float[] shown = new float[side * side];
        float scale = size.Y / ter!.Size.Y;
        for (int z = 0; z < side; z++)
        {
            float v = (float)z / (side - 1) * (rows - 1);
            int row = Math.Min((int)v, rows - 2);
            for (int x = 0, at = row * side; x < side; x++, at++)
                shown[z * side + x] = scale * Maths.Lerp(heights[at], heights[at + side], v - row);
        }
        TerrainRenderer? picture = Get<TerrainRenderer>();
        if (side == ter.Side)
        {
            ter.Heights.Set(shown);
            ter.NotifyEdited(0, 0, side - 1, side - 1);
            if (picture != null)
                picture!.HeightsChanged(0, 0, side, side);
        }
        else
        {
            GroundHeights other = new(shown, side);
            ter.SetHeights(other, ter.Size);
            if (picture != null)
                picture!.Show(
                    other,
                    picture.Weights,
                    picture.WeightSide,
                    picture.Layers,
                    picture.Size
                );
        }
        if (Get<TerrainDeformer>() is { deformEnabled: true } ruts)
            ruts.InitHeight();
    }
}
