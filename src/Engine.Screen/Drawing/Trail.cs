using System.Numerics;
using System.Runtime.InteropServices;

namespace Vostrane.Engine;

/// <summary>A ribbon that follows a moving object and fades after a while.</summary>
public sealed class Trail : Component
{
    static readonly List<Trail> all = [];

    [NotCopied]
    readonly List<Vector3> points = [];

    [NotCopied]
    readonly List<double> times = [];

    [NotCopied]
    readonly Ribbon ribbon = new();

    /// <summary>Seconds after which each piece of the trail has faded.</summary>
    public float Time { get; set; } = 1;
    public float Width { get; set; } = 0.1f;
    public Color Colour { get; set; } = Color.White;

    /// <summary>Distance between the points of the trail, in metres.</summary>
    public float Spacing { get; set; } = 0.15f;
    public bool Emitting { get; set; } = true;
    public Material? Material { get; set; }

    internal static List<Trail> All => all;

    public void Clear()
    {
        points.Clear();
        times.Clear();
    }

    protected internal override void OnEnabled() => all.Add(this);

    protected internal override void OnDisabled()
    {
        all.Remove(this);
        Clear();
    }

    protected internal override void OnAfterFrame()
    {
        int gone = 0;
        while (gone < times.Count && Clock.Time - times[gone] > Time)
            gone++;
        points.RemoveRange(0, gone);
        times.RemoveRange(0, gone);
        if (!Emitting)
            return;
        // The trail's newest point moves with the object until it is far enough from the one before.
        if (points.Count < 2 || Vector3.Distance(points[^2], Position) > Spacing)
        {
            points.Add(Position);
            times.Add(Clock.Time);
        }
        else
            (points[^1], times[^1]) = (Position, Clock.Time);
    }

    internal Ribbon? Prepare(View view)
    {
        if (points.Count < 2)
            return null;
        ribbon.Clear();
        ribbon.Follow(
            CollectionsMarshal.AsSpan(points),
            view,
            i =>
            {
                float left = 1 - (float)(Clock.Time - times[i]) / Time;
                return (Width, Colour.WithAlpha(Colour.A * Maths.Clamp01(left)));
            }
        );
        ribbon.Send(true);
        return ribbon;
    }
}
