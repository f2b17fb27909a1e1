/*
 * Turns a method name and JSON text into a call on a target object, and the outcome back into
 * JSON. Carry looks the name up in a table built once per T, has both Read methods convert the
 * arguments by position, then awaits the call. Unknown names and unreadable arguments end in a
 * BackendException before the target is called.
 */
using System.Reflection;
using System.Text.Json;

namespace Vostrane.Backend;

/// <summary>
/// Carries out method calls received over the network: finds the method of <typeparamref name="T"/> by its name, and reads
/// its arguments from a JSON list.
/// </summary>
public static class Calls<T>
{
    /// <summary>
    /// Names must be unique within T: an overload would make ToDictionary throw.
    /// </summary>
    static readonly Dictionary<string, MethodInfo> methods = typeof(T)
        .GetMethods()
        .ToDictionary(static method => method.Name);

    /// <summary>Calls the method and returns its result as JSON.</summary>
    public static async Task<string> Carry(T target, string name, string arguments)
    {
        if (!methods.TryGetValue(name, out MethodInfo? method))
            throw new BackendException($"There is no call {name}");
        // Without DoNotWrapExceptions, an exception thrown directly by the method would arrive
        // inside a TargetInvocationException.
        Task work = (Task)
            method.Invoke(
                target,
                BindingFlags.DoNotWrapExceptions,
                null,
                Read(method, arguments),
                null
            )!;
        await work;
        // Each callable method must return a Task<> with a result, as a plain Task has no type
        // argument.
        Type result = method.ReturnType.GenericTypeArguments[0];
        return JsonSerializer.Serialize(
            typeof(Task<>).MakeGenericType(result).GetProperty("Result")!.GetValue(work),
            result,
            WireJson.Options
        );
    }

    static object?[] Read(MethodInfo method, string arguments)
    {
        ParameterInfo[] parameters = method.GetParameters();
        try
        {
            // The JSON text "null" counts as an empty list.
            JsonElement[] given = JsonSerializer.Deserialize<JsonElement[]>(arguments) ?? [];
            if (given.Length != parameters.Length)
                throw new BackendException($"{method.Name} takes {parameters.Length} arguments");
            return [.. parameters.Zip(given, static (p, value) => Read(p, value))];
        }
        catch (Exception e) when (e is JsonException or NotSupportedException)
        {
            throw new BackendException($"Unreadable arguments for {method.Name}: {e.Message}");
        }
    }

    /// <summary>
    /// A JSON null is accepted only for parameters with a default value, and is passed on as null.
    /// </summary>
    static object? Read(ParameterInfo parameter, JsonElement value) =>
        value.Deserialize(parameter.ParameterType, WireJson.Options)
        ?? (
            parameter.HasDefaultValue
                ? null
                : throw new BackendException($"{parameter.Name} is missing")
        );
}
