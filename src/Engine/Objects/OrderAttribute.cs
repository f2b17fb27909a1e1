namespace Vostrane.Engine;

/// <summary>The place of a component type among all others in every moment; lower runs sooner, 0 is usual.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class OrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}
