using System.Collections;
using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>
/// Crates that all players of a room share: at most two at a time. The room's master places them. Their schedule is stored in
/// the room's properties, so that the next master can continue it.
/// </summary>
public partial class CrateManager
{
    /// <summary>Code of the network event for a new crate: its view id, kind, position, rotation and number.</summary>
    const byte CrateEvent = 101;

    /// <summary>Greatest distance in metres by which a crate may have rolled away from its place.</summary>
    const float Rolled = 8;

    // Room properties that store when crates last appeared (SpawnKey), when one was last destroyed, and when the next ones
    // are due. Times are in seconds on the clock that all players share.
    const string SpawnKey = "CrateSpawn";
    const string DestroyedKey = "CrateDestroyed";
    const string NextKey = "NextCrateSpawnTime";

    static readonly string[] kinds = ["Easy", "Medium", "Hard", "Xmas", "July", "Halloween"];

    public GameObject? onlineCrate;
    public GameObject? onlineCrate2;

    /// <summary>True once the players in the room have been told that the next crate comes in about thirty seconds.</summary>
    bool thirtySecWarningDone;

    /// <summary>
    /// Time at which the next crates come, on the clock that all players share; null while crates are there. Only the room's
    /// master uses it. The room's properties are notes for the next master.
    /// </summary>
    double? due;

    /// <summary>Longest time in seconds until the next crates.</summary>
    const float LongestWait = 220;

    /// <summary>
    /// Number of the player whose game announced the crates last. The server repeats his messages to players who join later.
    /// </summary>
    int announcer;

    static MultiplayerManager Rooms => MultiplayerManager.instance;
    static double Now => RoomConnection.Current.Living()?.Time ?? 0;

    static double? Noted(string key) =>
        Rooms.Room?.Properties.GetValueOrDefault(key) is double time ? time : null;

    protected override void OnEnabled()
    {
        MultiplayerManager.instance.Living()?.EventReceived += OnEvent;
        RoomNotice.Doubted += SeesCrates;
    }

    protected override void OnDisabled()
    {
        MultiplayerManager.instance.Living()?.EventReceived -= OnEvent;
        RoomNotice.Doubted -= SeesCrates;
    }

    bool SeesCrates(string notice, VehicleInfo by) =>
        notice == RoomNotice.CrateThere && (onlineCrate != null || onlineCrate2 != null);

    IEnumerator WatchRoom()
    {
        if (Rooms.IsMaster)
            MultiplayerManager.SetRoomProperties(new() { [SpawnKey] = Now });
        OnOnlineCrateDestroyed();
        while (true)
        {
            yield return Wait.RealSeconds(1);
            CheckCrateSpawnTime();
        }
    }

    /// <summary>
    /// Called when a crate of the room is gone: sets the time of the next crates. The more players, the sooner they come.
    /// </summary>
    public void OnOnlineCrateDestroyed()
    {
        if (!Rooms.IsMaster)
            return;
        double now = Now;
        float wait = Chance.Effects.Range(120f, LongestWait) / Math.Max(Rooms.Players.Count, 1);
        if (HardCrate != "Hard")
            wait /= 4;
        due = now + wait;
        MultiplayerManager.SetRoomProperties(
            new() { [DestroyedKey] = now, [NextKey] = now + wait }
        );
        thirtySecWarningDone = false;
    }

    void CheckCrateSpawnTime()
    {
        if (!MultiplayerManager.InRoom || !Rooms.IsMaster)
            return;
        AnnounceAnew();
        if (due is null && onlineCrate == null && onlineCrate2 == null)
            OnOnlineCrateDestroyed();
        if (due is not { } next)
            return;
        double now = Now;
        if (next - now <= 30 && !thirtySecWarningDone)
        {
            Tell("A crate will appear in less than 30 seconds!</color>");
            thirtySecWarningDone = true;
        }
        if (next < now)
            SpawnOnlineCrates();
    }

    static void Tell(string text) =>
        Rooms
            .GetRegisteredSender()
            .Living()
            ?.networkView!.Call(
                Calls.ReceiveChat,
                NetworkView.Targets.All,
                "<color=green>INFO",
                text,
                -1
            );

    /// <summary>
    /// Chooses at random how many of the next two crates are in places that are hard to reach, and how many in places of
    /// medium difficulty. On holidays both are holiday crates.
    /// </summary>
    void DetermineOnlineCrate()
    {
        float luck = Chance.Effects.Range(0f, 10f);
        if (onlineCrate != null || onlineCrate2 != null)
            luck *= 2;
        amountEasy = 0;
        (amountMed, amountHard) =
            luck > 8 || HardCrate != "Hard" ? (0, 2)
            : luck > 5 ? (1, 1)
            : (2, 0);
        determinedAmts = true;
    }

    public void SpawnOnlineCrates()
    {
        Log.Info("spawning online crate");
        due = null;
        if (onlineCrate != null && onlineCrate2 != null)
            return;
        DetermineOnlineCrate();
        PutForRoom("Easy", CrateSpawnLocationsEasy, amountEasy);
        PutForRoom(HardCrate, CrateSpawnLocationsHard, amountHard);
        PutForRoom("Medium", CrateSpawnLocationsMedium, amountMed);
        MultiplayerManager.SetRoomProperties(new() { [SpawnKey] = Now });
        Tell("A new crate has spawned!</color>");
    }

    void PutForRoom(string kind, GameObject[] places, int count)
    {
        foreach (int pick in GetUniqueRandomArray(0, places.Length, count))
            if (
                RoomConnection.Current is { } room
                && Make(
                    room.AllocateViewId(ofRoom: true),
                    kind,
                    places[pick].Position,
                    places[pick].Rotation,
                    Chance.Effects.Range(1, int.MaxValue)
                )
                    is { } made
            )
                Announce(made, To.Others);
    }

    /// <summary>Creates a shared crate. Returns null if there are already two.</summary>
    Crate? Make(int viewId, string kind, Vector3 position, Quaternion rotation, int number)
    {
        foreach (GameObject? old in (GameObject?[])[onlineCrate, onlineCrate2])
            if (old.Living()?.Get<Crate>() is { IsLeftOver: true })
                GameObject.Destroy(old);
        ref GameObject? place = ref onlineCrate;
        if (place != null)
            place = ref onlineCrate2;
        if (place != null)
            return null;
        place = ModelTemplates.LoadOrStandIn("Crates/Crate_" + kind).Copy(position, rotation);
        place.SetParent(Object, true);
        place.Add<NetworkView>().viewId = viewId;
        Crate made = place.Get<Crate>()!;
        (made.kind, made.persistentUid, made.crateManager) = (kind, number, this);
        return made;
    }

    void Announce(Crate crate, int whom)
    {
        announcer = Rooms.myActor;
        MultiplayerManager.RaiseEvent(
            CrateEvent,
            new object?[]
            {
                crate.Get<NetworkView>()!.viewId,
                crate.kind,
                crate.Position,
                crate.Object.Rotation,
                crate.persistentUid,
            },
            whom,
            Caching.Keep
        );
    }

    /// <summary>
    /// Sends the crate messages again when this player becomes the room's master. The messages of the old master are deleted
    /// when he leaves, but players who join later need them.
    /// </summary>
    void AnnounceAnew()
    {
        if (announcer == Rooms.myActor)
            return;
        announcer = Rooms.myActor;
        // The old master may have noted any time.
        if (Noted(NextKey) is { } next && next > (Noted(SpawnKey) ?? 0) + 3)
            due = next < Now + LongestWait ? next : Now + LongestWait;
        foreach (GameObject? crate in (GameObject?[])[onlineCrate, onlineCrate2])
            if (crate != null)
                Announce(crate!.Get<Crate>()!, To.Nobody);
    }

    internal static void Remove(NetworkView view)
    {
        MultiplayerManager.RaiseEvent(
            CrateEvent,
            new object?[] { view.viewId },
            To.Nobody,
            Caching.Forget
        );
        view.DestroyForRoom();
    }

    /// <summary>Makes a crate that the room's master has placed. Invalid messages are ignored.</summary>
    void OnEvent(int sender, byte code, object? content)
    {
        if (code != CrateEvent || sender != RoomConnection.Current.Living()?.Master)
            return;
        if (
            content
                is object?[]
                    and [int viewId, string kind, Vector3 position, Quaternion rotation, int number]
            && viewId is > 0 and < NetworkView.IdsPerPlayer
            && NetworkView.Find(viewId) == null
            && kinds.Contains(kind)
            && IsPlace(position)
            && rotation.LengthSquared() is > 0.9f and < 1.1f
        )
        {
            announcer = sender;
            Make(viewId, kind, position, rotation, number);
        }
    }

    /// <summary>Whether a crate can be at a position: near one of the level's places for crates.</summary>
    bool IsPlace(Vector3 position) =>
        CrateSpawnLocationsEasy
            .Concat(CrateSpawnLocationsMedium)
            .Concat(CrateSpawnLocationsHard)
            .Any(place => Vector3.Distance(place.Position, position) < Rolled);
}
