using System.Globalization;
using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// Lets the player choose a colour: with a field of shades, with sliders for hue, red, green, blue and alpha, or by typing
/// its code of six hexadecimal digits. All of them show the same colour at any time.
/// </summary>
public sealed class ColourPicker : Component
{
    static readonly Color[] hues =
    [
        .. Enumerable.Range(0, 7).Select(static n => Color.FromHsv(n / 6f, 1, 1)),
    ];

    Color colour = Color.White;

    /// <summary>Set while the picker updates its own controls, whose events are then ignored.</summary>
    bool isShowing;

    ColourField field = null!;
    Slider hue = null!;
    Slider[] channels = [];
    InputField digits = null!;

    /// <summary>The slider for alpha. Some screens use it to set the gloss instead.</summary>
    public Slider AlphaSlider { get; private set; } = null!;
    public Text AlphaText { get; private set; } = null!;

    /// <summary>Label of the key that ends the choice of a shade, such as "Done"; shown while the arrow keys choose one.</summary>
    public string Done
    {
        set => this.field.Done = value;
    }

    /// <summary>Raised for every colour that is set, by hand or by code.</summary>
    public event Action<Color>? Changed;

    public Color Colour
    {
        get => colour;
        set
        {
            Show(value);
            Changed?.Invoke(value);
        }
    }

    internal void Build()
    {
        Column column = Object.Add<Column>();
        column.Gap = Look.Gap * 0.5f;
        field = Add<ColourField>("Shades");
        field.Changed += Mix;
        hue = AddSlider("Hue", Mix);
        hue.Colours = hues;
        channels =
        [
            .. ((string[])["Red", "Green", "Blue"]).Select(name =>
            {
                Slider channel = AddSlider(name, Combine);
                channel.Max = 255;
                channel.Step = 5;
                (channel.WholeNumbers, channel.Show) = (true, static v => $"{v:0}");
                return channel;
            }),
        ];
        digits = Object.AddField("", "", Read);
        (digits.MaxLength, digits.Check, digits.IsReplaced) = (7, OnlyDigits, true);
        AlphaText = Object.AddText(" ", TextStyle.Strong);
        AlphaSlider = AddSlider("Alpha", () => Colour = colour with { A = AlphaSlider.Value });
        Show(colour);
    }

    T Add<T>(string name)
        where T : Component, new()
    {
        GameObject made = new(name, Object);
        made.Add<RectArea>();
        return made.Add<T>();
    }

    Slider AddSlider(string name, Action changed)
    {
        Slider made = Add<Slider>(name);
        made.Area.Size = new Vector2(0, 36);
        made.Changed += _ =>
        {
            if (!isShowing)
                changed();
        };
        return made;
    }

    static char OnlyDigits(string text, int at, char typed) =>
        char.IsAsciiHexDigit(typed) ? char.ToUpperInvariant(typed)
        : typed == '#' && at == 0 ? typed
        : '\0';

    /// <summary>
    /// Updates the chosen colour after the player has moved the slider for the hue, or the mark in the field of shades.
    /// </summary>
    void Mix()
    {
        field.Hue = hue.Value;
        // Grey and black have no hue, so the slider stays where the player put it.
        Color mixed = Color.FromHsv(hue.Value, field.Saturation, field.Brightness);
        ShowChannels(mixed.WithAlpha(colour.A));
        Changed?.Invoke(colour);
    }

    /// <summary>Updates the chosen colour after the player has moved the slider for red, green or blue.</summary>
    void Combine() =>
        Colour = new Color(
            channels[0].Value / 255,
            channels[1].Value / 255,
            channels[2].Value / 255,
            colour.A
        );

    void Read(string text)
    {
        text = text.TrimStart('#');
        if (
            text.Length == 6
            && text != Digits(colour)
            && uint.TryParse(text, NumberStyles.HexNumber, null, out _)
        )
            Colour = Color.Parse(text).WithAlpha(colour.A);
        else
            digits.Content = "#" + Digits(colour);
    }

    static string Digits(Color c) => $"{Byte(c.R):X2}{Byte(c.G):X2}{Byte(c.B):X2}";

    static int Byte(float part) => (int)MathF.Round(Maths.Clamp01(part) * 255);

    void Show(Color wanted)
    {
        (float h, float s, float v) = wanted.ToHsv();
        isShowing = true;
        if (s > 0 && v > 0)
            hue.Value = h;
        isShowing = false;
        field.Hue = hue.Value;
        field.SetSilently(s, v);
        ShowChannels(wanted);
    }

    void ShowChannels(Color wanted)
    {
        colour = wanted;
        isShowing = true;
        channels[0].Value = Byte(colour.R);
        channels[1].Value = Byte(colour.G);
        channels[2].Value = Byte(colour.B);
        AlphaSlider.Value = colour.A;
        isShowing = false;
        Color pure = colour.WithAlpha(1);
        channels[0].Colours = [pure with { R = 0 }, pure with { R = 1 }];
        channels[1].Colours = [pure with { G = 0 }, pure with { G = 1 }];
        channels[2].Colours = [pure with { B = 0 }, pure with { B = 1 }];
        if (!digits.IsEditing)
            digits.Content = "#" + Digits(colour);
    }
}
