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
