using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Vostrane.Game;

/// <summary>
/// What a player's account stores about him for multiplayer rooms: his name there, and a record of his chat messages.
/// </summary>
public sealed partial class AccountConduct(
    BackendClient client,
    AccountFiles files,
    PlayerFigures figures
)
{
    /// <summary>Pattern of a player's name as the account stores it, with six digits at the end.</summary>
    [GeneratedRegex(@"^(.*?)(\d{6})$")]
    private static partial Regex NumberedName();

    /// <summary>Uses the name stored in the account as the player's name in rooms.</summary>
    internal static void TakeName(string name)
    {
        if (NumberedName().Match(name) is { Success: true, Groups: [_, var plain, var digits] })
        {
            MultiplayerManager rooms = MultiplayerManager.instance;
            rooms.Naming.myName = plain.Value;
            GameEventLogger.LogApi($"Got nickname {plain}, ID: {digits}");
        }
        else
            GameEventLogger.LogApi($"Got nickname {name}, but no numeric ID detected");
    }

    const int LongestDisplayName = 24;

    /// <summary>Tells the account service the player's new name in rooms.</summary>
    public void LogChangedName()
    {
        figures.IncrementPlayerStat("ChangedName");
        RefreshBackendAliases();
        string name = RoomWords.SanitizeString(
            MultiplayerManager
                .instance.Naming.myName.Replace("<color=green>", "")
                .Replace("</color>", "")
        );
        if (name.Length > LongestDisplayName)
            name = name[..LongestDisplayName];
        if (client.IsLoggedIn)
            client.Ask(player => player.SetDisplayName(name), null, BackendClient.OnErrorShared);
    }

    void RefreshBackendAliases() =>
        files.QueueSetObjects(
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
        files.QueueSetObjects(
            "pastLog",
            () => new() { ["pastLog"] = log.Length <= longest ? log : log[^850..^10] }
        );
    }
}
