using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A kind of ground in a level: its look, and how wheels behave on it.</summary>
public sealed record GroundLayer
{
    public required string Name { get; init; }

    /// <summary>
    /// Path of the texture with colour and relief; the texture with normals and roughness has the same path with "_n" at its
    /// end.
    /// </summary>
    public required string Texture { get; init; }

    /// <summary>The size in metres of one repeat of the texture.</summary>
    public float Tile { get; init; }

    /// <summary>The surface kind that decides on grip: track, grass, sand, offroad, oil, ice, mud, snow or stone.</summary>
    public required string Surface { get; init; }

    /// <summary>
    /// How easily wheels press ruts into this layer, without a unit: 0 on hard ground, about 25 on grass, 90 on sand and 160
    /// in mud.
    /// </summary>
    public float Deform { get; init; }

    /// <summary>The greatest depth in metres to which wheels sink into this layer. Below that the ground is firm.</summary>
    public float Rut { get; init; } = 0.6f;

    /// <summary>Colour of the dust, spray or snow that wheels throw up.</summary>
    public Vector3 Dust { get; init; }

    /// <summary>Fraction of the ground that grass covers, 0 to 1.</summary>
    public float Grass { get; init; }

    /// <summary>The grass's height in metres.</summary>
    public float GrassHeight { get; init; }

    public Vector3 GrassColour { get; init; }
}
