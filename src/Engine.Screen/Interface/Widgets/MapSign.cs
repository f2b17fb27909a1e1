using System.Numerics;

namespace Vostrane.Engine;

/// <summary>An icon on a map. A sign for something that the player looks for stays at the map's rim when it is too far away.</summary>
public readonly record struct MapSign(
    Vector2 Place,
    string Icon,
    Color Colour,
    bool IsSought = false
);
