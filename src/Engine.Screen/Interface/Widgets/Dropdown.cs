/*
 * Shows the chosen text in a field and, on Submit, builds a temporary canvas with one button for
 * each option. Clicking an option closes that canvas first and then sets Value, which raises
 * Changed only if the index is new. The list object doubles as the open state: it exists while the
 * dropdown is open and is null otherwise, so whatever destroys it must also clear it. Options
 * should be filled before an index is set, because indices are limited to the options present at
 * that moment.
 */
using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>A control that picks one of several texts from a list that opens.</summary>
public sealed class Dropdown : Selectable
{
    const float Inset = 20;

    int value;

    [NotCopied]
    GameObject? list;

    /// <summary>Raised when a different option becomes the chosen one, by the player or by code.</summary>
    public event Action<int>? Changed;

    /// <summary>
    /// Changing these texts neither adjusts the chosen index nor rebuilds a list that is already
    /// open.
    /// </summary>
    public List<string> Options { get; } = [];

    public int Value
    {
        get => value;
        set
        {
            int kept = Kept(value);
            if (kept == this.value)
                return;
            this.value = kept;
            Changed?.Invoke(kept);
        }
    }

    /// <summary>Chooses the option with this index without raising an event.</summary>
    public void SetSilently(int value) => this.value = Kept(value);

    /// <summary>
    /// Limits an index to the existing options: with three of them, 7 becomes 2. The inner Max
    /// makes an empty list give 0, where Math.Clamp would otherwise throw because its upper bound
    /// was -1.
    /// </summary>
    int Kept(int v) => Math.Clamp(v, 0, Math.Max(0, Options.Count - 1));

    public bool IsOpen => list != null;

    /// <summary>The text of the chosen option.</summary>
    public string Caption => value < Options.Count ? Options[value] : "";

    internal override void Submit()
    {
        Interface.Tell(this);
        if (IsOpen)
            Close();
        else
            Open();
    }

    public void Close()
    {
        GameObject.Destroy(list);
        list = null;
        // An option may have held the focus, so it returns to the dropdown, unless that can't be
        // used at present.
        if (IsActiveAndEnabled)
            Focus();
    }

    /// <summary>
    /// Opens the list of options on a canvas of its own, above all other widgets. A click outside the list closes it.
    /// </summary>
    void Open()
    {
        // The new canvas takes over this one's scaling, so that the field's coordinates mean the
        // same place on both.
        Canvas own = Area.Canvas!;
        list = new GameObject("Choices of " + Object.Name);
        Canvas canvas = list.Add<Canvas>();
        (canvas.ReferenceSize, canvas.WideAspect) = (own.ReferenceSize, own.WideAspect);
        canvas.Order = 1000;
        GameObject around = list.AddLayer("Outside");
        around.Add<Box>().Surface = Surface.Nothing;
        Button outside = around.Add<Button>();
        (outside.Kind, outside.IsBack, outside.Reach) = (ButtonKind.Plain, true, true);
        outside.Tint = Color.Clear;
        outside.Clicked += Close;
        Rect field = Field;
        const float row = Look.ControlHeight;
        // Beyond nine options the panel stops growing and the rest is scrolled to. The 16 makes
        // room for the view's inset of 2 and the column's padding of 6 at both ends.
        float height = MathF.Min(Options.Count, 9) * row + 16;
        float room = own.Area.Rect.Height;
        // Below the field if the panel fits there, otherwise above it, but at least 8 from the
        // top. With a field from 500 to 550, a height of 400 and a room of 900, 956 is too low, so
        // the top is 94.
        float top =
            field.Bottom + 6 + height < room
                ? field.Bottom + 6
                : MathF.Max(8, field.Y - 6 - height);
        GameObject panel = new("Panel", list);
        RectArea place = panel.Add<RectArea>();
        place.AnchorMin = place.AnchorMax = place.Pivot = Vector2.Zero;
        (place.Offset, place.Size) = (new Vector2(field.X, top), new Vector2(field.Width, height));
        panel.Add<Box>().Surface = Surface.Panel;
        panel.Add<Appear>().From = new Vector2(0, -10);
        GameObject view = panel.AddLayer("View");
        view.Get<RectArea>()!.Fill(2);
        ScrollView scroll = view.Add<ScrollView>();
        Column column = new GameObject("List", view).Add<Column>();
        column.Object.GetOrAdd<RectArea>();
        // Leave space around the list for the ring that marks the option with the focus.
        (column.Gap, column.Padding) = (0, new Vector2(6));
        for (int i = 0; i < Options.Count; i++)
        {
            // Each handler needs its own copy: the loop variable is shared, and would equal
            // Options.Count by the time of a click.
            int choice = i;
            Button option = new GameObject(Options[i], column.Object).Add<Button>();
            option.Area.Least = new Vector2(0, row);
            (option.Label, option.Kind) = (Options[i], ButtonKind.Plain);
            option.IsChosen = option.IsFirst = i == value;
            option.Clicked += () =>
            {
                // Closing first lets handlers of Changed find the list gone, and keeps any focus
                // that they set.
                Close();
                Value = choice;
            };
            if (i == value)
                option.Focus();
        }
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        // The list isn't a child of this object, so it has to be removed here. Unlike Close, this
        // leaves the focus alone.
        GameObject.Destroy(list);
        list = null;
    }

    Rect Field
    {
        get
        {
            Rect r = Area.Rect;
            // With a label, the field starts a little before the middle: in a width of 640, left
            // is 20 + 600 * 0.46 - 14 = 282, and the field is 350 wide.
            float left = Label == "" ? 0 : Inset + (r.Width - 2 * Inset) * 0.46f - 14;
            return new Rect(
                r.X + left,
                r.Y + 5,
                r.Width - left - (Label == "" ? 0 : 8),
                r.Height - 10
            );
        }
    }

    internal override Vector2 Measure(float width) =>
        new(Label == "" ? 300 : 640, Look.ControlHeight);

    internal override void Paint(Painter painter)
    {
        (float hover, float press, float focus) = Feel();
        if (!Interactable || !painter.Usable)
            painter.Alpha *= 0.4f;
        Rect r = Area.Rect;
        Rect field = Field;
        if (Label != "")
        {
            Back(painter, r, hover, focus);
            Rect name = new(r.X + Inset, r.Y, field.X - r.X - Inset - 10, r.Height);
            painter.Label(Label, Fonts.Regular, 23, name, Align.Start, Look.White);
        }
        else
            Ring(painter, field, Look.SmallCorner, focus);
        painter.Box(field, Look.SmallCorner, new SKColor(0, 0, 0, (byte)(80 + 40 * press)));
        painter.Edge(field, Look.SmallCorner, new SKColor(255, 255, 255, 24), 1.5f);
        painter.Label(
            Caption,
            Fonts.SemiBold,
            22,
            new Rect(field.X + 16, field.Y, field.Width - 60, field.Height),
            Align.Start,
            Look.White
        );
        Rect arrow = new(field.Right - 38, field.Centre.Y - 12, 24, 24);
        painter.Icon(Sprite.Icon("down"), arrow, IsOpen ? Look.Accent : Look.Quiet);
    }
}
