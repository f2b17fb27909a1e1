using System.Collections;
using System.Globalization;
using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>
/// Places of the players in the room, from 0 to 9: where each starts, and which layer his vehicle is on. The server
/// gives them out and writes the whole map into the room.
/// </summary>
public partial class MultiplayerManager
{
    public const int Slots = 10;

    const string SlotMapKey = "SlotMap";
    const string SlotMapVersionKey = "SlotMapVersion";

    /// <summary>The player's slot in the room, -1 while none is known.</summary>
    public int mySlot = -1;

    int lastSeenSlotMapVersion = -1;

    Routine? slotWait;

    /// <summary>Finds the player's slot after joining.</summary>
    void FindSlot()
    {
        mySlot = -1;
        // An older wait would take the place that it finds first, in whatever room.
        StopRoutine(slotWait);
        slotWait = StartRoutine(WaitForSlotAssignment());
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

    public void OnMasterClientSwitched(Player newMasterClient) => playerListDirty = true;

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

    /// <summary>Removes the objects of a player who has left. Objects that he only held go back to the player who made them.</summary>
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
