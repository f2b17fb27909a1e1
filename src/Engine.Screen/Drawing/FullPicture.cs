using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// What the player sees, at the window's full size: gathered over several frames, each of which is drawn smaller, with the
/// eye moved by a part of a pixel, and adds its samples to the picture before it.
/// </summary>
sealed class FullPicture
{
    /// <summary>Frames until the eye is back at the same part of a pixel.</summary>
    const int Round = 16;

    /// <summary>Metres, and the cosine of an angle, from which on an eye has jumped between two frames.</summary>
    const float Jump = 8;
    const float Turn = 0.8f;

    /// <summary>How many sizes larger than its samples ask for a texture's copies must be to look sharp in the full picture.</summary>
    public const float Finer = -0.7f;

    /// <summary>
    /// A picture is as sharp as one that was drawn at once when each of its frames has this part of that one's width.
    /// </summary>
    public const float Share = 0.75f;

    /// <summary>Counts the frames.</summary>
    public int Number { get; private set; }

    readonly List<DrawingGroup.Move> moves = [];
    SceneTarget? samples;
    SceneTarget? now;
    SceneTarget? before;
    Sight last;
    bool knowsLast;

    /// <summary>How far the eye is moved in the next frame, in pixels: -0.5 to 0.5.</summary>
    public Vector2 Shift =>
        new(Part(Number % Round + 1, 2) - 0.5f, Part(Number % Round + 1, 3) - 0.5f);

    /// <summary>Numbers from 0 to 1, each in the widest gap between those before it.</summary>
    static float Part(int index, int steps)
    {
        float part = 0;
        for (float weight = 1f / steps; index > 0; index /= steps, weight /= steps)
            part += index % steps * weight;
        return part;
    }

    /// <summary>The next frame is a window's first.</summary>
    public void Begin() => (Number, knowsLast) = (0, false);

    /// <summary>The next frame shows something else.</summary>
    public void Forget() => knowsLast = false;

    /// <summary>Adds a frame with a program in use that makes its samples, and knows the effects on them.</summary>
    public void Add(
        ShaderProgram program,
        SceneTarget frame,
        uint depth,
        View view,
        int width,
        int height,
        int x,
        int y
    )
    {
        Sight sight = new(view);
        bool follows = knowsLast && now!.Fits(width, height) && sight.Follows(last);
        (now, before) = (before, now);
        if (now is null || !now.Fits(width, height))
            now = new SceneTarget(width, height, false);
        if (before is null || !before.Fits(width, height))
            before = new SceneTarget(width, height, false);
        if (samples is not { } old || !old.Fits(frame.Width, frame.Height))
            samples = SceneTarget.OfNumbers(frame.Width, frame.Height);
        DrawingGroup.FindMoves(view, moves);
        Sample(program, frame, depth, view, sight, follows);
        Gather(x, y);
        (last, knowsLast) = (sight, true);
        Number++;
    }

    void Sample(
        ShaderProgram program,
        SceneTarget frame,
        uint depth,
        View view,
        in Sight sight,
        bool follows
    )
    {
        samples!.Use();
        Gpu.Bind(ShaderProgram.Unit("uPicture"), frame.Picture);
        Gpu.Bind(ShaderProgram.Unit("uDepth"), depth);
        Matrix4x4 toWorld = sight.FromPicture;
        Matrix4x4 toLast = last.ToPicture;
        Vector4 shift = new(view.Shift, follows ? 0 : 1, 0);
        program.Set("uShift", shift);
        program.Set(
            "uBack",
            follows ? toWorld * Matrix4x4.CreateTranslation(sight.Eye - last.Eye) * toLast : nowhere
        );
        Gpu.Cover();
        Renderer.Count(1);
        ShaderProgram moved = ShaderProgram.Get("sample", "sample", "MOVED");
        if (follows && moves.Count > 0 && moved.Use())
        {
            moved.Set("uShift", shift);
            Gpu.Gl.Enable(EnableCap.ScissorTest);
            Gpu.Gl.ColorMask(false, false, false, true);
            foreach (DrawingGroup.Move move in moves)
            {
                if (!Cut(move, view, frame))
                    continue;
                Matrix4x4.Invert(From(move.Now, sight.Eye), out Matrix4x4 toOwn);
                toOwn = toWorld * toOwn;
                Matrix4x4 middle = Matrix4x4.CreateTranslation(-move.Box.Centre);
                Vector3 half = move.Box.Size / 2;
                moved.Set("uWithin", toOwn * middle * Matrix4x4.CreateScale(Vector3.One / half));
                moved.Set("uBack", toOwn * From(move.Before, last.Eye) * toLast);
                Gpu.Cover();
                Renderer.Count(1);
            }
            Gpu.Gl.ColorMask(true, true, true, true);
            Gpu.Gl.Disable(EnableCap.ScissorTest);
        }
        Renderer.Mark("samples");
    }

    /// <summary>Puts the full picture together, and into the window with its corner there.</summary>
    void Gather(int x, int y)
    {
        // Drawing it twice at once is cheaper than copying it.
        bool both = (x, y) == (0, 0) && WindowPicture.Fits(now!.Width, now.Height);
        ShaderProgram program = ShaderProgram.Get("gather", "gather", both ? "SHOWN" : "");
        if (!program.Use())
            return;
        if (both)
            WindowPicture.UseWith(now!);
        else
            now!.Use();
        Gpu.Bind(ShaderProgram.Unit("uSamples"), samples!.Picture);
        Gpu.Bind(ShaderProgram.Unit("uBefore"), before!.Picture);
        program.Set("uShift", new Vector4(Shift, Number % 64 * 5.588f, 0));
        Gpu.Cover();
        Renderer.Count(1);
        Renderer.Mark("gather");
        if (!both)
            Show(x, y);
    }

    /// <summary>Far beside the picture before, where nothing is known.</summary>
    static readonly Matrix4x4 nowhere = new(0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 9, 9, 0, 1);

    /// <summary>Near the eye small numbers are exact, wherever in the world that is.</summary>
    static Matrix4x4 From(Matrix4x4 place, Vector3 eye)
    {
        place.Translation -= eye;
        return place;
    }

    /// <summary>Limits drawing to the part of the picture in which a box stands; false if it is out of sight.</summary>
    static bool Cut(DrawingGroup.Move move, View view, SceneTarget frame)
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
        Vector2 size = new(frame.Width, frame.Height);
        // Its edges lie up to two samples farther out.
        low = Vector2.Clamp((low + Vector2.One) / 2 * size - new Vector2(2), Vector2.Zero, size);
        high = Vector2.Clamp((high + Vector2.One) / 2 * size + new Vector2(2), Vector2.Zero, size);
        if (high.X - low.X < 1 || high.Y - low.Y < 1)
            return false;
        Gpu.Gl.Scissor(
            (int)low.X,
            (int)low.Y,
            (uint)(high.X - low.X) + 1,
            (uint)(high.Y - low.Y) + 1
        );
        return true;
    }

    /// <summary>Copies the picture into the window.</summary>
    void Show(int x, int y)
    {
        if (!Gpu.IsSoftware)
        {
            now!.Copy(WindowPicture.Frame, x, y, now.Width, now.Height);
            return;
        }
        // Copying is something that the processor waits for, drawing isn't.
        ShaderProgram program = ShaderProgram.Get("cover", "copy");
        if (!program.Use())
            return;
        Gpu.Aim(WindowPicture.Frame);
        Gpu.Gl.Viewport(x, y, (uint)now!.Width, (uint)now.Height);
        Gpu.Bind(ShaderProgram.Unit("uPicture"), now.Picture);
        program.Set("uCorner", new Vector2(x, y));
        Gpu.Cover();
    }

    /// <summary>Where an eye is and how it looks.</summary>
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

        /// <summary>Whether it may have come here from another one in one frame.</summary>
        public bool Follows(in Sight other) =>
            slope > 0
            && other.slope > 0
            && Vector3.Distance(Eye, other.Eye) < Jump
            && Vector3.Dot(ahead, other.ahead) > Turn;

        /// <summary>From the world's directions to those of the eye.</summary>
        Matrix4x4 Turned => View.Turn(default, right, up, ahead);

        /// <summary>From points beside the eye to the picture.</summary>
        public Matrix4x4 ToPicture => Turned * Gpu.Perspective(slope, aspect, near, far);

        /// <summary>The way back, with depth from -1 to 1.</summary>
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
