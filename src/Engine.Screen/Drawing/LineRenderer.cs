using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A line of some width through points: ropes, guides, laser beams.</summary>
public sealed class LineRenderer : Component
{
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
}
