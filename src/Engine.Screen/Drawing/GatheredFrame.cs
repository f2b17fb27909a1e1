using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A frame's data for the temporal upsampling.</summary>
sealed class GatheredFrame
{
    /// <summary>A thing that moves by itself, in its part of the picture: the ways from there to its box of -1 to 1, and to where it was.</summary>
    public readonly record struct Move(
        Matrix4x4 Within,
        Matrix4x4 Back,
        int Left,
        int Low,
        int Right,
        int High
    );

    /// <summary>The frame as it was drawn, as the lens shows it, and what shines over it, if anything does.</summary>
    public SceneTarget? Scene { get; set; }
    public SceneTarget? Seen { get; set; }

    /// <summary>Tells whether the scene is still that frame's.</summary>
    public int Uses { get; set; }
    public SceneTarget? Glow { get; set; }
    public PictureEffects Effects { get; set; }

    /// <summary>The camera's shift, in halves of the picture's width and height.</summary>
    public Vector2 Shift { get; set; }

    /// <summary>Whether there is a full picture from the frame before.</summary>
    public bool Follows { get; set; }

    /// <summary>Maps a point of the picture, with its depth, to its place in the picture before.</summary>
    public Matrix4x4 Back { get; set; }
    public List<Move> Moves { get; } = [];

    /// <summary>The offset of the film grain in this frame.</summary>
    public float Grain { get; set; }
}
