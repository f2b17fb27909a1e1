using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Settings for effects on the whole frame after the scene is drawn, such as bloom and depth of field.</summary>
public static class PostEffects
{
    public static bool Bloom { get; set; } = true;
    public static float BloomIntensity { get; set; } = 0.5f;

    /// <summary>The brightness above which bloom begins.</summary>
    public static float BloomThreshold { get; set; } = 0.85f;

    /// <summary>Strength of the blur towards the frame's edges, 0 to 1.</summary>
    public static float RadialBlur { get; set; }

    /// <summary>
    /// Amount that photo mode adds to the brightness of the whole frame: 0 changes nothing, 1 would turn black into white.
    /// </summary>
    public static float Brightness { get; set; }
    public static float Contrast { get; set; }
    public static float Saturation { get; set; }

    /// <summary>Strength of the darkening in the frame's corners, 0 to 1.</summary>
    public static float Vignette { get; set; } = 0.14f;
    public static Color VignetteColour { get; set; } = Color.Black;

    /// <summary>Whether everything in front of and behind the focus is blurred.</summary>
    public static bool DepthOfField { get; set; }

    /// <summary>
    /// Whether the camera focuses on <see cref="InFocus"/>, or else on what is in the middle of the frame, instead of at
    /// <see cref="FocusDistance"/>.
    /// </summary>
    public static bool AutoFocus { get; set; } = true;

    /// <summary>
    /// Nearest (X) and farthest (Y) distance in metres between which the autofocus keeps everything sharp; null if the camera
    /// has no subject.
    /// </summary>
    public static Vector2? InFocus { get; set; }

    /// <summary>The distance in metres that is in focus.</summary>
    public static float FocusDistance { get; set; } = 8;

    /// <summary>
    /// Aperture of the lens as an f-number, such as 5.6. The lower the number, the stronger the blur in front of and behind
    /// the focus.
    /// </summary>
    public static float Aperture { get; set; } = 5.6f;

    /// <summary>Focal length of the lens in millimetres; longer lenses blur more.</summary>
    public static float FocalLength { get; set; } = 50;

    /// <summary>
    /// The movements that blur a photo: those of the camera, vehicles and wheels during the exposure. Null for a frame
    /// without motion blur.
    /// </summary>
    public static Exposure? Exposure { get; set; }
}
