using System.Collections;
using System.Reflection;

namespace Vostrane.Engine;

/// <summary>
/// A component that drops all references when it is destroyed: its collections are emptied and its fields cleared. A subclass
/// that overrides OnDestroyed without calling the base method keeps them.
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
            // Empty the collection in the field before the field is set to null. If other code still refers to the
            // collection, the objects in it can be freed all the same.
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

    /// <summary>
    /// Finds the reference fields to clear when the component is destroyed. Fields marked with <see
    /// cref="DoNotClearOnDestroyAttribute"/> and those of engine classes are kept.
    /// </summary>
    static IEnumerable<FieldInfo> FieldsToClear(Type type) =>
        type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .Where(field =>
                !field.FieldType.IsValueType
                && !field.IsDefined(typeof(DoNotClearOnDestroyAttribute))
                && field.DeclaringType!.Assembly != typeof(Component).Assembly
            );
}
