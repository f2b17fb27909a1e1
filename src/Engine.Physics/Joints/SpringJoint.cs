using Jitter2.Dynamics.Constraints;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

/// <summary>
/// Pulls two anchors together if they are farther apart than a longest distance, and pushes them apart below a shortest one.
/// Used for ropes and rubber bands.
/// </summary>
public sealed class SpringJoint : Joint
{
    [NotCopied]
    DistanceLimit? limit;

    public float MinDistance { get; set; }
    public float MaxDistance { get; set; }

    /// <summary>Strength of the spring, in newtons per metre.</summary>
    public float Spring { get; set; } = 10;

    /// <summary>Strength of the damper, in newton seconds per metre.</summary>
    public float Damper { get; set; } = 0.2f;

    /// <summary>Distance in metres beyond the allowed range at which the spring starts to act.</summary>
    public float Tolerance { get; set; } = 0.025f;

    // A load on a rope can swing so slowly that the simulation would take it for resting and put it to sleep.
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
        // The spring is solved together with all other constraints. Applied as plain forces, springs and dampers this strong
        // would make the simulation explode.
        limit.Softness = 1 / resistance;
        limit.Bias = seconds * stiffness / resistance;
        limit.Data.LimitMin = MinDistance - Tolerance;
        limit.Data.LimitMax = MathF.Max(MaxDistance, MinDistance) + Tolerance;
    }

    private protected override (float Force, float Torque) Measure(float seconds) =>
        (MathF.Abs(limit!.Impulse) / seconds, 0);
}
