using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// A box of water or mud, or of a zone with a rule. Position is the middle of its top face (for water: of the surface). Size
/// is its width, depth and length before it is turned by its heading.
/// </summary>
public sealed record LevelVolume(
    string Kind,
    Vector3 Position,
    Vector3 Size,
    float Heading,
    IReadOnlyList<KeyValuePair<string, string>> Values
);
