using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Explains something, once, to whoever comes to it for the first time.</summary>
sealed class HelpScreen : Screen
{
    public HelpScreen(GameObject root, UIManager ui, string titleId, string bodyId)
        : base(root, ui) => root.AddDialog(T(titleId), T(bodyId)).AddOk(ui, root);
}
