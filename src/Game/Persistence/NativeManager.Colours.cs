namespace Vostrane.Game;

/// <summary>Colours as texts.</summary>
public partial class NativeManager
{
    /// <summary>One channel, 0 to 1, as two digits.</summary>
    public static string ToHex(float n) => ((int)(n * 255)).ToString("X2");

    /// <summary>#RRGGBBAA, as tags in texts want it.</summary>
    public static string ColorToHex(Color c) =>
        $"#{ToHex(c.R)}{ToHex(c.G)}{ToHex(c.B)}{ToHex(c.A)}";

    /// <summary>RRGGBB or RRGGBBAA, with or without # or 0x before it; what is neither is grey.</summary>
    public static Color Parse(string hexstring)
    {
        string hex = hexstring.StartsWith('#') ? hexstring[1..] : hexstring;
        if (hex.StartsWith("0x"))
            hex = hex[2..];
        return hex.Length is 6 or 8 && hex.All(char.IsAsciiHexDigit)
            ? Color.Parse(hex)
            : Color.Parse("7f7f7f");
    }
}
