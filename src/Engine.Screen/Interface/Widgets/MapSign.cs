using System.Numerics;

namespace Vostrane.Engine;

/// <summary>An icon on a map. One that somebody looks for stays at the rim when it is farther away than the map reaches.</summary>
public readonly record struct MapSign(
    Vector2 Place,
    string Icon,
    Color Colour,
    bool IsSought = false
);
