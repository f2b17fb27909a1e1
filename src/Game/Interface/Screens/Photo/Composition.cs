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

    /// <summary>Degrees from the lower to the upper edge of the picture.</summary>
    public required float FieldOfView { get; init; }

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

    /// <summary>Whether the photo shows a single wheel.</summary>
    public bool OfWheel { get; init; }

    /// <summary>Whether the photo is about the land around the vehicle as much as about the vehicle.</summary>
    public bool OfLand { get; init; }

    /// <summary>Whether the photo mode may open with it: the vehicle is large in the picture, and seen from near the ground.</summary>
    public bool IsFirst { get; init; }

    public static readonly Composition[] All =
    [
        // A wide landscape around the vehicle.
        new()
        {
            Sides = [(30, 0), (60, 0), (90, 3), (120, 3), (150, 6)],
            Heights = [(1.2f, 0), (2.6f, 3), (4.5f, 22)],
            FieldOfView = 34,
            Part = new Vector2(0.34f, 0.4f),
            Place = new Vector2(0.34f, -0.34f),
            OfLand = true,
        },
        // Low, before the vehicle and beside it.
        new()
        {
            Sides = [(36, 0), (28, 4), (46, 3), (58, 8), (16, 12)],
            Heights = [(0.55f, 0), (1.1f, 6), (2.3f, 25)],
            FieldOfView = 27,
            Part = new Vector2(0.52f, 0.56f),
            IsFirst = true,
            Place = new Vector2(0.22f, -0.14f),
            Depth = 0.3f,
        },
        // Close, with a short lens: in a ravine or a dense wood there is no room for a longer one.
        new()
        {
            Sides = [(34, 22), (24, 24), (46, 24), (14, 30), (140, 45)],
            Heights = [(0.6f, 0), (1.3f, 4)],
            FieldOfView = 52,
            Part = new Vector2(0.52f, 0.6f),
            IsFirst = true,
            Place = new Vector2(0.16f, -0.14f),
            Depth = 0.15f,
        },
        // From the side, with the land streaked by speed.
        new()
        {
            Sides = [(82, 0), (70, 2), (98, 4)],
            Heights = [(0.9f, 0), (1.7f, 5)],
            FieldOfView = 18,
            Part = new Vector2(0.5f, 0.45f),
            Place = new Vector2(0.2f, -0.16f),
            Depth = 0.2f,
            Pans = true,
            IsFirst = true,
        },
        // From afar with a long lens, which brings hills near that stand behind each other in the haze.
        new()
        {
            Sides = [(18, 0), (35, 0), (55, 3), (150, 8)],
            Heights = [(1.4f, 0), (3, 4)],
            FieldOfView = 9,
            Part = new Vector2(0.42f, 0.46f),
            Place = new Vector2(0.32f, -0.28f),
            Depth = 0.35f,
            Haze = 1.35f,
            OfLand = true,
        },
        // Low, behind the vehicle and beside it, where its wheels throw up most.
        new()
        {
            Sides = [(146, 12), (134, 14), (156, 15)],
            Heights = [(0.6f, 0), (1.2f, 3)],
            FieldOfView = 30,
            Part = new Vector2(0.5f, 0.54f),
            Place = new Vector2(-0.12f, -0.14f),
            Depth = 0.25f,
        },
        // A wheel at work.
        new()
        {
            Sides = [(126, 32), (50, 32), (116, 35), (62, 35)],
            Heights = [(0.4f, 0), (0.7f, 4)],
            FieldOfView = 34,
            Part = new Vector2(0.45f, 0.58f),
            Place = new Vector2(0.28f, -0.2f),
            Depth = 0.55f,
            OfWheel = true,
        },
    ];
}
