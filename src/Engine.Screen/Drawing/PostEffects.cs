namespace Vostrane.Engine;

/// <summary>Effects on the whole picture after it is drawn.</summary>
public static class PostEffects
{
    public static bool Bloom { get; set; } = true;
    public static float BloomIntensity { get; set; } = 0.5f;

    /// <summary>The brightness above which bloom begins.</summary>
    public static float BloomThreshold { get; set; } = 0.85f;

    /// <summary>Blur towards the picture's edges, 0 to 1.</summary>
    public static float RadialBlur { get; set; }

    /// <summary>Photo mode: 0 changes nothing, -1 to 1.</summary>
    public static float Brightness { get; set; }
    public static float Contrast { get; set; }
    public static float Saturation { get; set; }

    /// <summary>Darkening of the corners, 0 to 1.</summary>
    public static float Vignette { get; set; } = 0.14f;
    public static Color VignetteColour { get; set; } = Color.Black;

    /// <summary>Blur in front of and behind the focus.</summary>
    public static bool DepthOfField { get; set; }

    /// <summary>Focuses on the middle of the picture instead of <see cref="FocusDistance"/>.</summary>
    public static bool AutoFocus { get; set; } = true;

    /// <summary>The distance in metres that is in focus.</summary>
    public static float FocusDistance { get; set; } = 8;

    /// <summary>The lens opening as its f-number; smaller blurs more.</summary>
    public static float Aperture { get; set; } = 5.6f;

    /// <summary>Millimetres.</summary>
    public static float FocalLength { get; set; } = 50;
}
