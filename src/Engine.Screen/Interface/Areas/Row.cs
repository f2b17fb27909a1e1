using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Layout that places objects side by side.</summary>
public sealed class Row : LayoutGroup
{
    [NotCopied]
    float[] widths = [];

    /// <summary>Whether the left and right keys stop at the ends of a row of buttons, instead of going on at the other end.</summary>
    public bool HasEnds { get; set; }

    /// <summary>
    /// Calculates the width of each object: growing ones get the free space, and if there is too little, those without a
    /// fixed width shrink.
    /// </summary>
    float Share(IReadOnlyList<RectArea> kids, float width)
    {
        if (widths.Length < kids.Count)
            widths = new float[kids.Count * 2];
        float room = width - 2 * Padding.X - Gap * MathF.Max(0, Count(kids) - 1);
        float sum = 0;
        float grow = 0;
        float soft = 0;
        for (int i = 0; i < kids.Count; i++)
        {
            if (kids[i].IgnoreLayout)
                continue;
            // A growing object starts at its minimum width, not at the width of its contents. So only the weights decide how
            // the free space is divided.
            widths[i] =
                kids[i].Grow > 0 && !float.IsInfinity(width)
                    ? kids[i].Least.X
                    : kids[i].Wish(float.PositiveInfinity).X;
            sum += widths[i];
            grow += kids[i].Grow;
            if (kids[i].Size.X == 0)
                soft += widths[i];
        }
        if (float.IsInfinity(width))
            return sum;
        float left = room - sum;
        for (int i = 0; i < kids.Count; i++)
            if (left > 0 && grow > 0)
                widths[i] += left * kids[i].Grow / grow;
            else if (left < 0 && soft > 0 && kids[i].Size.X == 0)
                widths[i] = MathF.Max(0, widths[i] + left * widths[i] / soft);
        return left > 0 && grow > 0 || left < 0 && soft > 0 ? room : sum;
    }

    internal override Vector2 Measure(IReadOnlyList<RectArea> kids, float width)
    {
        float used = Share(kids, width);
        float height = 0;
        for (int i = 0; i < kids.Count; i++)
            if (!kids[i].IgnoreLayout)
                height = MathF.Max(height, kids[i].Wish(widths[i]).Y);
        return new Vector2(
            used + 2 * Padding.X + Gap * MathF.Max(0, Count(kids) - 1),
            height + 2 * Padding.Y
        );
    }

    internal override void Place(IReadOnlyList<RectArea> kids, Rect rect)
    {
        float used = Share(kids, rect.Width) + Gap * MathF.Max(0, Count(kids) - 1);
        float x = rect.X + Padding.X + (rect.Width - 2 * Padding.X - used) * Part(Along);
        float room = rect.Height - 2 * Padding.Y;
        for (int i = 0; i < kids.Count; i++)
        {
            if (kids[i].IgnoreLayout)
                continue;
            float width = widths[i];
            float height = Across == Align.Stretch ? room : MathF.Min(room, kids[i].Wish(width).Y);
            float y = rect.Y + Padding.Y + (room - height) * Part(Across);
            kids[i].Place(new Rect(x, y, width, height));
            x += width + Gap;
        }
    }
}
