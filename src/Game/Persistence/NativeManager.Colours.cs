namespace Vostrane.Game;

/// <summary>The part of this class that writes colours as text, such as #FF8000FF.</summary>
public partial class NativeManager
{
    /// <summary>Writes a colour channel, 0 to 1, as two hexadecimal digits.</summary>
    static string ToHex(float n) => Maths.Round(n * 255).ToString("X2");

    /// <summary>Writes a colour as #RRGGBBAA, for tags in texts.</summary>
    public static string ColorToHex(Color c) =>
        $"#{ToHex(c.R)}{ToHex(c.G)}{ToHex(c.B)}{ToHex(c.A)}";
}
