namespace Vostrane.Game;

/// <summary>Chat of the room: what has been said there, and a record of what the player said himself.</summary>
public sealed class RoomChat(MultiplayerManager rooms)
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

    public void SendChat(string message)
    {
        if (rooms.Bans.chatBan)
        {
            chatHistory += "\n" + Labels.T("ChatBanned");
            return;
        }
        rooms
            .GetRegisteredSender()
            .Living()
            ?.SendChat($"<color=yellow>{rooms.Naming.myName}</color>", message);
        if (RoomWords.CheckStringForBadWords(message))
            rooms.Reputation.LogSaidBadWordsInChat();
        if (RoomWords.CheckStringForRacistWords(message))
            rooms.Reputation.LogSaidRacistWordsInChat();
        LogMyChat(RoomWords.SanitizeChat(message));
    }

    public void ReceiveChat(string name, string message, int actorId)
    {
        bool isMuted = rooms.Blocks.isActorIdBlocked(actorId);
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.ChatRcv,
            $"{(isMuted ? "MUTED-" : "")}{name}: {message}"
        );
        rooms.Reputation.Judge(message, actorId);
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

    /// <summary>Continues the record of earlier rooms.</summary>
    internal void Begin() => sentChatLog = Preferences.GetText(ChatLogKey);

    /// <summary>Forgets what was said, and saves the record.</summary>
    internal void End()
    {
        if (sentChatLog.Length > 0)
            StoreMyChat();
        chatHistory = "";
    }

    void StoreMyChat()
    {
        Preferences.SetText(ChatLogKey, sentChatLog);
        Preferences.Save();
    }
}
