namespace Vostrane.Game;

/// <summary>A strip of ground beside a road, beyond which it drops away.</summary>
public sealed class EdgeDetector : Component
{
    static readonly List<EdgeDetector> edges = [];

    Vector3 size;

    /// <summary>The player's vehicle stands on such a strip.</summary>
    public static bool IsPlayerThere
    {
        get
        {
            if (PlayerVehicle.Current is { } vehicle)
                foreach (EdgeDetector edge in edges)
                    if (edge.Contains(vehicle.Position))
                        return true;
            return false;
        }
    }

    protected override void OnEnabled() => edges.Add(this);

    protected override void OnDisabled() => edges.Remove(this);

    public static void Add(LevelVolume zone)
    {
        GameObject made = new("Edge")
        {
            Position = zone.Position - new Vector3(0, zone.Size.Y / 2, 0),
            EulerAngles = new Vector3(0, zone.Heading, 0),
        };
        made.Add<EdgeDetector>().size = zone.Size;
    }

    bool Contains(Vector3 point)
    {
        Vector3 from = Vector3.Abs(Object.InverseTransformPoint(point));
        return from.X <= size.X / 2 && from.Y <= size.Y / 2 && from.Z <= size.Z / 2;
    }
}
