using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// An object that the level adds as a copy of a template, with the values that differ from the template's. Objects with the
/// same Group appear and disappear together.
/// </summary>
public sealed record LevelPlace(
    string Path,
    Vector3 Position,
    float Heading,
    float Scale,
    IReadOnlyList<KeyValuePair<string, string>> Values,
    string Group = ""
);
