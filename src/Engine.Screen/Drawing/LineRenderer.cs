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

    /// <summary>Points are given in the world, not from the object.</summary>
    public bool World { get; set; } = true;

    public float Width { get; set; } = 0.05f;

    /// <summary>Width at the end, if it differs.</summary>
    public float? EndWidth { get; set; }
    public Color Colour { get; set; } = Color.White;
    public Color? EndColour { get; set; }
    public Material? Material { get; set; }

    /// <summary>Lit as a round rope instead of glowing flat.</summary>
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
