/*
 * Keeps the tree of areas in step with the game objects, then measures and places it.
 * Canvas.Arrange first calls Follow, which refreshes the stored components and kids; if a new
 * layout is due, it raises Pass and calls Place on the root. Place works down the tree through a
 * layout, a scroll view or the anchors, with Wish supplying sizes on the way. Follow must come
 * before Wish, because it sets the Canvas whose Pass tells whether a stored size still holds.
 */
using System.Numerics;

namespace Vostrane.Engine;

public sealed partial class RectArea
{
    [NotCopied]
    readonly List<RectArea> kids = [];

    [NotCopied]
    Widget[] widgets = [];

    [NotCopied]
    LayoutGroup? layout;

    [NotCopied]
    ScrollView? scroll;

    [NotCopied]
    CanvasGroup? group;

    [NotCopied]
    Appear? appear;

    /// <summary>
    /// No component count equals -1, so the first Follow collects the components.
    /// </summary>
    [NotCopied]
    int parts = -1;

    [NotCopied]
    (int Pass, float Width, Vector2 Size) measured;

    /// <summary>
    /// A second stored size, because a Row can ask a kid for its wish at infinite width and then at
    /// its final width; with one entry, the two would keep replacing each other.
    /// </summary>
    [NotCopied]
    (int Pass, float Width, Vector2 Size) measuredBefore;

    /// <summary>The active areas directly below this one, in order.</summary>
    internal List<RectArea> Kids => kids;

    internal ReadOnlySpan<Widget> Widgets => widgets;

    internal ScrollView? Scroll => scroll;

    internal CanvasGroup? Group => group;

    internal Appear? Appear => appear;

    /// <summary>
    /// Updates the tree of areas below this object, if anything there was added, removed, moved, or switched on or off since
    /// the last frame. Returns whether that was so.
    /// </summary>
    internal bool Follow(Canvas canvas)
    {
        bool changed = false;
        if (!ReferenceEquals(Canvas, canvas))
            (Canvas, changed) = (canvas, true);
        if (parts != Object.components.Count)
        {
            parts = Object.components.Count;
            widgets = [.. Object.components.Where(c => !c.destroyed && c is Widget).Cast<Widget>()];
            layout = Object.Get<LayoutGroup>();
            scroll = Object.Get<ScrollView>();
            group = Object.Get<CanvasGroup>();
            appear = Object.Get<Appear>();
            changed = true;
        }
        int count = 0;
        foreach (GameObject child in Object.children)
        {
            if (!child.Active || child.Get<RectArea>() is not { } area || !area.Enabled)
                continue;
            // The list is compared with the children position by position, so a new order counts
            // as a change too.
            if (count == kids.Count)
                kids.Add(area);
            else if (!ReferenceEquals(kids[count], area))
                kids[count] = area;
            else
            {
                count++;
                // The call stands on its own, not behind a short-circuit, so that kids are
                // followed even when a change is already known.
                changed |= area.Follow(canvas);
                continue;
            }
            changed = true;
            count++;
            area.Follow(canvas);
        }
        if (count < kids.Count)
        {
            kids.RemoveRange(count, kids.Count - count);
            changed = true;
        }
        return changed;
    }

    /// <summary>The size that the area needs for its contents if it gets this width, in canvas units.</summary>
    internal Vector2 Wish(float width)
    {
        // Arrange raises Pass before placing, so during its layout the initial entries, with Pass
        // 0, don't match.
        int pass = Canvas!.Pass;
        if (measured.Pass == pass && measured.Width == width)
            return measured.Size;
        if (measuredBefore.Pass == pass && measuredBefore.Width == width)
            return measuredBefore.Size;
        measuredBefore = measured;
        float own = size.X > 0 ? size.X : width;
        Vector2 wish = Vector2.Zero;
        foreach (Widget widget in widgets)
            if (widget.Enabled)
                wish = Vector2.Max(wish, widget.Measure(own));
        if (layout is not null)
            wish = Vector2.Max(wish, layout.Measure(kids, own));
        if (scroll is not null)
            wish = Vector2.Max(wish, scroll.MeasureContents(own));
        wish = Vector2.Max(wish, least);
        // A fixed size wins over both the contents and Least; a negative one, as Fill sets for a
        // margin, doesn't count as fixed.
        wish = new Vector2(size.X > 0 ? size.X : wish.X, size.Y > 0 ? size.Y : wish.Y);
        measured = (pass, width, wish);
        return wish;
    }

    /// <summary>Sets the area's rectangle and lays out everything below it.</summary>
    internal void Place(Rect rect)
    {
        Rect = rect;
        layout?.Place(kids, rect);
        scroll?.PlaceContents(rect);
        foreach (RectArea kid in kids)
            if ((layout is null && scroll is null) || kid.ignoreLayout)
                kid.PlaceByAnchors(rect);
    }

    internal void PlaceByAnchors(Rect parent)
    {
        Vector2 corner = new(parent.X, parent.Y);
        Vector2 from = corner + anchorMin * parent.Size;
        Vector2 span = (anchorMax - anchorMin) * parent.Size;
        Vector2 own = span + size;
        // A size of 0 means the contents' size only where the anchors coincide; otherwise it means
        // exactly the span. The width is settled first, as the contents' height depends on it.
        if (size.X == 0 && span.X == 0)
            own.X = Wish(parent.Width).X;
        if (size.Y == 0 && span.Y == 0)
            own.Y = MathF.Min(Wish(own.X).Y, parent.Height);
        // Example: after Fill(10) in a parent 400 wide, span is 400 and own 380, so the area
        // starts 200 - 190 = 10 from the parent's left edge.
        Vector2 at = from + span * pivot + offset - own * pivot;
        Place(new Rect(at.X, at.Y, own.X, own.Y));
    }
}
