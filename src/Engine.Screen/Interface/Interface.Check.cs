using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

public static partial class Interface
{
    /// <summary>
    /// Texts that are too wide are shrunk to fit. The layout check reports those that are shrunk to less than this fraction
    /// of their size, as they are hard to read.
    /// </summary>
    const float LeastShrink = 0.72f;

    /// <summary>
    /// Checks the layout for a window of this size: lists texts that are cut off, squeezed or overlap, and controls
    /// that arrow keys can't reach.
    /// </summary>
    public static List<string> Check(int width, int height)
    {
        List<string> faults = [];
        // Paint more than the window shows: texts outside the window would otherwise count as hidden by a scroll view, and
        // not be reported.
        const int around = 2000;
        using SKNoDrawCanvas canvas = new(width + 2 * around, height + 2 * around);
        canvas.Translate(around, around);
        List<(TextLayout Text, Rect Place, float Shrink)> seen = painter.Seen = [];
        Paint(canvas, width, height);
        painter.Seen = null;
        Rect window = new(around, around, width, height);
        for (int i = 0; i < seen.Count; i++)
        {
            (TextLayout text, Rect place, float shrink) = seen[i];
            if (shrink < LeastShrink)
                faults.Add($"'{text.Content}' has too little room ({shrink:0.00} of its size)");
            if (!window.Grown(1).Contains(place))
                faults.Add($"'{text.Content}' leaves the window");
            for (int k = 0; k < i; k++)
                if (Core(place).Overlaps(Core(seen[k].Place)))
                    faults.Add($"'{text.Content}' lies over '{seen[k].Text.Content}'");
        }
        Rect whole = new(0, 0, width, height);
        faults.AddRange(
            Reachable()
                .Where(s => s.GetInParents<ScrollView>() is null)
                .Where(s => !whole.Grown(1).Contains(s.Area.ScreenRect))
                .Select(s => $"{s.GetType().Name} '{s.Name}' leaves the window")
        );
        faults.AddRange(
            Unreached().Select(s => $"arrow keys don't get to {s.GetType().Name} '{s.Name}'")
        );
        return faults;

        // Returns the part of a text line's rectangle that the letters fill. The empty space above and below them may overlap
        // with other texts.
        static Rect Core(Rect r) =>
            new(r.X + 1, r.Y + r.Height * 0.2f, r.Width - 2, r.Height * 0.6f);
    }

    static List<Selectable> Unreached()
    {
        List<Selectable> all = [.. Reachable()];
        if (all.Count == 0)
            return all;
        HashSet<Selectable> reached = [First(all)];
        Queue<Selectable> open = new(reached);
        while (open.TryDequeue(out Selectable? from))
            foreach (
                Vector2 way in (ReadOnlySpan<Vector2>)
                    [Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY]
            )
                if (Next(all, from, way) is { } next && reached.Add(next))
                    open.Enqueue(next);
        return [.. all.Where(s => !reached.Contains(s) && !IsBackArrow(s))];
    }
}
