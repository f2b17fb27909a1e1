namespace Vostrane.Engine;

/// <summary>Marks a value of a component that a level's text may set for a single thing. All others are out of its reach.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class LevelValueAttribute : Attribute;
