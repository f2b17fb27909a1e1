namespace Vostrane.Game;

/// <summary>Damage in multiplayer: all copies of a vehicle get the same dents.</summary>
public partial class CarDamage
{
    /// <summary>Greatest distance in metres from a vehicle's origin to any point of its body.</summary>
    const float Farthest = 12;

    /// <summary>
    /// Greatest distance in metres between two vehicles that may have hit each other, with allowance for network delay.
    /// </summary>
    const float Reach = 30;

    /// <summary>Seconds after a collision in which another player's message about it may arrive.</summary>
    const float Delay = 2;

    /// <summary>
    /// Speed in metres a second of the hardest blow by another vehicle that this game has seen lately. Other players' games can
    /// report blows up to <see cref="Trust"/> times as hard.
    /// </summary>
    float touchedSpeed;
    const float Trust = 3;

    void NoteTouch(Contact collision)
    {
        float speed = collision.RelativeVelocity.Length() * Fairness(collision);
        touchedSpeed = Clock.Time > touchedAt + Delay ? speed : MathF.Max(touchedSpeed, speed);
        touchedAt = Clock.Time;
    }

    void SendHit(in Blow blow, in PendingHit hit)
    {
        lastSentHitTime = Clock.Time;
        vehicleInfo!.networkView!.Call(
            Calls.ApplyRemoteHit,
            NetworkView.Targets.Others,
            hit.localPoint,
            hit.colRelVelocity,
            blow.Velocity,
            hit.impulseMagnitude,
            hit.cos,
            hit.attachmentId.Category,
            hit.attachmentId.Id,
            hit.bumperHit
        );
        if (blow.OtherBody.Living()?.Get<VehicleInfo>() is not { carDamage: { } theirs } other)
            return;
        Attachment? part = PartOf(blow.Other);
        other.networkView!.Call(
            Calls.ApplyRemoteHit,
            NetworkView.Targets.All,
            other.Object.InverseTransformPoint(theirs.FindMeshContactPoint(blow, true)),
            -2 * hit.colRelVelocity,
            -2 * blow.Velocity,
            2 * hit.impulseMagnitude,
            hit.cos,
            part == null ? -1 : (int)part!.myCategory,
            part == null ? -1 : part!.thisAttachmentInfo.attachmentID,
            part != null
        );
    }

    /// <summary>
    /// Dents the vehicle by an impact that another player's game reports, but damages no wheels and loosens no parts.
    /// </summary>
    [RemoteCall(Calls.ApplyRemoteHit, By = Callers.Anyone, Within = Reach, PerSecond = 8)]
    public void ApplyRemoteHit(
        Vector3 localHitPoint,
        Vector3 colRelVel,
        Vector3 relVelocity,
        float impulseMag,
        float cos,
        int attCat,
        int attId,
        bool bumperHitt
    )
    {
        WeighBlows();
        // A player may only dent somebody else's vehicle if this game has seen another one hit it.
        bool isOthers =
            NetworkView.IsCalledFromOutside && !vehicleInfo!.networkView!.IsOf(NetworkView.Caller);
        if (!damageAllowed || isOthers && Clock.Time > touchedAt + Delay)
            return;
        if (isOthers)
        {
            float most = Trust * touchedSpeed;
            impulseMag = MathF.Min(impulseMag, most * vehicleInfo!.myBody!.Mass);
            colRelVel = Maths.Normal(colRelVel) * MathF.Min(colRelVel.Length(), most * derbyMult);
            relVelocity = Maths.Normal(relVelocity) * MathF.Min(relVelocity.Length(), most);
        }
        PendingHit hit = new()
        {
            localPoint = localHitPoint,
            relVelocity = relVelocity,
            colRelVelocity = colRelVel,
            // Received impulses are limited to the strongest possible impact.
            impulseMagnitude = Math.Clamp(impulseMag, 0, maxForce),
            cos = Maths.Clamp01(cos),
            derbyMult = derbyMult,
            sign = -1,
            isAttachment = attCat != -1 && attId != -1,
            bumperHit = bumperHitt,
            attachmentId = (attCat, attId),
        };
        // Impacts are saved with the build, so invalid numbers and positions far off the vehicle must be rejected.
        if (inited && new SavedHitInfo(hit, Object).IsFinite && localHitPoint.Length() < Farthest)
            EnqueueHit(hit);
    }
}
