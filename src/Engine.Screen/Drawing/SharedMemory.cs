using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// Texture memory that the game can read and write directly, with a software renderer on Linux. Without it, each frame takes
/// half as much work again. The driver accepts only memory that begins with its own identifier. <see cref="Try"/> therefore
/// tests whether the driver and the game see the same pixels in it. If they don't, or after the first error, the game draws
/// without shared memory.
/// </summary>
static unsafe partial class SharedMemory
{
    /// <summary>
    /// Bytes before the texture's contents, where the driver expects a header as in memory that it has allocated itself.
    /// </summary>
    const int Head = 4096;

    const uint CloseWhenStarting = 1;
    const int ReadAndWrite = 3;
    const int Shared = 1;

    static readonly string[] names =
    [
        "glCreateMemoryObjectsEXT",
        "glImportMemoryFdEXT",
        "glDeleteMemoryObjectsEXT",
        "glTexStorageMem2DEXT",
        "glTexStorageMem3DEXT",
    ];

    static readonly nint[] calls = new nint[names.Length];

    /// <summary>The driver's identifier, which it expects in the header of its own memory.</summary>
    static byte[] mark = [];

    /// <summary>Whether the driver accepts shared memory.</summary>
    public static bool IsOffered { get; private set; }

    /// <summary>
    /// Finds out whether a new window's driver accepts shared memory. <c>find</c> returns the address of an OpenGL function.
    /// </summary>
    public static void Begin(Func<string, nint> find)
    {
        IsOffered =
            Gpu.IsSoftware
            && OperatingSystem.IsLinux()
            && Gpu.Gl.IsExtensionPresent("GL_EXT_memory_object_fd");
        for (int i = 0; i < calls.Length && IsOffered; i++)
            IsOffered = (calls[i] = find(names[i])) != 0;
        // The identifier contains the driver's name and, for drivers built between two releases, the build that their version
        // text names.
        string version = Gpu.Gl.GetStringS(StringName.Version) ?? "";
        int build = version.IndexOf(" (git-", StringComparison.Ordinal);
        string maker = "llvmpipe" + (build < 0 ? "" : version[build..]);
        mark = SHA1.HashData(Encoding.ASCII.GetBytes(maker))[..16];
    }

    /// <summary>Turns shared memory off after a failure, for as long as the window is open.</summary>
    public static void Refuse()
    {
        if (IsOffered)
            Log.Warning(
                "The graphics driver doesn't share its memory properly. Drawing goes on without."
            );
        IsOffered = false;
    }

    /// <summary>Clears OpenGL errors that earlier calls have caused, so that only errors from shared memory are noticed.</summary>
    public static void ForgetErrors()
    {
        while (Gpu.Gl.GetError() != GLEnum.NoError) { }
    }

    /// <summary>Whether the driver has accepted the memory it was given. If not, shared memory is turned off.</summary>
    public static bool IsTaken()
    {
        if (Gpu.Gl.GetError() != GLEnum.NoError)
            Refuse();
        return IsOffered;
    }

    /// <summary>
    /// Tests whether shared memory works for each kind of texture that the game keeps in it: both shaders and the game itself
    /// must see what the driver has drawn into the texture. If they don't, shared memory is turned off.
    /// </summary>
    public static void Try()
    {
        if (
            IsOffered
            && !(
                Works(TextureTarget.Texture2D, 0)
                && Works(TextureTarget.Texture2DArray, 3)
                && Works(TextureTarget.TextureCubeMap, 0)
            )
        )
            Refuse();
    }

    static bool Works(TextureTarget target, int layers)
    {
        const int Side = 16;
        using DrawnTexture probe = new(Side, Side, target: target, layers: layers, smooth: false);
        if (!probe.CanBeReadMeanwhile)
            return false;
        uint frame = Gpu.Gl.GenFramebuffer();
        Gpu.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame);
        Gpu.Gl.Disable(EnableCap.ScissorTest);
        Gpu.Gl.ColorMask(true, true, true, true);
        int count = target == TextureTarget.TextureCubeMap ? 6 : Math.Max(layers, 1);
        bool works = true;
        for (int i = 0; i < count; i++)
        {
            Attach(probe.Drawn, i);
            Gpu.Gl.ClearColor((i + 1) / 255f, 0, 0, 0);
            Gpu.Gl.Clear(ClearBufferMask.ColorBufferBit);
        }
        Gpu.Gl.Finish();
        for (int i = 0; i < count; i++)
        {
            Attach(probe.Read, i);
            uint last;
            Gpu.Gl.ReadPixels(
                Side - 1,
                Side - 1,
                1,
                1,
                PixelFormat.Rgba,
                PixelType.UnsignedByte,
                &last
            );
            works &= last == i + 1 && probe.Row(i * Side + Side - 1)[Side - 1] == last;
        }
        Gpu.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        Gpu.Gl.DeleteFramebuffer(frame);
        return works && IsTaken();

        void Attach(uint texture, int layer)
        {
            if (target == TextureTarget.Texture2DArray)
                Gpu.Gl.FramebufferTextureLayer(
                    FramebufferTarget.Framebuffer,
                    FramebufferAttachment.ColorAttachment0,
                    texture,
                    0,
                    layer
                );
            else
                Gpu.Gl.FramebufferTexture2D(
                    FramebufferTarget.Framebuffer,
                    FramebufferAttachment.ColorAttachment0,
                    target == TextureTarget.TextureCubeMap
                        ? TextureTarget.TextureCubeMapPositiveX + layer
                        : target,
                    texture,
                    0
                );
        }
    }

    /// <summary>Allocates shared memory and returns its OpenGL name; 0 if that fails.</summary>
    public static uint Take(long size, out byte* contents)
    {
        contents = null;
        long whole = Head + size;
        int file = memfd_create("picture", CloseWhenStarting);
        if (file < 0)
            return 0;
        byte* start =
            ftruncate(file, (nint)whole) == 0
                ? mmap(0, (nint)whole, ReadAndWrite, Shared, file, 0)
                : (byte*)-1;
        if ((nint)start == -1)
        {
            _ = close(file);
            return 0;
        }
        contents = start + Head;
        ((long*)start)[0] = whole;
        ((long*)start)[1] = Head;
        mark.CopyTo(new Span<byte>(start + 16, mark.Length));
        ((long*)contents)[-1] = Head;
        uint name;
        ((delegate* unmanaged<int, uint*, void>)calls[0])(1, &name);
        // This hands the shared memory's file handle over to the driver, so the game must not close it.
        ((delegate* unmanaged<uint, ulong, uint, int, void>)calls[1])(
            name,
            (ulong)whole,
            FileNumber,
            file
        );
        return name;
    }

    const uint FileNumber = 0x9586;

    /// <summary>
    /// Takes the shared memory out of the game's resident memory, because the system counts it a second time as the driver's.
    /// The contents are kept, and can be read again at any time.
    /// </summary>
    public static void LookAway(byte* contents)
    {
        if (contents != null)
            _ = madvise(contents - Head, ((nint*)(contents - Head))[0], NotNeeded);
    }

    const int NotNeeded = 4;

    /// <summary>
    /// Unmaps shared memory, so that the game can't read or write it any more. The driver keeps it for textures that still
    /// use it.
    /// </summary>
    public static void Leave(byte* contents)
    {
        if (contents != null)
            _ = munmap(contents - Head, ((nint*)(contents - Head))[0]);
    }

    /// <summary>Frees memory that no texture uses any more.</summary>
    public static void Delete(uint name) =>
        ((delegate* unmanaged<int, uint*, void>)calls[2])(1, &name);

    /// <summary>Makes the bound texture keep its contents in the shared memory that has this OpenGL name.</summary>
    public static void Give(
        uint name,
        TextureTarget target,
        int levels,
        SizedInternalFormat format,
        int width,
        int height,
        int layers
    )
    {
        if (layers == 0)
            (
                (delegate* unmanaged<
                    TextureTarget,
                    int,
                    SizedInternalFormat,
                    int,
                    int,
                    uint,
                    ulong,
                    void>)
                    calls[3]
            )(target, levels, format, width, height, name, 0);
        else
            (
                (delegate* unmanaged<
                    TextureTarget,
                    int,
                    SizedInternalFormat,
                    int,
                    int,
                    int,
                    uint,
                    ulong,
                    void>)
                    calls[4]
            )(target, levels, format, width, height, layers, name, 0);
    }

    [LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int memfd_create(string name, uint how);

    [LibraryImport("libc")]
    private static partial int ftruncate(int file, nint size);

    [LibraryImport("libc")]
    private static partial byte* mmap(nint at, nint size, int use, int how, int file, nint from);

    [LibraryImport("libc")]
    private static partial int close(int file);

    [LibraryImport("libc")]
    private static partial int madvise(byte* at, nint size, int how);

    [LibraryImport("libc")]
    private static partial int munmap(byte* at, nint size);
}
