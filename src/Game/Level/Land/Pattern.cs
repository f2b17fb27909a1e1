namespace Vostrane.Game;

/// <summary>
/// An image whose colours set which plants grow where in an area: red for trees, green for undergrowth, blue for stones.
/// </summary>
public sealed class Pattern(int width, int height, byte[] pixels)
{
    /// <summary>
    /// Whether the colour at a position is within limits for its red, green and blue components, which are from 0 to 1.
    /// </summary>
    /// <param name="u">The position across the image, from 0 to 1.</param>
    /// <param name="v">The position up the image, from 0 to 1.</param>
    /// <param name="low">The lowest value of each component.</param>
    /// <param name="high">The highest value of each component.</param>
    public bool IsBetween(float u, float v, Vector3 low, Vector3 high)
    {
        Vector3 colour = At(u, v);
        return colour.X >= low.X
            && colour.Y >= low.Y
            && colour.Z >= low.Z
            && colour.X <= high.X
            && colour.Y <= high.Y
            && colour.Z <= high.Z;
    }

    /// <summary>
    /// The image's colour at a position, interpolated between the four nearest pixels. u goes from 0 at the left edge to 1 at
    /// the right, v from 0 at the lower edge to 1 at the upper.
    /// </summary>
    Vector3 At(float u, float v)
    {
        float x = Math.Clamp(u * width - 0.5f, 0, width - 1);
        float y = Math.Clamp((1 - v) * height - 0.5f, 0, height - 1);
        (int column, int row) = ((int)x, (int)y);
        (int right, int below) = (Math.Min(column + 1, width - 1), Math.Min(row + 1, height - 1));
        return Vector3.Lerp(
            Vector3.Lerp(Pixel(column, row), Pixel(right, row), x - column),
            Vector3.Lerp(Pixel(column, below), Pixel(right, below), x - column),
            y - row
        );
    }

    Vector3 Pixel(int column, int row)
    {
        int i = (row * width + column) * 4;
        return new Vector3(pixels[i], pixels[i + 1], pixels[i + 2]) / byte.MaxValue;
    }
}
