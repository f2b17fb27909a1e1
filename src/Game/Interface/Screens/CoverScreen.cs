namespace Vostrane.Game;

/// <summary>Lies over everything and holds hands off; perhaps one sees that the game works meanwhile.</summary>
sealed class CoverScreen : Screen
{
    public CoverScreen(GameObject root, UIManager ui, Surface surface, bool works)
        : base(root, ui)
    {
        root.Add<CanvasGroup>();
        root.AddLayer("Cover").Add<Box>().Surface = surface;
        if (works)
            root.AddWaitMark().Get<RectArea>()!.Pin(0.5f, 0.5f);
    }
}
