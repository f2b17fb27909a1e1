namespace Vostrane.Game;

/// <summary>
/// Lines on the terrain that show what the editor's mouse will affect: the brush's outline, a path, and the selected items.
/// </summary>
public sealed class EditorMarks : Component
{
    const int RingPoints = 72;

    /// <summary>Metres above the ground, so that grass doesn't hide the lines.</summary>
    const float Above = 0.25f;

    /// <summary>Width of a line as a fraction of its distance from the camera, so that it looks equally wide everywhere.</summary>
    const float Width = 0.0045f;

    static readonly Color brush = new(1, 0.62f, 0.2f, 0.95f);
    static readonly Color chosen = new(1, 1, 1, 0.95f);

    readonly Vector3[] circle = new Vector3[RingPoints + 1];
    LineRenderer ring = null!;
    LineRenderer line = null!;

    /// <summary>Rings around the selected items; unused rings are hidden.</summary>
    readonly List<LineRenderer> frames = [];

    protected override void OnCreated()
    {
        ring = Make("Brush", brush);
        line = Make("Way", brush);
    }

    LineRenderer Make(string name, Color colour)
    {
        LineRenderer made = new GameObject(name, Object).Add<LineRenderer>();
        (made.Colour, made.Enabled) = (colour, false);
        return made;
    }

    public void Clear()
    {
        ring.Enabled = line.Enabled = false;
        ShowChosen([]);
    }

    /// <summary>Marks a circle of ground; a radius of 0 marks nothing.</summary>
    public void ShowBrush(Vector3 middle, float radius) => ShowCircle(ring, middle, radius);

    /// <summary>
    /// Draws a ring around a single position, such as the one where an object would be placed, instead of the rings around
    /// selected items.
    /// </summary>
    public void ShowChosen(Vector3 middle, float radius)
    {
        ShowChosen([]);
        ShowCircle(Frame(0), middle, radius);
    }

    /// <summary>Draws a ring on the ground around each of the given items, which are those that the player has selected.</summary>
    public void ShowChosen(IReadOnlyList<LevelItem> items)
    {
        for (int i = 0; i < items.Count; i++)
            ShowCircle(Frame(i), items[i].Position, items[i].Radius);
        for (int i = items.Count; i < frames.Count; i++)
            frames[i].Enabled = false;
    }

    LineRenderer Frame(int number)
    {
        if (number == frames.Count)
            frames.Add(Make("Chosen", chosen));
        return frames[number];
    }

    void ShowCircle(LineRenderer shown, Vector3 middle, float radius)
    {
        shown.Enabled = radius > 0;
        if (!shown.Enabled)
            return;
        // A line that is drawn keeps a reference to the array of its points. So the ring of each selected item gets a new
        // array, and only the brush, which has a single ring, reuses its own.
        Vector3[] points = shown == ring ? circle : new Vector3[RingPoints + 1];
        for (int i = 0; i < points.Length; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / RingPoints);
            points[i] = OnGround(middle.X + radius * sin, middle.Z + radius * cos);
        }
        Show(shown, points);
    }

    /// <summary>Shows a line along the ground through the given points; with fewer than two points, hides it.</summary>
    public void ShowLine(IReadOnlyList<Vector3> way)
    {
        line.Enabled = way.Count > 1;
        if (!line.Enabled)
            return;
        List<Vector3> points = [];
        for (int i = 0; i + 1 < way.Count; i++)
        {
            int steps = Math.Clamp((int)(Vector3.Distance(way[i], way[i + 1]) / 2), 1, 200);
            for (int k = 0; k < steps; k++)
            {
                Vector3 at = Vector3.Lerp(way[i], way[i + 1], (float)k / steps);
                points.Add(OnGround(at.X, at.Z));
            }
        }
        points.Add(OnGround(way[^1].X, way[^1].Z));
        Show(line, [.. points]);
    }

    static void Show(LineRenderer line, Vector3[] points)
    {
        line.Points = points;
        float far = 50;
        if (Camera.Main is { } camera)
            far = points.Min(point => Vector3.Distance(camera.Position, point));
        line.Width = Math.Clamp(far * Width, 0.02f, 0.6f);
    }

    static Vector3 OnGround(float x, float z) =>
        new(x, (LevelInfo.Current.Living()?.File.HeightAt(x, z) ?? 0) + Above, z);
}
