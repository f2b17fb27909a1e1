using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// An icon on a map. With <c>IsSought</c>, for a place that the player looks for, the icon stays at the map's rim while the
/// place is outside the visible part.
/// </summary>
public readonly record struct MapSign(
    Vector2 Place,
    string Icon,
    Color Colour,
    bool IsSought = false
);
