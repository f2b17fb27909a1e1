namespace Vostrane.Game;

/// <summary>A kind of photo that photographers take of cars, such as one from the side with streaked land.</summary>
sealed record Composition
{
    /// <summary>
    /// Directions from which the vehicle may be shown, in degrees clockwise from its nose, with penalty points for the less
    /// attractive ones. Those on the other side count as well.
    /// </summary>
    public required (float Around, float Worse)[] Sides { get; init; }

    /// <summary>Heights of the camera as fractions of the vehicle's height, with penalty points. A bonnet's is about 0.6.</summary>
    public required (float High, float Worse)[] Heights { get; init; }

    /// <summary>
    /// Angles of view in degrees, from the lower to the upper edge of the picture, with penalty points. A wide one is for
    /// ravines and dense woods, where there is no room for the camera farther away.
    /// </summary>
    public required (float FieldOfView, float Worse)[] Lenses { get; init; }

    /// <summary>
    /// Greatest fractions of the picture's width and height that the box round the vehicle may fill. The vehicle itself looks a
    /// quarter smaller.
    /// </summary>
    public required Vector2 Part { get; init; }

    /// <summary>
    /// Position of the vehicle's middle in the picture, whose edges are at -1 and 1. X is positive towards the vehicle's tail,
    /// so that there is room ahead of its nose.
    /// </summary>
    public required Vector2 Place { get; init; }

    /// <summary>Position of the slider for depth of field.</summary>
    public float Depth { get; init; }

    /// <summary>Factor on the density of the level's haze, which sets the hills of a landscape apart.</summary>
    public float Haze { get; init; } = 1;

    /// <summary>Whether the camera follows a moving vehicle while the shutter is open, which streaks the land.</summary>
    public bool Pans { get; init; }

    /// <summary>Degrees by which the picture is tilted at speed, so that the vehicle seems to charge downhill.</summary>
    public float Tilt { get; init; }

    /// <summary>All kinds, in the order in which they are offered.</summary>
    public static readonly Composition[] All =
    [
        // Low, before the vehicle and beside it, with the dust behind it.
        new()
        {
            Sides = [(38, 0), (30, 2), (46, 2), (54, 6), (22, 9)],
            Heights = [(0.52f, 0), (0.42f, 2), (0.62f, 4)],
            Lenses = [(32, 0), (50, 16)],
            Part = new Vector2(0.74f, 0.8f),
            Place = new Vector2(0.12f, -0.1f),
            Depth = 0.3f,
            Tilt = 2.5f,
        },
        // Low, behind the vehicle and beside it, where its wheels throw up most.
        new()
        {
            Sides = [(142, 0), (132, 2), (152, 3)],
            Heights = [(0.52f, 0), (0.42f, 2), (0.62f, 4)],
            Lenses = [(32, 0), (50, 16)],
            Part = new Vector2(0.72f, 0.78f),
            Place = new Vector2(-0.1f, -0.1f),
            Depth = 0.25f,
            Tilt = 2.5f,
        },
        // From the side, with the land streaked by speed.
        new()
        {
            Sides = [(64, 0), (56, 2), (74, 4)],
            Heights = [(0.5f, 0), (0.62f, 3)],
            Lenses = [(20, 0)],
            Part = new Vector2(0.7f, 0.7f),
            Place = new Vector2(0.16f, -0.16f),
            Depth = 0.2f,
            Pans = true,
            Tilt = 2,
        },
        // From afar with a long lens, which brings hills near that stand behind each other in the haze.
        new()
        {
            Sides = [(28, 0), (20, 1), (38, 0), (50, 3)],
            Heights = [(0.6f, 0), (0.75f, 2)],
            Lenses = [(11, 0)],
            Part = new Vector2(0.68f, 0.74f),
            Place = new Vector2(0.16f, -0.14f),
            Depth = 0.35f,
            Haze = 1.35f,
        },
    ];
}
