using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

/// <summary>The convex hull of some points, for moving bodies. Unlike its base class it gives access to the points.</summary>
sealed class SolidHull(JVector[] points) : PointCloudShape(points)
{
    public JVector[] Points => points;
}
