using System.Numerics;

namespace Vostrane.Engine;

/// <summary>An image that is projected onto a vehicle's paint, as by a slide projector.</summary>
public readonly record struct Decal(Texture Picture)
{
    /// <summary>The decal's place in the painted object's space. It is projected along its own z, with y up.</summary>
    public Vector3 Position { get; init; }
    public Quaternion Rotation { get; init; } = Quaternion.Identity;

    /// <summary>
    /// The decal's width and height in metres (negative if mirrored), and the depth up to which it is projected, before and
    /// behind its position.
    /// </summary>
    public Vector3 Size { get; init; } = Vector3.One;

    /// <summary>A colour by which the image is multiplied. Its alpha is the decal's opacity.</summary>
    public Color Tint { get; init; } = Color.White;

    /// <summary>How sharply the decal ends in depth: it fades out over the last 1 / Hardness of its depth.</summary>
    public float Hardness { get; init; } = 5;

    /// <summary>
    /// How far a surface may be turned away from the decal and still show it fully: the cosine of the angle must be at least
    /// 1 / (4 * Front), so larger values allow larger angles. <see cref="Back"/> is the same for surfaces that face away; at
    /// 0 these don't show the decal.
    /// </summary>
    public float Front { get; init; } = 1.25f;
    public float Back { get; init; }

    /// <summary>Whether only the image's outline is used, and filled with the tint colour.</summary>
    public bool IsShape { get; init; }
}
