using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>
/// A row of images of which one is chosen. When the player chooses another, the strip only raises <see cref="Wanted"/>; the
/// code that handles this event then sets the choice.
/// </summary>
public sealed class Strip : Selectable, IStepped
{
    const float Gap = 14;
    const float NameHeight = 34;
    const float MostWidth = 208;

    float marked = -1;

    public event Action<int>? Wanted;

    /// <summary>Raised when Enter is pressed on the chosen image.</summary>
    public event Action? Picked;

    public List<(Texture? Picture, string Name)> Items { get; } = [];

    public int Value { get; set; }

    /// <summary>A placeholder for images that aren't loaded yet.</summary>
    public Sprite? Missing { get; set; }

    public void Step(int by)
    {
        if (Items.Count > 1)
            Want((Value + by + Items.Count) % Items.Count);
    }

    void Want(int index)
    {
        Interface.Tell(this);
        Wanted?.Invoke(index);
    }

    /// <summary>
    /// The left and right arrow keys step through the images; at the row's ends, and with the other arrow keys, the focus
    /// leaves the row.
    /// </summary>
    internal override bool Steer(int x, int y)
    {
        if (x == 0 || Value + x < 0 || Value + x >= Items.Count)
            return false;
        Want(Value + x);
        return true;
    }

    internal override void Submit() => Picked?.Invoke();

    internal override void EndPress(bool inside)
    {
        IsHeld = false;
        Vector2 at = Input.MousePosition / (Area.Canvas?.UnitPixels ?? 1);
        for (int i = 0; inside && i < Items.Count; i++)
            if (i != Value && Cell(i).Contains(at))
                Want(i);
    }

    float CellWidth =>
        MathF.Min(MostWidth, (Area.Rect.Width + Gap) / MathF.Max(1, Items.Count) - Gap);

    Rect Cell(int index)
    {
        Rect r = Area.Rect;
        return new Rect(r.X + index * (CellWidth + Gap), r.Y, CellWidth, r.Height);
    }

    internal override Vector2 Measure(float width) =>
        new(Items.Count * (MostWidth + Gap) - Gap, MathF.Round(MostWidth * 9 / 16) + NameHeight);

    internal override void Paint(Painter painter)
    {
        (_, _, float focus) = Feel();
        if (Items.Count == 0)
            return;
        float step = marked < 0 || Interface.IsStill ? 1 : 1 - MathF.Exp(-Clock.RealDelta * 16);
        marked += (Value - marked) * step;
        Vector2 pointer = Input.MousePosition / (Area.Canvas?.UnitPixels ?? 1);
        for (int i = 0; i < Items.Count; i++)
        {
            Rect cell = Cell(i);
            Rect picture = cell with { Height = cell.Height - NameHeight };
            bool lit = i == Value || IsHovered && cell.Contains(pointer);
            painter.Box(picture, Look.SmallCorner, Look.Charcoal.WithAlpha(200));
            if (Items[i].Picture is { } texture)
                painter.Cover(
                    texture,
                    picture,
                    Look.SmallCorner,
                    lit ? SKColors.White : new SKColor(150, 154, 160)
                );
            else if (Missing is { } sprite)
                painter.Icon(
                    sprite,
                    picture.Grown(-picture.Height * 0.3f),
                    Look.Quiet.WithAlpha(110)
                );
            painter.Edge(picture, Look.SmallCorner, new SKColor(255, 255, 255, 50), 1.5f);
            painter.Label(
                Items[i].Name,
                Fonts.SemiBold,
                19,
                new Rect(cell.X, picture.Bottom + 4, cell.Width, NameHeight - 4),
                Align.Centre,
                lit ? Look.White : Look.Quiet
            );
        }
        Rect first = Cell(0);
        Rect chosen = new(
            first.X + marked * (CellWidth + Gap),
            first.Y,
            first.Width,
            first.Height - NameHeight
        );
        painter.Edge(chosen.Grown(2), Look.SmallCorner + 2, Look.Accent, 4);
        Ring(painter, chosen.Grown(4), Look.SmallCorner + 4, focus);
    }
}
