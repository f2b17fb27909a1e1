namespace Vostrane.Engine;

/// <summary>
/// Sets when components of a class run in every frame and physics step: lower numbers run first. Classes without this
/// attribute have the number 0.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class OrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}
