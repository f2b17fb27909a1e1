namespace Vostrane.Game;

/// <summary>The chat of a room.</summary>
public partial class MultiplayerManager
{
    const string ChatLogKey = "myChatLog";

    // The record of what the player has said: letters it holds, and lines from which on each is saved at once.
    const int LongestLog = 850;
    const int LinesUnsaved = 5;

    /// <summary>Letters of the history that stay; a room can be open for days.</summary>
    const int LongestHistory = 20_000;

    /// <summary>Text of the chat window, with its formatting.</summary>
    public string chatHistory
    {
        get;
        set =>
            field =
                value.Length <= LongestHistory
                    ? value
                    : value[value.IndexOf("<br>", value.Length - LongestHistory / 2)..];
    } = "";
    string sentChatLog = "";
    int chatLogCount;

    /// <summary>The player's vehicle in the room, in whose name lines are sent.</summary>
    public VehicleInfo? GetRegisteredSender() => registeredSender.Living();

    public void SendChat(string message)
    {
        if (Bans.chatBan)
        {
            chatHistory += "\n" + Labels.T("ChatBanned");
            return;
        }
        GetRegisteredSender().Living()?.SendChat($"<color=yellow>{myName}</color>", message);
        if (CheckStringForBadWords(message))
            Reputation.LogSaidBadWordsInChat();
        if (CheckStringForRacistWords(message))
            Reputation.LogSaidRacistWordsInChat();
        LogMyChat(SanitizeChat(message));
    }

    public void ReceiveChat(string name, string message, int actorId)
    {
        bool isMuted = isActorIdBlocked(actorId);
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.ChatRcv,
            $"{(isMuted ? "MUTED-" : "")}{name}: {message}"
        );
        Reputation.Judge(message, actorId);
        if (!isMuted)
            chatHistory += $"<br> <b>{name}</b>: {message}";
    }

    void LogMyChat(string chat)
    {
        sentChatLog += $"|{chat}|";
        if (sentChatLog.Length > LongestLog)
            sentChatLog = sentChatLog[^(LongestLog - 1)..];
        if (++chatLogCount > LinesUnsaved)
            StoreMyChat();
    }

    void StoreMyChat()
    {
        Preferences.SetText(ChatLogKey, sentChatLog);
        Preferences.Save();
    }
}
