using System.Collections;
using System.Reflection;

namespace Vostrane.Engine;

/// <summary>
/// A component that drops all references when it is destroyed: its lists are emptied, its fields cleared. A subclass
/// with its own OnDestroyed keeps them.
/// </summary>
public abstract class BaseComponent : Component
{
    static readonly Dictionary<Type, FieldInfo[]> cachedFieldInfos = [];

    protected internal override void OnDestroyed()
    {
        if (!cachedFieldInfos.TryGetValue(GetType(), out FieldInfo[]? fields))
            cachedFieldInfos.Add(GetType(), fields = [.. FieldsToClear(GetType())]);
        foreach (FieldInfo field in fields)
        {
            // Collections are emptied too, in case something else still refers to them.
            switch (field.GetValue(this))
            {
                case null:
                    continue;
                case Array array:
                    Array.Clear(array);
                    break;
                case IList list:
                    list.Clear();
                    break;
                case IDictionary map:
                    map.Clear();
                    break;
            }
            field.SetValue(this, null);
        }
    }

    /// <summary>Reference fields to clear when the component is destroyed, but for marked ones and those of the engine.</summary>
    static IEnumerable<FieldInfo> FieldsToClear(Type type) =>
        type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .Where(field =>
                !field.FieldType.IsValueType
                && !field.IsDefined(typeof(DoNotClearOnDestroyAttribute))
                && field.DeclaringType!.Assembly != typeof(Component).Assembly
            );
}
