using System.Collections;
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Vostrane.Engine;

/// <summary>
/// Copies trees of objects. Values, arrays, lists and records are copied, and references within the tree point to the copies.
/// Assets are shared.
/// </summary>
static class Copier
{
    /// <summary>
    /// The methods that copy a value return this marker if the value can't be copied. The copied component's field then keeps
    /// the value from its constructor.
    /// </summary>
    static readonly object leave = new();

    static readonly Dictionary<Type, FieldInfo[]> fieldsByType = [];
    static readonly Dictionary<Type, bool> plain = [];

    public static GameObject Copy(
        GameObject original,
        GameObject? parent,
        (Vector3 Position, Quaternion Rotation)? pose
    )
    {
        Dictionary<object, object> copies = new(ReferenceEqualityComparer.Instance);
        List<(Component From, Component To)> components = [];
        // Build the copy below an inactive object, so that its components don't start yet. They start once all fields are
        // copied and the new object has its parent and pose.
        GameObject copy = CopyTree(original, Scenes.Workshop, copies, components);
        copy.Name = original.Name + "(Clone)";
        foreach ((Component from, Component to) in components)
            CopyFields(from, to, copies);
        copy.MoveTo(parent == null ? null : parent, Scenes.Active);
        if (pose is { } at)
            copy.SetPose(at.Position, at.Rotation);
        Loop.RefreshTree(copy);
        return copy;
    }

    static GameObject CopyTree(
        GameObject from,
        GameObject parent,
        Dictionary<object, object> copies,
        List<(Component, Component)> components
    )
    {
        GameObject to = new(from.Name, parent, from.Active)
        {
            Tag = from.Tag,
            Layer = from.Layer,
            LocalPosition = from.LocalPosition,
            LocalRotation = from.LocalRotation,
            LocalScale = from.LocalScale,
        };
        copies[from] = to;
        foreach (Component component in from.components)
        {
            if (component.destroyed)
                continue;
            Component twin = (Component)Activator.CreateInstance(component.GetType(), true)!;
            twin.owner = to;
            to.components.Add(twin);
            copies[component] = twin;
            components.Add((component, twin));
        }
        foreach (GameObject child in from.children)
            if (!child.destroyed)
                CopyTree(child, to, copies, components);
        return to;
    }

    static void CopyFields(object from, object to, Dictionary<object, object> copies)
    {
        foreach (FieldInfo field in FieldsOf(from.GetType()))
            if (
                CopyValue(field.GetValue(from), copies) is var value
                && !ReferenceEquals(value, leave)
            )
                field.SetValue(to, value);
    }

    static object? CopyValue(object? value, Dictionary<object, object> copies)
    {
        switch (value)
        {
            case null or string or Asset or Type or Scene:
                return value;
            // Listeners, running routines and loading tasks belong to the original alone, so the copy gets none.
            case Delegate or Routine or Loading or IEnumerator:
                return null;
            case EngineObject o:
                return copies.GetValueOrDefault(o, o);
        }
        Type type = value.GetType();
        if (IsPlain(type))
            return value;
        if (copies.TryGetValue(value, out object? known))
            return known;
        return value switch
        {
            Array array => CopyArray(array, copies),
            IDictionary map when type.IsGenericType => CopyMap(map, copies),
            IList list when type.IsGenericType => CopyList(list, copies),
            _ when IsSet(type) => CopySet((IEnumerable)value, copies),
            _ when type.Namespace?.StartsWith("System") == true && value is not ITuple =>
                type.IsValueType ? value : leave,
            _ => CopyRecord(value, copies),
        };
    }

    static Array CopyArray(Array array, Dictionary<object, object> copies)
    {
        Array twin = (Array)array.Clone();
        copies[array] = twin;
        Type element = array.GetType().GetElementType()!;
        if (element == typeof(string) || IsPlain(element))
            return twin;
        int[] at = new int[array.Rank];
        foreach (object? item in array)
        {
            twin.SetValue(OrNull(CopyValue(item, copies)), at);
            for (int d = at.Length - 1; d >= 0 && ++at[d] == array.GetLength(d); d--)
                at[d] = 0;
        }
        return twin;
    }

    static IDictionary CopyMap(IDictionary map, Dictionary<object, object> copies)
    {
        IDictionary twin = (IDictionary)MakeLike(map);
        copies[map] = twin;
        foreach (DictionaryEntry entry in map)
            twin[CopyValue(entry.Key, copies)!] = OrNull(CopyValue(entry.Value, copies));
        return twin;
    }

    static IList CopyList(IList list, Dictionary<object, object> copies)
    {
        IList twin = (IList)Activator.CreateInstance(list.GetType())!;
        copies[list] = twin;
        foreach (object? item in list)
            twin.Add(OrNull(CopyValue(item, copies)));
        return twin;
    }

    static bool IsSet(Type type) =>
        type.IsGenericType && type.GetGenericTypeDefinition() == typeof(HashSet<>);

    static object CopySet(IEnumerable set, Dictionary<object, object> copies)
    {
        object twin = MakeLike(set);
        copies[set] = twin;
        MethodInfo add = set.GetType().GetMethod(nameof(HashSet<>.Add))!;
        foreach (object? item in set)
            add.Invoke(twin, [OrNull(CopyValue(item, copies))]);
        return twin;
    }

    /// <summary>Makes an empty collection with the same key comparer as another one.</summary>
    static object MakeLike(object collection)
    {
        Type type = collection.GetType();
        object? comparer = type.GetProperty("Comparer")?.GetValue(collection);
        return comparer is null
            ? Activator.CreateInstance(type)!
            : Activator.CreateInstance(type, comparer)!;
    }

    static object CopyRecord(object value, Dictionary<object, object> copies)
    {
        Type type = value.GetType();
        object twin =
            !type.IsValueType
            && type.GetConstructor(
                BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic,
                []
            )
                is { } make
                ? make.Invoke(null)
                : RuntimeHelpers.GetUninitializedObject(type);
        if (!type.IsValueType)
            copies[value] = twin;
        CopyFields(value, twin, copies);
        return twin;
    }

    static object? OrNull(object? copied) => ReferenceEquals(copied, leave) ? null : copied;

    /// <summary>
    /// Whether values of this type hold no references, like numbers and vectors. Such values are copied by simple assignment.
    /// </summary>
    static bool IsPlain(Type type)
    {
        if (!type.IsValueType)
            return false;
        if (
            type.IsPrimitive
            || type.IsEnum
            || type.Namespace == "System.Numerics"
            || type == typeof(decimal)
        )
            return true;
        if (!plain.TryGetValue(type, out bool answer))
            plain[type] = answer = HasPlainFields(type);
        return answer;
    }

    /// <summary>
    /// Whether no field of a type holds a reference. Kept apart from the method that calls it, because that is called for
    /// each copied value, and the lambda used here would allocate memory each time.
    /// </summary>
    static bool HasPlainFields(Type type) =>
        type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .All(f => f.FieldType != type && IsPlain(f.FieldType));

    static FieldInfo[] FieldsOf(Type type)
    {
        if (fieldsByType.TryGetValue(type, out FieldInfo[]? fields))
            return fields;
        List<FieldInfo> found = [];
        for (
            Type? t = type;
            t is not null
                && t != typeof(object)
                && t != typeof(ValueType)
                && t != typeof(EngineObject);
            t = t.BaseType
        )
            if (t != typeof(Component))
                found.AddRange(
                    t.GetFields(
                            BindingFlags.Instance
                                | BindingFlags.Public
                                | BindingFlags.NonPublic
                                | BindingFlags.DeclaredOnly
                        )
                        .Where(f => !f.IsDefined(typeof(NotCopiedAttribute)))
                );
            else
                found.Add(t.GetField("enabled", BindingFlags.Instance | BindingFlags.NonPublic)!);
        return fieldsByType[type] = [.. found];
    }
}
