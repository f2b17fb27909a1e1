using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// An icon on a map. <c>IsSought</c> marks a place that the player has to find: while it lies outside the visible part of the
/// map, its icon is shown at the rim. <c>Name</c> is written below the icon on the whole map.
/// </summary>
public readonly record struct MapSign(
    Vector2 Place,
    string Icon,
    Color Colour,
    bool IsSought = false,
    string Name = ""
);
