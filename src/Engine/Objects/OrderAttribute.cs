namespace Vostrane.Engine;

/// <summary>
/// The order in which component types run in every frame and physics step: lower numbers run first, 0 is the default.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class OrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}
