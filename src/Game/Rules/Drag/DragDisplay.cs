/*
 * Builds one child object per character cell when it is created, nine for each of the two lines,
 * and afterwards only swaps their meshes. Show passes both texts to Write, which compares them
 * with the characters already shown and asks MeshOf for a mesh where one differs. The cells must
 * exist before Show is called. Meshes and the glowing material are shared by all boards.
 */
namespace Vostrane.Game;

/// <summary>Board with two lines of glowing digits: a time, and a speed below it. It faces its object's negative z axis.</summary>
public sealed class DragDisplay : Component
{
    /// <summary>Height of a character in metres. <see cref="Step"/> is the distance from one character to the next.</summary>
    const float Tall = 0.52f;
    const float Step = 0.36f;
    const int Letters = 9;

    /// <summary>
    /// Segments that are lit for each digit, from the lowest bit: top, upper left, upper right, middle, lower left, lower
    /// right, bottom.
    /// </summary>
    static readonly byte[] digits =
    [
        0b1110111,
        0b0100100,
        0b1011101,
        0b1101101,
        0b0101110,
        0b1101011,
        0b1111011,
        0b0100101,
        0b1111111,
        0b1101111,
    ];

    /// <summary>
    /// One mesh per character, built on first use. Changing one would change that character on
    /// every board.
    /// </summary>
    static readonly Dictionary<char, Mesh> meshes = [];
    static readonly Material light = MissionLooks.Glow(new Color(2.6f, 1.1f, 0.12f));

    readonly MeshRenderer[] cells = new MeshRenderer[2 * Letters];
    readonly char[] shown = new char[2 * Letters];

    protected override void OnCreated()
    {
        for (int i = 0; i < cells.Length; i++)
        {
            (int line, int place) = Math.DivRem(i, Letters);
            // The nine places run from -4 to 4 steps, so a line spans 1.44 metres to either side
            // of the object's centre.
            GameObject cell = new("Digit", Object)
            {
                LocalPosition = new Vector3((place - Letters / 2) * Step, -0.62f * line, 0),
                LocalScale = new Vector3(line == 0 ? 1 : 0.85f),
            };
            cells[i] = cell.Add<MeshRenderer>();
            (cells[i].Materials, cells[i].CastShadows) = ([light], false);
        }
        // The entries of shown start as '\0', which differs from a space, so this first call hides
        // every cell.
        Show("", "");
    }

    public void Show(string time, string speed)
    {
        Write(0, time);
        Write(Letters, speed);
    }

    /// <summary>
    /// The line's first cell is at index from. "98.5" gets an indent of 2 and fills places 2 to 5;
    /// a text longer than nine characters loses its end.
    /// </summary>
    void Write(int from, string text)
    {
        // Centres a text that is shorter than the line.
        int indent = Math.Max(0, Letters - text.Length) / 2;
        for (int i = 0; i < Letters; i++)
        {
            // Before the indent the difference is negative and becomes a huge uint, so one
            // comparison covers both ends of the text.
            char letter = (uint)(i - indent) < (uint)text.Length ? text[i - indent] : ' ';
            if (shown[from + i] == letter)
                continue;
            shown[from + i] = letter;
            cells[from + i].Visible = letter != ' ';
            if (letter != ' ')
                cells[from + i].Mesh = MeshOf(letter);
        }
    }

    static Mesh MeshOf(char letter)
    {
        if (meshes.TryGetValue(letter, out Mesh? known))
            return known;
        // Half the distance between the side bars, about 0.14. With the bars' half thickness t a
        // digit is about 0.35 wide, just under Step, so neighbours don't touch.
        const float w = 0.5f * Step * 0.78f;
        const float h = Tall / 2;
        const float t = 0.035f;
        List<Vector3> corners = [];
        // Colon and point light no segment and are drawn as dots below. Other characters get an
        // empty mesh.
        byte lit =
            letter is >= '0' and <= '9' ? digits[letter - '0']
            : letter == '-' ? (byte)0b0001000
            : (byte)0;
        Bar(0, 0, h, w, t);
        Bar(1, -w, h / 2, t, h / 2);
        Bar(2, w, h / 2, t, h / 2);
        Bar(3, 0, 0, w, t);
        Bar(4, -w, -h / 2, t, h / 2);
        Bar(5, w, -h / 2, t, h / 2);
        Bar(6, 0, -h, w, t);
        if (letter == ':')
            Box(0, h / 2, t * 1.4f, t * 1.4f);
        if (letter is ':' or '.')
            Box(0, letter == ':' ? -h / 2 : -h, t * 1.4f, t * 1.4f);
        // Each box has four corners and gives two triangles: the second box uses corners 4, 5, 6
        // and 4, 6, 7.
        Mesh made = new()
        {
            Name = $"Digit {letter}",
            Positions = [.. corners],
            Normals = [.. corners.Select(static _ => -Vector3.UnitZ)],
            Coordinates = new Vector2[corners.Count],
            Parts =
            [
                [
                    .. Enumerable
                        .Range(0, corners.Count / 4)
                        .SelectMany(static q =>
                            (int[])[4 * q, 4 * q + 1, 4 * q + 2, 4 * q, 4 * q + 2, 4 * q + 3]
                        ),
                ],
            ],
        };
        made.RecalculateBounds();
        return meshes[letter] = made;

        void Bar(int part, float x, float y, float halfWide, float halfTall)
        {
            // The shift binds tighter than the mask. For '1', 0b0100100, only parts 2 and 5 pass,
            // the two bars on the right.
            if ((lit >> part & 1) != 0)
                Box(x, y, halfWide, halfTall);
        }

        // The triangle indices rely on this corner order, round the box from the lower left.
        void Box(float x, float y, float wide, float tall) =>
            corners.AddRange([
                new(x - wide, y - tall, 0),
                new(x - wide, y + tall, 0),
                new(x + wide, y + tall, 0),
                new(x + wide, y - tall, 0),
            ]);
    }
}
