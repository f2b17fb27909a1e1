using System.Numerics;
using System.Runtime.CompilerServices;

namespace Vostrane.Engine;

/// <summary>
/// Trims the flat rectangles ("cards") that show distant plants to the outline of their texture. Transparent pixels take as
/// long to draw as others, and a wood has many cards behind each other.
/// </summary>
static class CardOutline
{
    /// <summary>
    /// Pixels with less opacity than this (0 to 255) count as empty; more opaque ones may be visible, even from far away.
    /// Around the visible ones <see cref="Around"/> pixels are left as a margin.
    /// </summary>
    const byte Faint = 32;
    const float Around = 2;

    /// <summary>
    /// The empty space on each side of a card is cut off along a straight line. This many lines that lean to the left are
    /// tried, as many that lean to the right, and an upright one. The line that cuts off most is used.
    /// </summary>
    const int Slants = 48;

    static readonly ConditionalWeakTable<Mesh, Mesh> known = [];

    /// <summary>
    /// The unpacked pixels of textures that were read last. Many cards in a row use the same texture, so it needn't be
    /// unpacked each time.
    /// </summary>
    static readonly Dictionary<ImageTexture, byte[]> seen = [];

    static CardOutline() => Memory.Freeing += seen.Clear;

    /// <summary>
    /// Trims a card to the outline of its texture. Returns it unchanged if it isn't a plain rectangle or has no texture.
    /// </summary>
    public static Mesh? Cut(Mesh? card, Texture? picture)
    {
        if (card is null || !StandingPieces.IsCard(card) || picture is not ImageTexture image)
            return card;
        if (known.TryGetValue(card, out Mesh? done))
            return done;
        Mesh cut = Cut(card, image);
        known.Add(card, cut);
        known.TryAdd(cut, cut);
        return cut;
    }

    static Mesh Cut(Mesh card, ImageTexture image)
    {
        Vector3[] corners = card.Positions;
        Bounds box = Bounds.Empty;
        foreach (Vector3 p in corners)
            box.Include(p);
        int low = Array.FindIndex(corners, p => (p.X, p.Y) == (box.Min.X, box.Min.Y));
        int high = Array.FindIndex(corners, p => (p.X, p.Y) == (box.Max.X, box.Max.Y));
        bool isWhole =
            box.Size is { X: > 0, Y: > 0, Z: 0 }
            && corners.All(p =>
                (p.X == box.Min.X || p.X == box.Max.X) && (p.Y == box.Min.Y || p.Y == box.Max.Y)
            );
        if (!isWhole || low < 0 || high < 0)
            return card;
        Vector2 from = card.Coordinates[low];
        Vector2 to = card.Coordinates[high];
        (Vector2 left, Vector2 right) = Sides(image, from, to);
        Mesh cut = card.Copy();
        cut.Coordinates = [.. card.Coordinates];
        for (int i = 0; i < corners.Length; i++)
        {
            Vector2 side = corners[i].X == box.Min.X ? left : right;
            float part = corners[i].Y == box.Min.Y ? side.X : side.Y;
            cut.Positions[i].X = box.Min.X + box.Size.X * part;
            cut.Coordinates[i].X = from.X + (to.X - from.X) * part;
        }
        cut.RecalculateBounds();
        return cut;
    }

    /// <summary>
    /// Finds the left and right edge of the outline, each at the bottom (x) and the top (y), as fractions of the card's
    /// width.
    /// </summary>
    /// <param name="from">Texture coordinates of the card's lower left corner.</param>
    /// <param name="to">Texture coordinates of the card's upper right corner.</param>
    static (Vector2 Left, Vector2 Right) Sides(ImageTexture image, Vector2 from, Vector2 to)
    {
        ReadOnlySpan<byte> pixels = image.IsAtHand ? image.Contents : Unpack(image);
        List<Vector2> left = [];
        List<Vector2> right = [];
        int rows = (int)MathF.Abs((to.Y - from.Y) * image.Height);
        int columns = (int)MathF.Abs((to.X - from.X) * image.Width);
        for (int row = 0; row < rows; row++)
        {
            float up = (row + 0.5f) / rows;
            int y = (int)((from.Y + (to.Y - from.Y) * up) * image.Height);
            (int first, int last) = (columns, -1);
            for (int column = 0; column < columns; column++)
            {
                int x = (int)((from.X + (to.X - from.X) * (column + 0.5f) / columns) * image.Width);
                int at = (y * image.Width + x) * 4 + 3;
                if ((uint)at >= pixels.Length || pixels[at] < Faint)
                    continue;
                first = Math.Min(first, column);
                last = column;
            }
            if (last < 0)
                continue;
            left.Add(new Vector2(up, (first - Around) / columns));
            right.Add(new Vector2(up, (columns - 1 - last - Around) / columns));
        }
        Vector2 a = Side(left);
        Vector2 b = Vector2.One - Side(right);
        // The two edges may cross below the top, as in a triangle. They are then cut off where they meet.
        Vector2 middle = (a + b) / 2;
        return (Vector2.Min(a, middle), Vector2.Max(b, middle));
    }

    static byte[] Unpack(ImageTexture image)
    {
        if (!seen.TryGetValue(image, out byte[]? pixels))
            seen[image] = pixels = image.Look();
        return pixels;
    }

    /// <summary>
    /// Finds the straight line that cuts off the most empty space on the left or right side of a card. Returns the width to
    /// cut off at the bottom (x) and at the top (y), as fractions of the card's width.
    /// </summary>
    /// <param name="free">The empty width (y) at each height (x), both as fractions of the card's size.</param>
    static Vector2 Side(List<Vector2> free)
    {
        Vector2 best = default;
        for (int i = -Slants; i <= Slants; i++)
        {
            float slant = (float)i / Slants;
            float foot = 1;
            foreach (Vector2 p in free)
                foot = MathF.Min(foot, p.Y - slant * p.X);
            Vector2 ends = new(foot, foot + slant);
            if (MathF.Min(ends.X, ends.Y) >= 0 && ends.X + ends.Y > best.X + best.Y)
                best = ends;
        }
        return best;
    }
}
