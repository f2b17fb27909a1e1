namespace Vostrane.Engine;

/// <summary>A field that a copy of its component starts afresh, such as a handle to a live resource.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NotCopiedAttribute : Attribute;
