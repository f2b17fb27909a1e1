namespace Vostrane.Game;

/// <summary>
/// Models that guide the player in missions: walls of light, arrows, and the marker above an objective. They are created
/// once, then copied or shared.
/// </summary>
static class MissionLooks
{
    static readonly Color orange = new(1, 0.5f, 0.08f);

    /// <summary>Arrow that lies on the ground at an objective. It points along its own z axis.</summary>
    public static GameObject GroundArrow => field != null ? field : field = MakeGroundArrow();

    /// <summary>Arrow that lies on the ground along the route. It points along its own z axis.</summary>
    public static GameObject WaySign => field != null ? field : field = MakeWaySign();

    /// <summary>Marker that floats above an objective, visible from far away.</summary>
    public static GameObject ObjectiveMarker => field != null ? field : field = MakeMarker();

    /// <summary>Round wall of light that surrounds a marker or checkpoint.</summary>
    public static Mesh Halo => field ??= MakeHalo();

    /// <summary>Mesh of a flat angle, like a chevron, that lies on the ground and points along its z axis.</summary>
    static Mesh Chevron =>
        field ??= MakeFlat(
            [
                new(0, 0, 1),
                new(0.7f, 0, 0),
                new(0.7f, 0, -0.5f),
                new(0, 0, 0.5f),
                new(-0.7f, 0, -0.5f),
                new(-0.7f, 0, 0),
            ],
            [0, 1, 3, 1, 2, 3, 0, 3, 5, 3, 4, 5]
        );

    /// <summary>
    /// Mesh of a flat arrow with a shaft, as painted on roads. Seen from a driver's low height, a chevron would look like two
    /// slanted lines.
    /// </summary>
    static Mesh Arrow =>
        field ??= MakeFlat(
            [
                new(0, 0, 1),
                new(0.7f, 0, 0),
                new(0.24f, 0, 0),
                new(0.24f, 0, -1),
                new(-0.24f, 0, -1),
                new(-0.24f, 0, 0),
                new(-0.7f, 0, 0),
            ],
            [0, 1, 6, 2, 3, 5, 3, 4, 5]
        );

    const string GlowName = "MissionGlow";

    /// <summary>
    /// Whether a renderer draws something that belongs to missions, such as a sign, an arrow or a wall of light, and not a
    /// part of the landscape.
    /// </summary>
    public static bool IsSign(MeshRenderer shown) =>
        shown.Materials is [{ Name: GlowName }, ..] || shown.GetInParents<LookAtCamera>() != null;

    public static Material Glow(Color colour)
    {
        Material made = new(GlowName, "Light") { Colour = colour };
        made.SetFloat("_DoubleSided", 1);
        return made;
    }

    /// <summary>
    /// Creates the glowing material for the wall of light that surrounds a marker or checkpoint. The glow is strongest at the
    /// ground and fades out towards the top.
    /// </summary>
    public static Material Light(Color colour)
    {
        Material light = Glow(colour);
        light.SetTexture("_MainTex", Fade);
        // In glowing materials, the shader uses _Metal as the amount by which the light fades towards the sides.
        light.SetFloat("_Metal", 1);
        return light;
    }

    /// <summary>Adds a wall of light around a marker or checkpoint.</summary>
    public static MeshRenderer AddHalo(GameObject place, Material light) =>
        Show(place, Halo, light);

    /// <summary>The texture for walls of light: white, and see-through towards the top.</summary>
    static ImageTexture Fade
    {
        get
        {
            if (field is not null)
                return field;
            const int rows = 64;
            // No mipmaps, because they would mix top and bottom, and the wall of light wouldn't fade towards its top.
            field =
                new ImageTexture(1, rows) { Repeat = false, Mipmaps = false };
            for (int row = 0; row < rows; row++)
            {
                float height = 1 - row / (rows - 1f);
                field.Pixels.AsSpan(4 * row, 3).Fill(255);
                field.Pixels[4 * row + 3] = (byte)(255 * MathF.Pow(1 - height, 3.5f));
            }
            return field;
        }
    }

    static Mesh MakeHalo()
    {
        const int around = 32;
        Mesh mesh = new()
        {
            Name = "Halo",
            Positions = new Vector3[2 * (around + 1)],
            Normals = new Vector3[2 * (around + 1)],
            Coordinates = new Vector2[2 * (around + 1)],
        };
        List<int> corners = [];
        for (int i = 0; i <= around; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / around);
            for (int top = 0; top < 2; top++)
            {
                int at = 2 * i + top;
                mesh.Positions[at] = new Vector3(cos / 2, top - 0.1f, sin / 2);
                mesh.Normals[at] = new Vector3(cos, 0, sin);
                mesh.Coordinates[at] = new Vector2(i / (float)around, 1 - top);
            }
            if (i > 0)
            {
                int a = 2 * i;
                corners.AddRange([a - 2, a - 1, a, a - 1, a + 1, a]);
            }
        }
        mesh.Parts =
        [
            [.. corners],
        ];
        mesh.RecalculateBounds();
        return mesh;
    }

    static Mesh MakeFlat(Vector3[] outline, int[] corners)
    {
        Mesh mesh = new()
        {
            Name = "Arrow",
            Positions = outline,
            Normals = [.. outline.Select(static _ => Vector3.UnitY)],
            Coordinates = new Vector2[outline.Length],
            Parts = [corners],
        };
        mesh.RecalculateBounds();
        return mesh;
    }

    static MeshRenderer Show(GameObject o, Mesh mesh, Material look)
    {
        MeshRenderer shown = o.Add<MeshRenderer>();
        (shown.Mesh, shown.Materials, shown.CastShadows) = (mesh, [look], false);
        return shown;
    }

    static GameObject MakeGroundArrow()
    {
        GameObject made = new("Arrow");
        Material look = Glow(orange.WithAlpha(0.8f));
        for (int i = 0; i < 3; i++)
        {
            GameObject chevron = new("Chevron", made)
            {
                LocalPosition = new Vector3(0, 0.4f, 1.6f * i),
                LocalScale = new Vector3(1.8f),
            };
            Show(chevron, Chevron, look);
        }
        return made.MakeTemplate();
    }

    static GameObject MakeWaySign()
    {
        // The arrow is stretched, as signs painted on roads are, because drivers see it at a flat angle.
        GameObject made = new("WaySign") { LocalScale = new Vector3(2, 1, 2.6f) };
        Show(made, Arrow, Glow(new Color(1, 0.26f, 0.01f, 0.9f)));
        return made.MakeTemplate();
    }

    /// <summary>Creates the marker above objectives: a tip that points down, and looks the same from all sides.</summary>
    static GameObject MakeMarker()
    {
        GameObject made = new("ObjectiveMarker");
        GameObject sign = new("Sign", made)
        {
            LocalPosition = new Vector3(0, 5.2f, 0),
            LocalRotation = Angles.ToRotation(90, 0, 0),
        };
        // Without light and shade its tip would look like a fan in the sky.
        Material look = new(GlowName, "Matte") { Colour = orange };
        look.SetColor("_EmissionColor", new Color(0.5f, 0.2f, 0.02f));
        Show(sign, Shapes.Turned((0, 1.3f), (0.7f, 0), (0, -0.3f)), look);
        return made.MakeTemplate();
    }
}
