using System.Buffers.Binary;

namespace Vostrane.Game;

/// <summary>
/// Reads terrain heights from a player's file in the folder "heights": a greyscale image, a square of raw 16-bit numbers, or
/// the game's own format.
/// </summary>
static class HeightsFile
{
    const int WidestPicture = 4096;

    /// <summary>
    /// Number of smoothing passes for images, whose 256 grey levels would otherwise leave visible steps in the terrain.
    /// </summary>
    const int Smoothing = 3;

    public static string Folder => Path.Combine(DataFolder.Path, "heights");

    /// <summary>Names of the height files in the player's folder, as far as their format is supported.</summary>
    public static IReadOnlyList<string> All =>
        [
            .. Directory
                .CreateDirectory(Folder)
                .EnumerateFiles()
                .Select(static file => file.Name)
                .Where(static name =>
                    Path.GetExtension(name).ToLowerInvariant()
                        is ".png"
                            or ".jpg"
                            or ".raw"
                            or ".r16"
                            or ".bytes"
                )
                .Order(StringComparer.OrdinalIgnoreCase),
        ];

    /// <summary>
    /// Reads a height file and scales it to a level's grid. Returns heights from 0 to 1, or null if the file can't be read.
    /// </summary>
    /// <param name="name">The file's name.</param>
    /// <param name="side">Number of grid points along each side of the level.</param>
    /// <param name="size">The level's width in metres.</param>
    public static LandGrid? Read(string name, int side, float size)
    {
        string path = Path.Combine(Folder, name);
        bool isPicture = Path.GetExtension(name).ToLowerInvariant() is ".png" or ".jpg";
        (float[] Heights, int Across)? source =
            isPicture ? FromPicture(path)
            : Path.GetExtension(name).Equals(".bytes", StringComparison.OrdinalIgnoreCase)
                ? TerrainLoader.FromCustomForm(File.ReadAllBytes(path))
            : FromRaw(File.ReadAllBytes(path));
        if (source is not var (heights, across) || across < 2)
            return null;
        int rows = heights.Length / across;
        LandGrid land = new(side, size);
        land.Fill((x, z) => Between(heights, across, rows, x / size, z / size));
        if (isPicture)
            for (int i = 0; i < Smoothing; i++)
                land.Blur(Math.Max(side / across, 2));
        land.Normalise();
        return land;
    }

    static float Between(float[] heights, int across, int rows, float u, float v)
    {
        (float x, float z) = (u * (across - 1), v * (rows - 1));
        int column = Math.Clamp((int)x, 0, across - 2);
        int row = Math.Clamp((int)z, 0, rows - 2);
        int i = row * across + column;
        return Maths.Lerp(
            Maths.Lerp(heights[i], heights[i + 1], x - column),
            Maths.Lerp(heights[i + across], heights[i + across + 1], x - column),
            z - row
        );
    }

    /// <summary>Reads heights from an image: the lighter a pixel, the higher the ground. The image's upper edge is north.</summary>
    static (float[], int)? FromPicture(string path)
    {
        if (
            ImageTexture.ReadStrange(path, WidestPicture) is not { Width: > 1, Height: > 1 } picture
        )
            return null;
        (int width, int height) = (picture.Width, picture.Height);
        byte[] pixels = picture.Pixels;
        float[] heights = new float[width * height];
        for (int row = 0; row < height; row++)
        for (int column = 0; column < width; column++)
        {
            int at = 4 * ((height - 1 - row) * width + column);
            heights[row * width + column] = pixels[at] + pixels[at + 1] + pixels[at + 2];
        }
        return (heights, width);
    }

    static (float[], int)? FromRaw(byte[] data)
    {
        int side = (int)MathF.Sqrt(data.Length / 2);
        if (side < 2 || side * side * 2 != data.Length)
            return null;
        float[] heights = new float[side * side];
        for (int i = 0; i < heights.Length; i++)
            heights[i] = BinaryPrimitives.ReadUInt16LittleEndian(data.AsSpan(2 * i));
        return (heights, side);
    }
}
