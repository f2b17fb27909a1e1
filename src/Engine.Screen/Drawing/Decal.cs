using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A picture that is projected onto paint, as by a slide projector.</summary>
public readonly record struct Decal(Texture Picture)
{
    /// <summary>The decal's place in the painted object's space. It is projected along its own z, with y up.</summary>
    public Vector3 Position { get; init; }
    public Quaternion Rotation { get; init; } = Quaternion.Identity;

    /// <summary>The decal's width and height in metres (negative if mirrored), and its depth before and behind its position.</summary>
    public Vector3 Size { get; init; } = Vector3.One;

    /// <summary>Colour by which the picture is multiplied; alpha is its opacity.</summary>
    public Color Tint { get; init; } = Color.White;

    /// <summary>Sharpness of the decal's end in depth.</summary>
    public float Hardness { get; init; } = 5;

    /// <summary>Strength on surfaces that face the decal, and on those that face away.</summary>
    public float Front { get; init; } = 1.25f;
    public float Back { get; init; }

    /// <summary>Whether only the picture's outline is used, filled with the tint.</summary>
    public bool IsShape { get; init; }
}
