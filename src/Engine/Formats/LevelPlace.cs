using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// A template placed in a level as an object of its own, with the values that differ from the template's. Objects of the same
/// group appear and disappear together.
/// </summary>
public sealed record LevelPlace(
    string Path,
    Vector3 Position,
    float Heading,
    float Scale,
    IReadOnlyList<KeyValuePair<string, string>> Values,
    string Group = ""
);
