using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// An icon on a map. If it marks something that the player looks for, it stays at the map's rim when that is too far away.
/// </summary>
public readonly record struct MapSign(
    Vector2 Place,
    string Icon,
    Color Colour,
    bool IsSought = false
);
