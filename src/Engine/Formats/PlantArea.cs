using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// A rectangle in which plants and stones are scattered. Only the rule is stored: the same seed gives the same plants
/// whenever the level is loaded.
/// </summary>
/// <param name="Growth">Name of the list of plants that grow here.</param>
/// <param name="Pattern">An image whose colours say where plants grow.</param>
/// <param name="Size">Metres from west to east and from south to north, before the area is turned by its heading.</param>
/// <param name="Density">Fraction of the usual number of plants, 1 for all.</param>
public sealed record PlantArea(
    string Growth,
    string Pattern,
    Vector3 Position,
    Vector2 Size,
    float Heading,
    float Density,
    int Seed
);
