namespace Vostrane.Game;

/// <summary>The soft cone of lit air in front of a headlamp.</summary>
static class LampHaze
{
    const float Length = 15;
    static Material? material;

    public static LineRenderer Add(GameObject lamp)
    {
        LineRenderer beam = new GameObject("Haze", lamp) { Layer = lamp.Layer }.Add<LineRenderer>();
        beam.World = false;
        beam.Points =
        [
            .. Enumerable
                .Range(0, 7)
                .Select(static i => new Vector3(0, -0.02f * i * i, Length * i / 6)),
        ];
        (beam.Width, beam.EndWidth) = (0.2f, 6.5f);
        beam.Material = material ??= Soft();
        return beam;
    }

    /// <summary>
    /// Makes the cone brightest for a camera that looks at it from the side, and faint for one that looks along the beam.
    /// <c>full</c> is true for high beams.
    /// </summary>
    public static void Show(LineRenderer beam, bool full, Color colour)
    {
        if (Camera.Main is not { } camera)
            return;
        Vector3 way = Maths.Normal(camera.Position - beam.Position);
        float aside = Vector3.Cross(way, beam.Object.Forward).LengthSquared();
        beam.Colour = colour.WithAlpha((full ? 0.4f : 0.3f) * MathF.Min(0.25f + aside, 1));
        beam.EndColour = colour.WithAlpha(0);
    }

    /// <summary>Creates the cone's material, which is dense along the middle and transparent at the edges.</summary>
    static Material Soft()
    {
        const int width = 64;
        ImageTexture picture = new(width, 1) { Repeat = true };
        for (int x = 0; x < width; x++)
        {
            float across = (x + 0.5f) / width * 2 - 1;
            float dense = 1 - across * across;
            picture.Pixels.AsSpan(x * 4, 3).Fill(255);
            picture.Pixels[x * 4 + 3] = (byte)(255 * dense * dense * dense);
        }
        Material made = new("Haze");
        made.SetTexture("_MainTex", picture);
        return made;
    }
}
