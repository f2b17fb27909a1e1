using System.Text.Json.Nodes;

namespace Vostrane.Game;

/// <summary>The player's names as the service keeps them, and the record of what he has said in rooms.</summary>
public partial class BackendLogin
{
    const int LongestDisplayName = 24;

    /// <summary>Tells the service what the player is called in rooms now.</summary>
    public void LogChangedName()
    {
        PlayerFigures.IncrementPlayerStat("ChangedName");
        RefreshBackendAliases();
        string name = MultiplayerManager.SanitizeString(
            MultiplayerManager.instance.myName.Replace("<color=green>", "").Replace("</color>", "")
        );
        if (name.Length > LongestDisplayName)
            name = name[..LongestDisplayName];
        if (LoggedIn)
            Client.Ask(player => player.SetDisplayName(name), null, OnErrorShared);
    }

    void RefreshBackendAliases() =>
        AccountFiles.QueueSetObjects(
            "Aliases",
            static () =>
                new()
                {
                    ["Aliases"] = new JsonArray([
                        .. NativeManager.playerData3.lastAliases.Select(static name =>
                            (JsonNode?)name
                        ),
                    ]),
                }
        );

    /// <summary>Uploads the record of what the player said in rooms, for the people who judge complaints.</summary>
    public void RefreshBackendCLog()
    {
        const int longest = 900;
        string log = Preferences.GetText("myChatLog");
        AccountFiles.QueueSetObjects(
            "pastLog",
            () => new() { ["pastLog"] = log.Length <= longest ? log : log[^850..^10] }
        );
    }
}
