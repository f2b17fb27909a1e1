using System.Collections.Concurrent;
using System.Reflection;

namespace Vostrane.Engine;

/// <summary>
/// Names of the game's record types and their fields in MS-NRBF, the format of .NET's former binary serialisation. Types have
/// no namespace; nested ones are called "Outer+Inner".
/// </summary>
static class RecordNames
{
    const string SystemLibrary =
        "mscorlib, Version=4.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089";
    const string Library = "Vostrane, Version=1.0.0.0, Culture=neutral, PublicKeyToken=null";
    static readonly ConcurrentDictionary<Type, FieldInfo[]> fields = new();
    static readonly ConcurrentDictionary<Type, string> names = new();

    /// <summary>The assembly name that MS-NRBF streams give for the game's own record types.</summary>
    public static string OwnLibrary => Library;

    public static bool IsSystem(Type type) =>
        type.IsArray
            ? IsSystem(type.GetElementType()!)
            : type.Namespace?.StartsWith("System") == true;

    /// <summary>The fields of a record class, which must be marked as serialisable.</summary>
    public static FieldInfo[] FieldsOf(Type type) =>
        fields.GetOrAdd(
            type,
            static type =>
            {
                if (!type.IsDefined(typeof(SerializableAttribute), false))
                    throw new NotSupportedException(
                        $"{type.Name} is not a record that can be stored."
                    );
                return
                [
                    .. type.GetFields(
                            BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic
                        )
                        .Where(field => !field.IsDefined(typeof(NonSerializedAttribute), false))
                        .OrderBy(field => field.MetadataToken),
                ];
            }
        );

    /// <summary>The type's name as written in an MS-NRBF stream.</summary>
    public static string Of(Type type) =>
        names.GetOrAdd(type, static type => Build(type, qualified: true));

    /// <summary>
    /// Whether a type name read from a stream is the name of this type. The library that the stream gives for it is ignored.
    /// </summary>
    public static bool Match(System.Reflection.Metadata.TypeName name, Type type)
    {
        if (type.IsArray)
            return name.IsArray
                && name.GetArrayRank() == type.GetArrayRank()
                && Match(name.GetElementType(), type.GetElementType()!);
        if (!type.IsGenericType)
            return !name.IsArray
                && !name.IsConstructedGenericType
                && name.FullName == Build(type, qualified: false);
        if (
            !name.IsConstructedGenericType
            || name.GetGenericTypeDefinition().FullName != type.GetGenericTypeDefinition().FullName
        )
            return false;
        var arguments = type.GetGenericArguments();
        for (int i = 0; i < arguments.Length; i++)
            if (!Match(name.GetGenericArguments()[i], arguments[i]))
                return false;
        return true;
    }

    static string Build(Type type, bool qualified)
    {
        if (type.IsArray)
            return $"{Build(type.GetElementType()!, qualified)}[{new string(',', type.GetArrayRank() - 1)}]";
        if (type.IsGenericType)
        {
            var arguments = type.GetGenericArguments()
                .Select(argument =>
                    $"[{Build(argument, qualified)}, {(IsSystem(argument) ? SystemLibrary : Library)}]"
                );
            return $"{type.GetGenericTypeDefinition().FullName}[{string.Join(",", arguments)}]";
        }
        return IsSystem(type)
            ? type.FullName!
            : type.FullName![(type.Namespace is { } space ? space.Length + 1 : 0)..];
    }
}
