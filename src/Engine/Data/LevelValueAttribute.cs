namespace Vostrane.Engine;

/// <summary>
/// Marks a field or property of a component that level files and other text files in the content folder may set. The same
/// goes for records that the component contains. All others can't be set by files.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class LevelValueAttribute : Attribute;
