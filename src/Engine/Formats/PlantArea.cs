using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// A rectangle in which plants and stones are strewn by a picture. Only the rule is stored: the same seed gives the same plants
/// whenever the level is loaded.
/// </summary>
/// <param name="Growth">What grows there, by the name of its list of plants.</param>
/// <param name="Pattern">The picture whose colours say where.</param>
/// <param name="Size">Metres from west to east and from south to north, before the area is turned by its heading.</param>
/// <param name="Density">Share of the usual number of plants, 1 for all.</param>
public sealed record PlantArea(
    string Growth,
    string Pattern,
    Vector3 Position,
    Vector2 Size,
    float Heading,
    float Density,
    int Seed
);
