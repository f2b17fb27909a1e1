namespace Vostrane.Engine;

/// <summary>Marks a field of a <see cref="BaseComponent"/> that keeps its value when the component is destroyed.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class DoNotClearOnDestroyAttribute : Attribute;
