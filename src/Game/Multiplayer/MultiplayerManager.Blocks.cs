using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>Blocked players, whom this one doesn't want to hear or to be touched by.</summary>
public partial class MultiplayerManager
{
    const string MutedKey = "mutedPlayerIds";

    /// <summary>Numbers of the blocked players in this room.</summary>
    readonly List<int> blockedIds = [];

    /// <summary>Ids of the blocked players at the service, kept from room to room.</summary>
    public List<string> mutedPlayerIds = [];

    /// <summary>Numbers of all players in the room.</summary>
    public readonly List<int> actorIds = [];

    public void BlockUser(int id, bool save)
    {
        if (!blockedIds.Contains(id))
            blockedIds.Add(id);
        Client?.Mute(id, true);
        MyVehicleInfo().Living()?.SendMutePlayer(id, true, save);
    }

    public void UnblockUser(int id, bool save)
    {
        blockedIds.Remove(id);
        Client?.Mute(id, false);
        MyVehicleInfo().Living()?.SendMutePlayer(id, false, save);
    }

    void ClearBlockList()
    {
        if (Client?.Room is not null && MyVehicleInfo() is { } mine)
            foreach (int id in blockedIds)
                mine.SendMutePlayer(id, false, false);
        blockedIds.Clear();
    }

    /// <summary>Sends the player's mutes to the room again.</summary>
    public void RepeatBlocks()
    {
        if (MyVehicleInfo() is { } mine)
            foreach (int id in blockedIds)
                mine.SendMutePlayer(id, true, false);
    }

    public bool isActorIdBlocked(int idToCheck) => blockedIds.Contains(idToCheck);

    /// <summary>Blocks again whom the player has muted before.</summary>
    void CheckBlocksForPlayerList()
    {
        foreach (Player player in Players)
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

    bool CheckMutedPlayerId(string id) => mutedPlayerIds.Contains(id);

    public void RefreshPlayerList()
    {
        actorIds.Clear();
        foreach (Player player in Players)
            actorIds.Add(player.Number);
    }
}
