using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Draws the scene as seen from its object, along the object's z axis. Angles are in degrees.</summary>
public sealed class Camera : Component
{
    public enum Clearing
    {
        Sky,
        Colour,

        /// <summary>Keeps the colours that earlier cameras have drawn, and only clears the depth.</summary>
        DepthOnly,
    }

    static readonly List<Camera> all = [];

    static Camera() => Loop.Resetting += all.Clear;

    public float Near { get; set; } = 0.3f;
    public float Far { get; set; } = 1500;

    /// <summary>The vertical angle of view in degrees, from the image's lower edge to its upper one.</summary>
    public float FieldOfView { get; set; } = 60;

    public bool Orthographic { get; set; }

    /// <summary>For orthographic cameras: half the height of the visible area, in metres.</summary>
    public float OrthographicSize { get; set; } = 5;

    /// <summary>
    /// The part of the window that the camera draws to: x and y of the lower left corner, width and height, each 0 to 1.
    /// </summary>
    public Vector4 Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>The layers that the camera draws, one bit for each.</summary>
    public uint LayerMask { get; set; } = uint.MaxValue;

    /// <summary>
    /// For each layer, the distance in metres up to which it is drawn; 0 means the distance of the quality settings.
    /// </summary>
    public float[] LayerDistances { get; set; } = new float[32];

    public Clearing Background { get; set; }
    public Color BackgroundColour { get; set; } = Color.Black;

    /// <summary>The order among cameras: those with lower values draw first.</summary>
    public float Order { get; set; }

    /// <summary>The texture that the camera draws into; null for the window.</summary>
    public RenderTexture? Target { get; set; }

    /// <summary>The image's aspect ratio: its width divided by its height.</summary>
    public float Aspect =>
        Target is { } t
            ? (float)t.Width / t.Height
            : Window.Size.Width * Viewport.Z / MathF.Max(1, Window.Size.Height * Viewport.W);

    /// <summary>The first running camera tagged "MainCamera", else the first that draws to the window.</summary>
    public static Camera? Main =>
        all.Find(static c => c.Object.Tag == "MainCamera" && c.Target is null)
        ?? all.Find(static c => c.Target is null);

    /// <summary>All running cameras.</summary>
    internal static List<Camera> All => all;

    /// <summary>Draws a single frame into the camera's target, even while the camera is switched off.</summary>
    public void DrawOnce() => Renderer.DrawOnce(this);

    /// <summary>A ray from the camera through a point of the window, in pixels from the upper left corner.</summary>
    public (Vector3 Origin, Vector3 Direction) ScreenRay(Vector2 pixel)
    {
        (int width, int height) = Target is { } t ? (t.Width, t.Height) : Window.Size;
        float x = (pixel.X / width - Viewport.X) / Viewport.Z * 2 - 1;
        float y = (1 - pixel.Y / height - Viewport.Y) / Viewport.W * 2 - 1;
        if (Orthographic)
        {
            Vector3 offset = new(x * OrthographicSize * Aspect, y * OrthographicSize, Near);
            return (Position + Vector3.Transform(offset, Rotation), Object.Forward);
        }
        float slope = MathF.Tan(FieldOfView * Angles.ToRadians / 2);
        Vector3 way = Vector3.Normalize(new Vector3(x * slope * Aspect, y * slope, 1));
        return (Position, Vector3.Transform(way, Rotation));
    }

    /// <summary>
    /// Projects a point to pixels from the window's upper left corner; z is its distance in front of the camera
    /// (negative behind it).
    /// </summary>
    public Vector3 WorldToScreen(Vector3 world)
    {
        (int width, int height) = Target is { } t ? (t.Width, t.Height) : Window.Size;
        Vector3 p = Vector3.Transform(world - Position, Quaternion.Inverse(Rotation));
        float half = Orthographic
            ? OrthographicSize
            : MathF.Tan(FieldOfView * Angles.ToRadians / 2) * MathF.Max(MathF.Abs(p.Z), 1e-4f);
        float x = (p.X / (half * Aspect) + 1) / 2;
        float y = (p.Y / half + 1) / 2;
        return new Vector3(
            (Viewport.X + x * Viewport.Z) * width,
            (1 - Viewport.Y - y * Viewport.W) * height,
            p.Z
        );
    }

    protected internal override void OnEnabled() => all.Add(this);

    protected internal override void OnDisabled() => all.Remove(this);
}
