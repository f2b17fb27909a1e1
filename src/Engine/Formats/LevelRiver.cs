using System.Globalization;
using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A point of a river: the middle of the water's surface, and the greatest width of the water there in metres.</summary>
public readonly record struct RiverPoint(Vector3 Position, float Width);

/// <summary>A river that runs through its points. The steeper it falls, the faster it flows.</summary>
public sealed record LevelRiver(
    IReadOnlyList<RiverPoint> Points,
    IReadOnlyList<KeyValuePair<string, string>> Values
)
{
    const float Fastest = 3.5f;

    /// <summary>
    /// Slope (fall per metre) above which a stretch of the river is too steep to drive in. Such a stretch isn't listed among
    /// the level's areas of water.
    /// </summary>
    const float SteepestReach = 0.6f;

    /// <summary>The water's velocity in metres a second at one of the river's points, which is given by its index.</summary>
    public Vector3 FlowAt(int point)
    {
        Vector3 way =
            Points[Math.Min(point + 1, Points.Count - 1)].Position
            - Points[Math.Max(point - 1, 0)].Position;
        float along = MathF.Max(new Vector2(way.X, way.Z).Length(), 0.01f);
        float fall = MathF.Max(-way.Y / along, 0);
        float speed = MathF.Min(0.2f + 11 * MathF.Sqrt(fall), Fastest);
        return new Vector3(way.X, 0, way.Z) * (speed / along);
    }

    /// <summary>Whether the river falls steeply, as a waterfall, between the point with this index and the next one.</summary>
    public bool FallsAfter(int point)
    {
        if (point + 1 >= Points.Count)
            return false;
        Vector3 way = Points[point + 1].Position - Points[point].Position;
        return -way.Y > new Vector2(way.X, way.Z).Length();
    }

    /// <summary>
    /// Returns a box of water for each section between two of the river's points, so that other code can tell where there is
    /// water. Sections too steep to drive in are left out.
    /// </summary>
    public IEnumerable<LevelVolume> Reaches(string kind, float depth)
    {
        for (int i = 1; i < Points.Count; i++)
        {
            (RiverPoint from, RiverPoint to) = (Points[i - 1], Points[i]);
            Vector3 way = to.Position - from.Position;
            float along = new Vector2(way.X, way.Z).Length();
            if (along < 0.1f || -way.Y > along * SteepestReach)
                continue;
            Vector3 flow = (FlowAt(i - 1) + FlowAt(i)) / 2;
            yield return new LevelVolume(
                kind,
                (from.Position + to.Position) / 2,
                new Vector3(MathF.Min(from.Width, to.Width), depth, along),
                MathF.Atan2(way.X, way.Z) * 180 / MathF.PI,
                [
                    new(
                        "WaterPhysicsManager.current",
                        string.Create(CultureInfo.InvariantCulture, $"{flow.X:f2} 0 {flow.Z:f2}")
                    ),
                ]
            );
        }
    }
}
