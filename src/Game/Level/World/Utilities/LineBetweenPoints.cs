/*
 * Each frame, the line renderer on this object gets the current positions of two other objects as
 * its ends; if the renderer or a point is missing, the first frame logs an error and no points are
 * set.
 */
namespace Vostrane.Game;

/// <summary>Draws a line from one object to another, wherever they go.</summary>
public partial class LineBetweenPoints : Component
{
    public GameObject? pointA { get; private set; }
    public GameObject? pointB { get; private set; }
    LineRenderer? lineRenderer;

    protected override void OnFirstFrame()
    {
        lineRenderer = Get<LineRenderer>();
        if (lineRenderer == null)
            Log.Error($"{Name} has no line to draw between its points.");
        else if (pointA == null || pointB == null)
            Log.Error($"Both points of {Name} must be assigned.");
    }

    protected override void OnFrame()
    {
        if (lineRenderer != null && pointA != null && pointB != null)
            lineRenderer.Points = [pointA.Position, pointB.Position];
    }
}
