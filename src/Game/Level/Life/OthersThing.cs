namespace Vostrane.Game;

/// <summary>
/// Keeps a trailer, plane or motorbike that another player moves out of this player's level while he has muted that player. It
/// also lets it pass through his truck once others have pushed or blocked that too much.
/// </summary>
[Order(59)]
public sealed class OthersThing : Component
{
    /// <summary>Distance in metres within which the thing can be in the truck's way.</summary>
    const float Near = 20;

    /// <summary>Metres between the hidden positions of two things.</summary>
    const float Space = 30;

    NetworkView view = null!;
    TransformSmoother smoother = null!;

    protected override void OnCreated()
    {
        view = Get<NetworkView>()!;
        smoother = Object.GetOrAdd<TransformSmoother>();
    }

    protected override void OnPhysicsStep()
    {
        bool isLed = view.owner > 0 && !view.IsMine;
        bool leaves = isLed && MultiplayerManager.instance.Blocks.isActorIdBlocked(view.owner);
        if (smoother.IsOff && !leaves)
            smoother.ComeBack();
        smoother.IsOff = leaves;
        if (leaves)
            Object.Position = new Vector3(Space * (view.viewId % 100), -5000, -Space);
        smoother.IsEvaded =
            isLed
            && PlayerVehicle.Current is { } own
            && (own.Guard is { HasEnough: true } || own.Parked is { HoldsFast: true })
            && Vector3.DistanceSquared(own.Position, Position) < Near * Near;
    }
}
