using System.Collections;
using System.Globalization;
using static Vostrane.Game.MultiplayerManager;

namespace Vostrane.Game;

/// <summary>
/// Places of the players in the room, from 0 to 9: where each starts, and which layer his vehicle is on. The server
/// gives them out and writes the whole map into the room.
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

    /// <summary>Finds the player's slot after joining.</summary>
    internal void FindSlot()
    {
        mySlot = -1;
        // An older wait would take the place that it finds first, in whatever room.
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

    /// <summary>A player's place as the room has it, -1 for none.</summary>
    public int GetSlotForActor(int actorId) =>
        SlotMap?.GetValueOrDefault(actorId.ToString(CultureInfo.InvariantCulture))
            is int slot
                and >= 0
                and < Slots
            ? slot
            : -1;

    /// <summary>Notices when the server gives out places anew.</summary>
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
