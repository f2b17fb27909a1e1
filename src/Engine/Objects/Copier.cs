using System.Collections;
using System.Numerics;
using System.Reflection;

namespace Vostrane.Engine;

/// <summary>Copies object trees: own values, arrays, lists and records; inner references re-pointed; assets shared.</summary>
static class Copier
{
    static readonly Dictionary<Type, FieldInfo[]> fieldsByType = [];

    public static GameObject Copy(
        GameObject original,
        GameObject? parent,
        (Vector3 Position, Quaternion Rotation)? pose
    )
    {
        Dictionary<object, object> copies = new(ReferenceEqualityComparer.Instance);
        GameObject holder = Scenes.Workshop;
        GameObject copy = CopyTree(original, holder, copies);
        copy.Name = original.Name + "(Clone)";
        foreach ((object from, object to) in copies.ToArray())
            if (from is Component)
                CopyFields(from, to, copies);
        copy.SetParent(parent, false);
        if (parent == null)
            Scenes.Active.Take(copy);
        if (pose is { } at)
            copy.SetPose(at.Position, at.Rotation);
        Loop.RefreshTree(copy);
        return copy;
    }

    static GameObject CopyTree(
        GameObject from,
        GameObject parent,
        Dictionary<object, object> copies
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
            Component twin = (Component)Activator.CreateInstance(component.GetType())!;
            twin.owner = to;
            to.components.Add(twin);
            copies[component] = twin;
        }
        foreach (GameObject child in from.children)
            if (!child.destroyed)
                CopyTree(child, to, copies);
        return to;
    }

    static void CopyFields(object from, object to, Dictionary<object, object> copies)
    {
        foreach (FieldInfo field in FieldsOf(from.GetType()))
            field.SetValue(to, CopyValue(field.GetValue(from), copies));
    }

    static object? CopyValue(object? value, Dictionary<object, object> copies)
    {
        switch (value)
        {
            case null or string or Asset or Delegate or Type:
                return value is Delegate ? null : value;
            case EngineObject o:
                return copies.GetValueOrDefault(o, o);
        }
        Type type = value.GetType();
        if (type.IsPrimitive || type.IsEnum || IsPlain(type))
            return value;
        if (copies.TryGetValue(value, out object? known))
            return known;
        if (value is Array array)
        {
            Array twin = (Array)array.Clone();
            copies[value] = twin;
            Type element = type.GetElementType()!;
            if (
                !element.IsPrimitive
                && !element.IsEnum
                && element != typeof(string)
                && !IsPlain(element)
                && array.Rank == 1
            )
                for (int i = 0; i < array.Length; i++)
                    twin.SetValue(CopyValue(array.GetValue(i), copies), i);
            return twin;
        }
        if (value is IDictionary map && type.IsGenericType)
        {
            IDictionary twin = (IDictionary)Activator.CreateInstance(type)!;
            copies[value] = twin;
            foreach (DictionaryEntry entry in map)
                twin[CopyValue(entry.Key, copies)!] = CopyValue(entry.Value, copies);
            return twin;
        }
        if (value is IList list && type.IsGenericType)
        {
            IList twin = (IList)Activator.CreateInstance(type)!;
            copies[value] = twin;
            foreach (object? item in list)
                twin.Add(CopyValue(item, copies));
            return twin;
        }
        if (type.Namespace?.StartsWith("System") == true)
            return value.GetType().IsValueType ? value : null;
        object record = System.Runtime.CompilerServices.RuntimeHelpers.GetUninitializedObject(type);
        if (!type.IsValueType)
            copies[value] = record;
        CopyFields(value, record, copies);
        return record;
    }

    static readonly Dictionary<Type, bool> plain = [];

    /// <summary>A structure without references, safe to copy as it is.</summary>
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
            plain[type] = answer = type.GetFields(
                    BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic
                )
                .All(f => f.FieldType != type && IsPlain(f.FieldType));
        return answer;
    }

    static FieldInfo[] FieldsOf(Type type)
    {
        if (fieldsByType.TryGetValue(type, out FieldInfo[]? fields))
            return fields;
        List<FieldInfo> found = [];
        for (
            Type? t = type;
            t is not null && t != typeof(object) && t != typeof(EngineObject);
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
