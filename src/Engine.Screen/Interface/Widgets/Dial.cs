using System.Globalization;
using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>
/// The face of a round gauge: marks and numbers from lower left over the top to lower right. The needle is a separate object
/// in front of it.
/// </summary>
public sealed class Dial : Widget
{
    /// <summary>Degrees from the top of the dial to each end of its scale.</summary>
    public const float Sweep = 125;

    float most = 8;
    float step = 1;
    float redFrom = float.PositiveInfinity;

    [NotCopied]
    KeptPicture? face;

    /// <summary>Counter that grows with each change of the dial, so that its cached image is painted anew.</summary>
    int version;

    /// <summary>The number at the right end of the scale.</summary>
    public float Most
    {
        get => most;
        set => Change(ref most, value);
    }

    /// <summary>Difference between neighbouring numbers on the scale; 0 for a dial without any.</summary>
    public float Step
    {
        get => step;
        set => Change(ref step, value);
    }

    /// <summary>The value on the scale from which the dial is marked red, such as an engine speed that is too high.</summary>
    public float RedFrom
    {
        get => redFrom;
        set => Change(ref redFrom, value);
    }

    /// <summary>
    /// Length of the bright arc that shows the present value, from the start of the scale: 0 for none, 1 for all of it.
    /// </summary>
    public float Filled { get; set; }

    void Change(ref float field, float value)
    {
        if (field == value)
            return;
        field = value;
        version++;
    }

    /// <summary>The angle of a value on the scale, in degrees clockwise from the top.</summary>
    public float AngleOf(float value) =>
        most <= 0 ? -Sweep : -Sweep + 2 * Sweep * Maths.Clamp01(value / most);

    internal override Vector2 Measure(float width) => new(280);

    protected internal override void OnDestroyed() => face?.Dispose();

    internal override void Paint(Painter painter)
    {
        Rect r = Area.Rect;
        if (painter.Sums)
            painter.Mix(version);
        else
            (face ??= new KeptPicture(PaintFace)).Draw(painter, r, version);
        float radius = MathF.Min(r.Width, r.Height) / 2;
        if (Filled > 0.002f)
            painter.Arc(
                r.Centre,
                radius * 0.93f,
                -90 - Sweep,
                2 * Sweep * Maths.Clamp01(Filled),
                Filled * most >= redFrom ? Look.Bad : Look.Accent,
                radius * 0.05f
            );
    }

    void PaintFace(Painter painter)
    {
        Rect r = Area.Rect;
        Vector2 c = r.Centre;
        float radius = MathF.Min(r.Width, r.Height) / 2;
        painter.Circle(c, radius, new SKColor(12, 14, 17, 178));
        painter.Arc(
            c,
            radius * 0.93f,
            -90 - Sweep,
            2 * Sweep,
            new SKColor(255, 255, 255, 30),
            radius * 0.05f
        );
        if (redFrom < most)
        {
            float from = AngleOf(redFrom);
            painter.Arc(
                c,
                radius * 0.93f,
                from - 90,
                Sweep - from,
                Look.Bad.WithAlpha(150),
                radius * 0.05f
            );
        }
        if (step <= 0)
            return;
        int marks = (int)MathF.Round(most / step);
        for (int i = 0; i <= marks * 2; i++)
        {
            float value = i * step / 2;
            float angle = (AngleOf(value) - 90) * Angles.ToRadians;
            Vector2 way = new(MathF.Cos(angle), MathF.Sin(angle));
            bool whole = i % 2 == 0;
            SKColor colour =
                value >= redFrom
                    ? Look.Bad
                    : new SKColor(255, 255, 255, whole ? (byte)210 : (byte)90);
            painter.Stroke(
                c + way * radius * (whole ? 0.79f : 0.82f),
                c + way * radius * 0.86f,
                colour,
                radius * (whole ? 0.02f : 0.012f)
            );
            if (!whole)
                continue;
            float size = MathF.Max(15, radius * 0.125f);
            painter.Letters(
                value.ToString("0.#", CultureInfo.InvariantCulture),
                Fonts.SemiBold,
                size,
                c + way * radius * 0.67f + new Vector2(0, size * 0.36f),
                colour
            );
        }
    }
}
