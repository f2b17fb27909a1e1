using System.Collections;

namespace Vostrane.Game;

/// <summary>Helps that a course or a rule can ask for.</summary>
public partial class SimpleAICarController
{
    /// <summary>Set by the race's standings.</summary>
    public float catchUpAmount = 1;
    float maxBoostAmount = 12;
    float boostAmount;
    bool boostCoolingDown;
    public Routine? boostCooldown;

    /// <summary>A push towards the target, which wears off by 3 a second.</summary>
    public void CatchUpBoost(float boost)
    {
        if (deadCar || boostAmount >= maxBoostAmount || !drivetrain!.AnyOnGround())
            return;
        boostAmount += boost;
        if (currentTarget != null)
            Object.LookAt(currentTarget!.Position);
        body!.AngularVelocity = Vector3.Zero;
        body.Velocity = body.Velocity with { Y = 0 };
        body.AddForce(
            Object.Forward * (catchUpAmount * boost) - Object.Up * 2,
            ForceKind.VelocityChange
        );
        if (!boostCoolingDown)
            boostCooldown = StartRoutine(BoostCooldown());
    }

    IEnumerator BoostCooldown()
    {
        while (boostAmount > 0)
        {
            boostCoolingDown = true;
            boostAmount -= 3;
            yield return Wait.Seconds(1);
        }
        boostCoolingDown = false;
    }

    /// <summary>Lock against a drift.</summary>
    public float CalcDriftAssist() =>
        cardynamics == null || drivetrain!.gear <= 1 || cardynamics!.velo <= 2
            ? 0
            : Maths.Clamp01(cardynamics.velo * 0.125f)
                * cardynamics.driftAngle
                * cardynamics.driftDirection;
}
