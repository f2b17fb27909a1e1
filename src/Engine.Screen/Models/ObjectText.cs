using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Reflection;

namespace Vostrane.Engine;

/// <summary>
/// Applies a text file with tags, layers and component values to a tree of objects. Errors are reported, and the rest is
/// still applied.
/// </summary>
public static class ObjectText
{
    const BindingFlags Members =
        BindingFlags.Instance
        | BindingFlags.Public
        | BindingFlags.NonPublic
        | BindingFlags.IgnoreCase;

    static readonly Dictionary<string, Type?> types = [];
    static readonly HashSet<string> reported = [];

    public static void Apply(GameObject root, SectionText text)
    {
        // All components are added before any value is set, because values may refer to components of later sections.
        foreach (TextSection section in text.Sections)
            if ((section.Name == "." ? root : root.Find(section.Name)) is { } holder)
                foreach ((_, string key, _) in section.Entries())
                    if (
                        key.IndexOf('.') is > 0 and int dot
                        && TypeOf(key[..dot]) is { } type
                        && holder.Get(type) is null
                    )
                        holder.Add(type);
        foreach (TextSection section in text.Sections)
        {
            GameObject? target = section.Name == "." ? root : root.Find(section.Name);
            if (target == null)
            {
                text.Report(section.Line, $"there is no object {section.Name}");
                continue;
            }
            foreach ((int line, string key, string value) in section.Entries())
                if (Set(root, target!, key, value) is { } problem)
                    text.Report(line, problem);
        }
        foreach (string problem in text.Problems)
            Log.Warning(problem);
    }

    /// <summary>
    /// Sets one value of the object <c>target</c>, such as "layer" or "RigidBody.mass". If the value is the path of another
    /// object, that object is searched for below <c>root</c>. Returns an error message, or null if it worked.
    /// </summary>
    public static string? Set(GameObject root, GameObject target, string key, string value)
    {
        switch (key)
        {
            case "tag":
                target.Tag = value;
                return null;
            case "layer":
                int layer = int.TryParse(value, CultureInfo.InvariantCulture, out int number)
                    ? number
                    : Layers.Number(value);
                if (layer is < 0 or > 31)
                    return $"there is no layer {value}";
                target.Layer = layer;
                return null;
            case "active":
                target.Active = value == "true";
                return null;
        }
        string[] path = key.Split('.');
        if (TypeOf(path[0]) is not { } type)
            return reported.Add(path[0]) ? $"there is no component {path[0]}" : null;
        object holder =
            target.Get(type) is { } component && component != null ? component : target.Add(type);
        if (path.Length == 1)
            return null;
        return SetMember(root, holder, path.AsSpan(1), value) ? null : $"{key} can't be {value}";
    }

    /// <summary>
    /// Sets a field or property of an object that isn't a component, by its name. Returns an error message, or null if that
    /// worked.
    /// </summary>
    public static string? Set(object record, string field, string value) =>
        SetMember(null!, record, [field], value) ? null : $"{field} can't be {value}";

    static bool SetMember(GameObject root, object holder, ReadOnlySpan<string> path, string value)
    {
        if (OpenMember(holder.GetType(), path[0]) is not { } member)
            return false;
        if (member is PropertyInfo property)
        {
            if (path.Length > 1 || !Convert(root, value, property.PropertyType, out object? made))
                return false;
            property.SetValue(holder, made);
            return true;
        }
        FieldInfo field = (FieldInfo)member;
        if (path.Length > 2 && field.FieldType.IsArray)
            return SetEntry(root, holder, field, path, value);
        if (path.Length > 1)
        {
            object? record = field.GetValue(holder) ?? Activator.CreateInstance(field.FieldType);
            bool done = record is not null && SetMember(root, record, path[1..], value);
            field.SetValue(holder, record);
            return done;
        }
        if (!Convert(root, value, field.FieldType, out object? single))
            return false;
        field.SetValue(holder, single);
        return true;
    }

    /// <summary>Finds the member of this name, if text files are allowed to set it; else null.</summary>
    static MemberInfo? OpenMember(Type? type, string name)
    {
        for (; type is not null; type = type.BaseType)
            foreach (MemberInfo member in type.GetMember(name, Members))
                if (member.IsDefined(typeof(LevelValueAttribute)))
                    return member;
        return null;
    }

    /// <summary>Sets a value in one entry of an array, by the entry's index. An index just beyond the end adds an entry.</summary>
    static bool SetEntry(
        GameObject root,
        object holder,
        FieldInfo field,
        ReadOnlySpan<string> path,
        string value
    )
    {
        Type type = field.FieldType.GetElementType()!;
        Array known = (Array?)field.GetValue(holder) ?? Array.CreateInstance(type, 0);
        if (!uint.TryParse(path[1], out uint number) || number > known.Length)
            return false;
        Array entries = Array.CreateInstance(type, Math.Max(known.Length, (int)number + 1));
        known.CopyTo(entries, 0);
        object record = entries.GetValue(number) ?? Activator.CreateInstance(type)!;
        bool done = SetMember(root, record, path[2..], value);
        entries.SetValue(record, number);
        field.SetValue(holder, entries);
        return done;
    }

    static bool Convert(GameObject root, string value, Type type, out object? made)
    {
        made = null;
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string))
            made = value;
        else if (type == typeof(bool))
            made = bool.TryParse(value, out bool b) ? b : null;
        else if (type == typeof(int))
            made = int.TryParse(value, CultureInfo.InvariantCulture, out int i) ? i : null;
        else if (type == typeof(float))
            made = TextSection.TryNumber(value, out float f) ? f : null;
        else if (type.IsEnum)
            made = Enum.TryParse(type, value, true, out object? e) ? e : null;
        else if (type == typeof(Color) && value.StartsWith('#'))
            made = value[1..].All(char.IsAsciiHexDigit) ? Color.Parse(value) : null;
        else if (
            type == typeof(Vector2)
            || type == typeof(Vector3)
            || type == typeof(Color)
            || type == typeof(Vector4)
        )
            made = Vector(value, type);
        else if (type == typeof(GameObject))
            made = Find(root, value);
        else if (typeof(Component).IsAssignableFrom(type))
            made = Find(root, value)?.Get(type);
        else if (type == typeof(Mesh))
            made = Find(root, value)?.Get<MeshRenderer>()?.Mesh;
        else if (type.IsArray || type.IsGenericType && typeof(IList).IsAssignableFrom(type))
        {
            Type element = type.IsArray ? type.GetElementType()! : type.GetGenericArguments()[0];
            string[] words = value.Split(
                ',',
                StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries
            );
            IList list = type.IsArray
                ? Array.CreateInstance(element, words.Length)
                : (IList)Activator.CreateInstance(type)!;
            for (int n = 0; n < words.Length; n++)
            {
                if (!Convert(root, words[n], element, out object? item))
                    return false;
                if (type.IsArray)
                    list[n] = item;
                else
                    list.Add(item);
            }
            made = list;
        }
        return made is not null;
    }

    static GameObject? Find(GameObject root, string path) => path == "." ? root : root.Find(path);

    /// <summary>
    /// Reads a vector whose numbers are separated by blanks or commas. Commas are for level files, where several settings
    /// stand on one line with blanks between them.
    /// </summary>
    static object? Vector(string value, Type type)
    {
        string[] words = value.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        float[] n = new float[4];
        n[3] = 1;
        if (words.Length > 4)
            return null;
        for (int i = 0; i < words.Length; i++)
            if (!TextSection.TryNumber(words[i], out n[i]))
                return null;
        return words.Length switch
        {
            2 when type == typeof(Vector2) => new Vector2(n[0], n[1]),
            3 when type == typeof(Vector3) => new Vector3(n[0], n[1], n[2]),
            4 when type == typeof(Vector4) => new Vector4(n[0], n[1], n[2], n[3]),
            3 or 4 when type == typeof(Color) => new Color(n[0], n[1], n[2], n[3]),
            _ => null,
        };
    }

    /// <summary>Finds the component type of this name, or null.</summary>
    static Type? TypeOf(string name)
    {
        if (types.TryGetValue(name, out Type? known))
            return known;
        Assembly[] own =
        [
            .. AppDomain
                .CurrentDomain.GetAssemblies()
                .Where(static a => a.GetName().Name?.StartsWith("Vostrane") == true),
        ];
        // Types are looked up by their full names first: searching all types would make the runtime load them, and starting
        // the game take longer.
        foreach (Assembly assembly in own)
        foreach (string? space in new[] { typeof(Component).Namespace, assembly.GetName().Name })
            if (assembly.GetType($"{space}.{name}") is { } type && IsComponent(type))
                return types[name] = type;
        return types[name] = own.SelectMany(static a => a.GetTypes())
            .FirstOrDefault(type => type.Name == name && IsComponent(type));
    }

    static bool IsComponent(Type type) => type.IsSubclassOf(typeof(Component)) && !type.IsAbstract;
}
