namespace Vostrane.Game;

/// <summary>Collisions with the ground and with other players' vehicles.</summary>
public partial class VehicleInfo : IContactBegin, IContactStay
{
    /// <summary>
    /// A collision with another player's vehicle counts as ramming if this vehicle's forward speed is above SlamSpeed, and
    /// the speeds of both differ by more than SlamDelta (metres a second).
    /// </summary>
    const float SlamSpeed = 10;
    const float SlamDelta = 6;

    public void OnContactBegin(Contact contact)
    {
        if (Membership.InRoom && contact.OtherBody.Living()?.Get<VehicleInfo>() is { } other)
            LogSlam(other);
        DampOnTerrain(contact);
    }

    void LogSlam(VehicleInfo other)
    {
        float forwardVelo = Vector3.Dot(myBody!.Velocity, Object.Forward);
        float delta = MathF.Abs(velocityMagnitude - other.velocityMagnitude);
        if (forwardVelo <= SlamSpeed || delta <= SlamDelta)
            return;
        MultiplayerManager room = MultiplayerManager.instance;
        string place =
            room.inPublicRoom || room.inDerbyZone
                ? " "
                : $"noreg,pub={room.inPublicRoom},dz={room.inDerbyZone}";
        (string me, string them) = (networkView!.ownerName, other.networkView!.ownerName);
        string who =
            networkView.IsMine ? $"I slammed {them}"
            : other.networkView.IsMine ? $"{me} slammed me"
            : $"{me} slammed {them}";
        GameEventLogger.LogSlam($"{who}, delta={delta},forwardVelo={forwardVelo} {place}");
        if (networkView.IsMine)
            room.Reputation.LogSlammedIntoSomeone();
        else if (other.networkView.IsMine)
            room.Reputation.LogSlammedBySomeone(networkView.owner);
    }

    public void OnContactStay(Contact contact)
    {
        if (inited)
            DampOnTerrain(contact);
    }

    /// <summary>Fraction of an impact that the ground absorbs.</summary>
    const float GroundSoftness = 0.4f;

    /// <summary>
    /// Reduces the force of an impact on terrain, because real ground gives way and the terrain's collider doesn't.
    /// </summary>
    void DampOnTerrain(Contact contact)
    {
        if (contact.Other is TerrainCollider && myBody != null)
            myBody!.AddForce(-GroundSoftness * contact.Impulse, ForceKind.Impulse);
    }
}
