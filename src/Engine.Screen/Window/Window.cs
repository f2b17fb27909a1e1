using System.Runtime.InteropServices;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Vostrane.Engine;

/// <summary>The game's only window, or an invisible framebuffer on a machine without a display.</summary>
public static unsafe class Window
{
    internal delegate void EventListener(in SDL_Event e);

    static SDL_Window* window;
    static SDL_GLContextState* context;
    static readonly List<PosixSignalRegistration> signals = [];
    static volatile bool closeRequested;

    /// <summary>Raised for every event that <see cref="Poll"/> reads.</summary>
    internal static event EventListener? Event;

    /// <summary>Raised before the graphics context is destroyed, so that its objects can be freed.</summary>
    internal static event Action? Closing;

    internal static SDL_Window* Handle => window;

    public static bool IsOpen => window != null;

    static readonly (int Width, int Height) usual = (1280, 720);

    /// <summary>The window's width and height in pixels; a default size as long as there is no window.</summary>
    public static (int Width, int Height) Size { get; private set; } = usual;

    /// <summary>
    /// The window's size while it is neither maximised nor full screen. It is in the units that the system uses for windows,
    /// which can be larger than pixels on a high-resolution screen.
    /// </summary>
    public static (int Width, int Height) Frame { get; private set; } = usual;

    /// <summary>Raised when the player presses Alt and Enter to switch between full screen and window.</summary>
    public static event Action? FullScreenAsked;

    /// <summary>Whether the game fills the whole screen.</summary>
    public static bool IsFullScreen
    {
        get => Has(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN);
        set
        {
            if (IsOpen && value != IsFullScreen && !SDL_SetWindowFullscreen(window, value))
                Log.Warning($"The window can't be made as large as asked: {SDL_GetError()}");
        }
    }

    static bool Has(SDL_WindowFlags flag) => IsOpen && (SDL_GetWindowFlags(window) & flag) != 0;

    /// <summary>Time in seconds between two refreshes of the screen; 0 if unknown.</summary>
    public static double ScreenPeriod { get; private set; }

    static void ReadScreen()
    {
        SDL_DisplayMode* mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(window));
        ScreenPeriod = mode == null || mode->refresh_rate < 1 ? 0 : 1 / mode->refresh_rate;
    }

    /// <summary>The graphics card's name as the driver gives it, empty without a window.</summary>
    public static string GraphicsCard => Gpu.Name;

    /// <summary>The graphics card's memory in megabytes; 0 if unknown.</summary>
    public static int GraphicsMemory => Gpu.Memory;

    /// <summary>The OpenGL version that the driver offers, which determines the shaders that it can run: 33 stands for 3.3.</summary>
    public static int ShaderLevel => Gpu.Version;

    /// <summary>Whether the player has closed the window, or the process was asked to end.</summary>
    public static bool CloseRequested => closeRequested;

    /// <summary>
    /// Opens the window, or throws a <see cref="WindowException"/> that says in one sentence what is missing. With
    /// <c>asCard</c>, a software renderer is treated like a graphics card; <c>tellsFaults</c> logs every wrong call to the
    /// driver.
    /// </summary>
    public static void Open(
        int width,
        int height,
        string title,
        bool offscreen,
        bool asCard = false,
        bool tellsFaults = false
    )
    {
        if (IsOpen)
            throw new InvalidOperationException("The window is open already");
        if (offscreen)
            SDL_SetHint("SDL_VIDEO_DRIVER", "offscreen");
        Memory.ReturnLargeBlocks();
        StrongCard.Ask();
        // This makes some drivers do their part of a frame on a thread of their own, while the game goes on. The next line
        // keeps them from printing a message about it.
        SDL_setenv_unsafe("mesa_glthread", "true", 0);
        SDL_setenv_unsafe("MESA_DEBUG", "silent", 0);
        // Without a graphics card, the driver draws with several threads, and each frame waits for the slowest. So a quarter
        // of the processor's cores is left to the game and the rest of the driver, which makes frames a tenth faster.
        int cores = Environment.ProcessorCount;
        SDL_setenv_unsafe("LP_NUM_THREADS", $"{cores - cores / 4}", 0);
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
            throw new WindowException(
                offscreen
                    ? $"Drawing without a display does not work here: {SDL_GetError()}."
                    : $"There is no display to open a window on ({SDL_GetError()}); --offscreen runs without one."
            );
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, 1);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8);
        if (tellsFaults)
            SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, DebugContext);
        window = SDL_CreateWindow(
            title,
            width,
            height,
            SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE
        );
        if (window == null)
            throw Refuse("The window can't be opened");
        context = SDL_GL_CreateContext(window);
        if (context == null)
            throw Refuse("This machine's graphics driver does not offer OpenGL 3.3");
        SDL_GL_SetSwapInterval(offscreen ? 0 : 1);
        GL gl = GL.GetApi(FindCall);
        DriverFaults.Tells = tellsFaults;
        DriverFaults.Listen(gl);
        Gpu.Begin(gl, asCard);
        if (Gpu.Version < 33)
            throw Refuse(
                $"OpenGL 3.3 is needed, but the graphics driver offers {Gpu.Version / 10}.{Gpu.Version % 10}"
            );
        ReadSize();
        ReadScreen();
        SharedMemory.Begin(static name => (nint)SDL_GL_GetProcAddress(name));
        WindowPicture.Begin(offscreen ? null : window);
        Frame = (width, height);
        closeRequested = false;
        foreach (PosixSignal signal in new[] { PosixSignal.SIGTERM, PosixSignal.SIGINT })
            signals.Add(
                PosixSignalRegistration.Create(
                    signal,
                    static asked =>
                    {
                        asked.Cancel = true;
                        closeRequested = true;
                    }
                )
            );
    }

    const int DebugContext = 1;

    /// <summary>The number of wrong calls that the driver has reported so far.</summary>
    public static int Faults => DriverFaults.Count;

    /// <summary>Finds the address of an OpenGL function.</summary>
    internal static nint FindCall(string name) => (nint)SDL_GL_GetProcAddress(name);

    /// <summary>An additional OpenGL context for another thread; it shares all programs, textures and buffers.</summary>
    internal sealed class Helper
    {
        readonly SDL_Window* unseen;
        readonly SDL_GLContextState* own;

        /// <summary>
        /// Creates a second graphics context that shares objects with the window's. Call it on the window's thread.
        /// </summary>
        public Helper()
        {
            // Each context gets a hidden window of its own, because some systems allow neither a context without a window nor
            // two contexts for one window.
            unseen = SDL_CreateWindow(
                "",
                1,
                1,
                SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_HIDDEN
            );
            SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 1);
            own = unseen == null ? null : SDL_GL_CreateContext(unseen);
            SDL_GL_MakeCurrent(window, context);
        }

        /// <summary>Activates the context on the thread that will use it; false if the driver allows no second one.</summary>
        public bool Begin()
        {
            bool canDraw = own != null && SDL_GL_MakeCurrent(unseen, own);
            if (canDraw)
                DriverFaults.Listen(Gpu.Gl);
            return canDraw;
        }

        /// <summary>Releases the context; to be called on the thread that used it.</summary>
        public static void End() => SDL_GL_MakeCurrent(null, null);

        /// <summary>Destroys the context. Call it on the window's thread.</summary>
        public void Close()
        {
            // Some drivers flush the current context when another one is destroyed, even if their own thread still draws
            // there. So none is current meanwhile.
            SDL_GL_MakeCurrent(window, null);
            if (own != null)
                SDL_GL_DestroyContext(own);
            SDL_GL_MakeCurrent(window, context);
            if (unseen != null)
                SDL_DestroyWindow(unseen);
        }
    }

    /// <summary>On Windows, shows an error in a dialog, for players who start the game without a console.</summary>
    public static void ShowProblem(string title, string text)
    {
        if (OperatingSystem.IsWindows())
            SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, text, null);
    }

    static WindowException Refuse(string sentence)
    {
        string reason = SDL_GetError() ?? "";
        Close();
        return new WindowException(reason == "" ? $"{sentence}." : $"{sentence} ({reason}).");
    }

    /// <summary>Sets the size at which frames are drawn. It differs from the window's size while a still image is drawn.</summary>
    internal static void DrawAs((int Width, int Height) size) => Size = size;

    static void ReadSize()
    {
        int width;
        int height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        if (width > 0 && height > 0)
            Size = (width, height);
    }

    /// <summary>Reads the system's events since the last call.</summary>
    public static void Poll()
    {
        Input.BeginFrame();
        if (!IsOpen)
            return;
        SDL_Event e;
        while (SDL_PollEvent(&e))
        {
            if (e.Type is SDL_EventType.SDL_EVENT_QUIT)
                closeRequested = true;
            else if (e.Type is SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED)
                ReadSize();
            else if (
                e.Type
                is SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_CHANGED
                    or SDL_EventType.SDL_EVENT_DISPLAY_CURRENT_MODE_CHANGED
            )
                ReadScreen();
            else if (
                e.Type is SDL_EventType.SDL_EVENT_WINDOW_RESIZED
                && e.window.windowID == SDL_GetWindowID(window)
            )
                KeepFrame(e.window.data1, e.window.data2);
            else if (IsAltEnter(in e))
            {
                FullScreenAsked?.Invoke();
                continue;
            }
            Event?.Invoke(in e);
        }
    }

    static void KeepFrame(int width, int height)
    {
        if (!IsFullScreen && !Has(SDL_WindowFlags.SDL_WINDOW_MAXIMIZED))
            Frame = (width, height);
    }

    static bool IsAltEnter(in SDL_Event e) =>
        e.Type is SDL_EventType.SDL_EVENT_KEY_DOWN
        && e.key.scancode == SDL_Scancode.SDL_SCANCODE_RETURN
        && (e.key.mod & SDL_Keymod.SDL_KMOD_ALT) != 0
        && !e.key.repeat;

    /// <summary>
    /// Whether the mouse pointer is hidden and stays in place, while its movements are still reported, for looking around
    /// without limits.
    /// </summary>
    public static bool HoldsMouse
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (!IsOpen)
                return;
            if (value)
                unsafe
                {
                    (float x, float y) = (0, 0);
                    SDL_GetMouseState(&x, &y);
                    heldAt = (x, y);
                }
            SDL_SetWindowRelativeMouseMode(window, value);
            // On some systems the hidden pointer moves along with the mouse.
            if (!value)
                SDL_WarpMouseInWindow(window, heldAt.X, heldAt.Y);
        }
    }

    static (float X, float Y) heldAt;

    /// <summary>Opens an address in the player's browser.</summary>
    public static void OpenPage(string address)
    {
        if (!SDL_OpenURL(address))
            Log.Warning($"{address} can't be opened: {SDL_GetError()}");
    }

    /// <summary>
    /// Whether <see cref="Present"/> didn't show the last frame, because it wasn't complete yet. Present then has to be
    /// called again.
    /// </summary>
    public static bool IsLate => WindowPicture.IsLate;

    /// <summary>Shows the finished frame in the window.</summary>
    public static void Present()
    {
        if (IsOpen && !WindowPicture.Present())
            SDL_GL_SwapWindow(window);
    }

    public static void Close()
    {
        foreach (PosixSignalRegistration signal in signals)
            signal.Dispose();
        signals.Clear();
        if (context != null)
        {
            Closing?.Invoke();
            WindowPicture.End();
            Gpu.End();
            SDL_GL_DestroyContext(context);
        }
        if (window != null)
            SDL_DestroyWindow(window);
        context = null;
        window = null;
        Size = usual;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }
}
