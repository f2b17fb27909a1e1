using Jitter2.Dynamics.Constraints;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

/// <summary>Pulls two anchors together beyond a longest distance and pushes them apart below a shortest: a rope, a rubber band.</summary>
public sealed class SpringJoint : Joint
{
    [NotCopied]
    DistanceLimit? limit;

    public float MinDistance { get; set; }
    public float MaxDistance { get; set; }

    /// <summary>Newtons per metre.</summary>
    public float Spring { get; set; } = 10;

    /// <summary>Newton seconds per metre.</summary>
    public float Damper { get; set; } = 0.2f;

    /// <summary>Metres beyond the allowed distances before the spring acts.</summary>
    public float Tolerance { get; set; } = 0.025f;

    // A load on a rope can swing so slowly that the solver would put it to sleep.
    private protected override bool StaysAwake => true;

    private protected override void Build()
    {
        limit = Make<DistanceLimit>();
        limit.Initialize(AnchorInWorld, AnchorInWorld, new LinearLimit(0, 1));
        limit.TargetDistance = 0;
    }

    private protected override void PlaceAnchors(JVector first, JVector second) =>
        (limit!.Data.LocalAnchor1, limit.Data.LocalAnchor2) = (first, second);

    private protected override void Tune(float seconds)
    {
        float stiffness = MathF.Max(Spring, 0);
        float resistance = MathF.Max(Damper, 0) + seconds * stiffness;
        limit!.IsEnabled = resistance > 0;
        if (resistance <= 0)
            return;
        // Solved together with everything else: plain forces of such springs and dampers would explode.
        limit.Softness = 1 / resistance;
        limit.Bias = seconds * stiffness / resistance;
        limit.Data.LimitMin = MinDistance - Tolerance;
        limit.Data.LimitMax = MathF.Max(MaxDistance, MinDistance) + Tolerance;
    }

    private protected override (float Force, float Torque) Measure(float seconds) =>
        (MathF.Abs(limit!.Impulse) / seconds, 0);
}
