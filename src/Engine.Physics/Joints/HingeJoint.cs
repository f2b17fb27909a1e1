using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Lets a body turn about one axis, such as a door.</summary>
public sealed class HingeJoint : Joint
{
    /// <summary>In the own body's space.</summary>
    public Vector3 Axis { get; set; } = Vector3.UnitX;

    /// <summary>Degrees from the pose at the start.</summary>
    public float MinAngle { get; set; } = -180;

    public float MaxAngle { get; set; } = 180;

    /// <summary>Newton metres per degree back to the pose at the start.</summary>
    public float Spring { get; set; }

    /// <summary>Newton metres per degree a second.</summary>
    public float Damper { get; set; }

    /// <summary>Degrees from the pose at the start.</summary>
    public float Angle => throw new NotImplementedException();
}
