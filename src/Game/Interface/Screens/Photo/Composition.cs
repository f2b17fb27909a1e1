namespace Vostrane.Game;

/// <summary>A kind of photo that photographers take of cars, such as a wide landscape with a small vehicle.</summary>
sealed record Composition
{
    /// <summary>
    /// Directions from which the vehicle may be shown, in degrees clockwise from its nose, with penalty points for the less
    /// attractive ones. Those on the other side count as well.
    /// </summary>
    public required (float Around, float Worse)[] Sides { get; init; }

    /// <summary>Heights of the camera in metres above the vehicle's wheels, with penalty points.</summary>
    public required (float High, float Worse)[] Heights { get; init; }

    /// <summary>
    /// Angles of view in degrees, from the lower to the upper edge of the picture, with penalty points. A wide one is for
    /// ravines and dense woods, where there is no room for the camera farther away.
    /// </summary>
    public required (float FieldOfView, float Worse)[] Lenses { get; init; }

    /// <summary>Greatest fractions of the picture's width and height that the subject may fill.</summary>
    public required Vector2 Part { get; init; }

    /// <summary>
    /// Position of the subject's middle in the picture, whose edges are at -1 and 1. X is positive towards the vehicle's tail,
    /// so that there is room ahead of its nose.
    /// </summary>
    public required Vector2 Place { get; init; }

    /// <summary>Position of the slider for depth of field.</summary>
    public float Depth { get; init; }

    /// <summary>Factor on the density of the level's haze, which sets the hills of a landscape apart.</summary>
    public float Haze { get; init; } = 1;

    /// <summary>Whether the camera follows a moving vehicle while the shutter is open, which streaks the land.</summary>
    public bool Pans { get; init; }

    /// <summary>Whether the photo shows only the vehicle's front corner, from the wheel to the bumper.</summary>
    public bool OfCorner { get; init; }

    /// <summary>Whether the photo is about the land around the vehicle as much as about the vehicle.</summary>
    public bool OfLand { get; init; }

    /// <summary>Degrees by which the picture is tilted at speed, so that the vehicle seems to charge downhill.</summary>
    public float Tilt { get; init; }

    /// <summary>All kinds, in the order in which they are offered.</summary>
    public static readonly Composition[] All =
    [
        // Low, before the vehicle and beside it, with the dust behind it.
        new()
        {
            Sides = [(38, 0), (30, 2), (46, 2), (54, 6), (22, 9)],
            Heights = [(0.6f, 0), (0.9f, 2), (1.3f, 14), (2.3f, 45)],
            Lenses = [(32, 0), (50, 16)],
            Part = new Vector2(0.6f, 0.7f),
            Place = new Vector2(0.14f, -0.12f),
            Depth = 0.3f,
            Tilt = 2.5f,
        },
        // Low, behind the vehicle and beside it, where its wheels throw up most.
        new()
        {
            Sides = [(142, 0), (132, 2), (152, 3)],
            Heights = [(0.6f, 0), (0.9f, 2), (1.3f, 12)],
            Lenses = [(32, 0), (50, 16)],
            Part = new Vector2(0.56f, 0.66f),
            Place = new Vector2(-0.12f, -0.12f),
            Depth = 0.25f,
            Tilt = 2.5f,
        },
        // A wide landscape around the vehicle.
        new()
        {
            Sides = [(30, 0), (60, 0), (90, 3), (120, 3), (150, 6), (14, 8), (168, 12)],
            Heights = [(1.2f, 0), (2.6f, 3), (4.5f, 22)],
            Lenses = [(34, 0)],
            Part = new Vector2(0.3f, 0.36f),
            Place = new Vector2(0.34f, -0.34f),
            OfLand = true,
        },
        // From the side, with the land streaked by speed.
        new()
        {
            Sides = [(70, 0), (62, 2), (82, 6)],
            Heights = [(0.8f, 0), (1.4f, 5)],
            Lenses = [(20, 0)],
            Part = new Vector2(0.54f, 0.5f),
            Place = new Vector2(0.2f, -0.16f),
            Depth = 0.2f,
            Pans = true,
            Tilt = 2,
        },
        // The front corner at work: a wheel, the wing above it, a lamp and the grille.
        new()
        {
            Sides = [(38, 0), (46, 1), (30, 3)],
            Heights = [(0.5f, 0), (0.8f, 3)],
            Lenses = [(34, 0)],
            Part = new Vector2(0.74f, 0.84f),
            Place = new Vector2(0.2f, -0.06f),
            Depth = 0.5f,
            OfCorner = true,
            Tilt = 2.5f,
        },
        // From afar with a long lens, which brings hills near that stand behind each other in the haze.
        new()
        {
            Sides = [(18, 0), (35, 0), (55, 3), (10, 6), (150, 8)],
            Heights = [(1.4f, 0), (3, 4)],
            Lenses = [(9, 0)],
            Part = new Vector2(0.42f, 0.46f),
            Place = new Vector2(0.32f, -0.28f),
            Depth = 0.35f,
            Haze = 1.35f,
            OfLand = true,
        },
    ];
}
