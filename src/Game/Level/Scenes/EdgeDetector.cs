namespace Vostrane.Game;

/// <summary>A strip of ground on which the driver is warned: beyond it the land drops away or ends.</summary>
public sealed class EdgeDetector : Component
{
    static readonly List<EdgeDetector> edges = [];

    /// <summary>Distance in metres from the border of the land at which the driver is warned that it ends.</summary>
    const float Border = LandRim.Width + 3;

    Vector3 size;
    string warning = "";

    /// <summary>Text id of the warning to show to the player; null while there is nothing to warn of.</summary>
    public static string? Warning
    {
        get
        {
            if (PlayerVehicle.Current is { } vehicle)
                foreach (EdgeDetector edge in edges)
                    if (edge.Contains(vehicle.Position))
                        return edge.warning;
            return null;
        }
    }

    protected override void OnEnabled() => edges.Add(this);

    protected override void OnDisabled() => edges.Remove(this);

    /// <summary>Warns along all four sides of a level.</summary>
    public static void AddBorder(LevelFile level)
    {
        float middle = level.Size / 2;
        for (int side = 0; side < 4; side++)
        {
            Vector3 outwards = Vector3.Transform(Vector3.UnitX, Angles.ToRotation(0, 90 * side, 0));
            Add(
                new LevelVolume(
                    "border",
                    new Vector3(middle, 1000, middle) + outwards * middle,
                    new Vector3(2 * Border, 2000, level.Size + 2 * Border),
                    90 * side,
                    []
                ),
                "LandEnds"
            );
        }
    }

    public static void Add(LevelVolume zone, string warning = "EdgeAhead")
    {
        GameObject made = new("Edge")
        {
            Position = zone.Position - new Vector3(0, zone.Size.Y / 2, 0),
            EulerAngles = new Vector3(0, zone.Heading, 0),
        };
        EdgeDetector edge = made.Add<EdgeDetector>();
        (edge.size, edge.warning) = (zone.Size, warning);
    }

    bool Contains(Vector3 point)
    {
        Vector3 from = Vector3.Abs(Object.InverseTransformPoint(point));
        return from.X <= size.X / 2 && from.Y <= size.Y / 2 && from.Z <= size.Z / 2;
    }
}
