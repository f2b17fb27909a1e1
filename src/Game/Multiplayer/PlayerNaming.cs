using System.Globalization;
using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>The player's name in rooms: chosen by himself, or set by the account service.</summary>
public sealed class PlayerNaming(MultiplayerManager rooms)
{
    /// <summary>The name of a player who has not chosen one yet.</summary>
    public const string UnnamedPlayer = "PlayerName";

    public string myName = Clean(Preferences.GetText("mpName", UnnamedPlayer));

    static string Clean(string name) => PlayerName.InOneScript(RoomWords.SanitizeString(name));

    /// <summary>
    /// Whether the account service has chosen the player's name. He has to keep that name until <see
    /// cref="forcedNameEndUtc"/>.
    /// </summary>
    bool forcedNickname;
    DateTime forcedNameEndUtc;

    /// <summary>The name as other players' games receive it. The "@" at its end makes them show it in yellow.</summary>
    internal string Nickname => myName + "@";

    /// <summary>Changes the player's name, if the new one is allowed.</summary>
    public void SetName(string name, out bool success)
    {
        success = false;
        GameEventLogger.LogEvent(GameEventLogger.eventType.Rename, $"attempt {name}");
        if (forcedNickname)
        {
            string end = forcedNameEndUtc.ToLocalTime().ToString("f", CultureInfo.CurrentCulture);
            Notices.Current?.Tell(Labels.T("cantSetNameBan", end));
            return;
        }
        BackendLogin account = BackendLogin.Instance;
        if (RoomWords.CheckStringForRacistWords(name))
            rooms.Reputation.LogSaidRacistWordsInChat();
        name = Clean(name);
        if (name.Length > 2 && name != UnnamedPlayer && account.PlayerFigures.todayRenames == 0)
        {
            TakeName(name);
            account.PlayerFigures.IncrementPlayerStat("DailyRenames");
            GameEventLogger.LogEvent(GameEventLogger.eventType.Rename, name);
            success = true;
            return;
        }
        TimeSpan left = DateTime.Today.AddDays(1) - DateTime.Now;
        Notices.Current?.Tell(
            account.PlayerFigures.todayRenames <= 0
                ? Labels.T("cantSetName")
                : Labels.T("cantSetNameToday", left.Hours, left.Minutes)
        );
    }

    /// <summary>Gives the player a name that the service has decided on, until a time in UTC.</summary>
    public void ForceName(string name, DateTime lift)
    {
        (forcedNickname, forcedNameEndUtc) = (true, lift);
        if (name != myName)
            TakeName(name);
    }

    void TakeName(string name)
    {
        myName = name;
        Preferences.SetText("mpName", name);
        Preferences.Save();
        NativeManager.Instance.AddAlias(name);
        BackendLogin.Instance.Conduct.LogChangedName();
        MultiplayerManager.Client?.SetName(Nickname);
    }
}
