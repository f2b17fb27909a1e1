using System.IO.MemoryMappedFiles;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Vostrane.Engine;

/// <summary>
/// Shows images from the game's memory in a Wayland window. The compositor reads them from shared memory. There are several
/// images, as it may still be showing the last one.
/// </summary>
static unsafe partial class WaylandWindow
{
    const string Library = "libwayland-client.so.0";

    /// <summary>The most images in shared memory. If the compositor is still reading all of them, a new frame is skipped.</summary>
    const int MostPages = 3;

    // Numbers that identify the requests to the compositor, as defined by the Wayland protocol.
    const uint GetRegistry = 1;
    const uint Bind = 0;
    const uint CreatePool = 0;
    const uint CreateBuffer = 0;
    const uint DestroyPool = 1;
    const uint DestroyBuffer = 0;
    const uint Attach = 1;
    const uint Damage = 2;
    const uint Commit = 6;

    /// <summary>Pixel format with four bytes: blue, green, red and one that is ignored.</summary>
    const int BlueGreenRed = 1;

    /// <summary>Flag for requests that also destroy the object they are sent to.</summary>
    const uint Ends = 1;

    /// <summary>An image in shared memory that the compositor reads.</summary>
    sealed class Page(int width, int height)
    {
        public readonly int Width = width;
        public readonly int Height = height;
        public MemoryMappedFile? File;
        public MemoryMappedViewAccessor? View;
        public byte* Pixels;
        public nint Buffer;

        /// <summary>Whether the compositor is still reading the image.</summary>
        public bool IsInUse;
    }

    static readonly List<Page> pages = [];
    static nint display;
    static nint surface;
    static nint queue;
    static nint memory;

    /// <summary>Prepares for a new window. Returns false if the system doesn't use Wayland, or lacks a needed feature.</summary>
    public static bool Begin(SDL_Window* window)
    {
        SDL_PropertiesID about = SDL_GetWindowProperties(window);
        display = SDL_GetPointerProperty(about, SDL_PROP_WINDOW_WAYLAND_DISPLAY_POINTER, 0);
        surface = SDL_GetPointerProperty(about, SDL_PROP_WINDOW_WAYLAND_SURFACE_POINTER, 0);
        memory = 0;
        if (display == 0 || surface == 0)
            return false;
        try
        {
            FindMemory();
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            Log.Warning($"This system's Wayland is too old to show pictures directly: {e.Message}");
        }
        return memory != 0;
    }

    /// <summary>Asks the compositor for the interface through which memory can be shared.</summary>
    static void FindMemory()
    {
        // The game's Wayland events have a queue of their own, as the window library handles the others.
        queue = wl_display_create_queue(display);
        nint own = wl_proxy_create_wrapper(display);
        wl_proxy_set_queue(own, queue);
        nint registry = Send(own, GetRegistry, Interface("wl_registry_interface"), 1, 0, 0);
        wl_proxy_wrapper_destroy(own);
        _ = wl_proxy_add_listener(registry, registryCalls, 0);
        _ = wl_display_roundtrip_queue(display, queue);
        wl_proxy_destroy(registry);
    }

    static nint Interface(string name) =>
        NativeLibrary.GetExport(NativeLibrary.Load(Library), name);

    /// <summary>
    /// Copies callbacks into unmanaged memory, as a list for Wayland's library. The library calls them by their position, so
    /// they must be in the protocol's order.
    /// </summary>
    static nint* ListOf(params ReadOnlySpan<nint> calls)
    {
        nint* list = (nint*)NativeMemory.Alloc((nuint)(calls.Length * sizeof(nint)));
        calls.CopyTo(new Span<nint>(list, calls.Length));
        return list;
    }

    static readonly nint* registryCalls = ListOf(
        (nint)(delegate* unmanaged<nint, nint, uint, byte*, uint, void>)&Offer,
        (nint)(delegate* unmanaged<nint, nint, uint, void>)&Withdraw
    );

    static readonly nint* bufferCalls = ListOf(
        (nint)(delegate* unmanaged<nint, nint, void>)&Release
    );

    [UnmanagedCallersOnly]
    static void Offer(nint data, nint registry, uint name, byte* what, uint version)
    {
        if (Marshal.PtrToStringUTF8((nint)what) != "wl_shm")
            return;
        nint kind = Interface("wl_shm_interface");
        // Requests access to the compositor's shared memory. One argument is the name of the Wayland interface as text: the
        // interface's description, "kind", begins with a pointer to it.
        memory = Send(registry, Bind, kind, 1, 0, (nint)name, *(nint*)kind, 1, 0);
    }

    [UnmanagedCallersOnly]
    static void Withdraw(nint data, nint registry, uint name) { }

    [UnmanagedCallersOnly]
    static void Release(nint data, nint buffer)
    {
        foreach (Page page in pages)
            if (page.Buffer == buffer)
                page.IsInUse = false;
    }

    /// <summary>
    /// Returns memory for an image of this size, to be filled row by row from the top and then shown by <see cref="Show"/>.
    /// Null while the compositor is busy.
    /// </summary>
    public static byte* Take(int width, int height)
    {
        _ = wl_display_dispatch_queue_pending(display, queue);
        for (int i = pages.Count - 1; i >= 0; i--)
            if (!pages[i].IsInUse && (pages[i].Width != width || pages[i].Height != height))
            {
                Free(pages[i]);
                pages.RemoveAt(i);
            }
        Page? free = pages.Find(static page => !page.IsInUse);
        if (free is null && pages.Count < MostPages)
            pages.Add(free = Make(width, height));
        return free is null ? null : free.Pixels;
    }

    static Page Make(int width, int height)
    {
        Page page = new(width, height);
        int size = width * height * 4;
        string name = Path.Combine(
            Directory.Exists("/dev/shm") ? "/dev/shm" : Path.GetTempPath(),
            Path.GetRandomFileName()
        );
        using FileStream file = new(name, FileMode.CreateNew, FileAccess.ReadWrite);
        // A deleted file exists until its last user closes it, so nothing is left behind after a crash.
        File.Delete(name);
        file.SetLength(size);
        page.File = MemoryMappedFile.CreateFromFile(
            file,
            null,
            size,
            MemoryMappedFileAccess.ReadWrite,
            HandleInheritability.None,
            leaveOpen: true
        );
        page.View = page.File.CreateViewAccessor();
        page.View.SafeMemoryMappedViewHandle.AcquirePointer(ref page.Pixels);
        nint pool = Send(
            memory,
            CreatePool,
            Interface("wl_shm_pool_interface"),
            1,
            0,
            0,
            file.SafeFileHandle.DangerousGetHandle(),
            size
        );
        page.Buffer = Send(
            pool,
            CreateBuffer,
            Interface("wl_buffer_interface"),
            1,
            0,
            0,
            0,
            width,
            height,
            width * 4,
            BlueGreenRed
        );
        Send(pool, DestroyPool, 0, 1, Ends);
        _ = wl_proxy_add_listener(page.Buffer, bufferCalls, 0);
        // Sends the file's handle to the compositor before the game closes the file.
        _ = wl_display_flush(display);
        return page;
    }

    /// <summary>Shows the image that was written to the memory from <see cref="Take"/>.</summary>
    public static void Show(byte* pixels)
    {
        Page page = pages.Find(page => page.Pixels == pixels)!;
        page.IsInUse = true;
        Send(surface, Attach, 0, 1, 0, page.Buffer, 0, 0);
        Send(surface, Damage, 0, 1, 0, 0, 0, int.MaxValue, int.MaxValue);
        Send(surface, Commit, 0, 1, 0);
        _ = wl_display_flush(display);
    }

    public static void End()
    {
        foreach (Page page in pages)
            Free(page);
        pages.Clear();
        memory = 0;
    }

    static void Free(Page page)
    {
        Send(page.Buffer, DestroyBuffer, 0, 1, Ends);
        page.View!.SafeMemoryMappedViewHandle.ReleasePointer();
        page.View.Dispose();
        page.File!.Dispose();
    }

    /// <summary>Sends a request to the compositor. Returns the object that it creates, if any.</summary>
    /// <param name="kind">The interface of the new object; 0 if the request creates none.</param>
    /// <param name="values">The request's arguments, with a 0 in place of the new object.</param>
    static nint Send(
        nint to,
        uint request,
        nint kind,
        uint version,
        uint flags,
        params ReadOnlySpan<nint> values
    )
    {
        fixed (nint* list = values)
            return wl_proxy_marshal_array_flags(to, request, kind, version, flags, list);
    }

    [LibraryImport(Library)]
    private static partial nint wl_display_create_queue(nint display);

    [LibraryImport(Library)]
    private static partial nint wl_proxy_create_wrapper(nint proxy);

    [LibraryImport(Library)]
    private static partial void wl_proxy_wrapper_destroy(nint wrapper);

    [LibraryImport(Library)]
    private static partial void wl_proxy_set_queue(nint proxy, nint queue);

    [LibraryImport(Library)]
    private static partial void wl_proxy_destroy(nint proxy);

    [LibraryImport(Library)]
    private static partial int wl_proxy_add_listener(nint proxy, nint* calls, nint data);

    [LibraryImport(Library)]
    private static partial int wl_display_roundtrip_queue(nint display, nint queue);

    [LibraryImport(Library)]
    private static partial int wl_display_dispatch_queue_pending(nint display, nint queue);

    [LibraryImport(Library)]
    private static partial int wl_display_flush(nint display);

    [LibraryImport(Library)]
    private static partial nint wl_proxy_marshal_array_flags(
        nint proxy,
        uint request,
        nint kind,
        uint version,
        uint flags,
        nint* values
    );
}
