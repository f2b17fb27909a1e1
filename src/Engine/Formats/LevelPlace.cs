using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// A template that stands in a level as an object of its own, with the values in which it differs. Those of a group stand and
/// vanish together.
/// </summary>
public sealed record LevelPlace(
    string Path,
    Vector3 Position,
    float Heading,
    float Scale,
    IReadOnlyList<KeyValuePair<string, string>> Values,
    string Group = ""
);
