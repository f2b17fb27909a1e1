using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>A control that does something when clicked.</summary>
public sealed class Button : Selectable
{
    const float IconSize = 30;

    ButtonKind kind;
    Sprite? icon;
    string hint = "";

    [NotCopied]
    readonly Gradient gradient = new();

    /// <summary>Raised at each click, for handlers that the screen adds once and that stay.</summary>
    public event Action? Clicked;

    /// <summary>
    /// What a click does at present. Setting it replaces the action before; handlers of <see cref="Clicked"/> stay.
    /// </summary>
    public Action? OnClick { get; set; }

    public event Action? PointerDown;

    public event Action? PointerUp;

    public ButtonKind Kind
    {
        get => kind;
        set => Set(ref kind, value);
    }

    public Sprite? Icon
    {
        get => icon;
        set => Set(ref icon, value);
    }

    /// <summary>The key that does the same as a click, shown small on the button; empty if there is none.</summary>
    public string Hint
    {
        get => hint;
        set => Set(ref hint, value);
    }

    /// <summary>
    /// The gamepad's button that does the same as a click. Buttons of the kind <see cref="ButtonKind.Pad"/>, which are large
    /// for touching, show it instead of <see cref="Hint"/> while a gamepad is used.
    /// </summary>
    public string PadHint { get; set; } = "";

    /// <summary>
    /// A word above <see cref="PadHint"/>, such as "Hold" if the gamepad's button does something else when it is pressed
    /// shortly; empty if there is none. Only buttons of the kind <see cref="ButtonKind.Pad"/> show it.
    /// </summary>
    public string PadNote { get; set; } = "";

    /// <summary>
    /// Alignment of icon and label. <see cref="Align.Start"/> is meant for menu entries, so it also makes the label larger.
    /// </summary>
    public Align Along { get; set; } = Align.Centre;

    /// <summary>Whether Escape and the gamepad's back button (the right one of its four face buttons) click this button.</summary>
    public bool IsBack { get; set; }

    /// <summary>1 if Page Down clicks this button, -1 if Page Up does; 0 for neither.</summary>
    public int PageStep { get; set; }

    /// <summary>
    /// Whether Enter and the gamepad's confirming button, while held, click this button again and again, faster and faster.
    /// Meant for small steps, such as moving a picture.
    /// </summary>
    public bool Repeats { get; set; }

    /// <summary>
    /// Called when the left (-1) or right key (1) is pressed while this button has the focus. Null lets them move the focus.
    /// </summary>
    public Action<int>? Sideways { get; set; }

    /// <summary>Whether the button is marked as chosen or switched on.</summary>
    public bool IsChosen { get; set; }

    /// <summary>A special colour for icon and label, where the colour tells the player something; null for the usual one.</summary>
    public Color? Colour { get; set; }

    /// <summary>Colour of a disc shown in place of the icon, for buttons that choose a colour.</summary>
    public Color? Swatch { get; set; }

    bool HasIcon => icon is not null || Swatch is not null;

    public void Click()
    {
        Interface.Tell(this);
        Clicked?.Invoke();
        OnClick?.Invoke();
    }

    internal override void BeginPress(Vector2 at)
    {
        base.BeginPress(at);
        PointerDown?.Invoke();
    }

    internal override void EndPress(bool inside)
    {
        PointerUp?.Invoke();
        base.EndPress(inside);
    }

    internal override void Cancel()
    {
        base.Cancel();
        PointerUp?.Invoke();
    }

    internal override void Submit() => Click();

    internal override bool Steer(int x, int y)
    {
        if (x == 0 || Sideways is null)
            return false;
        Sideways(x);
        return true;
    }

    float FontSize => Along == Align.Start ? 27 : 23;

    /// <summary>The key or gamepad button that the button shows for the device in use.</summary>
    string ShownHint => Input.PadWasLast ? PadHint : hint;

    /// <summary>Room for the longer one of both hints, so that nothing moves when the player takes another device.</summary>
    float HintWidth =>
        hint == "" ? 0 : MathF.Max(KeyCap.Width(hint), KeyCap.Width(PadHint)) + Look.Gap;

    internal override Vector2 Measure(float width)
    {
        if (kind == ButtonKind.Card)
            return Vector2.Zero;
        if (kind == ButtonKind.Pad)
            return new Vector2(120);
        float content = HasIcon ? IconSize : 0;
        if (Label != "")
            content += painterText().Width + (HasIcon ? Look.Gap : 0);
        float side = Label == "" ? 13 : 26;
        return new Vector2(
            MathF.Max(Look.ControlHeight, MathF.Ceiling(content + HintWidth) + 2 * side),
            Look.ControlHeight
        );

        TextLayout painterText() =>
            TextLayout.Of(Label, Fonts.SemiBold, FontSize, float.PositiveInfinity);
    }

    internal override void Paint(Painter painter)
    {
        (float hover, float press, float focus) = Feel();
        bool usable = Interactable && painter.Usable;
        // Grey the button out if it can't be pressed. A chosen one stays bright, because it shows what is chosen at present.
        if (!usable && !IsChosen)
            painter.Alpha *= 0.4f;
        Rect r = Area.Rect.Grown(-1.5f * press);
        SKColor ink = Look.White;
        float corner = kind == ButtonKind.Pad ? 26 : Look.Corner;
        // While the focus is on another control, Enter would press that one. The main button then steps back.
        bool leads = HasFocus || Interface.Focused is null or InputField;
        switch (kind)
        {
            case ButtonKind.Main when leads:
                painter.Box(
                    r,
                    corner,
                    gradient.For(
                        r,
                        Look.Mix(Look.AccentLight, Look.White, 0.18f * hover),
                        Look.Mix(Look.AccentDark, Look.Accent, 0.6f * hover)
                    )
                );
                painter.Edge(r, corner, new SKColor(255, 255, 255, 60), 1.5f);
                ink = Look.Ink;
                break;
            case ButtonKind.Main:
                painter.Box(r, corner, Look.Button);
                painter.Edge(r, corner, Look.Accent.WithAlpha(150), 1.5f);
                ink = Look.AccentLight;
                break;
            case ButtonKind.Danger:
                painter.Box(r, corner, Look.Bad.WithAlpha((byte)(46 + 34 * hover)));
                painter.Edge(r, corner, Look.Bad.WithAlpha(120), 1.5f);
                ink = Look.Mix(Look.Bad, Look.White, 0.45f);
                break;
            case ButtonKind.Plain:
                painter.Box(r, corner, new SKColor(255, 255, 255, (byte)(20 * hover + 14 * press)));
                ink = Look.Mix(Look.Quiet, Look.White, MathF.Max(hover, focus));
                break;
            case ButtonKind.Item:
                float light = MathF.Max(hover, focus);
                painter.Box(r, corner, new SKColor(255, 255, 255, (byte)(30 * light + 14 * press)));
                ink = Look.Mix(new SKColor(214, 219, 225), Look.White, light);
                break;
            case ButtonKind.Pad:
                painter.Box(r, corner, new SKColor(14, 17, 20, (byte)(140 + 40 * hover)));
                painter.Box(r, corner, Look.Accent.WithAlpha((byte)(200 * press)));
                painter.Edge(r, corner, new SKColor(255, 255, 255, (byte)(46 + 40 * hover)), 2);
                ink = Look.Mix(Look.White, Look.Ink, press);
                break;
            case ButtonKind.Card:
                painter.Box(
                    r,
                    corner,
                    new SKColor(255, 255, 255, (byte)(13 + 13 * hover + 8 * press))
                );
                break;
            default:
                painter.Box(
                    r,
                    corner,
                    Look.Mix(Look.Button, Look.White, 0.1f * hover + 0.06f * press)
                );
                painter.Edge(r, corner, new SKColor(255, 255, 255, 20), 1.5f);
                break;
        }
        if (IsChosen)
        {
            painter.Box(r, corner, Look.Accent.WithAlpha(34));
            painter.Edge(r, corner, Look.Accent, 2.5f);
            if (kind is ButtonKind.Plain or ButtonKind.Normal)
                ink = Look.AccentLight;
        }
        if (Colour is { } own)
            ink = Look.Of(own);
        // A bright button with dark letters is the one that Enter presses. The main button is bright already, and on a card
        // there are pictures.
        if (kind is not (ButtonKind.Main or ButtonKind.Card or ButtonKind.Pad))
        {
            painter.Box(r, corner, Look.White.WithAlpha((byte)(240 * focus)));
            ink = Look.Mix(ink, Look.Ink, focus);
        }
        Ring(painter, r, corner, focus);
        if (kind == ButtonKind.Pad)
            PaintPad(painter, r, ink);
        else if (kind != ButtonKind.Card)
            PaintContent(painter, r, ink);
    }

    void PaintPad(Painter painter, Rect r, SKColor ink)
    {
        bool both = icon is not null && Label != "";
        string key = ShownHint;
        bool noted = Input.PadWasLast && key != "" && PadNote != "";
        float side =
            MathF.Min(r.Width, r.Height)
            * (
                noted ? 0.36f
                : both ? 0.4f
                : 0.5f
            );
        if (icon is { } sprite)
        {
            Vector2 c =
                r.Centre
                - new Vector2(
                    0,
                    both ? side * 0.32f
                        : noted ? 17
                        : key != "" ? 9
                        : 0
                );
            painter.Icon(sprite, new Rect(c.X - side / 2, c.Y - side / 2, side, side), ink);
        }
        if (key != "")
        {
            // The button's round corners leave less room to the lower line.
            Write(key, 18, r.Width - 18, 9);
            if (noted)
                Write(PadNote, 15, r.Width - 8, 26);
        }
        if (Label == "")
            return;
        float height = both ? 22 : r.Height;
        Rect room = new(r.X + 8, r.Bottom - height - (both ? 12 : 0), r.Width - 16, height);
        painter.Label(Label, Fonts.SemiBold, both ? 18 : 26, room, Align.Centre, ink);

        // Long words are written smaller, so that they stay on the button.
        void Write(string word, float size, float most, float up)
        {
            float width = TextLayout.Of(word, Fonts.SemiBold, size, float.PositiveInfinity).Width;
            painter.Letters(
                word,
                Fonts.SemiBold,
                MathF.Min(size, size * most / width),
                new Vector2(r.Centre.X, r.Bottom - up),
                Look.Mix(Look.AccentLight, Look.Ink, IsHeld ? 1 : 0)
            );
        }
    }

    void PaintContent(Painter painter, Rect r, SKColor ink)
    {
        float side = Label == "" ? 0 : 20;
        Rect room = new(r.X + side, r.Y, r.Width - 2 * side - HintWidth, r.Height);
        float icons = HasIcon ? IconSize + (Label == "" ? 0 : Look.Gap) : 0;
        float text =
            Label == ""
                ? 0
                : MathF.Min(
                    room.Width - icons,
                    TextLayout.Of(Label, Fonts.SemiBold, FontSize, float.PositiveInfinity).Width
                );
        float x = room.X + (Along == Align.Start ? 4 : (room.Width - icons - text) / 2);
        if (Swatch is { } colour)
        {
            Vector2 middle = new(x + IconSize / 2, r.Centre.Y);
            painter.Circle(middle, IconSize / 2, Look.Of(colour.WithAlpha(1)));
            painter.Ring(middle, IconSize / 2, new SKColor(255, 255, 255, 90), 2);
        }
        else if (icon is { } sprite)
            painter.Icon(sprite, new Rect(x, r.Centre.Y - IconSize / 2, IconSize, IconSize), ink);
        if (Label != "")
            painter.Label(
                Label,
                Fonts.SemiBold,
                FontSize,
                new Rect(x + icons, r.Y, text + 0.5f, r.Height),
                Align.Start,
                ink
            );
        if (ShownHint != "")
            KeyCap.Paint(painter, r.Right - HintWidth - 2, r.Centre.Y, ShownHint, ink);
    }
}
