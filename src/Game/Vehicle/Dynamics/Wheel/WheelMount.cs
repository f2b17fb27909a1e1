namespace Vostrane.Game;

/// <summary>
/// The suspension that carries a wheel: a solid axle, an arm of a split-beam axle, or independent links. It determines how
/// far the wheel tilts and how far it moves sideways.
/// </summary>
public sealed class WheelMount(Wheel wheel)
{
    /// <summary>Solid axle that the wheel shares with the wheel on the other side.</summary>
    public LiveAxle? Beam { get; private set; }

    /// <summary>
    /// Arm of the split-beam axle that carries the wheel. The wheel's tilt in degrees is the arm's own angle plus
    /// <c>armAngle</c>; <c>isArmReversed</c> changes the direction of the tilt.
    /// </summary>
    GameObject? arm;
    bool isArmReversed;
    float armAngle;
    bool isOnArm;

    /// <summary>Lean is the wheel's tilt to the side in degrees, and Offset its sideways displacement in metres.</summary>
    public float Lean { get; private set; }
    public float Offset { get; private set; }

    float Camber => wheel.isLeft ? wheel.axle.Spec.camber : -wheel.axle.Spec.camber;

    /// <summary>
    /// Sets the solid axle that carries the wheel; null for any other suspension. <c>isOnArm</c> is true if an arm of a
    /// split-beam axle carries the wheel.
    /// </summary>
    public void HangOn(LiveAxle? beam, bool isOnArm) => (Beam, this.isOnArm) = (beam, isOnArm);

    public void HangOnArm(GameObject? arm, bool isReversed, float angle) =>
        (this.arm, isArmReversed, armAngle) = (arm, isReversed, angle);

    /// <summary>Updates lean and offset while the vehicle drives.</summary>
    public void Step()
    {
        Follow();
        Lean -= Camber;
    }

    /// <summary>Updates lean and offset of a vehicle that stands in the menu.</summary>
    public void StepInMenu()
    {
        Lean = 0;
        bool isOnBeam = Follow();
        Lean = FoldAngle(Lean) - Camber;
        if (!isOnBeam)
            Settle();
    }

    /// <summary>Moves the wheel gradually back to its normal sideways position, for instance while it is in the air.</summary>
    public void Settle() => Offset -= Offset * 0.05f;

    static float FoldAngle(float angle)
    {
        if (angle > 100)
            angle -= 180;
        return angle < -100 ? angle + 180 : angle;
    }

    /// <summary>Calculates lean and offset from the suspension that holds the wheel. Returns true for a solid axle.</summary>
    bool Follow()
    {
        Spring spring = wheel.newContavo.spring;
        if (Beam != null)
        {
            Lean = -Beam!.Object.LocalEulerAngles.X;
            Wheel? other = wheel.isLeft ? Beam.rightWheel : Beam.leftWheel;
            if (other != null)
                Offset =
                    (wheel.isLeft ? 0.08f : -0.08f)
                    * MathF.Abs(other!.newContavo.spring.length - spring.length);
            return true;
        }
        if (isOnArm && arm != null)
        {
            float a = arm!.LocalEulerAngles.X + armAngle;
            Lean = wheel.isLeft == isArmReversed ? -a : a;
            Offset = wheel.isMenu
                ? spring.compression / (wheel.isLeft ? -10 : 10)
                : wheel.compression / (wheel.isLeft ? -20 : 20);
        }
        else if (
            wheel.drivetrain!.carUpgrader is { } upgrader
            && upgrader.SuspensionFitting.myFrontSuspension
                != DefaultAttachmentData.SuspensionTypes.None
        )
        {
            // Independent suspension: as the wheel drops, it moves inwards and its top leans outwards.
            float side = wheel.isLeft ? 1 : -1;
            Offset = side * spring.length / 13;
            Lean = Maths.Lerp(2 * side, -side, 1 - spring.compression);
        }
        else if (!wheel.isMenu)
            Lean = 0;
        return false;
    }

    /// <summary>
    /// Reports to the solid axle that this wheel has moved in this step. Once both wheels have reported, the axle's beam is
    /// placed between them.
    /// </summary>
    public void Report()
    {
        if (Beam != null && wheel.model != null)
            Beam!.TryUpdateAxle(wheel.isLeft);
    }
}
