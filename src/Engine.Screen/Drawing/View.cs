using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A camera's sight for one picture: where it stands, and which boxes it can see.</summary>
sealed class View
{
    readonly Vector4[] planes = new Vector4[6];

    public Camera Camera { get; private set; } = null!;
    public Matrix4x4 ToPicture { get; private set; }
    public Vector3 Eye { get; private set; }
    public Vector3 Ahead { get; private set; }
    public Vector3 Right { get; private set; }
    public Vector3 Up { get; private set; }

    /// <summary>Half the picture's height one metre ahead; 0 for orthographic cameras.</summary>
    public float Slope { get; private set; }
    public float Aspect { get; private set; }
    public float[] Distances { get; } = new float[32];

    public void Look(Camera camera, float aspect)
    {
        Camera = camera;
        Aspect = aspect;
        Eye = camera.Position;
        (Right, Up, Ahead) = (camera.Object.Right, camera.Object.Up, camera.Object.Forward);
        float near = MathF.Max(camera.Near, 0.01f);
        float far = MathF.Max(camera.Far, near + 1);
        Matrix4x4 shape;
        if (camera.Orthographic)
        {
            Slope = 0;
            shape = Gpu.Orthographic(
                camera.OrthographicSize * aspect,
                camera.OrthographicSize,
                camera.Near,
                far
            );
        }
        else
        {
            Slope = MathF.Tan(Math.Clamp(camera.FieldOfView, 1, 170) * Angles.ToRadians / 2);
            shape = Gpu.Perspective(Slope, aspect, near, far);
        }
        Matrix4x4 turn = new(
            Right.X,
            Up.X,
            Ahead.X,
            0,
            Right.Y,
            Up.Y,
            Ahead.Y,
            0,
            Right.Z,
            Up.Z,
            Ahead.Z,
            0,
            -Vector3.Dot(Eye, Right),
            -Vector3.Dot(Eye, Up),
            -Vector3.Dot(Eye, Ahead),
            1
        );
        SetPicture(turn * shape);
        for (int i = 0; i < 32; i++)
        {
            float own = camera.LayerDistances.Length > i ? camera.LayerDistances[i] : 0;
            Distances[i] =
                own > 0 ? own
                : Renderer.LayerDistances[i] > 0 ? Renderer.LayerDistances[i]
                : float.PositiveInfinity;
        }
    }

    /// <summary>Sees what a matrix shows, for shadows.</summary>
    public void Look(Matrix4x4 toPicture, Vector3 eye, Vector3 ahead)
    {
        (Eye, Ahead) = (eye, ahead);
        SetPicture(toPicture);
    }

    void SetPicture(Matrix4x4 m)
    {
        ToPicture = m;
        Vector4 x = new(m.M11, m.M21, m.M31, m.M41);
        Vector4 y = new(m.M12, m.M22, m.M32, m.M42);
        Vector4 z = new(m.M13, m.M23, m.M33, m.M43);
        Vector4 w = new(m.M14, m.M24, m.M34, m.M44);
        (planes[0], planes[1], planes[2]) = (w + x, w - x, w + y);
        (planes[3], planes[4], planes[5]) = (w - y, w + z, w - z);
        for (int i = 0; i < 6; i++)
            planes[i] /= new Vector3(planes[i].X, planes[i].Y, planes[i].Z).Length();
    }

    public bool Sees(Vector3 centre, float radius)
    {
        Vector4 c = new(centre, 1);
        for (int i = 0; i < 6; i++)
            if (Vector4.Dot(planes[i], c) < -radius)
                return false;
        return true;
    }

    public bool Sees(in Bounds box)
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
            if (Vector4.Dot(plane, c) < -reach)
                return false;
        }
        return true;
    }

    /// <summary>How large a ball appears, as a part of half the picture's height.</summary>
    public float SizeOf(Vector3 centre, float radius) =>
        Slope == 0
            ? radius / Camera.OrthographicSize
            : radius / (MathF.Max(Vector3.Distance(centre, Eye), 0.01f) * Slope);
}
