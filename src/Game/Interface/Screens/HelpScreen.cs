using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Explains a part of the game once, when the player first comes to it.</summary>
sealed class HelpScreen : Screen
{
    public HelpScreen(GameObject root, UIManager ui, string titleId, string bodyId)
        : base(root, ui) => root.AddDialog(T(titleId), T(bodyId)).AddOk(ui, root);
}
