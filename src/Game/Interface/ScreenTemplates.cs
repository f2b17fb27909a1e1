using System.Reflection;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Names the class that creates a menu or window, and any further arguments for its constructor.</summary>
[AttributeUsage(AttributeTargets.Field)]
abstract class ScreenAttribute(Type type, object[] more) : Attribute
{
    public void Make(GameObject root, UIManager ui) =>
        Activator.CreateInstance(
            type,
            BindingFlags.Public | BindingFlags.Instance | BindingFlags.DoNotWrapExceptions,
            null,
            [root, ui, .. more],
            null
        );
}

sealed class ScreenAttribute<T>(params object[] more) : ScreenAttribute(typeof(T), more)
    where T : Screen;

/// <summary>Creates menus and windows by their names in <see cref="MenusEnum"/> and <see cref="ModalsEnum"/>.</summary>
static class ScreenTemplates
{
    static readonly Type[] lists = [typeof(MenusEnum), typeof(ModalsEnum)];

    static ScreenAttribute? Of(string name) =>
        lists
            .Select(list => list.GetField(name)?.GetCustomAttribute<ScreenAttribute>())
            .FirstOrDefault(static screen => screen is not null);

    /// <summary>Names of all screens that can be opened.</summary>
    public static IEnumerable<string> Names =>
        lists.SelectMany(Enum.GetNames).Distinct().Where(static name => Of(name) is not null);

    /// <summary>Creates the contents of the screen with this name. If no class is registered for it, it gets a message and a way back.</summary>
    public static void Build(string name, GameObject root, UIManager ui)
    {
        if (Of(name) is { } screen)
            screen.Make(root, ui);
        else
        {
            Log.Warning($"There is no screen {name} yet");
            root.AddPage(Labels.T("NotYetTitle"), () => ui.Leave(root))
                .AddPanel()
                .AddParagraph(Labels.T("NotYetBody"));
        }
    }
}
