using System.Collections;

namespace Vostrane.Game;

/// <summary>Damage to a vehicle: collisions wear its wheels, loosen its parts and dent its body.</summary>
public partial class CarDamage : Component, IContactBegin, ITriggerEnter
{
    /// <summary>Seconds after a level was loaded in which nothing is damaged.</summary>
    const float Grace = 7;

    /// <summary>Seconds without damage after a vehicle was placed or reset.</summary>
    const float Countdown = 3;

    /// <summary>Whether the player's settings or the rules of the current mode allow damage.</summary>
    bool carDamageEnabled;

    /// <summary>
    /// True once the vehicle's parts are fitted and its saved dents are being restored; nothing is damaged before that.
    /// </summary>
    bool inited;

    /// <summary>Parts that came loose, kept so that a repair can put them back.</summary>
    public List<Attachment> DetachedAttachments { get; private set; } = [];
    VehicleInfo? vehicleInfo;

    /// <summary>Game time from which impacts do damage again.</summary>
    double damageFrom;

    /// <summary>Game time at which another vehicle last hit this one.</summary>
    double touchedAt = double.NegativeInfinity;

    public bool damageAllowed => carDamageEnabled;

    /// <summary>True while any mission is running (not only a derby or crawl, despite the name).</summary>
    public bool isDerbyOrCrawl => PlayerVehicle.Run is { IsChosen: true };

    protected override void OnCreated() => vehicleInfo = Get<VehicleInfo>();

    protected override void OnFirstFrame() => StartRoutine(StartUp());

    IEnumerator StartUp()
    {
        while (
            vehicleInfo!.spawning
            || vehicleInfo.attachmentManager is { fullyInitialized: false }
            || vehicleInfo is { otherPlayersCar: true, mpInited: false }
        )
            yield return null;
        carDamageEnabled = vehicleInfo.Health.GetMechanicalDamageAllowed();
        inited = true;
        ResetCountdown();
        LoadSavedHits();
    }

    public void ResetCountdown() => damageFrom = Clock.Time + Countdown;

    /// <summary>
    /// Records an impact. Only the game of the vehicle's owner evaluates it; the other players' games receive the result.
    /// </summary>
    public void OnContactBegin(Contact collision)
    {
        if (collision.OtherBody.Living()?.Get<VehicleInfo>() != null)
            NoteTouch(collision);
        if (
            !GameStateManager.isMenu
            && vehicleInfo!.MySim()
            && inited
            && Clock.Time >= damageFrom
            && GameStateManager.timeSinceLastSceneLoad >= Grace
            && collision.Points.Length > 0
        )
            ProcessCollision(collision);
    }

    /// <summary>
    /// Resets a computer-driven rival that touches the trigger below the level ("failcol"), because it has fallen out.
    /// </summary>
    public void OnTriggerEnter(Collider other)
    {
        if (!vehicleInfo!.aiCar || other.Object.Tag != "failcol")
            return;
        Log.Warning($"{Name} broke, resetting");
        if (Get<CarController>() is { IsWrecked: false } driver)
            driver.Reset(false);
    }

    /// <summary>Puts back loose parts and takes out all dents.</summary>
    [RemoteCall(Calls.ResetAttachments, By = Callers.Creator, IsHeavy = true)]
    public void ResetAttachments()
    {
        if (vehicleInfo!.MyCarMpOnlineOnly())
            vehicleInfo.networkView!.Call(Calls.ResetAttachments, NetworkView.Targets.Others);
        if (!inited)
            return;
        foreach (Attachment part in DetachedAttachments)
            if (part != null)
                part.Reattach();
        DetachedAttachments.Clear();
        pendingHitQueue.Clear();
        crash.Clear();
        TakeOutDents(Object);
        if (vehicleInfo.hlc != null)
            vehicleInfo.hlc!.MendLamps();
        RefreshComponentDamage();
    }
}
