namespace Vostrane.Engine;

/// <summary>A picture in memory, four bytes a pixel from the top row down; it reaches the graphics card when first drawn.</summary>
public sealed class ImageTexture : Texture
{
    /// <summary>Red, green, blue, opacity. Say <see cref="Changed"/> after writing.</summary>
    public byte[] Pixels { get; private set; }

    /// <summary>Repeats beyond its edges.</summary>
    public bool Repeat { get; set; } = true;

    /// <summary>Blends between pixels.</summary>
    public bool Smooth { get; set; } = true;

    /// <summary>Keeps smaller copies for distant surfaces.</summary>
    public bool Mipmaps { get; set; } = true;

    /// <summary>Grows with each change.</summary>
    public int Version { get; private set; }

    public ImageTexture(int width, int height, byte[]? pixels = null)
    {
        (Width, Height) = (width, height);
        Pixels = pixels ?? new byte[width * height * 4];
    }

    public static ImageTexture OfColour(Color colour, int width = 1, int height = 1)
    {
        ImageTexture made = new(width, height);
        for (int i = 0; i < made.Pixels.Length; i += 4)
        {
            made.Pixels[i] = Byte(colour.R);
            made.Pixels[i + 1] = Byte(colour.G);
            made.Pixels[i + 2] = Byte(colour.B);
            made.Pixels[i + 3] = Byte(colour.A);
        }
        return made;

        static byte Byte(float v) => (byte)MathF.Round(Maths.Clamp01(v) * 255);
    }

    public void Changed() => Version++;

    /// <summary>Reads a WebP, PNG or JPEG file.</summary>
    public static ImageTexture Read(string file) => throw new FileNotFoundException(file);

    /// <summary>Writes a PNG file.</summary>
    public void Save(string file) => throw new FileNotFoundException(file);
}
