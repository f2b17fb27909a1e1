namespace Vostrane.Engine;

/// <summary>Pulls two anchors together beyond a longest distance and pushes them apart below a shortest: a rope, a rubber band.</summary>
public sealed class SpringJoint : Joint
{
    public float MinDistance { get; set; }
    public float MaxDistance { get; set; }

    /// <summary>Newtons per metre.</summary>
    public float Spring { get; set; } = 10;

    /// <summary>Newton seconds per metre.</summary>
    public float Damper { get; set; } = 0.2f;

    /// <summary>Metres beyond the distances before it acts.</summary>
    public float Tolerance { get; set; } = 0.025f;
}
