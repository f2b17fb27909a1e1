namespace Vostrane.Game;

/// <summary>Colours as texts.</summary>
public partial class NativeManager
{
    /// <summary>One channel, 0 to 1, as two digits.</summary>
    static string ToHex(float n) => ((int)(n * 255)).ToString("X2");

    /// <summary>#RRGGBBAA, as tags in texts want it.</summary>
    public static string ColorToHex(Color c) =>
        $"#{ToHex(c.R)}{ToHex(c.G)}{ToHex(c.B)}{ToHex(c.A)}";
}
