using static Vostrane.Game.PremiumConsumable;

namespace Vostrane.Game;

/// <summary>What the vehicle touches: ground, other players, crates, which bring the driver something.</summary>
public partial class VehicleInfo : IContactBegin, IContactStay
{
    /// <summary>Seconds from one crate to the next.</summary>
    const float CratePause = 3;

    /// <summary>Metres per second on a hit player, and more than that player, that count as ramming.</summary>
    const float SlamSpeed = 10;
    const float SlamDelta = 6;

    double lastCrateTime = -CratePause;

    public void OnContactBegin(Contact contact)
    {
        if (Membership.InRoom && contact.OtherBody.Living()?.Get<VehicleInfo>() is { } other)
            LogSlam(other);
        GameObject touched =
            contact.OtherBody == null ? contact.Other.Object : contact.OtherBody!.Object;
        if (touched.Tag == "Crate" && touched.Get<Crate>() is { } crate)
            Open(crate);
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
        GameEventLogger.LogEvent(
            networkView.IsMine
                ? GameEventLogger.eventType.SlmmdByMe
                : GameEventLogger.eventType.Slammed,
            $"{who}, delta={delta},forwardVelo={forwardVelo} {place}"
        );
        if (networkView.IsMine)
            BackendLogin.Instance.LogSlammedIntoSomeone();
    }

    void Open(Crate crate)
    {
        if (crate.inWater || Clock.Time - lastCrateTime <= CratePause)
            return;
        if (Membership.InRoom)
        {
            if (!networkView!.IsMine || crate.redeemed)
                return;
            crate.SendExplode();
            // Somebody else may have been quicker.
            if (MultiplayerManager.instance.CheckCrateRedeemed(crate.persistentUid))
                return;
            MultiplayerManager.instance.AddCrateUid(crate.persistentUid);
            TellRoom("<color=green>INFO", " has found a crate!</color>");
        }
        else
            crate.Explode();
        lastCrateTime = Clock.Time;
        RewardCrate(crate);
    }

    public void OnContactStay(Contact contact)
    {
        if (inited)
            DampOnTerrain(contact);
    }

    /// <summary>The part of a blow that it swallows.</summary>
    const float GroundSoftness = 0.4f;

    /// <summary>Ground is softer than a body's colliders.</summary>
    void DampOnTerrain(Contact contact)
    {
        if (contact.Other is TerrainCollider && myBody != null)
            myBody!.AddForce(-GroundSoftness * contact.Impulse, ForceKind.Impulse);
    }

    void RewardCrate(Crate crate)
    {
        foreach (
            ConsumableType locator in (ConsumableType[])
                [ConsumableType.LocatorPrecise, ConsumableType.Locator]
        )
            if (BackendLogin.GetConsumable(locator) > 0)
            {
                BackendLogin.ConsumeItem(locator, 1);
                break;
            }
        CrateManager.Current.Living()?.RefreshCrateLocators();
        NativeManager.RewardCrate(crate.myRarity);
        if (BackendLogin.Instance is not { } account)
            return;
        account.PlayerFigures.IncrementPlayerStat("DailyCrates");
        account.PlayerFigures.IncrementPlayerStat("TotalCrates");
        account.PlayerFigures.RefreshCrateStat();
    }
}
