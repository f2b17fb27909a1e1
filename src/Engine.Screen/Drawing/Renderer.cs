using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>Draws what the cameras see. The public properties are the player's quality settings.</summary>
public static unsafe partial class Renderer
{
    /// <summary>
    /// The scene's resolution as a fraction of the window's width and height: 0.33 to 1. The interface stays sharp.
    /// </summary>
    public static float RenderScale { get; set; } = 1;

    /// <summary>
    /// The resolution actually used for this frame, as a fraction of the window's: lower than <see cref="RenderScale"/> while
    /// frames are late.
    /// </summary>
    public static float DrawnScale =>
        RenderScale < 1 || !Gpu.IsSoftware ? FrameWidth.For(Math.Clamp(RenderScale, 0.33f, 1)) : 1;

    /// <summary>Distance from the camera in metres up to which the sun casts shadows; 0 for none.</summary>
    public static float ShadowDistance { get; set; } = 110;

    /// <summary>The number of shadow maps, 1 to 3; more of them are sharper near the camera.</summary>
    public static int ShadowCascades { get; set; } = 3;

    /// <summary>Pixels along each edge of a shadow map. With a software renderer, the scene itself has fewer pixels too.</summary>
    static int ShadowSize => Gpu.IsSoftware ? 768 : 2048;

    /// <summary>Whether shadows have softer edges, which takes more time to draw.</summary>
    public static bool SoftShadows { get; set; } = true;

    /// <summary>
    /// World height of the floor in a building such as a garage. The soft shadow below a vehicle is drawn at this height if
    /// the camera shows no terrain.
    /// </summary>
    public static float Floor { get; set; }

    /// <summary>Whether shiny surfaces reflect the land around them, not just the sky.</summary>
    public static bool Reflections { get; set; } = true;

    /// <summary>
    /// Whether reflections are updated every few metres that the camera moves, which means drawing the land again each time.
    /// </summary>
    public static bool LiveReflections { get; set; }

    /// <summary>Factor on all distances at which simpler models take over.</summary>
    public static float DetailBias { get; set; } = 1;

    /// <summary>
    /// Factor on the apparent size of vehicles when their level of detail is chosen: higher values show more detail. It also
    /// applies to other objects whose parts are drawn together, as a <see cref="DrawingGroup"/>.
    /// </summary>
    public static float GroupDetailBias { get; set; } = 1;

    /// <summary>Distance in metres up to which grass is drawn. The next value is its density, 0 to 1.</summary>
    public static float GrassDistance { get; set; } = 55;

    public static float GrassDensity { get; set; } = 1;

    /// <summary>
    /// The object that leaves must not hide, such as the player's vehicle: its centre and half its size. Leaves in front of
    /// it thin out.
    /// </summary>
    public static (Vector3 Middle, float Size)? Subject { get; set; }

    /// <summary>Whether plants in front of <see cref="Subject"/> are drawn whole, as in photos, instead of thinning out.</summary>
    public static bool KeepsPlantsWhole { get; set; }

    /// <summary>
    /// Whether the frame gets brighter after the camera has been in the shade for a while, as eyes adapt. Used outdoors while
    /// driving.
    /// </summary>
    public static bool EyesAdapt { get; set; }

    /// <summary>
    /// The drawing distance of each object layer in metres; 0 means as far as the camera sees. A camera's own distances take
    /// precedence.
    /// </summary>
    public static float[] LayerDistances { get; } = new float[32];

    /// <summary>Raised when the scene is drawn and the interface may be painted over it.</summary>
    public static event Action? PaintOver;

    /// <summary>Whether a full screen, such as a menu, hides the scene; then only the interface is drawn.</summary>
    public static bool SceneIsCovered { get; set; }

    /// <summary>
    /// Whether the last picture of the scene stays in the window and only the interface is drawn, because nothing in the scene
    /// moves or the next picture isn't ready yet. If the window or the camera's part of it has changed, the scene is drawn
    /// nevertheless, and always so without a graphics card.
    /// </summary>
    public static bool KeepsPicture { get; set; }

    /// <summary>Whether a shader was compiled in this frame; if so, any other one has to wait until the next frame.</summary>
    static bool hasMade;

    /// <summary>Whether new objects may appear some frames late, if their shader must be compiled first.</summary>
    internal static bool NewThingsCanWait { get; private set; }

    /// <summary>
    /// Whether a shader may be compiled, or a mesh prepared, at this moment. While new objects can wait, only one is allowed
    /// in each frame, as several would cause a stutter, and none while reflections are drawn.
    /// </summary>
    internal static bool MayMake()
    {
        if (NewThingsCanWait && (hasMade || Surroundings.AreBeingDrawn))
            return false;
        return hasMade = true;
    }

    /// <summary>Notes that a shader was compiled or a mesh rebuilt in this frame: the next one waits for the next frame.</summary>
    internal static void HasMade() => hasMade = true;

    /// <summary>
    /// Whether the driver renders in software, on the processor. Frames then usually have fewer pixels, and textures take up
    /// main memory.
    /// </summary>
    public static bool DrawsByProcessor => Gpu.IsSoftware;

    /// <summary>Number of draw calls and triangles in the last frame.</summary>
    public static (int Draws, int Triangles) Work { get; private set; }

    /// <summary>
    /// Callback for profiling: if set, each stage of a frame is timed on its own and reported with its name and milliseconds.
    /// </summary>
    public static Action<string, double>? Measure { get; set; }

    /// <summary>Preprocessor symbols for the scene's shaders: quality settings, and whether lamps light the object.</summary>
    internal static string Switches(bool lamps) =>
        (SoftShadows, lamps) switch
        {
            (false, false) => "",
            (true, false) => "SOFT",
            (false, true) => "LAMPS",
            _ => "SOFT LAMPS",
        };

    static readonly List<Camera> order = [];
    static readonly View view = new();
    static readonly List<SceneTarget> targets = [];
    static FrameValues values;
    static uint valuesBuffer;
    static int valuesLife;
    static uint noise;
    static SunShadow? shadow;
    static long measuredAt;
    static long begunAt;

    static readonly FrameWidth widthForProcessor = FrameWidth.ForProcessor();
    static readonly FrameWidth widthForCard = FrameWidth.ForCard();

    internal static FrameWidth FrameWidth => Gpu.IsSoftware ? widthForProcessor : widthForCard;

    static Renderer() => Memory.Freeing += LetGoOfTargets;

    /// <summary>
    /// Frees all render targets when memory is cleaned up. Those that are still needed are created again when the next frame
    /// is drawn.
    /// </summary>
    static void LetGoOfTargets()
    {
        WindowPicture.Complete();
        foreach (SceneTarget target in targets)
            target.Dispose();
        targets.Clear();
        pool?.Clear();
    }

    /// <summary>Frames after which an unused render target is freed, such as one for an earlier frame width.</summary>
    const int LongIdle = 120;

    static void LetGoOfIdleTargets()
    {
        for (int i = targets.Count - 1; i >= 0; i--)
            if (targets[i].Idle++ > LongIdle && !full.Needs(targets[i]))
            {
                targets[i].Dispose();
                targets.RemoveAt(i);
            }
    }

    /// <summary>Draws all cameras in their order, then the interface. <see cref="Window.Present"/> shows it.</summary>
    public static void Draw()
    {
        if (!Gpu.IsReady)
            return;
        ChooseWidth();
        Begin();
        hasMade = false;
        order.Clear();
        foreach (Camera camera in Camera.All)
            order.Add(camera);
        order.Sort(static (a, b) => a.Order.CompareTo(b.Order));
        WindowPicture.Use();
        // Whether the window can be cleared late, just before the interface is drawn. This saves a render pass, and after
        // each pass the driver's threads have to wait for each other. It is possible if nothing else is drawn into the window
        // first, and the scene is added below the interface at the end.
        bool clearsLate = WindowPicture.CanGather && !SceneIsCovered && !order.Exists(isBesideMain);
        bool isCovered =
            !WindowPicture.CanGather
            && !SceneIsCovered
            && Camera.Main is { } main
            && main.Viewport == new Vector4(0, 0, 1, 1);
        if (!clearsLate && !isCovered)
            ClearWindow();
        if (SceneIsCovered)
        {
            full.Forget();
            KeepsPicture = false;
        }
        else
        {
            if (!(KeepsPicture && full.ShowAgain(Camera.Main)))
            {
                LetGoOfIdleTargets();
                Surroundings.Follow();
                foreach (Camera camera in order)
                    Draw(camera);
            }
        }
        // Objects may appear late only while the player drives. Behind a loading screen, and after a picture that stayed, everything
        // is prepared at once. Runs with a fixed time step (for tests) must not depend on timing.
        NewThingsCanWait = !SceneIsCovered && !KeepsPicture && !Clock.IsStepped;
        Gpu.Aim(WindowPicture.Frame);
        Gpu.Gl.Viewport(0, 0, (uint)Window.Size.Width, (uint)Window.Size.Height);
        if (clearsLate)
            ClearWindow();
        Mark("finish");
        PaintOver?.Invoke();
        Mark("interface");
        WindowPicture.Finish();
        if (Measure is not null && WindowPicture.CanGather)
        {
            WindowPicture.Complete();
            Mark("gather");
        }
    }

    /// <summary>
    /// Lowers the resolution of the next frames if frames take too long. With a fixed time step, as in tests, the resolution
    /// stays the same, so that the images don't depend on the computer's speed.
    /// </summary>
    static void ChooseWidth()
    {
        long now = System.Diagnostics.Stopwatch.GetTimestamp();
        if (Clock.IsStepped)
            FrameWidth.Reset();
        else if (!SceneIsCovered)
            FrameWidth.Note(
                System.Diagnostics.Stopwatch.GetElapsedTime(begunAt, now).TotalSeconds,
                Math.Max(1.0 / Clock.TargetFrameRate, Window.ScreenPeriod)
            );
        begunAt = now;
    }

    /// <summary>Whether a camera other than the player's draws into the window.</summary>
    static readonly Predicate<Camera> isBesideMain = static camera =>
        camera.Target is null && camera != Camera.Main;

    static void ClearWindow()
    {
        Gpu.Gl.ClearColor(0, 0, 0, SceneIsCovered || !WindowPicture.CanGather ? 1 : 0);
        Gpu.Gl.Clear(ClearBufferMask.ColorBufferBit);
    }

    /// <summary>Prepares for a scene that is about to be loaded: compiles the shaders that it needed earlier.</summary>
    public static void Expect(string scene)
    {
        if (Clock.IsStepped || !Gpu.IsReady)
            return;
        Forerunner.Begin();
        if (Gpu.IsSoftware)
            ShaderProgram.MakeAhead(CompiledScenes.ProgramsOf(scene) ?? []);
    }

    static Rehearsal? rehearsal;

    /// <summary>
    /// Whether the scene behind the loading screen can be shown without a long halt. Call it in each frame until it returns
    /// true, with the scene fully loaded: on a machine's first run the shaders have to be compiled.
    /// </summary>
    /// <param name="hasLamps">
    /// Whether vehicles may switch on their lamps there. The shaders for that are then compiled, too, as the first headlights
    /// would otherwise halt the game for seconds.
    /// </param>
    public static bool IsPrepared(string scene, bool hasLamps = false)
    {
        // With a fixed time step, as in tests, don't wait for shaders: the number of frames behind the loading screen would
        // depend on the computer's speed.
        if (!SceneIsCovered || Clock.IsStepped)
            return true;
        if (!Gpu.IsSoftware)
            return DrawAhead();
        if (rehearsal is null && Rehearsal.IsWorthIt && CompiledScenes.ProgramsOf(scene) is null)
            rehearsal = new Rehearsal(hasLamps ? DrawInAllLights : DrawCovered);
        if (rehearsal?.Advance() == false)
            return false;
        if (rehearsal is not null)
            CompiledScenes.Add(scene, ShaderProgram.UsedNow);
        rehearsal = null;
        return true;
    }

    /// <summary>
    /// Draws the scene once behind the loading screen, after its shaders are compiled: drivers load meshes and textures, and
    /// finish shaders, only at their first draw. Returns false until that is done.
    /// </summary>
    static bool DrawAhead()
    {
        if (ShaderProgram.AreBeingMade)
            return false;
        DrawCovered();
        full.Forget();
        return true;
    }

    /// <summary>
    /// Draws two frames behind the loading screen, because the second also needs the shaders that combine a frame with the
    /// one before.
    /// </summary>
    static void DrawCovered()
    {
        Begin();
        for (int i = 0; i < 2; i++)
            foreach (Camera camera in Camera.All)
                if (camera.Target is null)
                    Draw(camera);
        shadow?.Forget();
        Gpu.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
    }

    /// <summary>Whether all objects count as lit by lamps, so that the shaders for that are compiled.</summary>
    static bool isAllLit;

    static void DrawInAllLights()
    {
        DrawCovered();
        isAllLit = true;
        try
        {
            DrawCovered();
        }
        finally
        {
            isAllLit = false;
        }
    }

    internal static void DrawOnce(Camera camera)
    {
        if (!Gpu.IsReady || camera.Target is null)
            return;
        Begin();
        bool canWait = NewThingsCanWait;
        // A single image must show everything at once, as no later frame would add what is missing.
        NewThingsCanWait = false;
        Draw(camera);
        NewThingsCanWait = canWait;
        Gpu.Aim(WindowPicture.Frame);
    }

    /// <summary>Saves the window's contents as PNG. Call it between <see cref="Draw"/> and <see cref="Window.Present"/>.</summary>
    public static void SavePicture(string path)
    {
        if (!Gpu.IsReady)
            throw new InvalidOperationException("There is no window to take a picture of");
        (int width, int height) = Window.Size;
        WindowPicture.Complete();
        Gpu.Aim(WindowPicture.Frame);
        ImageTexture.Save(
            path,
            width,
            height,
            ReadPixels(width, height, true),
            SkiaSharp.SKAlphaType.Opaque
        );
    }

    internal static byte[] ReadPixels(int width, int height, bool fromBelow)
    {
        byte[] pixels = new byte[width * height * 4];
        Gpu.Gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
        Gpu.Gl.PixelStore(PixelStoreParameter.PackAlignment, 4);
        fixed (byte* p = pixels)
            Gpu.Gl.ReadPixels(
                0,
                0,
                (uint)width,
                (uint)height,
                PixelFormat.Rgba,
                PixelType.UnsignedByte,
                p
            );
        if (fromBelow)
            for (int low = 0, high = height - 1; low < high; low++, high--)
            for (int x = 0, a = low * width * 4, b = high * width * 4; x < width * 4; x++)
                (pixels[a + x], pixels[b + x]) = (pixels[b + x], pixels[a + x]);
        return pixels;
    }

    /// <summary>Waits until the graphics card has finished the frame, to measure its time.</summary>
    public static void Wait()
    {
        Gpu.Gl.Finish();
        WindowPicture.Complete();
    }

    /// <summary>
    /// Resets the OpenGL state before an image is drawn separately from the normal frame, such as one side of a cube map.
    /// </summary>
    internal static void BeginPart()
    {
        if (valuesLife != Gpu.Life)
            Begin();
        Gpu.ResetState();
    }

    static void Begin()
    {
        measuredAt = System.Diagnostics.Stopwatch.GetTimestamp();
        Gpu.Sweep();
        Gpu.ResetState();
        Work = default;
        pool?.Begin();
        if (valuesLife == Gpu.Life)
            return;
        pool = Gpu.IsSoftware ? null : new MeshPool();
        valuesLife = Gpu.Life;
        valuesBuffer = Gpu.Gl.GenBuffer();
        noise = MakeNoise();
        Surroundings.Begin();
        targets.Clear();
        shadow = null;
        full.Begin();
        NewThingsCanWait = false;
    }

    internal static void Count(int triangles) =>
        Work = (Work.Draws + 1, Work.Triangles + triangles);

    internal static void Mark(string step)
    {
        if (Measure is null)
            return;
        Gpu.Gl.Finish();
        long now = System.Diagnostics.Stopwatch.GetTimestamp();
        Measure(
            step,
            System.Diagnostics.Stopwatch.GetElapsedTime(measuredAt, now).TotalMilliseconds
        );
        measuredAt = now;
    }

    static SceneTarget TargetOf(int width, int height)
    {
        foreach (SceneTarget target in targets)
            if (target.Fits(width, height) && !full.Needs(target))
                return target;
        // Frees render targets of old sizes, which would pile up while a window is being resized.
        if (targets.Count > 5)
            targets.RemoveAt(0);
        SceneTarget made = new(width, height);
        targets.Add(made);
        return made;
    }

    /// <summary>The part of the window or texture that a camera fills, in pixels from its lower left corner.</summary>
    internal static (int X, int Y, int Width, int Height) PartOf(Camera camera)
    {
        (int width, int height) = camera.Target is { } t ? (t.Width, t.Height) : Window.Size;
        return (
            (int)MathF.Round(width * camera.Viewport.X),
            (int)MathF.Round(height * camera.Viewport.Y),
            (int)MathF.Round(width * camera.Viewport.Z),
            (int)MathF.Round(height * camera.Viewport.W)
        );
    }

    internal static void Draw(Camera camera)
    {
        (int x, int y, int width, int height) = PartOf(camera);
        if (width < 1 || height < 1)
            return;
        view.Look(camera, (float)width / height);
        float scale = camera.Target is null ? DrawnScale : 1;
        SceneTarget target = TargetOf(
            Math.Max(1, (int)MathF.Round(width * scale)),
            Math.Max(1, (int)MathF.Round(height * scale))
        );
        if (view.IsMain)
            view.Shift = full.Shift * 2 / new Vector2(target.Width, target.Height);
        DrawScene(target);
        Finish(
            target,
            camera.Target?.Frame ?? WindowPicture.Frame,
            camera.Target is not null,
            x,
            y,
            width,
            height
        );
        camera.Target?.Drawn();
    }

    /// <summary>Draws one side of a cube map as seen from a position, with objects on the given layers only.</summary>
    internal static void DrawSide(
        Vector3 eye,
        Vector3 up,
        Vector3 ahead,
        uint layers,
        uint frame,
        int size
    )
    {
        view.Look(eye, up, ahead, layers);
        SceneTarget target = TargetOf(size, size);
        DrawScene(target);
        Finish(target, frame, true, 0, 0, size, size);
    }

    /// <summary>Four noise patterns, which are painted by whichever thread needs them first.</summary>
    static readonly Lazy<byte[]> grain = new(PaintNoise);

    /// <summary>
    /// Smooth noise from 0 to 255 for code that runs on the processor. The pattern repeats every 256 units of x and y.
    /// </summary>
    internal static byte Grain(int x, int y)
    {
        byte[] noises = grain.Value;
        int at = ((y & 255) * NoiseSide + (x & 255)) * 4;
        return (byte)(noises[at] * 0.6f + noises[at + 1] * 0.4f);
    }

    const int NoiseSide = 256;

    static uint MakeNoise()
    {
        fixed (byte* p = grain.Value)
            return Gpu.MakeTexture(
                NoiseSide,
                NoiseSide,
                InternalFormat.Rgba8,
                PixelFormat.Rgba,
                PixelType.UnsignedByte,
                p,
                repeat: true,
                mipmaps: true
            );
    }

    /// <summary>Paints four tiling noise patterns, from coarse to fine, for clouds, dirt and water.</summary>
    static byte[] PaintNoise()
    {
        const int side = NoiseSide;
        byte[] data = new byte[side * side * 4];
        Parallel.For(
            0,
            4,
            channel =>
            {
                int seed = channel * 977 + 5;
                int first = channel switch
                {
                    0 => 4,
                    1 => 8,
                    2 => 32,
                    _ => 256,
                };
                for (int y = 0; y < side; y++)
                for (int x = 0; x < side; x++)
                {
                    float sum = 0;
                    float weight = 0.5f;
                    float total = 0;
                    for (int cells = first; cells <= side; cells *= 2, weight *= 0.55f)
                    {
                        sum +=
                            weight
                            * Tiling(x * cells / (float)side, y * cells / (float)side, cells, seed);
                        total += weight;
                    }
                    float v = sum / total;
                    if (channel < 2)
                        v = Maths.Clamp01((v - 0.5f) * 1.6f + 0.5f);
                    data[(y * side + x) * 4 + channel] = (byte)(v * 255);
                }
            }
        );
        return data;

        static float Tiling(float x, float y, int cells, int seed)
        {
            int column = (int)x;
            int row = (int)y;
            float u = x - column;
            float v = y - row;
            u = u * u * (3 - 2 * u);
            v = v * v * (3 - 2 * v);
            float At(int i, int j)
            {
                uint h = (uint)(
                    (column + i) % cells * 374761393 + (row + j) % cells * 668265263 + seed * 362437
                );
                h = (h ^ (h >> 13)) * 1274126177u;
                return ((h ^ (h >> 16)) & 0xFFFF) / 65535f;
            }
            return (At(0, 0) * (1 - u) + At(1, 0) * u) * (1 - v)
                + (At(0, 1) * (1 - u) + At(1, 1) * u) * v;
        }
    }
}
