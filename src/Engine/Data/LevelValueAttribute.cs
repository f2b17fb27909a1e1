namespace Vostrane.Engine;

/// <summary>Marks a value that texts in content and levels may set: in components and in the records that they hold. All others are out of their reach.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class LevelValueAttribute : Attribute;
