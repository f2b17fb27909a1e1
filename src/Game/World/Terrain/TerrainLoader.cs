using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Vostrane.Game;

/// <summary>
/// Replaces a level's ground by heights from a file "ter/NAME.bytes", if the player wants the fine terrain: two 32-bit integers
/// (values in a row, rows), then 32-bit floats row by row from z = 0, as parts of the height scale; all little-endian.
/// </summary>
public class TerrainLoader : BaseComponent
{
    const int Header = 8;

    public TerrainCollider? ter;

    /// <summary>Metres along x, the height scale, metres along z.</summary>
    public Vector3 size;
    public string pathHiRes = "";
    public string pathLowRes = "";

    // Files in the older form, a stored array of rows, have not been converted.
    public bool convertedHi = true;
    public bool convertedLow = true;

    protected override void OnFirstFrame()
    {
        if (!Preferences.GetBool("hqTerrain", true))
        {
            Log.Info("keeping Low Res Terrain");
            return;
        }
        if (convertedHi)
            LoadHeightMapCustom(pathHiRes);
        else
            LoadHeightMap(pathHiRes);
        if (Get<TerrainDeformer>() is { deformEnabled: true } ruts)
            ruts.InitHeight();
    }

    public void Init()
    {
        ter = Get<TerrainCollider>();
        size = ter!.Size with { Y = TerrainDeformer.HeightScale };
    }

    public void LoadHiRes() => LoadHeightMapCustom(pathHiRes);

    public void LoadLoRes() => LoadHeightMapCustom(pathLowRes);

    public void LoadHeightMapCustom(string name)
    {
        if (ReadBytes(name, "Heightmap not found at: ") is not { } data)
            return;
        int across = data.Length < Header ? 0 : BinaryPrimitives.ReadInt32LittleEndian(data);
        int rows = across == 0 ? 0 : BinaryPrimitives.ReadInt32LittleEndian(data.AsSpan(4));
        if (across < 2 || rows < 2 || data.Length - Header < 4L * across * rows)
        {
            Log.Error($"ter/{name} is cut short or no height map");
            return;
        }
        float[] heights = new float[across * rows];
        for (int i = 0; i < heights.Length; i++)
            heights[i] = BinaryPrimitives.ReadSingleLittleEndian(data.AsSpan(Header + 4 * i));
        Show(heights, across, rows);
    }

    /// <summary>Reads the older form.</summary>
    public void LoadHeightMap(string name)
    {
        if (ReadBytes(name, "Legacy heightmap not found: ") is not { Length: > 1 } data)
            return;
        float[,] grid = RecordReader.Read<float[,]>(data);
        if (grid.GetLength(0) < 2 || grid.GetLength(1) < 2)
            return;
        Show(
            MemoryMarshal.CreateSpan(ref grid[0, 0], grid.Length).ToArray(),
            grid.GetLength(1),
            grid.GetLength(0)
        );
    }

    /// <summary>Writes the ground as it is now, for whoever makes levels.</summary>
    public void SaveHeightMapCustom(string name)
    {
        Init();
        int side = ter!.Side;
        byte[] data = new byte[Header + 4 * side * side];
        BinaryPrimitives.WriteInt32LittleEndian(data, side);
        BinaryPrimitives.WriteInt32LittleEndian(data.AsSpan(4), side);
        for (int i = 0; i < side * side; i++)
            BinaryPrimitives.WriteSingleLittleEndian(
                data.AsSpan(Header + 4 * i),
                ter.Heights[i] * ter.Size.Y / size.Y
            );
        string file = Path.Combine(Resources.Folder, "ter", name + ".bytes");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, data);
    }

    static byte[]? ReadBytes(string name, string missing)
    {
        if (Resources.FileOf("ter/" + name, ".bytes") is { } file)
            return File.ReadAllBytes(file);
        Log.Warning($"{missing}ter/{name}");
        return null;
    }

    /// <summary>The terrain keeps its own grid; a file with another number of heights is spread over it.</summary>
    void Show(float[] heights, int across, int rows)
    {
        Init();
        int side = ter!.Side;
        float scale = size.Y / ter.Size.Y;
        for (int z = 0; z < side; z++)
        for (int x = 0; x < side; x++)
        {
            float u = (float)x / (side - 1) * (across - 1);
            float v = (float)z / (side - 1) * (rows - 1);
            int column = Math.Min((int)u, across - 2);
            int at = Math.Min((int)v, rows - 2) * across + column;
            (u, v) = (u - column, v - at / across);
            float near = Maths.Lerp(heights[at], heights[at + 1], u);
            float far = Maths.Lerp(heights[at + across], heights[at + across + 1], u);
            ter.Heights[z * side + x] = scale * Maths.Lerp(near, far, v);
        }
        ter.NotifyEdited(0, 0, side - 1, side - 1);
        if (Get<TerrainRenderer>() is { } picture)
            picture.HeightsChanged(0, 0, side, side);
    }
}
