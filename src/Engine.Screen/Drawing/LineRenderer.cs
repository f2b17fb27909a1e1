using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A line of some width through points: ropes, guides, laser beams.</summary>
public sealed class LineRenderer : Component
{
    static readonly List<LineRenderer> all = [];

    [NotCopied]
    readonly Ribbon ribbon = new();

    [NotCopied]
    Vector3[] placed = [];

    public Vector3[] Points { get; set; } = [];

    /// <summary>Whether the points are positions in the world. If false, they are relative to the object.</summary>
    public bool World { get; set; } = true;

    public float Width { get; set; } = 0.05f;

    /// <summary>The line's width at its end; null if it is the same as at the start.</summary>
    public float? EndWidth { get; set; }
    public Color Colour { get; set; } = Color.White;
    public Color? EndColour { get; set; }
    public Material? Material { get; set; }

    /// <summary>Whether the line is lit like a round rope. If false, it is flat and glows.</summary>
    public bool Round { get; set; }

    internal static List<LineRenderer> All => all;

    protected internal override void OnEnabled() => all.Add(this);

    protected internal override void OnDisabled() => all.Remove(this);

    internal Ribbon Prepare(View view)
    {
        if (placed.Length != Points.Length)
            placed = new Vector3[Points.Length];
        for (int i = 0; i < placed.Length; i++)
            placed[i] = World ? Points[i] : Object.TransformPoint(Points[i]);
        ribbon.Clear();
        ribbon.Follow(
            placed,
            view,
            i =>
            {
                float share = i / MathF.Max(1, placed.Length - 1);
                return (
                    Maths.Lerp(Width, EndWidth ?? Width, share),
                    Color.Lerp(Colour, EndColour ?? Colour, share)
                );
            }
        );
        ribbon.Send(true);
        return ribbon;
    }
}
