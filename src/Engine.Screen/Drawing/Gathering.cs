using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;
using Floats = System.Runtime.Intrinsics.Vector256<float>;
using Pixels = System.Runtime.Intrinsics.Vector256<uint>;

namespace Vostrane.Engine;

/// <summary>
/// Temporal upsampling on the processor, for software renderers: combines a frame with earlier ones to a full image. It does
/// the same as sample.frag and gather.frag, which explain the steps, but handles eight pixels at once and takes a fraction of
/// the driver's time. The alpha of each pixel holds how many samples it has collected: new pixels get sharp sooner, old ones
/// stay smoother.
/// </summary>
sealed unsafe class Gathering
{
    /// <summary>Number of pixels that are handled at once.</summary>
    public const int Lanes = 8;

    /// <summary>Number of rows in a band, the piece of work that a thread takes at a time.</summary>
    const int Band = 24;

    /// <summary>A stored pixel's alpha is the number of samples gathered for it, multiplied by this.</summary>
    const float Counts = 32;

    /// <summary>
    /// The most earlier samples that count for a pixel when a new one is added, in areas where nothing moves. Where
    /// everything moves, the limit is <see cref="MostInMotion"/>.
    /// </summary>
    const float MostAtRest = 6;
    const float MostInMotion = 0.8f;

    /// <summary>Whether this processor has the instructions (AVX2) that this class needs.</summary>
    public static bool IsPossible => Avx2.IsSupported;

    GatheredFrame frame = new();
    SceneTarget scene = null!;
    FullPixels before = null!;
    FullPixels now = null!;

    /// <summary>
    /// The window's texture, into which the finished image is written. It already contains the user interface, which stays on
    /// top of the scene. The image's corner lies at the position <see cref="corner"/>.
    /// </summary>
    DrawnTexture window = null!;
    (int X, int Y) corner;

    /// <summary>
    /// For each column of pixels in the full image: which pixels of the smaller drawn frame lie there. For each row, <see
    /// cref="rows"/> holds the same.
    /// </summary>
    readonly SamplePlaces columns = new();
    readonly SamplePlaces rows = new();

    readonly SceneGlow glow = new();
    bool glows;

    int taken = int.MaxValue / 2;
    int left;

    int Bands => (now.Height + Band - 1) / Band;

    /// <summary>
    /// Sets the frame that is to be combined with the earlier ones, and the images to read and write. Called while the frame
    /// itself is still being drawn.
    /// </summary>
    public void Take(
        GatheredFrame frame,
        FullPixels before,
        FullPixels now,
        DrawnTexture window,
        int x,
        int y
    )
    {
        (this.frame, this.before, this.now) = (frame, before, now);
        (this.window, corner) = (window, (x, y));
        scene = frame.Scene!;
    }

    /// <summary>
    /// Begins to combine the frame with the earlier ones, once it is drawn. From then on, any thread may call <see
    /// cref="Help"/> to do a part of the work.
    /// </summary>
    public void Start()
    {
        columns.Find(now.Width, scene.Width, frame.Shift.X);
        rows.Find(now.Height, scene.Height, frame.Shift.Y);
        glows = frame.Effects.Glow > 0 && scene.Width >= SceneGlow.Side;
        if (glows)
            glow.Make(scene.Colours, frame.Effects.GlowsFrom);
        left = Bands;
        Volatile.Write(ref taken, 0);
    }

    /// <summary>
    /// Works on bands of the image until none is left to start. Returns true only on the thread that finishes the last band.
    /// </summary>
    public bool Help(ref SampleRows? own)
    {
        bool isWhole = false;
        int band;
        while ((band = Interlocked.Increment(ref taken) - 1) < Bands)
        {
            if (own?.Below.Width != scene.Width)
                own = new SampleRows(scene.Width);
            int known = int.MinValue;
            for (int y = band * Band; y < Math.Min((band + 1) * Band, now.Height); y++)
            {
                int first = rows.First[y];
                if (first != known)
                {
                    if (first == known + 1)
                        own.MoveUp();
                    else
                        Sample(first, own.Below);
                    Sample(Math.Min(first + 1, scene.Height - 1), own.Above);
                    known = first;
                }
                Gather(y, own);
            }
            isWhole = Interlocked.Decrement(ref left) == 0;
        }
        return isWhole;
    }

    void Sample(int y, SampleRow row)
    {
        row.Read(frame.Seen!.Colours, scene.Depths!, y);
        if (glows)
            row.ReadGlow(glow, y);
        float height = (y + 0.5f) / scene.Height * 2 - 1;
        FindWays(height, row);
        foreach (GatheredFrame.Move move in frame.Moves)
            if (y >= move.Low && y < move.High)
                FindWays(move, height, row);
        FindColours(y, height, row);
    }

    /// <summary>
    /// Finds where the points seen in one row of the frame lie in another space: in the last frame, or in the box of a moving
    /// object. The matrix leads there from the point's place and depth in this frame.
    /// </summary>
    readonly struct Line(Matrix4x4 m, Vector2 shift, float height)
    {
        readonly Vector4 start = Vector4.Transform(
            new Vector4(-shift.X, height - shift.Y, -1, 1),
            m
        );
        readonly Vector4 step = new(m.M11, m.M12, m.M13, m.M14);
        readonly Vector4 deep = 2 * new Vector4(m.M31, m.M32, m.M33, m.M34);

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        public Floats At(int part, Floats x, Floats depth) =>
            x * step[part] + (depth * deep[part] + Vector256.Create(start[part]));
    }

    /// <summary>Horizontal positions in the image of eight neighbouring samples, from -1 to 1.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Floats PlacesFrom(int x) =>
        (Floats.Indices + Vector256.Create(x + 0.5f)) * (2f / scene.Width) - Floats.One;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void FindWays(float height, SampleRow row)
    {
        Line back = new(frame.Back, frame.Shift, height);
        for (int x = 0; x < scene.Width; x += Lanes)
        {
            (Floats wayX, Floats wayY) = Way(back, x, height, Vector256.Load(row.Depth + x));
            wayX.Store(row.WayX + x);
            wayY.Store(row.WayY + x);
        }
    }

    /// <summary>Finds the motion of pixels that lie in a moving object's box.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void FindWays(in GatheredFrame.Move move, float height, SampleRow row)
    {
        Line within = new(move.Within, frame.Shift, height);
        Line back = new(move.Back, frame.Shift, height);
        for (int x = move.Left; x < move.Right; x += Lanes)
        {
            Floats place = PlacesFrom(x);
            Floats depth = Vector256.Load(row.Depth + x);
            Floats end = within.At(3, place, depth);
            Floats isIn =
                Vector256.LessThanOrEqual(Vector256.Abs(within.At(0, place, depth)), end)
                & Vector256.LessThanOrEqual(Vector256.Abs(within.At(1, place, depth)), end)
                & Vector256.LessThanOrEqual(Vector256.Abs(within.At(2, place, depth)), end);
            (Floats wayX, Floats wayY) = Way(back, x, height, depth);
            Vector256
                .ConditionalSelect(isIn, wayX, Vector256.Load(row.WayX + x))
                .Store(row.WayX + x);
            Vector256
                .ConditionalSelect(isIn, wayY, Vector256.Load(row.WayY + x))
                .Store(row.WayY + x);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    (Floats X, Floats Y) Way(in Line back, int x, float height, Floats depth)
    {
        Floats place = PlacesFrom(x);
        // Perspective division: multiplying by 1 / distance gives the position in the previous image. Points behind the
        // camera get a huge value, which puts them far outside the image.
        Floats share =
            Floats.One / Vector256.MaxNative(back.At(3, place, depth), Vector256.Create(1e-6f));
        return (
            (back.At(0, place, depth) * share - (place - Vector256.Create(frame.Shift.X)))
                * (0.5f * now.Width),
            (back.At(1, place, depth) * share - Vector256.Create(height - frame.Shift.Y))
                * (0.5f * now.Height)
        );
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void FindColours(int y, float height, SampleRow row)
    {
        bool hasRoom = y >= SlantingEdges.Reach && y + SlantingEdges.Reach < scene.Height;
        for (int x = 0; x < scene.Width; x += Lanes)
        {
            Pixels here = Vector256.Load(row.Here + x);
            Pixels left = Vector256.Load(row.Here + x - 1);
            Pixels right = Vector256.Load(row.Here + x + 1);
            Pixels below = Vector256.Load(row.Below + x);
            Pixels above = Vector256.Load(row.Above + x);
            Pixels a = Vector256.Load(row.Below + x - 1);
            Pixels b = Vector256.Load(row.Below + x + 1);
            Pixels c = Vector256.Load(row.Above + x - 1);
            Pixels d = Vector256.Load(row.Above + x + 1);

            // Transparent effects such as smoke are marked by an alpha of 1 or 2. This finds them in the pixel and its
            // neighbours.
            Pixels alpha = Least(
                Least(Least(Lower(here), Lower(left)), Least(Lower(right), Lower(below))),
                Least(Least(Lower(above), Lower(a)), Least(Lower(b), Least(Lower(c), Lower(d))))
            );
            Floats veil =
                Vector256.LessThan(alpha >>> 24, Vector256.Create(2u)).AsSingle() & Floats.One;

            Pixels leastBeside = Least(here, Least(Least(left, right), Least(below, above)));
            Pixels mostBeside = Most(here, Most(Most(left, right), Most(below, above)));
            Rgb least = Rgb.Of(leastBeside);
            Rgb most = Rgb.Of(mostBeside);
            const float Third = 1 / 3f;
            Floats range = (most - least).Sum(Third, Third, Third);
            Floats calm =
                Rgb.Within(
                    Vector256.Create(1.3f)
                        - range * 4 / (most.Sum(Third, Third, Third) + Vector256.Create(51f)),
                    Floats.Zero,
                    Floats.One
                ) * (Floats.One - veil);
            Floats corners = Vector256.MaxNative(Vector256.Create(0.5f), veil);
            least = Rgb.Mix(
                least,
                Rgb.Of(Least(leastBeside, Least(Least(a, b), Least(c, d)))),
                corners
            );
            most = Rgb.Mix(most, Rgb.Of(Most(mostBeside, Most(Most(a, b), Most(c, d)))), corners);

            Rgb own = Rgb.Of(here);
            Floats moves = Moves(Vector256.Load(row.WayX + x), Vector256.Load(row.WayY + x));
            if (hasRoom && moves != Floats.Zero)
            {
                Floats share = SlantingEdges.Find(
                    frame.Seen!.Colours,
                    x,
                    y,
                    here,
                    left,
                    right,
                    below,
                    above,
                    out Pixels neighbour
                );
                own = Rgb.Mix(own, Rgb.Of(neighbour), share * moves);
            }
            Floats quarter = Vector256.Create(0.25f);
            Rgb around = Rgb.Sum(left, right, below, above) * quarter;
            Rgb even = (own + around + around + Rgb.Sum(a, b, c, d) * quarter) * quarter;
            Rgb apart = own - around;
            Floats alone =
                (Vector256.Abs(apart.R) + Vector256.Abs(apart.G) + Vector256.Abs(apart.B))
                * Third
                / (range + Vector256.Create(2.55f));
            // Sharpen more where nothing moves: there several samples are averaged, while moving parts show each one by
            // itself.
            Floats sharper = calm * (Vector256.Create(1.2f) - moves * 0.3f);
            Rgb fine = (
                own + apart * (sharper - alone * alone * (sharper + Vector256.Create(0.5f)))
            ).Within(least, most);
            fine = frame.Follows ? Rgb.Mix(fine, even, veil) : own;

            Change change = ChangeOf(x, y, height, row);
            change.Of(fine).Pack(Floats.Zero).Store(row.Own + x);
            change.Of(least).Pack(Floats.Zero).Store(row.Least + x);
            change.Of(most).Pack(Floats.Zero).Store(row.Most + x);
        }
    }

    /// <summary>How much each pixel moves: 0 if it stays in place, 1 if it moves by most of a pixel or more.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Floats Moves(Floats wayX, Floats wayY) =>
        Vector256.MinNative((wayX * wayX + wayY * wayY) * 2, Floats.One);

    /// <summary>
    /// How fast each pixel moves: like <see cref="Moves"/>, but 1 is only reached at twice the speed. Slower objects, such as
    /// the vehicle that the camera follows, keep more of their earlier samples, so that their edges stay smooth.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Floats Hurries(Floats wayX, Floats wayY) =>
        Vector256.MinNative((wayX * wayX + wayY * wayY) * 0.5f, Floats.One);

    /// <summary>
    /// Colour grading for eight pixels. The values are factors and offsets for their colours: contrast ("share") and
    /// brightness ("more"), then saturation ("colourful" and "grey"), and the tint of the image's corners.
    /// </summary>
    readonly struct Change(Rgb share, Rgb more, Floats colourful, Floats grey, Rgb tint)
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        public Rgb Of(Rgb colour)
        {
            colour = colour * share + more;
            return colour * colourful + (tint + colour.Sum(0.3f, 0.6f, 0.1f) * grey);
        }
    }

    // This isn't a part of FindColours, its only caller: in so long a method the compiler would run out of processor
    // registers.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    Change ChangeOf(int x, int y, float height, SampleRow row)
    {
        PictureEffects effects = frame.Effects;
        Floats contrast = Vector256.Create(effects.Contrast);
        Floats place = PlacesFrom(x);
        Floats square = place * place + Vector256.Create(height * height);
        Rgb share = new(contrast, contrast, contrast);
        Rgb more = default;
        if (effects.RadialBlur > 0)
        {
            Floats far = square * (-0.0144f * effects.RadialBlur * effects.RadialBlur);
            Floats stepX = place * far * scene.Width;
            Floats stepY = far * (height * scene.Height);
            Floats blurred = Rgb.Within(
                Vector256.Sqrt(stepX * stepX + stepY * stepY) * 2.5f - Vector256.Create(0.5f),
                Floats.Zero,
                Vector256.Create(0.85f)
            );
            if (blurred != Floats.Zero)
            {
                share *= Floats.One - blurred;
                more =
                    (
                        Square(stepX, stepY, x - 1, y)
                        + Square(stepX * 2.3f, stepY * 2.3f, x, y - 1)
                        + Square(stepX * 3.7f, stepY * 3.7f, x, y)
                        + Square(stepX * 5, stepY * 5, x - 1, y - 1)
                    ) * (blurred * (1 / 16f));
            }
        }
        if (glows)
        {
            Rgb shine = Shine(x, row) * Vector256.Create(effects.Glow / 255);
            more += shine * (Rgb.White - more);
            share -= share * shine;
        }
        more =
            more * contrast
            + Vector256.Create(127.5f * (1 - effects.Contrast) + 255 * effects.Brightness);
        Floats corner = Rgb.Within(
            (square - Vector256.Create(0.35f)) * (1 / 1.55f),
            Floats.Zero,
            Floats.One
        );
        corner *= corner * (Vector256.Create(3f) - corner - corner) * effects.Vignette;
        Floats colourful = (Floats.One - corner) * effects.Colourful;
        Rgb tint = new(
            corner * (255 * effects.Corners.X),
            corner * (255 * effects.Corners.Y),
            corner * (255 * effects.Corners.Z)
        );
        return new Change(share, more, colourful, Floats.One - corner - colourful, tint);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Pixels Least(Pixels p, Pixels q) => Vector256.Min(p.AsByte(), q.AsByte()).AsUInt32();

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Pixels Most(Pixels p, Pixels q) => Vector256.Max(p.AsByte(), q.AsByte()).AsUInt32();

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Pixels Lower(Pixels p) => (p.AsByte() - Vector256<byte>.One).AsUInt32();

    /// <summary>The glow of bright areas, for eight neighbouring samples.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Rgb Shine(int x, SampleRow row)
    {
        Floats at = Rgb.Within(
            (Floats.Indices + Vector256.Create(x + 0.5f)) * (1f / SceneGlow.Side)
                - Vector256.Create(0.5f),
            Floats.Zero,
            Vector256.Create(glow.Width - 1f)
        );
        Floats column = Vector256.Floor(at);
        int first = (int)column[0];
        Vector256<int> left = Vector256.ConvertToInt32Native(column) - Vector256.Create(first);
        Vector256<int> right = left + Vector256<int>.One;
        Floats red = Vector256.Load(row.GlowRed + first);
        Floats green = Vector256.Load(row.GlowGreen + first);
        Floats blue = Vector256.Load(row.GlowBlue + first);
        return Rgb.Mix(
            new Rgb(Pick(red, left), Pick(green, left), Pick(blue, left)),
            new Rgb(Pick(red, right), Pick(green, right), Pick(blue, right)),
            at - column
        );
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Floats Pick(Floats from, Vector256<int> which) => Avx2.PermuteVar8x32(from, which);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Pixels Pick(Pixels from, Vector256<int> which) =>
        Avx2.PermuteVar8x32(from, which.AsUInt32());

    /// <summary>For eight neighbouring pixels of the drawn frame: the sum of the 2 x 2 pixels at an offset from each.</summary>
    /// <param name="stepsX">The offset to the right, in steps of two pixels.</param>
    /// <param name="stepsY">The offset upwards, likewise.</param>
    /// <param name="x">The first of the eight pixels.</param>
    /// <param name="y">Their row.</param>
    Rgb Square(Floats stepsX, Floats stepsY, int x, int y)
    {
        DrawnTexture picture = frame.Seen!.Colours;
        Floats column = Rgb.Within(
            Vector256.Round(stepsX) * 2 + (Floats.Indices + Vector256.Create((float)x)),
            Floats.Zero,
            Vector256.Create(picture.Width - 2f)
        );
        Floats line = Rgb.Within(
            Vector256.Round(stepsY) * 2 + Vector256.Create((float)y),
            Floats.Zero,
            Vector256.Create(picture.Height - 2f)
        );
        int length = picture.Stride / sizeof(uint);
        Vector256<int> at =
            Vector256.ConvertToInt32Native(line) * length + Vector256.ConvertToInt32Native(column);
        (Pixels a, Pixels b) = Pairs(picture.Row(0), at);
        (Pixels c, Pixels d) = Pairs(picture.Row(1), at);
        return Rgb.Sum(a, b, c, d);
    }

    /// <summary>Reads eight pixels at any positions, and the eight pixels to their right.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static (Pixels Left, Pixels Right) Pairs(uint* from, Vector256<int> at)
    {
        // The shuffles below never move values between the two halves of a vector. With the indices in the order 0 1 4 5 2 3
        // 6 7 the results end up in sequence.
        Vector256<int> order = Avx2.Permute4x64(at.AsInt64(), 0b11_01_10_00).AsInt32();
        Floats p = Avx2.GatherVector256((long*)from, order.GetLower(), 4).AsSingle();
        Floats q = Avx2.GatherVector256((long*)from, order.GetUpper(), 4).AsSingle();
        return (
            Avx.Shuffle(p, q, 0b10_00_10_00).AsUInt32(),
            Avx.Shuffle(p, q, 0b11_01_11_01).AsUInt32()
        );
    }

    /// <summary>Reads eight pixels of the previous image, those to their right, and the same in the row above.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    (Pixels, Pixels, Pixels, Pixels) SquaresBefore(Vector256<int> at)
    {
        int width = before.Width;
        int start = at[0];
        Vector256<int> which = at - Vector256.Create(start);
        // Nearly always the pixels lie side by side in one row and can be read together. Reading each one by itself takes far
        // longer.
        if (Vector256.LessThanAll(which.AsUInt32(), Vector256.Create((uint)Lanes)))
        {
            uint* from = before.First + start;
            return (
                Pick(Vector256.Load(from), which),
                Pick(Vector256.Load(from + 1), which),
                Pick(Vector256.Load(from + width), which),
                Pick(Vector256.Load(from + width + 1), which)
            );
        }
        (Pixels a, Pixels b) = Pairs(before.First, at);
        (Pixels c, Pixels d) = Pairs(before.First + width, at);
        return (a, b, c, d);
    }

    /// <summary>
    /// For eight blocks of 2 x 2 pixels in the previous image: the sum of four pixels beside each block (left and right), and
    /// the sum of four pixels above and below it.
    /// </summary>
    /// <param name="at">The indices of the blocks' lower left pixels.</param>
    /// <param name="inside">
    /// The sum of each block's own pixels. It is returned for both results if a block touches the image's border, where
    /// neighbours are missing.
    /// </param>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    (Rgb Beside, Rgb OverAndUnder) SidesBefore(Vector256<int> at, Rgb inside)
    {
        int width = before.Width;
        int start = at[0];
        Vector256<int> which = at - Vector256.Create(start);
        // If one of the blocks touches the image's border, some neighbours are missing. The sums of the blocks themselves are
        // returned instead.
        if (
            Vector256.LessThanAny(at, Vector256.Create(width + 1))
            || Vector256.GreaterThanAny(at, Vector256.Create(width * (before.Height - 2) - 1))
        )
            return (inside, inside);
        uint* from = before.First;
        Rgb beside;
        Rgb overAndUnder;
        if (Vector256.LessThanAll(which.AsUInt32(), Vector256.Create((uint)Lanes)))
        {
            from += start;
            uint* above = from + width;
            beside = Rgb.Sum(
                Pick(Vector256.Load(from - 1), which),
                Pick(Vector256.Load(from + 2), which),
                Pick(Vector256.Load(above - 1), which),
                Pick(Vector256.Load(above + 2), which)
            );
            overAndUnder = Rgb.Sum(
                Pick(Vector256.Load(from - width), which),
                Pick(Vector256.Load(from - width + 1), which),
                Pick(Vector256.Load(above + width), which),
                Pick(Vector256.Load(above + width + 1), which)
            );
        }
        else
        {
            (Pixels a, _) = Pairs(from - 1, at);
            (_, Pixels b) = Pairs(from + 1, at);
            (Pixels c, _) = Pairs(from + width - 1, at);
            (_, Pixels d) = Pairs(from + width + 1, at);
            beside = Rgb.Sum(a, b, c, d);
            (a, b) = Pairs(from - width, at);
            (c, d) = Pairs(from + 2 * width, at);
            overAndUnder = Rgb.Sum(a, b, c, d);
        }
        return (beside, overAndUnder);
    }

    /// <summary>Calculates a row of the full image.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Gather(int y, SampleRows samples)
    {
        int width = now.Width;
        uint* to = now.First + y * width;
        uint* shown = window.Row(corner.Y + y) + corner.X;
        SampleRow row = rows.Nearest[y] == rows.First[y] ? samples.Below : samples.Above;
        Floats lastX = Vector256.Create(width - 1f);
        Floats lastY = Vector256.Create(now.Height - 1f);
        Floats half = Vector256.Create(0.5f);
        Floats full = Vector256.Create(255f);
        Floats upwards = Vector256.Create(rows.Part[y]);
        Floats nearby = Vector256.Create(rows.Tells[y]);
        Floats grainY = Vector256.Create((y + 0.5f + frame.Grain) * 0.00583715f);
        fixed (int* nearest = columns.Nearest)
        fixed (float* tell = columns.Tells)
        fixed (int* firsts = columns.First)
        fixed (float* parts = columns.Part)
            // The row's last group of pixels is moved back so that it ends with the row. It then overlaps the group before.
            for (int at = 0; at < width; at += Lanes)
            {
                int x = Math.Min(at, width - Lanes);
                int first = nearest[x];
                Vector256<int> which = Vector256.Load(nearest + x) - Vector256.Create(first);
                Pixels known = Pick(Vector256.Load(row.Own + first), which);

                Floats wayX = Pick(Vector256.Load(row.WayX + first), which);
                Floats wayY = Pick(Vector256.Load(row.WayY + first), which);
                Floats moves = Moves(wayX, wayY);
                Floats hurries = Hurries(wayX, wayY);
                Floats wasX = wayX + (Floats.Indices + Vector256.Create((float)x));
                Floats wasY = wayY + Vector256.Create((float)y);
                Floats insideX = Rgb.Within(wasX, Floats.Zero, lastX);
                Floats insideY = Rgb.Within(wasY, Floats.Zero, lastY);
                Floats isKnown =
                    Vector256.LessThanOrEqual(Vector256.Abs(wasX - insideX), half)
                    & Vector256.LessThanOrEqual(Vector256.Abs(wasY - insideY), half);
                Floats column = Vector256.Floor(insideX);
                Floats line = Vector256.Floor(insideY);
                Floats partX = insideX - column;
                Floats partY = insideY - line;
                Vector256<int> there =
                    Vector256.ConvertToInt32Native(line) * width
                    + Vector256.ConvertToInt32Native(column);
                (Pixels a, Pixels b, Pixels c, Pixels d) = SquaresBefore(there);
                Rgb square = Rgb.Sum(a, b, c, d);
                (Rgb beside, Rgb overAndUnder) = SidesBefore(there, square);
                // Sharpen the previous image a little. When it moves it is read between its pixels, which would otherwise
                // make it softer with each frame.
                Rgb old =
                    Rgb.Mix(
                        Rgb.Mix(Rgb.Of(a), Rgb.Of(b), partX),
                        Rgb.Mix(Rgb.Of(c), Rgb.Of(d), partX),
                        partY
                    )
                    + (square - beside) * (partX * (Floats.One - partX) * 0.175f)
                    + (square - overAndUnder) * (partY * (Floats.One - partY) * 0.175f);
                Rgb detail = (square + square - beside - overAndUnder) * Vector256.Create(0.085f);

                // To avoid ghost images, the previous colour is kept within the range of the new samples. The faster a pixel
                // moves, the fewer samples around it count.
                SamplesAround around = new(samples, firsts + x);
                Rgb least = Rgb.Of(Pick(Vector256.Load(row.Least + first), which));
                Rgb most = Rgb.Of(Pick(Vector256.Load(row.Most + first), which));
                if (hurries != Floats.Zero)
                {
                    least = Rgb.Mix(least, around.Least, hurries);
                    most = Rgb.Mix(most, around.Most, hurries);
                }
                Rgb beyond = (most - least) * (Vector256.Create(0.4f) - hurries * 0.3f);
                least -= beyond;
                most += beyond;
                Rgb fitting = old.Within(least, most);
                Floats wrong = Vector256.MinNative(
                    (old - fitting).Size() / ((most - least).Size() + Vector256.Create(10f)),
                    Floats.One
                );
                Floats gathered = Vector256.MinNative(
                    Rgb.Byte(a >>> 24) * (1 / Counts) * (Floats.One - wrong),
                    Vector256.Create(MostAtRest) - hurries * (MostAtRest - MostInMotion)
                );
                gathered = Vector256.ConditionalSelect(isKnown, gathered, Floats.Zero);

                // How new a pixel is: 1 if nothing is known about it from earlier frames, 0 once two samples are gathered.
                // New or moving pixels get a mixture of all samples around them, others only the nearest sample.
                Floats isNew = Floats.One - Vector256.MinNative(gathered * 0.5f, Floats.One);
                Floats near =
                    nearby * Vector256.Load(tell + x) + Vector256.Create(0.02f) + moves * 0.4f;
                near += (Vector256.Create(0.6f) - near) * isNew;
                Rgb own = Rgb.Mix(
                    Rgb.Of(known),
                    around.At(Vector256.Load(parts + x), upwards),
                    Vector256.MaxNative(isNew, moves)
                );
                Floats all = gathered + near;
                Rgb colour = Rgb.Mix(fitting, own, near / all);

                Floats grain = Fraction(
                    Fraction(
                        (Floats.Indices + Vector256.Create(x + 0.5f + frame.Grain)) * 0.06711056f
                            + grainY
                    ) * 52.9829189f
                );
                (colour + (grain - half)).Pack(all * Counts).Store(to + x);

                // Sharpens only the shown picture: the stored one would get sharper with each frame.
                Floats between = Vector256.MinNative(
                    (partX * (Floats.One - partX) + partY * (Floats.One - partY)) * 3,
                    Floats.One
                );
                Pixels picture = (colour + detail * (between * gathered / (gathered + Floats.One)))
                    .Within(least, most)
                    .Pack(full);

                Pixels over = Vector256.Load(shown + x);
                if ((over >>> 24) != Pixels.Zero)
                {
                    Floats through = Floats.One - Rgb.Byte(over >>> 24) * (1 / 255f);
                    picture = (Rgb.Of(picture) * through + Rgb.Of(over)).Pack(full);
                }
                picture.Store(shown + x);
            }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Floats Fraction(Floats number) => number - Vector256.Floor(number);
}
