using System.Buffers.Binary;
using System.IO.Compression;

namespace Vostrane.Game;

/// <summary>
/// Replaces a level's ground by heights from a file "ter/NAME.bytes", if the player chose the fine terrain. The file has two
/// 32-bit integers (values in a row, number of rows), then 32-bit floats row by row from z = 0, as fractions of the height
/// scale; all little-endian.
/// </summary>
public class TerrainLoader : BaseComponent
{
    const int Header = 8;

    public TerrainCollider? ter;

    /// <summary>Size of the ground in metres along x and z; y is the height scale.</summary>
    public Vector3 size;
    public string pathHiRes = "";

    /// <summary>
    /// Copy of the level's own heights, made before heights from a file are shown for the first time; null until then.
    /// </summary>
    GroundHeights? coarse;

    protected override void OnFirstFrame()
    {
        if (!SettingsDataManager.hqTerrain.Value)
        {
            Log.Info("keeping Low Res Terrain");
            return;
        }
        LoadHeightMapCustom(pathHiRes);
    }

    public void LoadHiRes() => LoadHeightMapCustom(pathHiRes);

    /// <summary>Goes back to the heights that the level itself has.</summary>
    public void LoadLoRes()
    {
        if (coarse is { } own)
            Show(own.ToArray(), own.Side);
    }

    public void LoadHeightMapCustom(string name)
    {
        if (ReadBytes(name) is not { } data)
        {
            Log.Warning($"Heightmap not found at: ter/{name}");
            return;
        }
        if (FromCustomForm(data) is var (heights, across))
            ShowFromFile(heights, across, heights.Length / across);
        else
            Log.Error($"ter/{name} is cut short or no height map");
    }

    /// <summary>Reads the heights row by row, and the number of values in a row. Null if the data are cut short.</summary>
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

    /// <summary>
    /// Path of the file in "ter" with the heights for the ground of this name; null if there is no such file. Files that come
    /// with the game are compressed.
    /// </summary>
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

    /// <summary>
    /// Shows terrain heights from a file. The terrain gets <c>side</c> height samples along each side; if the file has
    /// another number of rows, they are interpolated.
    /// </summary>
    void ShowFromFile(float[] heights, int side, int rows)
    {
        ter = Get<TerrainCollider>();
        size = ter!.Size with { Y = TerrainDeformer.HeightScale };
        coarse ??= ter.Heights.Copy();
        float[] shown = new float[side * side];
        float scale = size.Y / ter!.Size.Y;
        for (int z = 0; z < side; z++)
        {
            float v = (float)z / (side - 1) * (rows - 1);
            int row = Math.Min((int)v, rows - 2);
            for (int x = 0, at = row * side; x < side; x++, at++)
                shown[z * side + x] = scale * Maths.Lerp(heights[at], heights[at + side], v - row);
        }
        Show(shown, side);
    }

    void Show(float[] shown, int side)
    {
        TerrainRenderer? picture = Get<TerrainRenderer>();
        if (side == ter!.Side)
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
