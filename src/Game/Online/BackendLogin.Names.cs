namespace Vostrane.Game;

/// <summary>What the service keeps of the player's names, and of what he said in rooms.</summary>
public partial class BackendLogin
{
    const int LongestDisplayName = 24;

    /// <summary>Letters of the chat record that go whole, and how much goes of a longer one.</summary>
    const int LongestChatLog = 900;

    public void LogChangedName()
    {
        IncrementPlayerStat("ChangedName");
        RefreshBackendAliases();
        string name = MultiplayerManager.SanitizeString(
            Rooms.myName.Replace("<color=green>", "").Replace("</color>", "")
        );
        SetDisplayName(name.Length <= LongestDisplayName ? name : name[..LongestDisplayName]);
    }

    /// <summary>Keeps the record of what the player said for whoever judges complaints.</summary>
    public void RefreshBackendCLog()
    {
        string log = Preferences.GetText("myChatLog");
        SetObject("pastLog", log.Length <= LongestChatLog ? log : log[^850..^10]);
    }

    public void RefreshBackendAliases() =>
        SetObject("Aliases", NativeManager.playerData3.lastAliases);

    void SetObject(string a, object b) { }

    void SetDisplayName(string a) { }
}
