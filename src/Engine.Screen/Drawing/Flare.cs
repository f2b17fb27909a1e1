namespace Vostrane.Engine;

/// <summary>The glare of a lamp, seen while nothing stands in front of it.</summary>
public sealed class Flare : Component
{
    static readonly List<Flare> all = [];

    public float Brightness { get; set; } = 1;
    public Color Colour { get; set; } = Color.White;

    /// <summary>The flare's diameter in metres.</summary>
    public float Size { get; set; } = 0.6f;

    /// <summary>Whether the flare is only visible from the front, like that of headlights.</summary>
    public bool Directional { get; set; } = true;

    /// <summary>
    /// Whether dust in the lamp's beam is drawn instead of the glare. It keeps its size, and shows where the lamp shines.
    /// </summary>
    public bool Beam { get; set; }

    internal static List<Flare> All => all;

    protected internal override void OnEnabled() => all.Add(this);

    protected internal override void OnDisabled() => all.Remove(this);
}
