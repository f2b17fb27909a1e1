using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A camera's view in one frame: its position and projection, and tests for what is visible.</summary>
sealed class View
{
    readonly Vector4[] planes = new Vector4[6];
    float halfHeight = 1;

    /// <summary>Whether this is the player's own view, with shadows, grass and effects.</summary>
    public bool IsMain { get; private set; }
    public uint LayerMask { get; private set; }
    public Camera.Clearing Background { get; private set; }
    public Color BackgroundColour { get; private set; }
    public Matrix4x4 ToPicture { get; private set; }

    /// <summary>
    /// Offset of this frame by a fraction of a pixel, in halves of the frame's width and height. It changes from frame to
    /// frame, as several frames are combined into a sharper image.
    /// </summary>
    public Vector2 Shift { get; set; }

    /// <summary>
    /// Converts world positions to positions in the frame, from -1 to 1 across and up. Includes this frame's <see
    /// cref="Shift"/> by a fraction of a pixel.
    /// </summary>
    public Matrix4x4 ToSamples =>
        ToPicture * (Matrix4x4.Identity with { M41 = Shift.X, M42 = Shift.Y });

    /// <summary>Width and height of the frame in pixels.</summary>
    public Vector2 Size { get; set; }

    /// <summary>Maps world positions to pixels of the frame; whole numbers are pixel centres.</summary>
    public Matrix4x4 ToMiddles =>
        ToSamples
        * Matrix4x4.CreateScale(Size.X / 2, Size.Y / 2, 1)
        * (Matrix4x4.Identity with { M41 = (Size.X - 1) / 2, M42 = (Size.Y - 1) / 2 });
    public Vector3 Eye { get; private set; }
    public Vector3 Ahead { get; private set; }
    public Vector3 Right { get; private set; }
    public Vector3 Up { get; private set; }

    /// <summary>
    /// Half the height of what the camera sees one metre ahead (the tangent of half its field of view); 0 for orthographic
    /// cameras.
    /// </summary>
    public float Slope { get; private set; }
    public float Aspect { get; private set; }
    public float Near { get; private set; }
    public float Far { get; private set; }
    public float[] Distances { get; } = new float[32];

    /// <summary>
    /// Factor on the apparent size that an object must have to be shown in more detail. Higher values mean less detail; they
    /// are used for small images, such as reflections.
    /// </summary>
    public float Coarseness { get; private set; } = 1;

    /// <summary>
    /// Whether this is one side of a cube map, for reflections. These images are small and seen on curved surfaces, so they
    /// show coarser ground, and small objects only right beside the camera.
    /// </summary>
    public bool IsReflection { get; private set; }

    /// <summary>
    /// Passes the camera's directions to a shader: uAhead points to the frame's centre, uRight and uUp lead from there to its
    /// right and upper edge. uAhead.W is needed to find the sun in the frame: the direction to the sun, multiplied by it,
    /// leads to the sun's place in a plane one metre ahead of the camera. It is 0 if the sun isn't ahead.
    /// </summary>
    public void TellWays(ShaderProgram program, Vector3 toSun = default)
    {
        float sunAhead = Vector3.Dot(toSun, Ahead);
        Vector3 right = Right * Slope * Aspect;
        Vector3 up = Up * Slope;
        program.Set(
            "uAhead",
            new Vector4(Ahead - right * Shift.X - up * Shift.Y, sunAhead > 0.1f ? 1 / sunAhead : 0)
        );
        program.Set("uRight", new Vector4(right, 0));
        program.Set("uUp", new Vector4(up, 0));
    }

    public void Look(Camera camera, float aspect)
    {
        (IsMain, LayerMask) = (camera == Camera.Main, camera.LayerMask);
        IsReflection = false;
        // With a graphics card, objects need only 60 % of the usual apparent size to be drawn in more detail.
        Coarseness = Gpu.IsSoftware ? 1 : 0.6f;
        (Background, BackgroundColour) = (camera.Background, camera.BackgroundColour);
        halfHeight = camera.OrthographicSize;
        Near = camera.Orthographic ? camera.Near : MathF.Max(camera.Near, 0.01f);
        Far = MathF.Max(camera.Far, Near + 1);
        Slope = camera.Orthographic
            ? 0
            : MathF.Tan(Math.Clamp(camera.FieldOfView, 1, 170) * Angles.ToRadians / 2);
        Aspect = aspect;
        GameObject o = camera.Object;
        Look(o.Position, o.Right, o.Up, o.Forward);
        for (int i = 0; i < 32; i++)
        {
            float own = camera.LayerDistances.Length > i ? camera.LayerDistances[i] : 0;
            Distances[i] =
                own > 0 ? own
                : Renderer.LayerDistances[i] > 0 ? Renderer.LayerDistances[i]
                : float.PositiveInfinity;
        }
    }

    /// <summary>Looks from a position in one of the six directions of a cube map.</summary>
    public void Look(Vector3 eye, Vector3 up, Vector3 ahead, uint layers)
    {
        (IsMain, LayerMask, Background) = (false, layers, Camera.Clearing.Sky);
        (Coarseness, IsReflection) = (3, true);
        (Slope, Aspect, Near, Far) = (1, 1, 0.5f, 2000);
        Array.Fill(Distances, float.PositiveInfinity);
        Look(eye, Vector3.Cross(up, ahead), up, ahead);
    }

    void Look(Vector3 eye, Vector3 right, Vector3 up, Vector3 ahead)
    {
        (Eye, Right, Up, Ahead) = (eye, right, up, ahead);
        Matrix4x4 shape =
            Slope == 0
                ? Gpu.Orthographic(halfHeight * Aspect, halfHeight, Near, Far)
                : Gpu.Perspective(Slope, Aspect, Near, Far);
        SetPicture(Turn(eye, right, up, ahead) * shape);
    }

    /// <summary>
    /// Returns the matrix that converts a world position to one relative to the camera: metres to the right, upwards and
    /// ahead.
    /// </summary>
    internal static Matrix4x4 Turn(Vector3 eye, Vector3 right, Vector3 up, Vector3 ahead) =>
        new(
            right.X,
            up.X,
            ahead.X,
            0,
            right.Y,
            up.Y,
            ahead.Y,
            0,
            right.Z,
            up.Z,
            ahead.Z,
            0,
            -Vector3.Dot(eye, right),
            -Vector3.Dot(eye, up),
            -Vector3.Dot(eye, ahead),
            1
        );

    /// <summary>Sets the view directly by a matrix instead of a camera, as for the sun's shadow maps.</summary>
    /// <param name="toPicture">Converts world positions to positions in the image, from -1 to 1.</param>
    /// <param name="eye">The position from which distances are measured.</param>
    /// <param name="ahead">The direction of the view.</param>
    public void Look(Matrix4x4 toPicture, Vector3 eye, Vector3 ahead)
    {
        (Eye, Ahead) = (eye, ahead);
        SetPicture(toPicture);
    }

    void SetPicture(Matrix4x4 m)
    {
        (ToPicture, Shift) = (m, default);
        Vector4 x = new(m.M11, m.M21, m.M31, m.M41);
        Vector4 y = new(m.M12, m.M22, m.M32, m.M42);
        Vector4 z = new(m.M13, m.M23, m.M33, m.M43);
        Vector4 w = new(m.M14, m.M24, m.M34, m.M44);
        (planes[0], planes[1], planes[2]) = (w + x, w - x, w + y);
        (planes[3], planes[4], planes[5]) = (w - y, w + z, w - z);
        for (int i = 0; i < 6; i++)
            planes[i] /= new Vector3(planes[i].X, planes[i].Y, planes[i].Z).Length();
    }

    /// <summary>Hills that hide the land behind them.</summary>
    public Horizon Horizon { get; } = new();

    /// <summary>Trees and other objects that hide what is behind them.</summary>
    public Foreground Foreground { get; } = new();

    /// <summary>Whether a hill hides the whole box.</summary>
    public bool IsHidden(in Bounds box)
    {
        Vector3 size = box.Size;
        return Horizon.Hides(box.Centre, box.Max.Y, new Vector2(size.X, size.Z).Length() / 2);
    }

    public bool Sees(Vector3 centre, float radius)
    {
        Vector4 c = new(centre, 1);
        for (int i = 0; i < 6; i++)
            if (Vector4.Dot(planes[i], c) < -radius)
                return false;
        return true;
    }

    public bool Sees(in Bounds box) => IsWithin(box, 1);

    /// <summary>Whether the whole box lies inside the frame.</summary>
    public bool Holds(in Bounds box) => IsWithin(box, -1);

    /// <summary>Whether a box lies in the visible space: completely or at least partly.</summary>
    /// <param name="box">The box in world coordinates.</param>
    /// <param name="corner">
    /// Which corner of the box is compared with each side of the visible space: 1 for the innermost one (a part of the box is
    /// enough), -1 for the outermost one (the whole box must be inside).
    /// </param>
    bool IsWithin(in Bounds box, float corner)
    {
        Vector3 half = (box.Max - box.Min) / 2;
        Vector4 c = new((box.Min + box.Max) / 2, 1);
        for (int i = 0; i < 6; i++)
        {
            Vector4 plane = planes[i];
            float reach =
                MathF.Abs(plane.X) * half.X
                + MathF.Abs(plane.Y) * half.Y
                + MathF.Abs(plane.Z) * half.Z;
            if (Vector4.Dot(plane, c) < -reach * corner)
                return false;
        }
        return true;
    }

    /// <summary>The rectangle of the frame, from -1 to 1 across and up, that a box may cover.</summary>
    public (Vector2 Low, Vector2 High) PartOf(in Bounds box)
    {
        Vector2 low = new(float.MaxValue);
        Vector2 high = new(float.MinValue);
        Matrix4x4 toSamples = ToSamples;
        for (int i = 0; i < 8; i++)
        {
            Vector3 corner = new(
                (i & 1) == 0 ? box.Min.X : box.Max.X,
                (i & 2) == 0 ? box.Min.Y : box.Max.Y,
                (i & 4) == 0 ? box.Min.Z : box.Max.Z
            );
            Vector4 at = Vector4.Transform(corner, toSamples);
            if (at.W < Near)
                return (-Vector2.One, Vector2.One);
            Vector2 place = new(at.X / at.W, at.Y / at.W);
            (low, high) = (Vector2.Min(low, place), Vector2.Max(high, place));
        }
        return (Vector2.Max(low, -Vector2.One), Vector2.Min(high, Vector2.One));
    }

    /// <summary>The apparent size of a sphere, as a fraction of half the frame's height.</summary>
    public float SizeOf(Vector3 centre, float radius) =>
        Slope == 0
            ? radius / halfHeight
            : radius / (MathF.Max(Vector3.Distance(centre, Eye), 0.01f) * Slope);
}
