using System.Collections;
using System.Globalization;
using static Vostrane.Game.MultiplayerManager;

namespace Vostrane.Game;

/// <summary>
/// Slots of the room's players, from 0 to 9: each slot has its own start point and physics layer. The server assigns them and
/// stores the full list in the room's properties.
/// </summary>
public sealed class RoomPlaces(MultiplayerManager rooms)
{
    public const int Slots = 10;

    const string SlotMapKey = "SlotMap";
    const string SlotMapVersionKey = "SlotMapVersion";

    /// <summary>The player's slot in the room, -1 while none is known.</summary>
    public int mySlot = -1;

    int lastSeenSlotMapVersion = -1;

    Routine? slotWait;

    /// <summary>Waits for the server to assign the player's slot after he has joined.</summary>
    internal void FindSlot()
    {
        mySlot = -1;
        // Stops an earlier wait, which would accept the first slot that it finds, even one in another room.
        rooms.StopRoutine(slotWait);
        slotWait = rooms.StartRoutine(WaitForSlotAssignment());
    }

    IEnumerator WaitForSlotAssignment()
    {
        int me = rooms.myActor;
        while (InRoom && rooms.myActor == me)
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

    static IReadOnlyDictionary<string, object?>? SlotMap =>
        Client?.Room?.Properties.GetValueOrDefault(SlotMapKey)
        as IReadOnlyDictionary<string, object?>;

    /// <summary>Slot of a player in the room, or -1 if he has none.</summary>
    public int GetSlotForActor(int actorId) =>
        SlotMap?.GetValueOrDefault(actorId.ToString(CultureInfo.InvariantCulture))
            is int slot
                and >= 0
                and < Slots
            ? slot
            : -1;

    /// <summary>
    /// Writes the player's new slot to the log when the server has assigned the slots again. <see cref="mySlot"/> isn't
    /// changed here: the routine that regularly checks for bans does that.
    /// </summary>
    internal void Follow(IReadOnlyDictionary<string, object?> propertiesThatChanged)
    {
        if (
            propertiesThatChanged.GetValueOrDefault(SlotMapVersionKey) is not int version
            || !propertiesThatChanged.ContainsKey(SlotMapKey)
            || version <= lastSeenSlotMapVersion
        )
            return;
        lastSeenSlotMapVersion = version;
        if (GetSlotForActor(rooms.myActor) is >= 0 and int slot)
            Log.Detail($"MulMan I have been assigned slot: {slot}");
    }
}
