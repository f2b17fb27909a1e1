using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>A window with a title and a text that explains something to the player, such as how the day's event works.</summary>
sealed class HelpScreen : Screen
{
    public HelpScreen(GameObject root, UIManager ui, string titleId, string bodyId)
        : base(root, ui) => root.AddDialog(T(titleId), T(bodyId)).AddOk(ui, root);
}
