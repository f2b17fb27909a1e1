namespace Vostrane.Tests;

/// <summary>Hands that work the interface frame by frame, as the window's events would.</summary>
static class Hands
{
    public const float FrameTime = 1 / 60f;

    public static void Frame(Action? act = null)
    {
        Interface.Arrange(1920, 1080);
        Input.BeginFrame();
        act?.Invoke();
        Loop.RunFrame(FrameTime);
    }

    public static void Press(params ReadOnlySpan<Key> keys)
    {
        foreach (Key key in keys)
        {
            Frame(() => Input.SetKey(key, true));
            Frame(() => Input.SetKey(key, false));
        }
    }

    public static void Press(params ReadOnlySpan<PadButton> buttons)
    {
        foreach (PadButton button in buttons)
        {
            Frame(() => Input.SetButton(button, true));
            Frame(() => Input.SetButton(button, false));
        }
    }

    public static void Click(Selectable control) =>
        Drag(control.Area.ScreenRect.Centre, Vector2.Zero);

    /// <summary>What is there to be pressed under this name, or null.</summary>
    public static Selectable? Find(string label) =>
        UIManager
            .Instance!.canvasParent.GetAllInChildren<Selectable>()
            .Find(control => control.Label == label);

    /// <summary>Whether a text stands on the screen.</summary>
    public static bool Reads(string text) =>
        UIManager.Instance!.canvasParent.GetAllInChildren<Text>().Exists(t => t.Content == text);

    public static void Drag(Vector2 from, Vector2 by)
    {
        Frame(() => Input.MoveMouse(from));
        Frame(() => Input.SetMouse(0, true));
        if (by != Vector2.Zero)
            for (int i = 1; i <= 4; i++)
                Frame(() => Input.MoveMouse(from + by * i / 4));
        Frame(() => Input.SetMouse(0, false));
        Frame();
    }
}
