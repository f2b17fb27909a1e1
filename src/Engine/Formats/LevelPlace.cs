using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// An object that the level adds: a copy of a template, with values that replace the template's. Objects with the same Group
/// are put below one parent object of that name, so that they can be switched on and off together.
/// </summary>
public sealed record LevelPlace(
    string Path,
    Vector3 Position,
    float Heading,
    float Scale,
    IReadOnlyList<KeyValuePair<string, string>> Values,
    string Group = ""
);
