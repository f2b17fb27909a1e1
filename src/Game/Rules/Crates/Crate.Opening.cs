using System.Collections;
using static Vostrane.Game.PremiumConsumable;

namespace Vostrane.Game;

/// <summary>Opens the crate when a vehicle drives into it, and pays its reward.</summary>
public partial class Crate : IContactBegin
{
    /// <summary>Least number of seconds between opening two crates.</summary>
    const float Pause = 3;

    static double lastOpened = -Pause;

    /// <summary>
    /// Speed upwards in metres a second with which an opened crate is tossed into the air, and the seconds after which it bursts
    /// there.
    /// </summary>
    const float Toss = 11;
    const float Flight = 0.7f;

    public void OnContactBegin(Contact contact)
    {
        if (contact.OtherBody.Living()?.Get<VehicleInfo>() is { } vehicle)
            Open(vehicle);
    }

    void Open(VehicleInfo vehicle)
    {
        // The clock starts at 0 again with each game, so a lastOpened later than now is from an earlier game and doesn't
        // count.
        if (inWater || Clock.Time - lastOpened is >= 0 and <= Pause)
            return;
        if (MultiplayerManager.InRoom)
        {
            if (!vehicle.networkView!.IsMine || redeemed)
                return;
            SendExplode();
            // A crate that this player has already opened isn't paid again.
            if (MultiplayerManager.instance.CheckCrateRedeemed(persistentUid))
                return;
            MultiplayerManager.instance.AddCrateUid(persistentUid);
        }
        else if (Get<RigidBody>() is { } body)
            StartRoutine(FlyAndBurst(body, vehicle.myBody!));
        else
            Explode();
        lastOpened = Clock.Time;
        Reward();
    }

    /// <summary>Whether the crate was opened, and flies through the air until it bursts.</summary>
    internal bool IsFlying { get; private set; }

    /// <summary>
    /// Tosses the crate up before it bursts. Until then the vehicle has hidden it from its driver, who would never have seen it.
    /// </summary>
    IEnumerator FlyAndBurst(RigidBody body, RigidBody vehicle)
    {
        // Also if a mission that begins just now hides the level's crates.
        GameObject.Destroy(Object, 2 * Flight);
        IsFlying = true;
        Physics.IgnorePair(vehicle, body, true);
        body.Velocity = vehicle.Velocity + new Vector3(0, Toss, 0);
        body.AngularVelocity = 4 * Chance.Effects.InSphere();
        yield return Wait.Seconds(Flight);
        Explode();
    }

    void Reward()
    {
        foreach (
            ConsumableType locator in (ConsumableType[])
                [ConsumableType.LocatorPrecise, ConsumableType.Locator]
        )
            if (AccountShop.GetConsumable(locator) > 0)
            {
                AccountShop.ConsumeItem(locator, 1);
                break;
            }
        CrateManager.Current.Living()?.RefreshCrateLocators();
        NativeManager.RewardCrate(myRarity);
        if (BackendLogin.Instance is not { } account)
            return;
        account.PlayerFigures.IncrementPlayerStat("DailyCrates");
        account.PlayerFigures.IncrementPlayerStat("TotalCrates");
        account.PlayerFigures.RefreshCrateStat();
    }
}
