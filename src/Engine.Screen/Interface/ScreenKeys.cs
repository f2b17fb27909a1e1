using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>The keyboard that appears on the screen while a player writes with a gamepad.</summary>
public static class ScreenKeys
{
    // A page for each language's letters, and one for signs.
    static readonly string[][] pages =
    [
        ["1234567890", "qwertyuiop", "asdfghjkl", "zxcvbnm,.-"],
        ["1234567890ё", "йцукенгшщзхъ", "фывапролджэ", "ячсмитьбю,.-"],
        ["1234567890", "@#&%+=*/\\|", "()[]{}<>~^", "!?;:'\"_€$°"],
        ["1234567890", "qwertyuiop", "asdfghjklñ", "zxcvbnm,.-", "áéíóúü¿?¡!"],
    ];

    /// <summary>Indices of the pages with the letters of languages other than English.</summary>
    const int Russian = 1;
    const int Spanish = 3;

    const float Size = 62;
    const float Gap = 8;

    static int page;
    static int row = 1;
    static int column;
    static bool isCapital;

    /// <summary>Texts for the gamepad's buttons A, X, Y, LB, RB and Menu, shown in the line below the keys.</summary>
    public static string[] Words { get; set; } = ["", "", "", "", "", ""];

    static readonly string[] buttons = ["A", "X", "Y", "LB", "RB", "Menu"];

    /// <summary>Shows the letters of the player's language first. The language is given by its code, such as "en".</summary>
    public static void BeginWith(string language)
    {
        page = language switch
        {
            "ru" => Russian,
            "es" => Spanish,
            _ => 0,
        };
        (row, column) = (1, 0);
    }

    static InputField? Edited =>
        Input.PadWasLast && Interface.Focused is InputField { IsEditing: true } edited
            ? edited
            : null;

    static string Row => pages[page][row];

    /// <summary>Goes from key to key, and types into a field, with this frame's buttons.</summary>
    internal static void Write(InputField field)
    {
        (int x, int y) = Interface.Direction();
        if (y != 0)
        {
            // The rows differ in length and stand one below the other by their middle.
            float middle = column - Row.Length / 2f;
            row = (row + y + pages[page].Length) % pages[page].Length;
            column = Math.Clamp((int)MathF.Round(middle + Row.Length / 2f), 0, Row.Length - 1);
        }
        column = (column + x + Row.Length) % Row.Length;
        if (Input.Pressed(PadButton.South))
        {
            field.Insert(Shown(Row[column], isCapital));
            isCapital = false;
        }
        if (Input.Pressed(PadButton.West))
            field.DeleteLast();
        if (Input.Pressed(PadButton.North))
            field.Insert(" ");
        if (Input.Pressed(PadButton.LeftShoulder))
            isCapital = !isCapital;
        if (Input.Pressed(PadButton.RightShoulder))
        {
            page = (page + 1) % pages.Length;
            row = Math.Min(row, pages[page].Length - 1);
            column = Math.Min(column, Row.Length - 1);
        }
    }

    static string Shown(char key, bool capital) =>
        $"{(capital ? char.ToUpperInvariant(key) : key)}";

    /// <summary>Whether a field turns small letters into capitals, as that for a vehicle's name does.</summary>
    static bool TakesCapitals(InputField field) => field.Check?.Invoke("", 0, 'a') == 'A';

    /// <summary>Paints the keyboard at the foot of a canvas, below what has been written.</summary>
    internal static void Paint(Painter painter, Rect canvas)
    {
        if (Edited is not { } field)
            return;
        bool onlyCapitals = TakesCapitals(field);
        string[] rows = pages[page];
        float width = 12 * (Size + Gap) + 2 * Look.Padding;
        float height = (rows.Length + 1) * (Size + Gap) + 2 * Look.Padding + KeyCap.Height;
        Rect panel = new(
            canvas.Centre.X - width / 2,
            canvas.Bottom - height - Look.Padding,
            width,
            height
        );
        painter.Box(panel, Look.Corner, Look.Charcoal.WithAlpha(246));
        painter.Edge(panel, Look.Corner, new SKColor(255, 255, 255, 28), 1.5f);
        float y = panel.Y + Look.Padding;
        Rect written = new(panel.X + Look.Padding, y, width - 2 * Look.Padding, Size - Gap);
        painter.Box(written, Look.SmallCorner, new SKColor(0, 0, 0, 110));
        painter.Label(
            // The invisible space keeps a written "<" from being read as markup.
            field.Content.Replace("<", "<\u200B") + "|",
            Fonts.Medium,
            26,
            written.Grown(-12),
            Align.Start,
            Look.White
        );
        for (int i = 0; i < rows.Length; i++)
        {
            y += Size + Gap;
            float x = panel.Centre.X - rows[i].Length * (Size + Gap) / 2 + Gap / 2;
            for (int k = 0; k < rows[i].Length; k++, x += Size + Gap)
            {
                bool isChosen = (i, k) == (row, column);
                Rect key = new(x, y, Size, Size);
                painter.Box(key, Look.SmallCorner, isChosen ? Look.Accent : Look.Button);
                painter.Label(
                    Shown(rows[i][k], isCapital || onlyCapitals),
                    Fonts.Medium,
                    28,
                    key,
                    Align.Centre,
                    isChosen ? Look.Ink : Look.White
                );
            }
        }
        float foot = y + Size + 0.6f * Look.Padding + KeyCap.Height / 2;
        PaintWords(painter, panel, foot, onlyCapitals);
    }

    static void PaintWords(Painter painter, Rect panel, float middle, bool onlyCapitals)
    {
        const float letters = 19;
        float room = (panel.Width - 2 * Look.Padding) / Words.Length;
        for (int i = 0; i < Words.Length; i++)
        {
            if (onlyCapitals && buttons[i] == "LB")
                continue;
            float x = panel.X + Look.Padding + i * room;
            KeyCap.Paint(painter, x, middle, buttons[i], Look.White);
            float left = KeyCap.Width(buttons[i]) + Gap;
            Rect place = new(x + left, middle - 16, room - left - Gap, 32);
            painter.Label(Words[i], Fonts.Medium, letters, place, Align.Start, Look.Quiet);
        }
    }
}
