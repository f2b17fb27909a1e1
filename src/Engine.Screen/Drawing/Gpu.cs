using System.Collections.Concurrent;
using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>The graphics card: a thin layer over OpenGL 3.3. Unused OpenGL objects are freed between frames.</summary>
static unsafe class Gpu
{
    public enum Kind
    {
        Buffer,
        VertexArray,
        Texture,
        FrameBuffer,
        RenderBuffer,

        /// <summary>Memory that the game shares with the graphics driver; see <see cref="SharedMemory"/>.</summary>
        Memory,
    }

    // OpenGL constants that ask for the size of the graphics card's memory in kilobytes: AllMemory for the total, FreeMemory
    // for what is free. Each belongs to an extension that not all drivers have.
    const GLEnum AllMemory = (GLEnum)0x9048;
    const GLEnum FreeMemory = (GLEnum)0x87FC;

    static readonly ConcurrentQueue<(Kind Kind, uint Name, int Life)> unused = new();

    public static GL Gl { get; set; } = null!;

    /// <summary>The graphics card's name as the driver gives it.</summary>
    public static string Name { get; private set; } = "";

    /// <summary>The driver's OpenGL version, for example 33 for OpenGL 3.3. It is 0 until a window is opened.</summary>
    public static int Version { get; private set; }

    /// <summary>The graphics card's memory in megabytes; 0 if the driver doesn't tell.</summary>
    public static int Memory { get; private set; }

    /// <summary>
    /// The number of windows opened so far. OpenGL objects made for an earlier window are lost and must be made again.
    /// </summary>
    public static int Life { get; private set; }

    public static bool IsReady { get; private set; }

    /// <summary>
    /// Whether the game draws as for a software renderer: the processor does the drawing, or the graphics card is hardly
    /// faster. Texture reads are then slow.
    /// </summary>
    public static bool IsSoftware { get; private set; }

    /// <summary>Whether the processor draws, be it as <see cref="IsSoftware"/> says or with all effects of a graphics card.</summary>
    public static bool IsCardMissing { get; private set; }

    /// <summary>
    /// Whether anisotropic filtering is used, which keeps textures sharp on surfaces seen at a flat angle. Software renderers
    /// are far too slow for it.
    /// </summary>
    public static bool HasAnisotropy { get; private set; }

    /// <summary>
    /// Strength of anisotropic filtering: how many times longer than wide the area of a texture may be that a pixel shows
    /// sharply.
    /// </summary>
    public const float Anisotropy = 4;

    /// <summary>A vertex array without attributes, for shapes whose vertices the shader calculates itself.</summary>
    public static uint NoVertices { get; private set; }

    /// <summary>A sampler that reads textures without mipmaps, and without repeating them beyond their edges.</summary>
    public static uint PlainSampler { get; private set; }

    public static event Action? Ended;

    /// <summary>Starts using a new window's driver. With asCard, a software renderer is treated like a graphics card.</summary>
    public static void Begin(GL gl, bool asCard)
    {
        Gl = gl;
        Life++;
        IsReady = true;
        Version = gl.GetInteger(GLEnum.MajorVersion) * 10 + gl.GetInteger(GLEnum.MinorVersion);
        Name = gl.GetStringS(StringName.Renderer) ?? "";
        Memory =
            gl.IsExtensionPresent("GL_NVX_gpu_memory_info") ? gl.GetInteger(AllMemory) >> 10
            : gl.IsExtensionPresent("GL_ATI_meminfo") ? gl.GetInteger(FreeMemory) >> 10
            : 0;
        IsSoftware = HasAnisotropy = false;
        NoVertices = gl.GenVertexArray();
        PlainSampler = gl.GenSampler();
        gl.SamplerParameter(PlainSampler, SamplerParameterI.MinFilter, (int)GLEnum.Linear);
        gl.SamplerParameter(PlainSampler, SamplerParameterI.MagFilter, (int)GLEnum.Linear);
        gl.SamplerParameter(PlainSampler, SamplerParameterI.WrapS, (int)GLEnum.ClampToEdge);
        gl.SamplerParameter(PlainSampler, SamplerParameterI.WrapT, (int)GLEnum.ClampToEdge);
        (bool isSlow, HasAnisotropy) = DriverTrial.Run();
        IsCardMissing = isSlow;
        IsSoftware = isSlow && !asCard;
    }

    public static void End()
    {
        Ended?.Invoke();
        // Wait for unfinished drawing, because closing frees memory that the processor may still be drawing into.
        if (IsReady)
            Gl.Finish();
        IsReady = false;
    }

    /// <summary>
    /// Marks an OpenGL object to be freed between two frames. "life" is the value of <see cref="Life"/> when the object was
    /// made: those of earlier windows no longer exist. May be called from any thread.
    /// </summary>
    public static void Free(Kind kind, uint name, int life)
    {
        if (name != 0)
            unused.Enqueue((kind, name, life));
    }

    public static void Sweep()
    {
        while (
            !Rehearsal.HoldsThings && unused.TryDequeue(out (Kind Kind, uint Name, int Life) old)
        )
        {
            if (old.Life != Life)
                continue;
            switch (old.Kind)
            {
                case Kind.Buffer:
                    Gl.DeleteBuffer(old.Name);
                    break;
                case Kind.VertexArray:
                    Gl.DeleteVertexArray(old.Name);
                    break;
                case Kind.Texture:
                    Gl.DeleteTexture(old.Name);
                    break;
                case Kind.FrameBuffer:
                    Gl.DeleteFramebuffer(old.Name);
                    break;
                case Kind.RenderBuffer:
                    Gl.DeleteRenderbuffer(old.Name);
                    break;
                case Kind.Memory:
                    // Earlier frames may still be using this memory. Wait until they are drawn before it is freed.
                    Gl.Finish();
                    SharedMemory.Delete(old.Name);
                    break;
            }
        }
    }

    /// <summary>
    /// The most unfinished render passes with a software renderer. With a few more, some drivers start to finish each pass
    /// before they accept the next, and never stop doing so.
    /// </summary>
    const int MostPasses = 48;

    /// <summary>
    /// The number of render passes sent to the driver for this frame. Those of the previous frame, which may be unfinished,
    /// are counted by <see cref="passesBefore"/>.
    /// </summary>
    static int passes;
    static int passesBefore;

    /// <summary>Binds a framebuffer. This starts a new render pass, and everything drawn from now on goes there.</summary>
    public static void Aim(uint frame)
    {
        Gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame);
        passes++;
        if (IsSoftware && passes + passesBefore > MostPasses)
            Finish();
    }

    /// <summary>Waits until the driver has carried out all commands.</summary>
    public static void Finish()
    {
        Gl.Finish();
        passes = passesBefore = 0;
    }

    /// <summary>
    /// Sets the OpenGL viewport for an image of this size. For a software renderer it is three times as wide and high,
    /// because a single vertex outside the viewport would make the driver clip all triangles of a mesh one by one. The
    /// shaders' function inFrame() scales positions to match.
    /// </summary>
    public static void Face(int width, int height)
    {
        if (IsSoftware)
            Gl.Viewport(-width, -height, (uint)width * 3, (uint)height * 3);
        else
            Gl.Viewport(0, 0, (uint)width, (uint)height);
    }

    /// <summary>
    /// Starts to count the render passes of a new frame. Called when the driver has finished all frames but the last one,
    /// whose passes are kept in <see cref="passesBefore"/>.
    /// </summary>
    public static void HasCaughtUp() => (passes, passesBefore) = (0, passes);

    public static void Switch(EnableCap what, bool on)
    {
        if (on)
            Gl.Enable(what);
        else
            Gl.Disable(what);
    }

    /// <summary>Sets all OpenGL state that the renderer relies on, because the user interface's drawing code changes it.</summary>
    public static void ResetState()
    {
        Gl.BindSampler(0, 0);
        Gl.Disable(EnableCap.ScissorTest);
        Gl.Disable(EnableCap.StencilTest);
        Gl.Disable(EnableCap.Dither);
        Gl.Disable(EnableCap.FramebufferSrgb);
        Gl.ColorMask(true, true, true, true);
        Gl.FrontFace(FrontFaceDirection.CW);
        Gl.CullFace(TriangleFace.Back);
        Gl.DepthFunc(DepthFunction.Lequal);
        Gl.BlendEquation(BlendEquationModeEXT.FuncAdd);
        Gl.PixelStore(PixelStoreParameter.UnpackAlignment, 4);
        Gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
        Gl.PixelStore(PixelStoreParameter.UnpackSkipPixels, 0);
        Gl.PixelStore(PixelStoreParameter.UnpackSkipRows, 0);
        Gl.PixelStore(PixelStoreParameter.PackAlignment, 4);
        Gl.BindBuffer(BufferTargetARB.PixelUnpackBuffer, 0);
    }

    public static void Bind(int unit, uint texture, TextureTarget target = TextureTarget.Texture2D)
    {
        Gl.ActiveTexture(TextureUnit.Texture0 + unit);
        Gl.BindTexture(target, texture);
    }

    public static uint MakeBuffer<T>(
        BufferTargetARB target,
        ReadOnlySpan<T> data,
        BufferUsageARB usage
    )
        where T : unmanaged
    {
        if (target == BufferTargetARB.ElementArrayBuffer)
            Gl.BindVertexArray(0);
        uint buffer = Gl.GenBuffer();
        Gl.BindBuffer(target, buffer);
        fixed (T* p = data)
            Gl.BufferData(target, (nuint)(data.Length * sizeof(T)), p, usage);
        return buffer;
    }

    /// <summary>Replaces all contents of a buffer. The graphics card may still be using the old ones.</summary>
    public static void Refill<T>(BufferTargetARB target, uint buffer, ReadOnlySpan<T> data)
        where T : unmanaged
    {
        int size = data.Length * sizeof(T);
        Gl.BindBuffer(target, buffer);
        Gl.BufferData(target, (nuint)size, null, BufferUsageARB.StreamDraw);
        fixed (T* p = data)
            for (int at = 0; at < size; at += MostAtOnce)
                Gl.BufferSubData(target, at, (nuint)Math.Min(size - at, MostAtOnce), (byte*)p + at);
    }

    /// <summary>
    /// Largest size in bytes that some drivers copy at once. For more data they make the game wait until their own thread has
    /// finished.
    /// </summary>
    const int MostAtOnce = 8000;

    public static void Attribute(
        uint place,
        int count,
        VertexAttribPointerType type,
        bool normalised,
        int stride,
        int offset,
        uint divisor = 0
    )
    {
        Gl.EnableVertexAttribArray(place);
        Gl.VertexAttribPointer(place, count, type, normalised, (uint)stride, (void*)offset);
        if (divisor != 0)
            Gl.VertexAttribDivisor(place, divisor);
    }

    public static uint MakeTexture(
        int width,
        int height,
        InternalFormat format,
        PixelFormat layout,
        PixelType type,
        void* data = null,
        bool smooth = true,
        bool repeat = false,
        bool mipmaps = false
    )
    {
        uint texture = Gl.GenTexture();
        Gl.ActiveTexture(TextureUnit.Texture0);
        Gl.BindTexture(TextureTarget.Texture2D, texture);
        // Filtering is set first, or the driver would reserve memory for mipmaps that are never sent.
        Filter(TextureTarget.Texture2D, smooth, repeat, mipmaps);
        Gl.TexImage2D(
            TextureTarget.Texture2D,
            0,
            format,
            (uint)width,
            (uint)height,
            0,
            layout,
            type,
            data
        );
        if (mipmaps && data is not null)
            Mipmaps.Send(TextureTarget.Texture2D, (byte*)data, width, height);
        return texture;
    }

    public static void Filter(TextureTarget target, bool smooth, bool repeat, bool mipmaps)
    {
        GLEnum near = smooth ? GLEnum.Linear : GLEnum.Nearest;
        GLEnum far =
            !mipmaps ? near
            : !smooth ? GLEnum.NearestMipmapNearest
            : IsSoftware ? GLEnum.LinearMipmapNearest
            : GLEnum.LinearMipmapLinear;
        GLEnum edge = repeat ? GLEnum.Repeat : GLEnum.ClampToEdge;
        Gl.TexParameter(target, TextureParameterName.TextureMinFilter, (int)far);
        Gl.TexParameter(target, TextureParameterName.TextureMagFilter, (int)near);
        Gl.TexParameter(target, TextureParameterName.TextureWrapS, (int)edge);
        Gl.TexParameter(target, TextureParameterName.TextureWrapT, (int)edge);
        if (mipmaps && HasAnisotropy)
            Gl.TexParameter(target, TextureParameterName.TextureMaxAnisotropy, Anisotropy);
    }

    /// <summary>Draws one triangle that covers the whole target.</summary>
    public static void Cover()
    {
        Gl.BindVertexArray(NoVertices);
        Gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
    }

    public static void Blend(bool on)
    {
        Switch(EnableCap.Blend, on);
        // The alpha channel holds the glow, which transparent objects must not overwrite.
        Gl.BlendFuncSeparate(
            BlendingFactor.SrcAlpha,
            BlendingFactor.OneMinusSrcAlpha,
            BlendingFactor.Zero,
            BlendingFactor.OneMinusSrcAlpha
        );
    }

    /// <summary>Makes colours multiply what is already there, by up to 2: a half leaves it as it is. Its alpha stays.</summary>
    public static void Multiply()
    {
        Switch(EnableCap.Blend, true);
        Gl.BlendFuncSeparate(
            BlendingFactor.DstColor,
            BlendingFactor.SrcColor,
            BlendingFactor.Zero,
            BlendingFactor.One
        );
    }

    public static Matrix4x4 Perspective(float slope, float aspect, float near, float far) =>
        new(
            1 / (slope * aspect),
            0,
            0,
            0,
            0,
            1 / slope,
            0,
            0,
            0,
            0,
            (far + near) / (far - near),
            1,
            0,
            0,
            -2 * far * near / (far - near),
            0
        );

    public static Matrix4x4 Orthographic(
        float halfWidth,
        float halfHeight,
        float near,
        float far
    ) =>
        new(
            1 / halfWidth,
            0,
            0,
            0,
            0,
            1 / halfHeight,
            0,
            0,
            0,
            0,
            2 / (far - near),
            0,
            0,
            0,
            -(far + near) / (far - near),
            1
        );
}
