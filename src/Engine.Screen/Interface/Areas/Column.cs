/*
 * Stacks the kids of an area from top to bottom. Measure adds up the heights they wish for; Place
 * calls it again to learn how much of the rectangle's height is left over or missing, and passes
 * that difference on through Grow, Along or a common squeeze. Both ask Wish for the same inner
 * width, so sizes stored during measuring can serve again when placing.
 */
using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Layout that places objects below each other.</summary>
public sealed class Column : LayoutGroup
{
    internal override Vector2 Measure(IReadOnlyList<RectArea> kids, float width)
    {
        Vector2 used = Vector2.Zero;
        for (int i = 0; i < kids.Count; i++)
        {
            if (kids[i].IgnoreLayout)
                continue;
            Vector2 wish = kids[i].Wish(width - 2 * Padding.X);
            used = new Vector2(MathF.Max(used.X, wish.X), used.Y + wish.Y);
        }
        return used + 2 * Padding + new Vector2(0, Gap * MathF.Max(0, Count(kids) - 1));
    }

    internal override void Place(IReadOnlyList<RectArea> kids, Rect rect)
    {
        float width = rect.Width - 2 * Padding.X;
        float left = rect.Height - Measure(kids, rect.Width).Y;
        float grow = 0;
        float soft = 0;
        for (int i = 0; i < kids.Count; i++)
            if (!kids[i].IgnoreLayout && kids[i].Grow > 0)
            {
                grow += kids[i].Grow;
                soft += kids[i].Wish(width).Y;
            }
        // Factor on the height of all objects if there is too little room and none of them is flexible (has a Grow above 0).
        // If some are flexible, only these get smaller.
        float squeeze =
            left < 0 && grow == 0
                ? MathF.Max(0.5f, 1 + left / MathF.Max(1, Measure(kids, rect.Width).Y))
                : 1;
        // Along has no effect beside growing kids, as they take up the free height themselves.
        // Otherwise, with 60 units left, Centre starts 30 lower.
        float y = rect.Y + Padding.Y + (grow > 0 ? 0 : MathF.Max(0, left) * Part(Along));
        for (int i = 0; i < kids.Count; i++)
        {
            RectArea kid = kids[i];
            if (kid.IgnoreLayout)
                continue;
            Vector2 wish = kid.Wish(width);
            float height = wish.Y * squeeze;
            // With 90 units left, weights 1 and 2 add 30 and 60 to the wished heights. With 90
            // missing, growing kids that wish for 100 and 200 lose 30 and 60, whatever their
            // weights.
            if (kid.Grow > 0)
                height =
                    left > 0
                        ? height + left * kid.Grow / grow
                        : MathF.Max(0, height + left * height / MathF.Max(1, soft));
            float own = Across == Align.Stretch ? width : MathF.Min(width, wish.X);
            float x = rect.X + Padding.X + (width - own) * Part(Across);
            kid.Place(new Rect(x, y, own, height));
            y += height + Gap * squeeze;
        }
    }
}
