namespace Vostrane.Game;

/// <summary>A photo's picture area, to find where things appear in it. Its edges are at -1 and 1.</summary>
readonly struct PhotoFrame
{
    readonly Quaternion back;

    /// <summary>Half of the picture's width and height in metres at a distance of one metre.</summary>
    readonly Vector2 half;

    public Vector3 Eye { get; }

    /// <summary>Distance in metres between the camera and the photo's subject.</summary>
    public float Distance { get; }

    /// <param name="vehicle">The vehicle's position.</param>
    /// <param name="heading">Its heading in degrees.</param>
    /// <param name="aspect">The picture's width divided by its height.</param>
    public PhotoFrame(in PhotoView view, Vector3 vehicle, float heading, float aspect)
    {
        Vector3 subject = view.SubjectOf(vehicle, heading);
        Eye = view.EyeFor(vehicle, heading);
        Distance = Vector3.Distance(Eye, subject);
        back = Quaternion.Conjugate(view.LookFrom(Eye, subject));
        float up = MathF.Tan(view.FieldOfView / 2 * Angles.ToRadians);
        half = new Vector2(up * aspect, up);
    }

    /// <summary>Returns a point's place in the picture (x and y), and its distance ahead of the camera in metres (z).</summary>
    public Vector3 Find(Vector3 point)
    {
        Vector3 seen = Vector3.Transform(point - Eye, back);
        float ahead = MathF.Max(seen.Z, 0.2f);
        return new Vector3(seen.X / (half.X * ahead), seen.Y / (half.Y * ahead), seen.Z);
    }

    /// <summary>The part of the picture's half width that a length in metres fills at a distance.</summary>
    public float WidthOf(float length, float distance) =>
        length / (half.X * MathF.Max(distance, 0.2f));

    /// <summary>The world's direction of a point of the picture.</summary>
    public Vector3 Towards(float x, float y) =>
        Vector3.Transform(
            Vector3.Normalize(new Vector3(x * half.X, y * half.Y, 1)),
            Quaternion.Conjugate(back)
        );

    /// <summary>Returns the lower left and upper right corner of the area that shows some points.</summary>
    public (Vector2 Low, Vector2 High) Measure(ReadOnlySpan<Vector3> points)
    {
        (Vector2 low, Vector2 high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (Vector3 point in points)
        {
            Vector3 at = Find(point);
            low = Vector2.Min(low, new Vector2(at.X, at.Y));
            high = Vector2.Max(high, new Vector2(at.X, at.Y));
        }
        return (low, high);
    }
}
