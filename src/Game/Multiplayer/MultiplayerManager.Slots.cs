using System.Collections;
using System.Globalization;
using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>
/// Each player's place in the room, from 0 to 9: where he starts, and which layer his vehicle is on. The room's master gives them
/// out and writes the whole map into the room.
/// </summary>
public partial class MultiplayerManager
{
    public const int Slots = 10;

    const string SlotMapKey = "SlotMap";
    const string SlotMapVersionKey = "SlotMapVersion";

    /// <summary>-1 while none is known.</summary>
    public int mySlot = -1;

    /// <summary>The master's own copy: places by the players' numbers.</summary>
    public readonly Dictionary<int, int> authoritativeSlotMap = [];
    public int slotMapVersion;
    int lastSeenSlotMapVersion = -1;

    Routine? slotWait;

    /// <summary>After joining: waits for a place, or as the room's master takes one.</summary>
    void FindSlot()
    {
        mySlot = -1;
        // An older wait would take the place that it finds first, in whatever room.
        StopRoutine(slotWait);
        slotWait = StartRoutine(WaitForSlotAssignment());
        if (IsMaster && FindPlayer(myActor) is { } me)
            AssignSlotToPlayer(me);
    }

    IEnumerator WaitForSlotAssignment()
    {
        int me = myActor;
        while (InRoom && myActor == me)
        {
            if (GetSlotForActor(me) is >= 0 and int slot)
            {
                mySlot = slot;
                Log.Detail($"MulMan Assigned slot: {slot}");
                yield break;
            }
            yield return null;
        }
    }

    public void AssignSlotToPlayer(Player newPlayer)
    {
        if (authoritativeSlotMap.ContainsKey(newPlayer.Number))
            return;
        int slot = 0;
        while (slot < Slots && authoritativeSlotMap.ContainsValue(slot))
            slot++;
        if (slot == Slots)
            slot = 0;
        Log.Detail($"MulMan assigned slot {slot} to {newPlayer.Number}");
        authoritativeSlotMap[newPlayer.Number] = slot;
        slotMapVersion++;
        PushSlotMapToRoomProps();
    }

    void PushSlotMapToRoomProps() =>
        SetRoomProperties(
            new()
            {
                [SlotMapKey] = authoritativeSlotMap.ToDictionary(
                    static entry => entry.Key.ToString(CultureInfo.InvariantCulture),
                    static entry => (object?)entry.Value
                ),
                [SlotMapVersionKey] = slotMapVersion,
            }
        );

    static IReadOnlyDictionary<string, object?>? SlotMap =>
        Client?.Room?.Properties.GetValueOrDefault(SlotMapKey)
        as IReadOnlyDictionary<string, object?>;

    /// <summary>A player's place as the room has it, -1 for none.</summary>
    public int GetSlotForActor(int actorId) =>
        SlotMap?.GetValueOrDefault(actorId.ToString(CultureInfo.InvariantCulture))
            is int slot
                and >= 0
                and < Slots
            ? slot
            : -1;

    public void ReleaseSlot(Player otherPlayer)
    {
        if (!IsMaster || !authoritativeSlotMap.Remove(otherPlayer.Number))
            return;
        slotMapVersion++;
        PushSlotMapToRoomProps();
        Log.Detail(
            $"MulMan released slot for actor {otherPlayer.Number}. New version: {slotMapVersion}"
        );
    }

    public void OnMasterClientSwitched(Player newMasterClient)
    {
        if (IsMaster)
        {
            Log.Detail($"MulMan I am the new MasterClient. Verifying SlotMap integrity...");
            RestoreSlotMapFromRoomProperties();
        }
        playerListDirty = true;
    }

    void RestoreSlotMapFromRoomProperties()
    {
        authoritativeSlotMap.Clear();
        foreach ((string key, object? value) in SlotMap ?? new Dictionary<string, object?>())
            if (
                int.TryParse(key, NumberStyles.None, CultureInfo.InvariantCulture, out int actor)
                && value is int slot
            )
                authoritativeSlotMap[actor] = slot;
        slotMapVersion = Client?.Room?.Properties.GetValueOrDefault(SlotMapVersionKey)
            is int version
            ? version + 1
            : 1;
        PushSlotMapToRoomProps();
        Log.Detail(
            $"MulMan Slot map restored. Version: {slotMapVersion}, Entries: {authoritativeSlotMap.Count}"
        );
        // Whoever came while there was no master has none yet.
        foreach (Player player in Players)
            AssignSlotToPlayer(player);
    }

    public void OnRoomPropertiesUpdate(IReadOnlyDictionary<string, object?> propertiesThatChanged)
    {
        if (
            propertiesThatChanged.GetValueOrDefault(SlotMapVersionKey) is not int version
            || !propertiesThatChanged.ContainsKey(SlotMapKey)
            || version <= lastSeenSlotMapVersion
        )
            return;
        lastSeenSlotMapVersion = version;
        if (GetSlotForActor(myActor) is >= 0 and int slot)
            Log.Detail($"MulMan I have been assigned slot: {slot}");
    }

    /// <summary>Objects of a player who has left go with him; what he only held goes back to whoever made it.</summary>
    void HandlePlayerDisconnection(Player player)
    {
        foreach (NetworkView view in NetworkView.All)
        {
            if (view.owner == player.Number)
                view.owner = FindPlayer(view.creator) is { Active: true } ? view.creator : 0;
            if (view.creator == player.Number)
                GameObject.Destroy(view.Object);
        }
        if (!IsMaster)
            return;
        foreach (Drivetrain towed in GameObject.FindAll<Drivetrain>())
            if (towed.isSlavedToAnotherVehicle && towed.masterId == player.Number)
                towed.DisconnectJointAndReturnOwnership(false);
    }
}
