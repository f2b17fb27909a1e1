using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>A map with the player on it: a round part that turns with him, or the whole map with north at its top.</summary>
public sealed class MapView : Widget
{
    const float Rim = 5;

    static readonly SKPaint ground = new() { IsAntialias = true };

    [NotCopied]
    KeptPicture? piece;

    [NotCopied]
    KeptPicture? self;

    /// <summary>The map's image, with north at its top.</summary>
    public ImageTexture? Map { get; set; }

    /// <summary>The length of the map's side in metres.</summary>
    public float Size { get; set; } = 1024;

    /// <summary>The visible width in metres; 0 shows the whole map.</summary>
    public float Span { get; set; } = 260;

    /// <summary>The player's position, in metres east and north of the map's lower left corner.</summary>
    public Vector2 Place { get; set; }

    /// <summary>The player's direction in degrees: 0 is north, 90 east.</summary>
    public float Heading { get; set; }

    /// <summary>Positions of the computer-driven rivals in a race or derby, in metres like the player's.</summary>
    [field: NotCopied]
    public List<Vector2> Others { get; } = [];

    /// <summary>
    /// Coloured circles on the map, each with its centre and its radius in metres. They mark areas in which a crate is
    /// hidden, derby zones, and zones in which no vehicle can be winched.
    /// </summary>
    [field: NotCopied]
    public List<(Vector2 Place, float Radius, Color Colour)> Finds { get; } = [];

    /// <summary>Icons on the map with their positions. Later ones are painted over earlier ones.</summary>
    [field: NotCopied]
    public List<MapSign> Signs { get; } = [];

    /// <summary>The place that the player points at, marked by a ring on the whole map; null if there is none.</summary>
    public Vector2? Pointed { get; set; }

    /// <summary>The line of the running mission's route, from the player to the next stops. Empty without such a mission.</summary>
    [field: NotCopied]
    public List<Vector2> Way { get; } = [];

    static readonly SKColor other = new(255, 88, 66);

    internal override Vector2 Measure(float width) => new(220);

    protected internal override void OnDestroyed()
    {
        piece?.Dispose();
        self?.Dispose();
    }

    /// <summary>How much larger than its frame the whole map is shown, from 1 to <see cref="MostZoom"/>.</summary>
    float zoom = 1;
    const float MostZoom = 6;

    /// <summary>How far the enlarged map is moved left and up, in widths and heights of its frame.</summary>
    Vector2 shift;

    /// <summary>The area that the whole map takes up, of which only the part inside its frame is seen.</summary>
    Rect Whole
    {
        get
        {
            Rect inner = Area.Rect.Grown(-Rim);
            return new Rect(
                inner.X - shift.X * inner.Width,
                inner.Y - shift.Y * inner.Height,
                inner.Width * zoom,
                inner.Height * zoom
            );
        }
    }

    /// <summary>Enlarges the whole map around a point, given in canvas units, or makes it smaller again.</summary>
    /// <param name="steps">Steps of the mouse wheel; positive ones enlarge the map.</param>
    public void ZoomAt(Vector2 point, float steps)
    {
        const float step = 1.25f;
        Rect inner = Area.Rect.Grown(-Rim);
        Vector2 part = new((point.X - inner.X) / inner.Width, (point.Y - inner.Y) / inner.Height);
        float next = Math.Clamp(zoom * MathF.Pow(step, steps), 1, MostZoom);
        shift = Vector2.Clamp(
            (shift + part) * (next / zoom) - part,
            Vector2.Zero,
            new Vector2(next - 1)
        );
        zoom = next;
    }

    public void ShowAll() => (zoom, shift) = (1, Vector2.Zero);

    /// <summary>
    /// The place that lies below a point on the whole map, such as that of a click. The point is in canvas units, the place in
    /// metres.
    /// </summary>
    public Vector2 PlaceAt(Vector2 point)
    {
        Rect whole = Whole;
        return new Vector2(point.X - whole.X, whole.Bottom - point.Y) * (Size / whole.Width);
    }

    /// <summary>The position of a place on the whole map, in canvas units.</summary>
    Vector2 PointOf(Vector2 place)
    {
        Rect whole = Whole;
        Vector2 part = Vector2.Clamp(place / Size, Vector2.Zero, Vector2.One);
        return new(whole.X + part.X * whole.Width, whole.Bottom - part.Y * whole.Height);
    }

    /// <summary>Radius of an icon on the whole map in canvas units, and the least distance from one icon's middle to the next.</summary>
    const float SignRadius = 11;
    const float SignGap = 2 * SignRadius + 5;

    /// <summary>
    /// The positions of all icons on the whole map, in canvas units. Icons that would cover each other are moved apart, so that
    /// each can be seen and clicked.
    /// </summary>
    Vector2[] SpreadSigns()
    {
        // Icons in a row push each other outwards step by step; a dozen of them come to rest within this number of steps.
        const int steps = 80;
        const float part = 0.4f;
        Vector2[] spots = [.. Signs.Select(sign => PointOf(sign.Place))];
        Vector2[] next = new Vector2[spots.Length];
        bool overlap = true;
        for (int step = 0; step < steps && overlap; step++)
        {
            overlap = false;
            for (int i = 0; i < spots.Length; i++)
            {
                next[i] = spots[i];
                foreach (Vector2 other in spots)
                {
                    Vector2 apart = spots[i] - other;
                    float distance = apart.Length();
                    if (distance is 0 or >= SignGap - 0.5f)
                        continue;
                    next[i] += apart * (part * (SignGap - distance) / distance);
                    overlap = true;
                }
            }
            (spots, next) = (next, spots);
        }
        return spots;
    }

    /// <summary>The icon at a point on the whole map, such as that of a click, in canvas units; null if there is none.</summary>
    public MapSign? SignAt(Vector2 point)
    {
        const float reach = 20;
        int nearest = -1;
        Vector2[] spots = SpreadSigns();
        for (int i = 0; i < spots.Length; i++)
            if (
                Vector2.Distance(spots[i], point)
                < (nearest < 0 ? reach : Vector2.Distance(spots[nearest], point))
            )
                nearest = i;
        return nearest < 0 ? null : Signs[nearest];
    }

    /// <summary>
    /// The one of these places to which an arrow key leads on the whole map: the nearest in its direction. It is chosen by where
    /// the icons are seen, which may have been moved apart. Null if there is none on that side.
    /// </summary>
    /// <param name="way">The direction on the screen, where y is down.</param>
    public Vector2? Next(IEnumerable<Vector2> places, Vector2 from, Vector2 way)
    {
        // Distance aside counts more than distance ahead, so that a row of places is followed to its end.
        const float aside = 2;
        const float steepest = 1.5f;
        Vector2[] spots = SpreadSigns();
        Vector2 start = SpotOf(from);
        return places
            .Select(place => (Place: place, Way: SpotOf(place) - start))
            .Select(one =>
                (
                    one.Place,
                    Ahead: Vector2.Dot(one.Way, way),
                    Aside: MathF.Abs(one.Way.X * way.Y - one.Way.Y * way.X)
                )
            )
            .Where(static one => one.Ahead > 1 && one.Aside <= steepest * one.Ahead)
            .OrderBy(static one => one.Ahead + aside * one.Aside)
            .Select(static one => (Vector2?)one.Place)
            .FirstOrDefault();

        Vector2 SpotOf(Vector2 place) =>
            Signs.FindIndex(sign => sign.Place == place) is >= 0 and var at
                ? spots[at]
                : PointOf(place);
    }

    internal override void Paint(Painter painter)
    {
        Rect r = Area.Rect;
        if (Span <= 0)
        {
            PaintWhole(painter, r);
            return;
        }
        // Heading and position are rounded to steps too small to be seen on such a small map, so that it is painted anew less
        // often.
        int turn = (int)MathF.Round(Heading / 2);
        Vector2 way = Vector2.Round(Place / 1.2f);
        (piece ??= new KeptPicture(PaintPiece)).Draw(
            painter,
            r,
            HashCode.Combine(turn, way, Map is null, HashOfSigns())
        );
        // The arrow in the map's middle that stands for the player never changes, but takes longer to draw than everything
        // else. So it is drawn once, and kept as an image.
        Vector2 half = new(18);
        (self ??= new KeptPicture(PaintSelf)).Draw(
            painter,
            new Rect(r.Centre.X - half.X, r.Centre.Y - half.Y, 2 * half.X, 2 * half.Y),
            0
        );
        // Painted after the player's arrow, which would otherwise hide a small circle when he comes near it.
        PaintFinds(painter, r);
        PaintOthers(painter, r);
    }

    /// <summary>
    /// Checksum of the map's icons and of the number of points in the route. The map is cached as an image, and painted anew
    /// when this changes.
    /// </summary>
    int HashOfSigns()
    {
        HashCode hash = new();
        hash.Add(Way.Count);
        foreach (MapSign sign in Signs)
        {
            hash.Add(Vector2.Round(sign.Place));
            hash.Add(sign.Icon);
            hash.Add(sign.IsSought);
        }
        return hash.ToHashCode();
    }

    internal static void PaintSign(Painter painter, Vector2 place, MapSign sign, float radius)
    {
        SKColor colour = Look.Of(sign.Colour);
        painter.Circle(place, radius + 1.5f, Look.Charcoal.WithAlpha(230));
        painter.Circle(place, radius, colour);
        float half = radius * 0.75f;
        painter.Icon(
            Sprite.Icon(sign.Icon),
            new Rect(place.X - half, place.Y - half, 2 * half, 2 * half),
            Look.Charcoal
        );
    }

    /// <summary>
    /// The position of a point on the round map. A point too far away is put at the map's rim if <paramref name="atRim"/> is
    /// true; otherwise the result is null.
    /// </summary>
    Vector2? Near(Rect r, Vector2 place, bool atRim)
    {
        float radius = MathF.Min(r.Width, r.Height) / 2 - 2 * Rim;
        Vector2 seen = Turned((place - Place) * (2 * radius / Span));
        if (seen.Length() <= radius)
            return r.Centre + seen;
        return atRim ? r.Centre + seen * (radius / seen.Length()) : null;
    }

    void PaintFinds(Painter painter, Rect r)
    {
        float radius = MathF.Min(r.Width, r.Height) / 2 - Rim;
        float scale = 2 * radius / Span;
        foreach ((Vector2 place, float size, Color colour) in Finds)
        {
            Vector2 seen = Turned((place - Place) * scale);
            // Leave out circles whose centre lies outside the round map, and shrink others so that they don't reach beyond
            // its rim.
            if (seen.Length() < radius - 5)
                painter.Circle(
                    r.Centre + seen,
                    MathF.Min(MathF.Max(size * scale, 5), radius - seen.Length()),
                    Look.Of(colour)
                );
        }
    }

    /// <summary>
    /// Converts a direction in the world to one on the screen. The map turns so that the player's direction is always up.
    /// </summary>
    Vector2 Turned(Vector2 way)
    {
        (float sin, float cos) = MathF.SinCos(Heading * Angles.ToRadians);
        return new(cos * way.X - sin * way.Y, -sin * way.X - cos * way.Y);
    }

    /// <summary>Paints the computer-driven rivals. Those beyond the visible part of the map are put at its rim.</summary>
    void PaintOthers(Painter painter, Rect r)
    {
        foreach (Vector2 place in Others)
            PaintOther(painter, Near(r, place, true)!.Value, 5);
    }

    static void PaintOther(Painter painter, Vector2 at, float radius)
    {
        painter.Circle(at, radius + 1.5f, Look.Charcoal.WithAlpha(230));
        painter.Circle(at, radius, other);
    }

    void PaintPiece(Painter painter)
    {
        Rect r = Area.Rect;
        float radius = MathF.Min(r.Width, r.Height) / 2;
        painter.Circle(r.Centre, radius, new SKColor(12, 14, 17, 178));
        PaintGround(painter, r.Centre, radius - Rim);
        painter.Canvas.Save();
        painter.Clip(r.Grown(-Rim), radius - Rim);
        float scale = 2 * (radius - 2 * Rim) / Span;
        PaintWay(painter, place => r.Centre + Turned((place - Place) * scale), 5);
        painter.Canvas.Restore();
        foreach (MapSign sign in Signs)
            if (Near(r, sign.Place, sign.IsSought) is { } place)
                PaintSign(painter, place, sign, sign.IsSought ? 12 : 9);
        (float sin, float cos) = MathF.SinCos(Heading * Angles.ToRadians);
        Vector2 north = r.Centre + new Vector2(-sin, -cos) * (radius - 17);
        painter.Circle(north, 12, Look.Charcoal.WithAlpha(215));
        painter.Letters("N", Fonts.Bold, 17, north + new Vector2(0, 6), Look.White);
    }

    void PaintSelf(Painter painter) => painter.Arrow(Area.Rect.Centre, 13, 0, Look.Accent);

    void PaintWhole(Painter painter, Rect r)
    {
        painter.Box(r, Look.Corner, new SKColor(12, 14, 17, 178));
        Rect inner = r.Grown(-Rim);
        Rect whole = Whole;
        painter.Canvas.Save();
        if (zoom > 1)
            painter.Clip(inner, Look.Corner - Rim);
        if (Map is { } map)
            painter.Cover(map, whole, Look.Corner - Rim, SKColors.White);
        PaintWay(painter, PointOf, 4);
        Vector2[] spots = SpreadSigns();
        foreach ((MapSign sign, Vector2 spot) in Signs.Zip(spots))
            PaintStalk(painter, PointOf(sign.Place), spot, sign.Colour);
        foreach ((MapSign sign, Vector2 spot) in Signs.Zip(spots))
        {
            if (sign.Place == Pointed)
                painter.Circle(spot, SignRadius + 8, Look.White);
            PaintSign(painter, spot, sign, sign.IsSought ? SignRadius + 3 : SignRadius);
        }
        foreach (Vector2 place in Others)
            PaintOther(painter, PointOf(place), 6);
        painter.Arrow(PointOf(Place), 15, Heading, Look.Accent);
        foreach ((Vector2 place, float size, Color colour) in Finds)
            painter.Circle(
                PointOf(place),
                MathF.Max(5, size * whole.Width / Size),
                Look.Of(colour)
            );
        foreach ((MapSign sign, Vector2 spot) in Signs.Zip(spots))
            if (sign.Name != "" && (zoom == 1 || inner.Contains(spot)))
                PaintName(painter, sign.Name, spot, inner, Hidden);
        painter.Canvas.Restore();

        // Counts the points of the route that a plate would hide.
        int Hidden(Rect plate) => Way.Count(point => plate.Contains(PointOf(point)));
    }

    /// <summary>Draws a line from an icon that was moved aside to the place that it stands for.</summary>
    static void PaintStalk(Painter painter, Vector2 place, Vector2 icon, Color colour)
    {
        if (Vector2.Distance(place, icon) < SignRadius)
            return;
        painter.Stroke(place, icon, Look.Charcoal.WithAlpha(230), 5);
        painter.Stroke(place, icon, Look.Of(colour), 2);
        painter.Circle(place, 3.5f, Look.Of(colour));
    }

    /// <summary>
    /// Writes a name below an icon on a dark plate, or above the icon at the map's lower edge and where less of the route is
    /// hidden there.
    /// </summary>
    static void PaintName(
        Painter painter,
        string name,
        Vector2 icon,
        Rect map,
        Func<Rect, int> hidden
    )
    {
        const float below = 18;
        TextLayout text = TextLayout.Of(name, Fonts.SemiBold, 19, float.PositiveInfinity);
        Vector2 size = new(text.Width + 16, text.Height + 4);
        float x = Math.Clamp(icon.X - size.X / 2, map.X, map.Right - size.X);
        Rect plate = new(x, icon.Y + below, size.X, size.Y);
        Rect above = plate with { Y = icon.Y - below - size.Y };
        if (plate.Bottom > map.Bottom || above.Y > map.Y && hidden(above) < hidden(plate))
            plate = above;
        painter.Box(plate, Look.SmallCorner, Look.Charcoal.WithAlpha(225));
        painter.Text(text, plate, Align.Centre, Align.Centre, Look.White);
    }

    /// <summary>Draws a route as a line with a dark edge, which is visible on any ground.</summary>
    void PaintWay(Painter painter, Func<Vector2, Vector2> on, float width)
    {
        for (int pass = 0; pass < 2; pass++)
        {
            Vector2 from = on(Place);
            foreach (Vector2 point in Way)
            {
                Vector2 to = on(point);
                painter.Stroke(
                    from,
                    to,
                    pass == 0 ? Look.Charcoal.WithAlpha(200) : Look.Accent,
                    pass == 0 ? width + 3 : width
                );
                from = to;
            }
        }
    }

    void PaintGround(Painter painter, Vector2 middle, float radius)
    {
        if (Map is not { } map || Pictures.Of(map) is not { } picture)
            return;
        float pixels = picture.Width / Size;
        float scale = 2 * radius / Span / pixels;
        Vector2 centre = new(Place.X * pixels, picture.Height - Place.Y * pixels);
        (float sin, float cos) = MathF.SinCos(Heading * Angles.ToRadians);
        (sin, cos) = (scale * sin, scale * cos);
        SKMatrix turned = new()
        {
            ScaleX = cos,
            SkewX = sin,
            TransX = middle.X - cos * centre.X - sin * centre.Y,
            SkewY = -sin,
            ScaleY = cos,
            TransY = middle.Y + sin * centre.X - cos * centre.Y,
            Persp2 = 1,
        };
        using SKShader shader = picture.ToShader(
            SKShaderTileMode.Mirror,
            SKShaderTileMode.Mirror,
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.None),
            turned
        );
        ground.Shader = shader;
        ground.Color = painter.Dim(SKColors.White);
        painter.Canvas.DrawCircle(middle.X, middle.Y, radius, ground);
        ground.Shader = null;
    }
}
