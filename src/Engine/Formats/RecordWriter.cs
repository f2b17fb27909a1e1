/*
 * Turns an object graph into the byte stream that RecordReader reads back. The static Write
 * borrows the thread's idle writer or makes a new one, and WriteStream writes the header and then
 * empties a queue of objects, starting with the root. WriteObject picks a layout by type;
 * WriteValue writes small values in place but queues other objects and leaves a reference to them.
 * The ids, the types already described and the queue belong to one stream, so they must be empty
 * before the next one starts.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Vostrane.Engine;

/// <summary>
/// Writes an object and everything it refers to as an MS-NRBF stream: serialisable classes, lists, dictionaries, arrays,
/// strings and numbers. Each object is written once, in the order in which it was first found.
/// </summary>
public sealed class RecordWriter
{
    /// <summary>
    /// Put sends these numbers to the stream as they are, so they belong to the stored format and
    /// can't be renumbered.
    /// </summary>
    enum Record : byte
    {
        Header = 0,
        ClassWithId = 1,
        SystemClassWithMembersAndTypes = 4,
        ClassWithMembersAndTypes = 5,
        BinaryObjectString = 6,
        BinaryArray = 7,
        MemberReference = 9,
        ObjectNull = 10,
        MessageEnd = 11,
        BinaryLibrary = 12,
        ObjectNullMultiple = 14,
        ArraySinglePrimitive = 15,
        ArraySingleString = 17,
    }

    /// <summary>
    /// How a member's or element's type is described. WriteTypeDetail must add the matching detail
    /// after each of these bytes.
    /// </summary>
    enum Kind : byte
    {
        Primitive = 0,
        String = 1,
        SystemClass = 3,
        Class = 4,
        StringArray = 6,
        PrimitiveArray = 7,
    }

    const int RootId = 1;
    /// <summary>
    /// The library takes this id even if no library is written, so ids given out while writing
    /// start at 3.
    /// </summary>
    const int LibraryId = 2;

    /// <summary>The writer of the last stream, kept for the next one to reuse its large tables.</summary>
    [ThreadStatic]
    static RecordWriter? idle;

    /// <summary>
    /// Objects are compared by identity: two equal but separate objects stay separate, and an
    /// Equals method of a record has no influence.
    /// </summary>
    readonly Dictionary<object, int> ids = new(ReferenceEqualityComparer.Instance);
    /// <summary>
    /// Maps each type already described to the id of the object that carried the description. Later
    /// objects of the type refer to that id.
    /// </summary>
    readonly Dictionary<Type, int> written = [];
    /// <summary>
    /// Using a queue instead of recursion keeps the call stack shallow for long chains of objects.
    /// </summary>
    readonly Queue<object> waiting = [];
    ByteWriter output = null!;
    int lastId;

    RecordWriter() { }

    public static byte[] Write(object root)
    {
        ByteWriter output = new();
        Write(root, output);
        return output.Written.ToArray();
    }

    public static void Write(object root, ByteWriter output)
    {
        RecordWriter writer = idle ?? new();
        // The writer is taken out of the field while in use. A nested Write on this thread, for
        // example from OnSerializing, then gets a writer of its own, and a writer that fails
        // halfway with an exception is never used again.
        idle = null;
        writer.output = output;
        writer.lastId = LibraryId;
        writer.WriteStream(root);
        // Clearing releases the written objects but keeps the capacity of the tables. The queue
        // needs no clearing, as WriteStream returns only when it is empty.
        writer.ids.Clear();
        writer.written.Clear();
        idle = writer;
    }

    void WriteStream(object root)
    {
        // The header gives the root's id, a header id of -1 and the format version, 1.0.
        Put(Record.Header);
        output.Write(RootId);
        output.Write(-1);
        output.Write(1);
        output.Write(0);
        // The library must be declared before the first class that refers to its id.
        if (!RecordNames.IsSystem(root.GetType()))
        {
            Put(Record.BinaryLibrary);
            output.Write(LibraryId);
            output.Write(RecordNames.OwnLibrary);
        }
        // The root has its id before anything is written, so an object that points back to it
        // finds 1 and doesn't queue it again.
        ids.Add(root, RootId);
        waiting.Enqueue(root);
        // Writing an object can add more to the queue, so the loop ends once no object refers to a
        // new one.
        while (waiting.TryDequeue(out object? next))
            WriteObject(next, ids[next]);
        Put(Record.MessageEnd);
    }

    void Put(Record record) => output.Write((byte)record);

    void WriteObject(object value, int id)
    {
        Type type = value.GetType();
        if (value is Array array)
            WriteArray(array, type, id);
        else if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            WriteList((IList)value, type, id);
        else if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>))
            WriteDictionary((IDictionary)value, type, id);
        else
            WriteFields(value, type, id);
    }

    void WriteFields(object value, Type type, int id)
    {
        FieldInfo[] fields = RecordNames.FieldsOf(type);
        (value as IRecordEvents)?.OnSerializing();
        if (WriteClassStart(type, id))
            WriteMembers(type, [.. fields.Select(field => (field.Name, field.FieldType))]);
        // The result is cached for each type, null included, so reflection examines a type only
        // once.
        if (plain.GetOrAdd(type, PlainWriter) is { } writePlain)
        {
            writePlain(output, value);
            return;
        }
        foreach (FieldInfo field in fields)
            WriteValue(field.GetValue(value), field.FieldType);
    }

    /// <summary>
    /// Functions that write a structure's bytes just as they are in memory, which is quick. Only structures that consist of
    /// int and float fields have one; for other types the value is null.
    /// </summary>
    static readonly ConcurrentDictionary<Type, Action<ByteWriter, object>?> plain = new();

    /// <summary>
    /// Fields of four bytes each leave no gaps between them, so a copy of the memory equals the
    /// fields written one by one: a pair of an int and a float gives 8 bytes.
    /// </summary>
    static Action<ByteWriter, object>? PlainWriter(Type type)
    {
        bool numbers = RecordNames
            .FieldsOf(type)
            .All(field => field.FieldType == typeof(float) || field.FieldType == typeof(int));
        return type.IsValueType && numbers
            ? typeof(RecordWriter)
                .GetMethod(nameof(WritePlain), BindingFlags.Static | BindingFlags.NonPublic)!
                .MakeGenericMethod(type)
                .CreateDelegate<Action<ByteWriter, object>>()
            : null;
    }

    static void WritePlain<T>(ByteWriter output, object value)
        where T : unmanaged
    {
        var structure = (T)value;
        output.Write(structure);
    }

    void WriteList(IList list, Type type, int id)
    {
        Type items = type.GetGenericArguments()[0].MakeArrayType();
        if (WriteClassStart(type, id))
            WriteMembers(
                type,
                [("_items", items), ("_size", typeof(int)), ("_version", typeof(int))]
            );
        // The copy has exactly Count elements, so spare capacity isn't stored. RecordReader
        // rejects a list whose _size is greater than the length of this array.
        var array = Array.CreateInstance(items.GetElementType()!, list.Count);
        list.CopyTo(array, 0);
        WriteValue(array, items);
        output.Write(list.Count);
        output.Write(0);
    }

    void WriteDictionary(IDictionary dictionary, Type type, int id)
    {
        Type key = type.GetGenericArguments()[0];
        Type pairs = typeof(KeyValuePair<,>)
            .MakeGenericType(type.GetGenericArguments())
            .MakeArrayType();
        Type comparer = typeof(IEqualityComparer<>).MakeGenericType(key);
        if (WriteClassStart(type, id))
            WriteMembers(
                type,
                [
                    ("Version", typeof(int)),
                    ("Comparer", comparer),
                    ("HashSize", typeof(int)),
                    ("KeyValuePairs", pairs),
                ]
            );
        // The values must follow in the order in which the members are declared above: version,
        // comparer, size, pairs.
        output.Write(0);
        WriteComparer(key);
        // Readers reserve space for this many entries. It must be at least 1, or they would skip the key-value pairs.
        output.Write(Math.Max(1, dictionary.Count));
        var array = Array.CreateInstance(pairs.GetElementType()!, dictionary.Count);
        dictionary.CopyTo(array, 0);
        WriteValue(array, pairs);
    }

    /// <summary>Writes the default comparer of dictionaries, which is an object without members.</summary>
    void WriteComparer(Type key)
    {
        Type type = typeof(GenericComparer<>).MakeGenericType(key);
        // One comparer serves all dictionaries with the same key type. Here the stored id is that
        // of the comparer itself, so a plain reference is enough.
        if (written.TryGetValue(type, out int first))
        {
            Put(Record.MemberReference);
            output.Write(first);
            return;
        }
        written.Add(type, ++lastId);
        Put(Record.SystemClassWithMembersAndTypes);
        output.Write(lastId);
        // The name is derived from that of a list with the same key type, which has the same
        // namespace and the same form of type argument. The 0 after it is the number of members.
        output.Write(
            RecordNames
                .Of(typeof(List<>).MakeGenericType(key))
                .Replace("List`1", "GenericEqualityComparer`1")
        );
        output.Write(0);
    }

    /// <summary>
    /// An empty type that stands for the default comparer in the list of types already written. The comparer's real type
    /// isn't public in the class library.
    /// </summary>
    sealed class GenericComparer<T>;

    /// <summary>
    /// Writes the start of an object. Returns true for the first object of its type, because the names and types of its
    /// members must then be written too.
    /// </summary>
    bool WriteClassStart(Type type, int id)
    {
        // If the first object of a type had id 5, a later one with id 9 is written as ClassWithId,
        // 9, 5, followed directly by its values.
        if (written.TryGetValue(type, out int first))
        {
            Put(Record.ClassWithId);
            output.Write(id);
            output.Write(first);
            return false;
        }
        written.Add(type, id);
        Put(
            RecordNames.IsSystem(type)
                ? Record.SystemClassWithMembersAndTypes
                : Record.ClassWithMembersAndTypes
        );
        output.Write(id);
        output.Write(RecordNames.Of(type));
        return true;
    }

    void WriteMembers(Type owner, (string Name, Type Type)[] members)
    {
        // The format wants all names first, then all kinds, then the details. For an int and a
        // string that is 2, both names, the kinds 0 and 1, and a single detail, 8 for int.
        output.Write(members.Length);
        foreach (var member in members)
            output.Write(member.Name);
        foreach (var member in members)
            output.Write((byte)KindOf(member.Type));
        foreach (var member in members)
            WriteTypeDetail(member.Type);
        // Only ClassWithMembersAndTypes ends with a library id, so this condition must agree with
        // the one in WriteClassStart.
        if (!RecordNames.IsSystem(owner))
            output.Write(LibraryId);
    }

    static Kind KindOf(Type type)
    {
        // The order matters: strings and arrays of simple types also count as system types, so
        // they must be recognised before the last line.
        if (PrimitiveCode(type) != 0)
            return Kind.Primitive;
        if (type == typeof(string))
            return Kind.String;
        if (type == typeof(string[]))
            return Kind.StringArray;
        if (type.IsSZArray && PrimitiveCode(type.GetElementType()!) != 0)
            return Kind.PrimitiveArray;
        return RecordNames.IsSystem(type) ? Kind.SystemClass : Kind.Class;
    }

    void WriteTypeDetail(Type type)
    {
        // String and StringArray have no case because their kind says everything.
        switch (KindOf(type))
        {
            case Kind.Primitive:
                output.Write(PrimitiveCode(type));
                break;
            case Kind.PrimitiveArray:
                output.Write(PrimitiveCode(type.GetElementType()!));
                break;
            case Kind.SystemClass:
                output.Write(RecordNames.Of(type));
                break;
            case Kind.Class:
                output.Write(RecordNames.Of(type));
                output.Write(LibraryId);
                break;
        }
    }

    /// <summary>
    /// The number that the MS-NRBF format gives to a simple type such as int or bool; 0 if the type isn't a simple one.
    /// </summary>
    static byte PrimitiveCode(Type type) =>
        (type.IsEnum ? TypeCode.Empty : Type.GetTypeCode(type)) switch
        {
            TypeCode.Boolean => 1,
            TypeCode.Byte => 2,
            TypeCode.Double => 6,
            TypeCode.Int16 => 7,
            TypeCode.Int32 => 8,
            TypeCode.Int64 => 9,
            TypeCode.Single => 11,
            TypeCode.DateTime => 13,
            _ => 0,
        };

    /// <summary>
    /// Writes the value of an object's member. Numbers, strings and structures are written in place. For any other object
    /// only its id is written, and the object itself follows later.
    /// </summary>
    void WriteValue(object? value, Type declared)
    {
        // Numbers carry no record byte, because the declared type already tells the reader what
        // follows. The general cases for enums and structures must stay below those for simple
        // types.
        switch (value)
        {
            case null:
                Put(Record.ObjectNull);
                break;
            case int number when !declared.IsEnum:
                output.Write(number);
                break;
            case bool flag:
                output.Write(flag);
                break;
            case float number:
                output.Write(number);
                break;
            case string text:
                Put(Record.BinaryObjectString);
                // Each string gets a new id and is written in full, even if the same text occurred
                // before.
                output.Write(++lastId);
                output.Write(text);
                break;
            case DateTime time:
                // Ticks fit into the lower 62 bits and the kind fills the upper two: UTC, which is
                // 1, sets bit 62, and local time, which is 2, sets the sign bit.
                output.Write(time.Ticks | ((long)time.Kind << 62));
                break;
            case long number:
                output.Write(number);
                break;
            case double number:
                output.Write(number);
                break;
            case short number:
                output.Write(number);
                break;
            case byte number:
                output.Write(number);
                break;
            // An enum is stored as an object with one int member. RoadNodeType.Dirt becomes a
            // class start, with the member's description the first time, and then 1.
            // Convert.ToInt32 throws if a value doesn't fit into an int.
            case Enum choice:
                if (WriteClassStart(declared, ++lastId))
                    WriteMembers(declared, [("value__", typeof(int))]);
                output.Write(Convert.ToInt32(choice));
                break;
            case ValueType structure:
                WriteFields(structure, declared, ++lastId);
                break;
            default:
                // The id is given when the object is found, not when it is written. If a root
                // holds a list and then a string, the list gets 3 and the string 4; the list
                // follows later under id 3, and its items get 5.
                if (!ids.TryGetValue(value, out int id))
                {
                    ids.Add(value, id = ++lastId);
                    waiting.Enqueue(value);
                }
                Put(Record.MemberReference);
                output.Write(id);
                break;
        }
    }

    void WriteArray(Array array, Type type, int id)
    {
        Type element = type.GetElementType()!;
        bool primitive = PrimitiveCode(element) != 0;
        if (type.IsSZArray && (primitive || element == typeof(string)))
        {
            Put(primitive ? Record.ArraySinglePrimitive : Record.ArraySingleString);
            output.Write(id);
            output.Write(array.Length);
            if (primitive)
                output.Write(PrimitiveCode(element));
        }
        else
        {
            Put(Record.BinaryArray);
            output.Write(id);
            // Shape of the array: 2 for several dimensions, 1 for an array of arrays, 0 for a
            // simple row. An int[2,3] gives 2, rank 2, lengths 2 and 3, the kind and code of int,
            // and then 24 bytes of numbers.
            output.Write(
                (byte)(
                    array.Rank > 1 ? 2
                    : element.IsArray ? 1
                    : 0
                )
            );
            output.Write(array.Rank);
            for (int dimension = 0; dimension < array.Rank; dimension++)
                output.Write(array.GetLength(dimension));
            output.Write((byte)KindOf(element));
            WriteTypeDetail(element);
        }
        // DateTime has a primitive code, but Buffer.ByteLength accepts only arrays of true
        // primitives, and WriteValue must combine ticks and kind.
        if (primitive && element != typeof(DateTime))
            output.WriteBytes(
                MemoryMarshal.CreateReadOnlySpan(
                    ref MemoryMarshal.GetArrayDataReference(array),
                    Buffer.ByteLength(array)
                )
            );
        else
            WriteElements(array, element);
    }

    void WriteElements(Array array, Type element)
    {
        // Successive nulls are counted and written as one record. For null, null, A, null the
        // stream holds a multiple null with count 2, then A, then a single null.
        int nulls = 0;
        foreach (object? item in array)
        {
            if (item == null)
            {
                nulls++;
                continue;
            }
            WriteNulls(ref nulls);
            WriteValue(item, element);
        }
        // Nulls at the end have no item after them that would cause them to be written.
        WriteNulls(ref nulls);
    }

    void WriteNulls(ref int count)
    {
        if (count == 1)
            Put(Record.ObjectNull);
        else if (count > 1)
        {
            Put(Record.ObjectNullMultiple);
            output.Write(count);
        }
        // The caller's counter is reset here, so the next run of nulls starts from zero.
        count = 0;
    }
}
