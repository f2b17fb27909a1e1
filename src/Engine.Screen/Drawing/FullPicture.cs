using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// The player's view at the window's full size, made by temporal upsampling: each frame is drawn smaller, with the camera
/// shifted by a fraction of a pixel, and adds its samples to the previous image.
/// </summary>
sealed class FullPicture
{
    /// <summary>Number of frames after which the camera's shifts repeat.</summary>
    public const int Round = 16;

    /// <summary>
    /// If the camera moves farther than this between two frames, in metres, it has jumped. It has also jumped if it turns by
    /// an angle whose cosine is below <see cref="Turn"/>.
    /// </summary>
    const float Jump = 8;
    const float Turn = 0.8f;

    /// <summary>
    /// Mipmap bias for reading textures. Frames are drawn smaller than the full image, but their textures must be as sharp as
    /// for the full size.
    /// </summary>
    public static float TextureBias =>
        Gpu.IsSoftware ? -0.9f : MathF.Log2(Renderer.RenderScale) - 0.5f;

    /// <summary>
    /// Height in metres above the ground up to which everything near a vehicle counts as standing still. It includes the
    /// lowest part of the tyres, which does stand still while they roll.
    /// </summary>
    const float LowGrass = 0.12f;

    /// <summary>Number of frames since the window was opened.</summary>
    public int Number { get; private set; }

    readonly List<DrawingGroup.Move> moves = [];
    readonly GatheredFrame[] frames = [new(), new()];
    SceneTarget? samples;
    SceneTarget? now;
    SceneTarget? before;

    /// <summary>
    /// The finished image that is shown in the window. It is sharpened for display, so the next image isn't built from this
    /// one, but from a copy without sharpening.
    /// </summary>
    SceneTarget? shown;
    FullPixels? pixels;
    FullPixels? pixelsBefore;
    readonly Sight[] sights = new Sight[2];
    Sight last;
    bool knowsLast;

    /// <summary>
    /// The framebuffer with the last full image. 0 if the image is put together by the game's own code instead of shaders.
    /// </summary>
    public uint Frame => shown?.Frame ?? 0;

    /// <summary>
    /// Index (0 or 1) at which this frame's data are stored. The last frame's data are at the other index, as they may still
    /// be needed.
    /// </summary>
    public int Parity => Number & 1;

    /// <summary>
    /// Whether the render target holds the last frame, which may still be read. The next frame must then be drawn into
    /// another one.
    /// </summary>
    public bool Needs(SceneTarget scene) =>
        WindowPicture.CanGather && frames[1 - Parity].Scene == scene;

    /// <summary>The last frame's render target; null if the camera has jumped since.</summary>
    public SceneTarget? SceneBefore(View view) =>
        knowsLast && new Sight(view).Follows(last) ? frames[1 - Parity].Scene : null;

    /// <summary>
    /// Passes the depths of the frame before the last one to a view, which uses them to find hidden objects. That frame is
    /// already complete. The new frame may then be drawn into the same render target.
    /// </summary>
    public void LookBack(View view, List<SceneTarget> kept)
    {
        view.Foreground.Forget();
        (GatheredFrame frame, Sight then) = (frames[Parity], sights[Parity]);
        Sight now = new(view);
        if (
            !WindowPicture.CanGather
            || !knowsLast
            || !frames[1 - Parity].Follows
            || !now.Follows(then)
            || frame.Scene is not { } scene
            || !kept.Contains(scene)
            || scene.Uses != frame.Uses
        )
            return;
        view.Foreground.Look(
            scene.Depths!,
            then.FromPicture,
            Matrix4x4.CreateTranslation(then.Eye - now.Eye) * now.ToPicture,
            frame.Shift,
            view
        );
    }

    /// <summary>The camera's shift in the next frame, in pixels: -0.5 to 0.5.</summary>
    public Vector2 Shift =>
        new(Part(Number % Round + 1, 2) - 0.5f, Part(Number % Round + 1, 3) - 0.5f);

    /// <summary>
    /// Returns a number from 0 to 1 for each index. The numbers are spread evenly, however many of them are used (a Halton
    /// sequence). "steps" is the base of the sequence; each base gives different numbers.
    /// </summary>
    static float Part(int index, int steps)
    {
        float part = 0;
        for (float weight = 1f / steps; index > 0; index /= steps, weight /= steps)
            part += index % steps * weight;
        return part;
    }

    /// <summary>Starts counting frames from 0, and ignores earlier ones. Called when a new window was opened.</summary>
    public void Begin() => (Number, knowsLast) = (0, false);

    /// <summary>Makes the next image start without samples from earlier frames, because it shows something else.</summary>
    public void Forget() => knowsLast = false;

    /// <summary>
    /// Combines a newly drawn frame ("scene") with earlier ones to a full image, and draws that into the window with its
    /// corner at x and y. "seen" is the new frame with depth of field, "glow" the light around its bright areas.
    /// </summary>
    public void Add(
        SceneTarget scene,
        SceneTarget seen,
        SceneTarget? glow,
        in PictureEffects effects,
        View view,
        int width,
        int height,
        int x,
        int y
    )
    {
        Sight sight = new(view);
        GatheredFrame frame = frames[Parity];
        (frame.Scene, frame.Seen, frame.Glow, frame.Effects) = (scene, seen, glow, effects);
        frame.Uses = scene.Uses;
        (frame.Shift, frame.Grain) = (view.Shift, Number % 64 * 5.588f);
        frame.Follows = TurnOver(width, height) && knowsLast && sight.Follows(last);
        frame.Back = frame.Follows
            ? sight.FromPicture * Matrix4x4.CreateTranslation(sight.Eye - last.Eye) * last.ToPicture
            : nowhere;
        FindMoves(frame, view, sight);
        frame.ToGround =
            sight.FromPicture
            * Matrix4x4.CreateTranslation(sight.Eye)
            * Renderer.ToHeights(LowGrass);
        if (WindowPicture.CanGather)
            WindowPicture.Gather(frame, pixelsBefore!, pixels!, x, y);
        else if (Sample(frame))
            Gather(frame, x, y);
        (last, knowsLast) = (sight, true);
        sights[Parity] = sight;
        Number++;
    }

    /// <summary>
    /// Makes the latest full image the previous one, and prepares memory for the next. Returns false if there is no previous
    /// image of this size to build on.
    /// </summary>
    bool TurnOver(int width, int height)
    {
        if (WindowPicture.CanGather)
        {
            (pixels, pixelsBefore) = (pixelsBefore, pixels);
            if (pixels?.Fits(width, height) != true)
                pixels = new FullPixels(width, height);
            if (pixelsBefore?.Fits(width, height) == true)
                return true;
            pixelsBefore = new FullPixels(width, height);
            return false;
        }
        (now, before) = (before, now);
        if (now?.Fits(width, height) == true && before?.Fits(width, height) == true)
            return true;
        shown = new SceneTarget(width, height, false);
        now = new SceneTarget(width, height, false);
        before = new SceneTarget(width, height, false);
        now.Pair(shown);
        before.Pair(shown);
        return false;
    }

    void FindMoves(GatheredFrame frame, View view, in Sight sight)
    {
        frame.Moves.Clear();
        DrawingGroup.FindMoves(view, moves);
        if (!frame.Follows)
            return;
        Matrix4x4 toWorld = sight.FromPicture;
        foreach (DrawingGroup.Move move in moves)
        {
            Matrix4x4.Invert(From(move.Now, sight.Eye), out Matrix4x4 toOwn);
            toOwn = toWorld * toOwn;
            // This matrix converts points in the image to positions in the object's box, whose sides are at -1 and 1. The box
            // is enlarged by 4 %, so that pixels along the edge of the object move along with it.
            Matrix4x4 within =
                toOwn
                * Matrix4x4.CreateTranslation(-move.Box.Centre)
                * Matrix4x4.CreateScale(Vector3.One / (move.Box.Size * 0.52f));
            Matrix4x4 back = toOwn * From(move.Before, last.Eye) * last.ToPicture;
            if (Find(move, within, back, view, frame.Scene!) is { } found)
                frame.Moves.Add(found);
        }
    }

    /// <summary>Finds the part of the picture that shows a moving object; null if it is out of sight.</summary>
    static GatheredFrame.Move? Find(
        in DrawingGroup.Move move,
        in Matrix4x4 within,
        in Matrix4x4 back,
        View view,
        SceneTarget scene
    )
    {
        Vector2 low = Vector2.One;
        Vector2 high = -Vector2.One;
        for (int i = 0; i < 8; i++)
        {
            Vector3 corner = new(
                (i & 1) == 0 ? move.Box.Min.X : move.Box.Max.X,
                (i & 2) == 0 ? move.Box.Min.Y : move.Box.Max.Y,
                (i & 4) == 0 ? move.Box.Min.Z : move.Box.Max.Z
            );
            Vector4 at = Vector4.Transform(Vector3.Transform(corner, move.Now), view.ToPicture);
            if (at.W < view.Near)
                (low, high) = (-Vector2.One, Vector2.One);
            else
            {
                Vector2 place = new(at.X / at.W, at.Y / at.W);
                (low, high) = (Vector2.Min(low, place), Vector2.Max(high, place));
            }
        }
        Vector2 size = new(scene.Width, scene.Height);
        // Enlarge the area by two samples on each side, because the object's edges may extend that far.
        low = Vector2.Clamp((low + Vector2.One) / 2 * size - new Vector2(2), Vector2.Zero, size);
        high = Vector2.Clamp((high + Vector2.One) / 2 * size + new Vector2(2), Vector2.Zero, size);
        return high.X - low.X < 1 || high.Y - low.Y < 1
            ? null
            : new GatheredFrame.Move(
                within,
                back,
                (int)low.X,
                (int)low.Y,
                Math.Min((int)high.X + 1, scene.Width),
                Math.Min((int)high.Y + 1, scene.Height)
            );
    }

    static readonly string[] effectPrograms = ["", "GLOW", "RADIAL", "GLOW RADIAL"];

    /// <summary>
    /// Finds the shader program that adds glow, blur and colour effects to a drawn frame, before it is combined with earlier
    /// ones.
    /// </summary>
    static ShaderProgram FindProgram(GatheredFrame frame)
    {
        int effects = (frame.Glow is null ? 0 : 1) + (frame.Effects.RadialBlur > 0 ? 2 : 0);
        // If the program without blur isn't compiled yet and there is no time for that now, use the one with blur, which can
        // also draw sharp images.
        if (
            ShaderProgram.Find("sample", "sample", effectPrograms[effects]) is null
            && ShaderProgram.Find("sample", "sample", effectPrograms[effects | 2]) is not null
            && !Renderer.MayMake()
        )
            effects |= 2;
        return ShaderProgram.Get("sample", "sample", effectPrograms[effects]);
    }

    /// <summary>
    /// Adds glow and colour effects to the newly drawn frame, and stores the result to be combined with the previous full
    /// image. False if the shader isn't ready yet.
    /// </summary>
    bool Sample(GatheredFrame frame)
    {
        ShaderProgram program = FindProgram(frame);
        if (!program.Use())
            return false;
        (SceneTarget scene, PictureEffects effects) = (frame.Scene!, frame.Effects);
        if (samples?.Fits(scene.Width, scene.Height) != true)
            samples = SceneTarget.OfNumbers(scene.Width, scene.Height);
        samples.Use();
        if (frame.Glow is { } glow)
            Gpu.Bind(ShaderProgram.Unit("uGlow"), glow.Picture);
        Gpu.Bind(ShaderProgram.Unit("uPicture"), frame.Seen!.Picture);
        Gpu.Bind(ShaderProgram.Unit("uDepth"), scene.Depth);
        program.Set(
            "uEffects",
            new Vector4(effects.Glow, effects.Vignette, effects.Contrast, effects.Colourful)
        );
        program.Set("uTint", new Vector4(effects.Corners, effects.Brightness));
        program.Set(
            "uTexel",
            new Vector4(1f / scene.Width, 1f / scene.Height, effects.FilmCurve, effects.RadialBlur)
        );
        Vector4 shift = new(frame.Shift, frame.Follows ? 0 : 1, (float)now!.Width / scene.Width);
        program.Set("uShift", shift);
        program.Set("uBack", frame.Back);
        Gpu.Cover();
        Renderer.Count(1);
        ShaderProgram moved = ShaderProgram.Get("sample", "sample", "MOVED");
        if (frame.Moves.Count > 0 && moved.Use())
        {
            moved.Set("uShift", shift);
            moved.Set("uToGround", frame.ToGround);
            TerrainRenderer.Current?.BindHeights();
            Gpu.Gl.Enable(EnableCap.ScissorTest);
            Gpu.Gl.ColorMask(false, false, false, true);
            foreach (GatheredFrame.Move move in frame.Moves)
            {
                Gpu.Gl.Scissor(
                    move.Left,
                    move.Low,
                    (uint)(move.Right - move.Left),
                    (uint)(move.High - move.Low)
                );
                moved.Set("uWithin", move.Within);
                moved.Set("uBack", move.Back);
                Gpu.Cover();
                Renderer.Count(1);
            }
            Gpu.Gl.ColorMask(true, true, true, true);
            Gpu.Gl.Disable(EnableCap.ScissorTest);
        }
        Renderer.Mark("samples");
        return true;
    }

    /// <summary>
    /// Combines the new frame's pixels with the previous full image, and draws the result into the window, with its corner at
    /// x and y.
    /// </summary>
    void Gather(GatheredFrame frame, int x, int y)
    {
        ShaderProgram program = ShaderProgram.Get("gather", "gather");
        if (!program.Use())
            return;
        now!.Use();
        Gpu.Bind(ShaderProgram.Unit("uSamples"), samples!.Picture);
        Gpu.Bind(ShaderProgram.Unit("uBefore"), before!.Picture);
        program.Set("uShift", new Vector4(Shift, frame.Grain, 0));
        Gpu.Cover();
        Renderer.Count(1);
        Renderer.Mark("gather");
        Show(x, y);
    }

    /// <summary>Maps every point to a position far outside the previous image, so that nothing of that is used.</summary>
    static readonly Matrix4x4 nowhere = new(0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 9, 9, 0, 1);

    /// <summary>Makes positions relative to the camera, as large coordinates would lose precision.</summary>
    static Matrix4x4 From(Matrix4x4 place, Vector3 eye)
    {
        place.Translation -= eye;
        return place;
    }

    /// <summary>The part of the window that the last image fills: its corner, width and height.</summary>
    (int, int, int, int) part;

    /// <summary>
    /// Draws the last image into the window again. Returns false if there is none that fills the camera's part of the window.
    /// </summary>
    public bool ShowAgain(Camera? camera)
    {
        if (
            WindowPicture.CanGather
            || shown is null
            || !knowsLast
            || camera is null
            || Renderer.PartOf(camera) != part
        )
            return false;
        Show(part.Item1, part.Item2);
        return true;
    }

    /// <summary>Draws the finished image into the window.</summary>
    void Show(int x, int y)
    {
        part = (x, y, shown!.Width, shown.Height);
        if (!Gpu.IsSoftware)
        {
            shown!.Copy(WindowPicture.Frame, x, y, shown.Width, shown.Height);
            return;
        }
        // With a software renderer, copying waits for unfinished drawing, but drawing the image with a shader doesn't.
        ShaderProgram program = ShaderProgram.Get("cover", "copy");
        if (!program.Use())
            return;
        Gpu.Aim(WindowPicture.Frame);
        Gpu.Gl.Viewport(x, y, (uint)shown!.Width, (uint)shown.Height);
        Gpu.Bind(ShaderProgram.Unit("uPicture"), shown.Picture);
        program.Set("uCorner", new Vector2(x, y));
        Gpu.Cover();
    }

    /// <summary>The camera's place, direction and field of view.</summary>
    readonly struct Sight(View view)
    {
        readonly Vector3 right = view.Right;
        readonly Vector3 up = view.Up;
        readonly Vector3 ahead = view.Ahead;
        readonly float slope = view.Slope;
        readonly float aspect = view.Aspect;
        readonly float near = view.Near;
        readonly float far = view.Far;

        public Vector3 Eye { get; } = view.Eye;

        /// <summary>Whether the camera can have moved here from the other view in a single frame, without a jump.</summary>
        public bool Follows(in Sight other) =>
            slope > 0
            && other.slope > 0
            && Vector3.Distance(Eye, other.Eye) < Jump
            && Vector3.Dot(ahead, other.ahead) > Turn;

        /// <summary>Rotation from the world's directions to those of the camera.</summary>
        Matrix4x4 Turned => View.Turn(default, right, up, ahead);

        /// <summary>Converts positions relative to the camera to points in the image.</summary>
        public Matrix4x4 ToPicture => Turned * Gpu.Perspective(slope, aspect, near, far);

        /// <summary>Converts points in the image, with depth from -1 to 1, back to positions relative to the camera.</summary>
        public Matrix4x4 FromPicture
        {
            get
            {
                float part = (near - far) / (2 * far * near);
                Matrix4x4 shape = new(
                    slope * aspect,
                    0,
                    0,
                    0,
                    0,
                    slope,
                    0,
                    0,
                    0,
                    0,
                    0,
                    part,
                    0,
                    0,
                    1,
                    part * (far + near) / (near - far)
                );
                return shape * Matrix4x4.Transpose(Turned);
            }
        }
    }
}
