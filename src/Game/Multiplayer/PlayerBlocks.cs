using Vostrane.Rooms;
using static Vostrane.Game.MultiplayerManager;

namespace Vostrane.Game;

/// <summary>Players whom this player has blocked: their messages are hidden, and their vehicles can't touch his.</summary>
public sealed class PlayerBlocks(MultiplayerManager rooms)
{
    const string MutedKey = "mutedPlayerIds";

    /// <summary>Numbers that identify the blocked players in this room.</summary>
    readonly List<int> blockedIds = [];

    /// <summary>Account ids of all blocked players, remembered from room to room.</summary>
    public List<string> mutedPlayerIds = TextList.Read(MutedKey);

    public void BlockUser(int id, bool save)
    {
        if (!blockedIds.Contains(id))
            blockedIds.Add(id);
        Client?.Mute(id, true);
        rooms.MyVehicleInfo().Living()?.SendMutePlayer(id, true, save);
    }

    public void UnblockUser(int id, bool save)
    {
        blockedIds.Remove(id);
        Client?.Mute(id, false);
        rooms.MyVehicleInfo().Living()?.SendMutePlayer(id, false, save);
    }

    internal void ClearBlockList()
    {
        if (Client?.Room is not null && rooms.MyVehicleInfo() is { } mine)
            foreach (int id in blockedIds)
                mine.SendMutePlayer(id, false, false);
        blockedIds.Clear();
    }

    /// <summary>Tells the other games again whom the player has blocked, because somebody new has joined.</summary>
    public void RepeatBlocks()
    {
        if (rooms.MyVehicleInfo() is { } mine)
            foreach (int id in blockedIds)
                mine.SendMutePlayer(id, true, false);
    }

    /// <summary>
    /// Lets the vehicles in a slot touch all others again. The player who had the slot has left, and whom he muted, or who
    /// muted him, has nothing to do with the next player in it.
    /// </summary>
    internal static void ForgetSlot(int slot)
    {
        if (slot < 0)
            return;
        instance.MyVehicleInfo().Living()?.ForgetMutes(slot);
        for (int other = 0; other < RoomPlaces.Slots; other++)
            if (other != slot)
                Physics.SetLayerCollision(
                    Layers.FirstRoomSlot + slot,
                    Layers.FirstRoomSlot + other,
                    true
                );
    }

    public bool isActorIdBlocked(int idToCheck) => blockedIds.Contains(idToCheck);

    /// <summary>Blocks players in this room whom the player has blocked before.</summary>
    internal void CheckBlocksForPlayerList()
    {
        foreach (Player player in rooms.Players)
        {
            GameEventLogger.LogEvent(
                GameEventLogger.eventType.PlrJoin,
                $"{player.Name} {player.UserId}"
            );
            if (CheckMutedPlayerId(player.UserId))
                BlockUser(player.Number, false);
            else
                UnblockUser(player.Number, false);
        }
    }

    public void AddMutedPlayerId(string id)
    {
        if (!mutedPlayerIds.Contains(id))
            mutedPlayerIds.Add(id);
        TextList.Write(MutedKey, mutedPlayerIds);
    }

    public void RemoveMutedPlayerId(string id)
    {
        mutedPlayerIds.Remove(id);
        TextList.Write(MutedKey, mutedPlayerIds);
    }

    internal bool CheckMutedPlayerId(string id) => mutedPlayerIds.Contains(id);
}
