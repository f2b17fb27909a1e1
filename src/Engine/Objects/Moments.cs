using System.Reflection;

namespace Vostrane.Engine;

/// <summary>
/// Which of the methods OnFrame, OnAfterFrame, OnPhysicsStep and OnQuit a type of component overrides, so that only these are
/// called. Order is the type's place in the order of calls: lower numbers run first. Determined once per type.
/// </summary>
sealed class Moments
{
    static readonly Dictionary<Type, Moments> known = [];

    public readonly int Order;
    public readonly bool Frame;
    public readonly bool AfterFrame;
    public readonly bool PhysicsStep;
    public readonly bool Quit;

    Moments(Type type)
    {
        Order = type.GetCustomAttribute<OrderAttribute>(true)?.Order ?? 0;
        Frame = Overrides(type, nameof(Component.OnFrame));
        AfterFrame = Overrides(type, nameof(Component.OnAfterFrame));
        PhysicsStep = Overrides(type, nameof(Component.OnPhysicsStep));
        Quit = Overrides(type, nameof(Component.OnQuit));
    }

    public static Moments Of(Type type)
    {
        lock (known)
        {
            if (!known.TryGetValue(type, out Moments? moments))
                known[type] = moments = new Moments(type);
            return moments;
        }
    }

    static bool Overrides(Type type, string method) =>
        type.GetMethod(
            method,
            BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic,
            []
        )!.DeclaringType != typeof(Component);
}
