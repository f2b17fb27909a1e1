namespace Vostrane.Engine;

/// <summary>Spares a field of a <see cref="BaseComponent"/> when its component is destroyed.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class DoNotClearOnDestroyAttribute : Attribute;
