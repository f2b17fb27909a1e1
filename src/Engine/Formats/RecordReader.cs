using System.Collections;
using System.Formats.Nrbf;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Vostrane.Engine;

/// <summary>
/// Reads an MS-NRBF stream into the record type that the caller expects. Only types that this record declares are ever
/// created. Other types, incomplete streams and absurd lengths throw an <see cref="InvalidDataException"/>. Fields missing in
/// the stream stay zero, as no constructor runs; fields unknown to the type are ignored.
/// </summary>
public sealed class RecordReader
{
    // Limits that protect the game against manipulated files: objects may be nested up to MaxDepth levels deep, and all
    // arrays together may have up to MaxElements elements. Real saves need far less.
    const int MaxDepth = 32;
    const int MaxElements = 16 << 20;

    readonly Dictionary<SerializationRecordId, object> made = [];
    int elements;

    RecordReader() { }

    public static T Read<T>(byte[] data)
        where T : class
    {
        try
        {
            SerializationRecord root = NrbfDecoder.Decode(new MemoryStream(data, writable: false));
            return (T)new RecordReader().Make(root, typeof(T), 0)!;
        }
        catch (Exception e) when (e is not (InvalidDataException or OutOfMemoryException))
        {
            // The decoder throws many kinds of exceptions for damaged data; callers get only this one.
            throw new InvalidDataException(
                $"This is not a stored {typeof(T).Name}: {e.Message}",
                e
            );
        }
    }

    object? Make(object? value, Type type, int depth)
    {
        if (depth > MaxDepth)
            throw new InvalidDataException("The records are nested too deeply.");
        if (value is PrimitiveTypeRecord simple)
            value = simple.Value;
        if (value == null)
            return type.IsValueType
                ? throw new InvalidDataException($"A {type.Name} is missing.")
                : null;
        if (value is not SerializationRecord record)
            return value.GetType() == type ? value : throw Unexpected(value.GetType().Name, type);
        if (!RecordNames.Match(record.TypeName, type))
            throw Unexpected(record.TypeName.FullName, type);
        if (made.TryGetValue(record.Id, out object? known))
            return known.GetType() == type ? known : throw Unexpected(known.GetType().Name, type);
        return record switch
        {
            ArrayRecord array => MakeArray(array, type, depth),
            ClassRecord fields when type.IsEnum => Enum.ToObject(type, fields.GetInt32("value__")),
            ClassRecord fields when IsA(type, typeof(List<>)) => MakeList(fields, type, depth),
            ClassRecord fields when IsA(type, typeof(Dictionary<,>)) => MakeDictionary(
                fields,
                type,
                depth
            ),
            ClassRecord fields => MakeRecord(fields, type, depth),
            _ => throw Unexpected(record.RecordType.ToString(), type),
        };
    }

    static bool IsA(Type type, Type generic) =>
        type.IsGenericType && type.GetGenericTypeDefinition() == generic;

    static InvalidDataException Unexpected(string found, Type type) =>
        new($"Found {found} in place of {type.Name}.");

    object MakeRecord(ClassRecord fields, Type type, int depth)
    {
        object result = RuntimeHelpers.GetUninitializedObject(type);
        if (!type.IsValueType)
            made.Add(fields.Id, result);
        foreach (FieldInfo field in RecordNames.FieldsOf(type))
            if (fields.HasMember(field.Name))
                field.SetValue(
                    result,
                    Make(fields.GetRawValue(field.Name), field.FieldType, depth + 1)
                );
        (result as IRecordEvents)?.OnDeserialized();
        return result;
    }

    object MakeList(ClassRecord fields, Type type, int depth)
    {
        var list = (IList)Activator.CreateInstance(type)!;
        made.Add(fields.Id, list);
        Type items = type.GetGenericArguments()[0].MakeArrayType();
        var array = (Array?)Make(fields.GetRawValue("_items"), items, depth + 1);
        int size = fields.GetInt32("_size");
        if (size < 0 || size > (array?.Length ?? 0))
            throw new InvalidDataException("A list is longer than its items.");
        for (int i = 0; i < size; i++)
            list.Add(array!.GetValue(i));
        return list;
    }

    object MakeDictionary(ClassRecord fields, Type type, int depth)
    {
        var dictionary = (IDictionary)Activator.CreateInstance(type)!;
        made.Add(fields.Id, dictionary);
        // An empty dictionary may be stored without pairs.
        if (!fields.HasMember("KeyValuePairs"))
            return dictionary;
        Type pair = typeof(KeyValuePair<,>).MakeGenericType(type.GetGenericArguments());
        var pairs = (Array?)Make(
            fields.GetRawValue("KeyValuePairs"),
            pair.MakeArrayType(),
            depth + 1
        );
        PropertyInfo key = pair.GetProperty("Key")!;
        PropertyInfo value = pair.GetProperty("Value")!;
        foreach (object? entry in pairs ?? Array.Empty<object>())
            dictionary[key.GetValue(entry) ?? throw new InvalidDataException("A key is missing.")] =
                value.GetValue(entry);
        return dictionary;
    }

    object MakeArray(ArrayRecord record, Type type, int depth)
    {
        // A stream can claim a huge array of nulls in a few bytes, so the length is checked before memory is allocated.
        long length = 1;
        foreach (int dimension in record.Lengths)
            length = Math.Min(length * dimension, int.MaxValue);
        if ((elements += (int)Math.Min(length, MaxElements + 1)) > MaxElements)
            throw new InvalidDataException("The arrays are too long.");
        Type element = type.GetElementType()!;
        bool simple =
            element == typeof(string)
            || (element.IsPrimitive && !element.IsEnum)
            || element == typeof(DateTime);
        Array result;
        if (simple)
            result = record.GetArray(type);
        else
        {
            var items = ((SZArrayRecord<SerializationRecord>)record).GetArray();
            result = Array.CreateInstance(element, items.Length);
            made.Add(record.Id, result);
            for (int i = 0; i < items.Length; i++)
                if (items[i] != null || element.IsValueType)
                    result.SetValue(Make(items[i], element, depth + 1), i);
            return result;
        }
        made.Add(record.Id, result);
        return result;
    }
}
