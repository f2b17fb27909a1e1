using System.Numerics;
using System.Text;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>A line of text to type in.</summary>
public sealed class InputField : Selectable
{
    string content = "";
    string before = "";
    int caret;

    /// <summary>Whether all of the text is selected, so that the next typed character replaces it.</summary>
    bool marked;

    /// <summary>Raised whenever the text really changes, by hand or by code.</summary>
    public event Action<string>? Changed;

    /// <summary>
    /// Raised when editing ends: by Enter, by Escape (after the old text is back), or because the player left the field.
    /// </summary>
    public event Action<string>? Ended;

    /// <summary>Raised when the player has confirmed the text with Enter.</summary>
    public event Action? Confirmed;

    /// <summary>Raised when the player has given up editing with Escape.</summary>
    public event Action? Cancelled;

    /// <summary>
    /// Checks each typed character. Gets the text so far, the position and the character; returns the character to insert, or
    /// '\0' for none.
    /// </summary>
    public Func<string, int, char, char>? Check { get; set; }

    /// <summary>
    /// Whether the first character that the player types replaces all of the old text. For fields whose text is usually
    /// replaced, not corrected.
    /// </summary>
    public bool IsReplaced { get; set; }

    public const int UsualLength = 200;

    public int MaxLength { get; set; } = UsualLength;

    /// <summary>A hint shown while the field is empty.</summary>
    public string Hint { get; set; } = "";

    /// <summary>Whether typed text goes into this field.</summary>
    public bool IsEditing { get; private set; }

    public string Content
    {
        get => content;
        set
        {
            if (content == value)
                return;
            (content, marked) = (value, false);
            caret = Math.Min(caret, value.Length);
            Changed?.Invoke(value);
        }
    }

    /// <summary>Puts the field into editing mode at once, as if the player had chosen it.</summary>
    public void BeginEditing() => Submit();

    /// <summary>Starts editing with a proposed text, which the first typed character replaces.</summary>
    public void BeginReplacing()
    {
        Submit();
        marked = content != "";
    }

    internal override void Submit()
    {
        if (IsEditing)
            return;
        Focus();
        Interface.Tell(this);
        IsEditing = Input.IsTyping = true;
        Input.WantText(true);
        (before, caret) = (content, content.Length);
        marked = IsReplaced && content != "";
    }

    internal override void LoseFocus() => End();

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        End();
    }

    void End()
    {
        if (!IsEditing)
            return;
        IsEditing = Input.IsTyping = marked = false;
        Input.WantText(false);
        Ended?.Invoke(content);
    }

    /// <summary>Processes this frame's keys while the field is being edited.</summary>
    internal void Edit()
    {
        if (marked)
            Unmark();
        if (Input.PadWasLast)
            ScreenKeys.Write(this);
        if (Input.Held(Key.LeftControl) && Input.Pressed(Key.A))
            marked = content != "";
        if (Input.Typed != "")
            Insert(Input.Typed);
        if (Input.PressedOrRepeated(Key.Backspace))
            DeleteLast();
        if (Input.PressedOrRepeated(Key.Delete) && caret < content.Length)
            Content = content.Remove(caret, char.IsHighSurrogate(content[caret]) ? 2 : 1);
        if (Input.PressedOrRepeated(Key.Left))
            caret = Math.Max(0, caret - 1);
        if (Input.PressedOrRepeated(Key.Right))
            caret = Math.Min(content.Length, caret + 1);
        if (Input.Pressed(Key.Home))
            caret = 0;
        if (Input.Pressed(Key.End))
            caret = content.Length;
        if (Input.Pressed(Key.Escape) || Input.Pressed(PadButton.East))
        {
            Content = before;
            End();
            Cancelled?.Invoke();
        }
        else if (Input.Pressed(Key.Enter) || Input.Pressed(PadButton.Start))
        {
            End();
            Confirmed?.Invoke();
        }
        else if (Input.Pressed(Key.Tab) || Input.MousePressed(1))
            End();
    }

    /// <summary>
    /// Handles keys while the whole text is selected: typing or deleting removes the text, a key that moves the cursor only
    /// ends the selection.
    /// </summary>
    void Unmark()
    {
        if (Input.Typed != "" || Input.Pressed(Key.Backspace) || Input.Pressed(Key.Delete))
            Content = "";
        else if (
            Input.Pressed(Key.Left)
            || Input.Pressed(Key.Right)
            || Input.Pressed(Key.Home)
            || Input.Pressed(Key.End)
        )
            marked = false;
    }

    /// <summary>Deletes the character before the cursor, or all of the text if it is selected.</summary>
    internal void DeleteLast()
    {
        if (marked)
            Content = "";
        if (caret == 0)
            return;
        int length = caret > 1 && char.IsLowSurrogate(content[caret - 1]) ? 2 : 1;
        caret -= length;
        Content = content.Remove(caret, length);
    }

    /// <summary>Inserts what was typed at the cursor, or in place of the text if it is selected.</summary>
    internal void Insert(string typed)
    {
        if (marked)
            Content = "";
        StringBuilder text = new(content);
        foreach (char c in typed)
        {
            char taken = Check is null ? c : Check(text.ToString(), caret, c);
            if (taken == '\0' || char.IsControl(taken) || text.Length >= MaxLength)
                continue;
            text.Insert(caret++, taken);
        }
        int after = caret;
        Content = text.ToString();
        caret = Math.Min(after, content.Length);
    }

    internal override Vector2 Measure(float width) =>
        new(Label == "" ? 300 : 640, Look.ControlHeight);

    internal override void Paint(Painter painter)
    {
        (float hover, _, float focus) = Feel();
        if (!Interactable || !painter.Usable)
            painter.Alpha *= 0.4f;
        Rect r = Area.Rect;
        float left = Label == "" ? 0 : 20 + (r.Width - 40) * 0.46f - 14;
        Rect field = new(
            r.X + left,
            r.Y + 5,
            r.Width - left - (Label == "" ? 0 : 8),
            r.Height - 10
        );
        if (Label != "")
        {
            Back(painter, r, hover, IsEditing ? 0 : focus);
            Rect name = new(r.X + 20, r.Y, field.X - r.X - 30, r.Height);
            painter.Label(Label, Fonts.Regular, 23, name, Align.Start, Look.White);
        }
        else if (!IsEditing)
            Ring(painter, field, Look.SmallCorner, focus);
        painter.Box(field, Look.SmallCorner, new SKColor(0, 0, 0, 100));
        painter.Edge(
            field,
            Look.SmallCorner,
            IsEditing ? Look.Accent : new SKColor(255, 255, 255, 24),
            IsEditing ? 2.5f : 1.5f
        );
        Rect room = new(field.X + 16, field.Y, field.Width - 32, field.Height);
        float all = Shaper.Shape(content, Fonts.Medium, 22).Width;
        float shrink = all > room.Width ? room.Width / all : 1;
        if (marked)
            painter.Box(
                new Rect(room.X - 3, field.Y + 9, all * shrink + 6, field.Height - 18),
                4,
                Look.Accent.WithAlpha(110)
            );
        bool hint = content == "" && !IsEditing;
        painter.Label(
            // Put an invisible space after each "<", so that typed text isn't read as markup.
            hint ? Hint : content.Replace("<", "<\u200B"),
            Fonts.Medium,
            22,
            room,
            Align.Start,
            hint ? Look.Quiet : Look.White
        );
        if (!IsEditing || Clock.RealTime % 1 > 0.55)
            return;
        float x = room.X + Shaper.Shape(content[..caret], Fonts.Medium, 22).Width * shrink + 1;
        painter.Stroke(new(x, field.Y + 11), new(x, field.Bottom - 11), Look.Accent, 2.5f);
    }
}
