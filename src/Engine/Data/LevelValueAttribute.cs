namespace Vostrane.Engine;

/// <summary>
/// Marks a value that text files in content and levels may set, in components and the records they contain. Unmarked values
/// can't be set there.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class LevelValueAttribute : Attribute;
