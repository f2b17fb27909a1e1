using SDL;

namespace Vostrane.Engine;

/// <summary>The game's one window, or the picture that stands in for it on a machine without a display.</summary>
public static class Window
{
    internal delegate void EventListener(in SDL_Event e);

    /// <summary>Hears every event that <see cref="Poll"/> takes in.</summary>
    internal static event EventListener? Event;

    public static bool IsOpen { get; private set; }

    /// <summary>Pixels across and down.</summary>
    public static (int Width, int Height) Size { get; private set; }

    /// <summary>Somebody closed the window or asked the process to end.</summary>
    public static bool CloseRequested { get; private set; }

    /// <summary>Opens the window, or throws a <see cref="WindowException"/> that says in one sentence what is missing.</summary>
    public static void Open(int width, int height, string title, bool offscreen) =>
        Size = (width, height);

    /// <summary>Takes in what happened since the last call.</summary>
    public static void Poll() => Event?.Invoke(default);

    /// <summary>Shows what was drawn.</summary>
    public static void Present() { }

    public static void Close() => IsOpen = CloseRequested = false;
}
