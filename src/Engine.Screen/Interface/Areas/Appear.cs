using System.Numerics;

namespace Vostrane.Engine;

/// <summary>An animation that fades and slides an object in whenever it is switched on.</summary>
public sealed class Appear : Component
{
    [NotCopied]
    double since;

    /// <summary>The offset from its place, in canvas units, from which this object slides in.</summary>
    public Vector2 From { get; set; } = new(0, Look.Gap * 2);

    /// <summary>Delay in seconds before this object slides in.</summary>
    public float Delay { get; set; }

    /// <summary>Progress of the animation: 0 when just switched on, 1 when in place.</summary>
    internal float Progress
    {
        get
        {
            if (Interface.IsStill)
                return 1;
            float passed = (float)(Clock.RealTime - since) - Delay;
            float t = Maths.Clamp01(passed / (Look.Motion * 1.3f));
            return 1 - (1 - t) * (1 - t) * (1 - t);
        }
    }

    protected internal override void OnEnabled() => since = Clock.RealTime;
}
