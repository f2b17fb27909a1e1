using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Data of a frame for temporal upsampling.</summary>
sealed class GatheredFrame
{
    /// <summary>
    /// A moving object and the area of the image that shows it. Within converts points there to the object's box, where
    /// coordinates run from -1 to 1; Back converts them to where they were in the previous image.
    /// </summary>
    public readonly record struct Move(
        Matrix4x4 Within,
        Matrix4x4 Back,
        int Left,
        int Low,
        int Right,
        int High
    );

    /// <summary>
    /// The render target with the drawn frame. Seen holds the same frame with depth of field, and Glow the light around its
    /// bright areas.
    /// </summary>
    public SceneTarget? Scene { get; set; }
    public SceneTarget? Seen { get; set; }

    /// <summary>
    /// How many scenes had been drawn into the render target <see cref="Scene"/> when this frame was drawn there. If <see
    /// cref="SceneTarget.Uses"/> is higher now, a later scene has replaced this frame.
    /// </summary>
    public int Uses { get; set; }
    public SceneTarget? Glow { get; set; }
    public PictureEffects Effects { get; set; }

    /// <summary>
    /// The camera's shift by less than a pixel in this frame, in coordinates that run from -1 to 1 across the image.
    /// </summary>
    public Vector2 Shift { get; set; }

    /// <summary>
    /// Whether this frame can be combined with the full-size image of the frame before. If false, the image is made from this
    /// frame alone.
    /// </summary>
    public bool Follows { get; set; }

    /// <summary>Converts a point of the image, with its depth, to its position in the previous image.</summary>
    public Matrix4x4 Back { get; set; }
    public List<Move> Moves { get; } = [];

    /// <summary>
    /// Converts a point of the image, with its depth, to a place in the texture of the ground's heights (X and Z) and a height
    /// in that texture's scale (Y).
    /// </summary>
    public Matrix4x4 ToGround { get; set; }

    /// <summary>The offset of the film grain in this frame.</summary>
    public float Grain { get; set; }
}
