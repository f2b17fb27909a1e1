namespace Vostrane.Engine;

/// <summary>
/// Marks a field that isn't copied with its component, such as a handle to a live resource. The copy starts with the field's
/// initial value.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NotCopiedAttribute : Attribute;
