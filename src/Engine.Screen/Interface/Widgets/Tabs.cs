using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>A row of names of which one is chosen. Each can have a page, which is shown while it is chosen.</summary>
public sealed class Tabs : Selectable, IStepped
{
    const float Side = 22;
    const float FontSize = 23;

    int value;

    [NotCopied]
    Vector2 mark;

    /// <summary>Raised with the index of the new tab when another tab is chosen, by the player or by code.</summary>
    public event Action<int>? Changed;

    public List<string> Names { get; } = [];

    /// <summary>
    /// Whether keys that turn pages switch these tabs. False for tabs within a page, so that the keys always do the same.
    /// </summary>
    public bool TakesPageKeys { get; set; } = true;

    /// <summary>Pages in the order of the tabs; only the chosen one is active.</summary>
    public List<GameObject> Pages { get; } = [];

    public int Value
    {
        get => value;
        set
        {
            int kept = Math.Clamp(value, 0, Math.Max(0, Names.Count - 1));
            if (kept == this.value)
                return;
            this.value = kept;
            ShowPage();
            Changed?.Invoke(kept);
        }
    }

    /// <summary>Adds a tab with a name, and optionally its page.</summary>
    public void Add(string name, GameObject? page = null)
    {
        Names.Add(name);
        if (page != null)
            Pages.Add(page!);
        ShowPage();
        Area.Invalidate();
    }

    void ShowPage()
    {
        for (int i = 0; i < Pages.Count; i++)
            Pages[i].Active = i == value;
    }

    public void Step(int by)
    {
        if (Names.Count == 0)
            return;
        Interface.Tell(this);
        Value = (value + by + Names.Count) % Names.Count;
    }

    internal override bool Steer(int x, int y)
    {
        // Beyond the first and the last tab, the arrow keys move the focus to the control beside the tabs.
        if (x == 0 || value + x < 0 || value + x >= Names.Count)
            return false;
        Step(x);
        return true;
    }

    static float WidthOf(string name) => Shaper.Shape(name, Fonts.SemiBold, FontSize).Width;

    float Whole
    {
        get
        {
            float sum = 0;
            foreach (string name in Names)
                sum += WidthOf(name) + 2 * Side;
            return sum;
        }
    }

    Rect Cell(int index)
    {
        Rect r = Area.Rect;
        float scale = MathF.Min(1, r.Width / MathF.Max(1, Whole));
        float x = r.X;
        for (int i = 0; i < index; i++)
            x += (WidthOf(Names[i]) + 2 * Side) * scale;
        return new Rect(x, r.Y, (WidthOf(Names[index]) + 2 * Side) * scale, r.Height);
    }

    internal override void BeginPress(Vector2 at)
    {
        base.BeginPress(at);
        for (int i = 0; i < Names.Count; i++)
            if (Cell(i).Contains(at) && i != value)
            {
                Interface.Tell(this);
                Value = i;
            }
    }

    internal override Vector2 Measure(float width) => new(MathF.Ceiling(Whole), Look.ControlHeight);

    internal override void Paint(Painter painter)
    {
        (_, _, float focus) = Feel();
        if (!Interactable || !painter.Usable)
            painter.Alpha *= 0.4f;
        if (Names.Count == 0)
            return;
        Rect r = Area.Rect;
        painter.Box(new Rect(r.X, r.Bottom - 2, r.Width, 2), 1, new SKColor(255, 255, 255, 26));
        Vector2 pointer = Input.MousePosition / (Area.Canvas?.UnitPixels ?? 1);
        for (int i = 0; i < Names.Count; i++)
        {
            Rect cell = Cell(i);
            bool pointed = IsHovered && cell.Contains(pointer);
            float side = Side * MathF.Min(1, r.Width / Whole);
            painter.Label(
                Names[i],
                Fonts.SemiBold,
                FontSize,
                new Rect(cell.X + side, r.Y, cell.Width - 2 * side + 0.5f, r.Height - 4),
                Align.Centre,
                i == value || pointed ? Look.White : Look.Quiet
            );
        }
        Rect chosen = Cell(value);
        Vector2 goal = new(chosen.X - r.X, chosen.Width);
        float step = mark == Vector2.Zero ? 1 : 1 - MathF.Exp(-Clock.RealDelta * 22);
        mark = Vector2.Lerp(mark, goal, step);
        Rect line = new(r.X + mark.X + 10, r.Bottom - 4, mark.Y - 20, 4);
        painter.Box(line, 2, Look.Accent);
        Ring(painter, chosen.Grown(-3), Look.SmallCorner, focus);
    }
}
