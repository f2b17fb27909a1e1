using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

/// <summary>The convex skin around points for what moves. It still knows them.</summary>
sealed class SolidHull(JVector[] points) : PointCloudShape(points)
{
    public JVector[] Points => points;
}
