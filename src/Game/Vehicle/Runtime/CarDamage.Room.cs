namespace Vostrane.Game;

/// <summary>Damage in a room: all copies of a vehicle get the same dents.</summary>
public partial class CarDamage
{
    /// <summary>Metres from a vehicle's origin beyond which none has a body.</summary>
    const float Farthest = 12;

    /// <summary>Metres between two vehicles that may have hit each other, as late as the news of one may be.</summary>
    const float Reach = 30;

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
    /// Dents the vehicle by a blow that another player's machine has seen, but wears and loosens nothing.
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
        PendingHit hit = new()
        {
            localPoint = localHitPoint,
            relVelocity = relVelocity,
            colRelVelocity = colRelVel,
            // Impulses are limited to the strongest blow, whatever another machine says.
            impulseMagnitude = Math.Clamp(impulseMag, 0, maxForce),
            cos = Maths.Clamp01(cos),
            derbyMult = derbyMult,
            sign = -1,
            isAttachment = attCat != -1 && attId != -1,
            bumperHit = bumperHitt,
            attachmentId = (attCat, attId),
        };
        // The build keeps hits, so one that is no number or not on this vehicle must not get in.
        if (inited && new SavedHitInfo(hit, Object).IsFinite && localHitPoint.Length() < Farthest)
            EnqueueHit(hit);
    }
}
