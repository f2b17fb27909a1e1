namespace Vostrane.Game;

/// <summary>A list of all players in the room, with a switch to mute each.</summary>
public sealed class PlayerList : Component
{
    readonly List<PlayerListEntry> spawnedEntries = [];

    protected override void OnEnabled()
    {
        // If no player has come or left, a filled list needs no update. An empty list was just created, as after a change of
        // language, and is always filled.
        if (!MultiplayerManager.instance.playerListDirty && spawnedEntries.Count > 0)
            return;
        for (int i = spawnedEntries.Count - 1; i >= 0; i--)
            GameObject.Destroy(spawnedEntries[i].Object);
        spawnedEntries.Clear();
        for (int i = 0; i < MultiplayerManager.instance.Players.Count; i++)
            Add().Init(i);
        MultiplayerManager.instance.playerListDirty = false;
    }

    internal PlayerListEntry Add()
    {
        Row row = Object.AddNamedRow("").Object.Parent!.Get<Row>()!;
        PlayerListEntry entry = row.Object.Add<PlayerListEntry>();
        entry.nameText = row.Object.GetInChildren<Text>(true)!;
        entry.muteText = row.Object.AddText("", TextStyle.Small, Tone.Quiet);
        entry.muteToggle = row.Object.AddToggle("", false, entry.ToggleMute);
        spawnedEntries.Add(entry);
        return entry;
    }
}
