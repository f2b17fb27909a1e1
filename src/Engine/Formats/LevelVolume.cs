using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// A box of water, mud or of a zone. Position is the middle of its top face (for water: of the surface), size its width,
/// depth and length before it is turned by its heading.
/// </summary>
public sealed record LevelVolume(
    string Kind,
    Vector3 Position,
    Vector3 Size,
    float Heading,
    IReadOnlyList<KeyValuePair<string, string>> Values
);
