using System.Reflection;
using System.Runtime.CompilerServices;

namespace Vostrane.Tests;

/// <summary>
/// Gives each test the picture settings of a newly started program. Classes of tests run in a random order, and the engine
/// keeps these settings when it is reset: without this, a test would draw with what another one had chosen.
/// </summary>
static class FirstLook
{
    static readonly (PropertyInfo Setting, object? Value)[] settings =
    [
        .. new[] { typeof(Renderer), typeof(PostEffects), typeof(Sky) }
            .SelectMany(static owner =>
                owner.GetProperties(BindingFlags.Public | BindingFlags.Static)
            )
            .Where(static setting => setting.GetSetMethod() is not null)
            .Select(static setting => (setting, setting.GetValue(null))),
    ];

    [ModuleInitializer]
    internal static void Begin() => Loop.Resetting += Restore;

    static void Restore()
    {
        foreach ((PropertyInfo setting, object? value) in settings)
            setting.SetValue(null, value);
        Array.Clear(Renderer.LayerDistances);
    }
}
