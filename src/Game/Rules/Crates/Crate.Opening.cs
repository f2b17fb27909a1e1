using System.Collections;
using static Vostrane.Game.PremiumConsumable;

namespace Vostrane.Game;

/// <summary>Opens the crate when a vehicle drives into it, and pays its reward.</summary>
public partial class Crate : IContactBegin, IContactStay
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

    /// <summary>Also opens the crate for somebody who touched it too soon after another one, and now pushes it along.</summary>
    public void OnContactStay(Contact contact) => OnContactBegin(contact);

    /// <summary>Distance in metres from the middle of the longest truck within which its wheels may touch the crate.</summary>
    const float WheelsReach = 8;

    /// <summary>
    /// Opens the crate when a wheel presses against it: wheels feel their way and don't collide, and large ones would push the
    /// crate along for ever.
    /// </summary>
    protected override void OnPhysicsStep()
    {
        if (
            PlayerVehicle.Current.Living() is not { axles: { } axles } player
            || Vector3.DistanceSquared(player.Position, Position) > WheelsReach * WheelsReach
            || Get<RigidBody>() is not { } body
        )
            return;
        foreach (Wheel wheel in axles.allWheels)
            if (ReferenceEquals(wheel.newContavo.hitRigidbody, body))
            {
                Open(player);
                return;
            }
    }

    void Open(VehicleInfo vehicle)
    {
        // The clock starts at 0 again with each game, so a lastOpened later than now is from an earlier game and doesn't
        // count.
        if (inWater || IsFlying || Clock.Time - lastOpened is >= 0 and <= Pause)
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
