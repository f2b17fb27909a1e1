namespace Vostrane.Game;

/// <summary>Finds the ground under a wheel, just before the solvers of all wheels run.</summary>
[Order(99)]
public abstract class GroundDetectionBase : Component
{
    private protected Contavo _contavo = null!;

    protected override void OnCreated() => _contavo = Get<Contavo>()!;

    protected override void OnPhysicsStep() => _contavo.LookForGround();

    /// <summary>
    /// Moves a wheel-sized shape from <c>origin</c> in a direction until it touches ground. <c>result</c> is only changed if
    /// it does.
    /// </summary>
    public abstract bool WheelCast(
        Vector3 origin,
        Vector3 direction,
        float distance,
        float radius,
        float width,
        ref WheelHit result,
        uint layerMask,
        Vector3 wheelPos
    );
}
