namespace Vostrane.Game;

/// <summary>Chat of the room: the messages shown, and a record of what the player himself wrote.</summary>
public sealed class RoomChat(MultiplayerManager rooms)
{
    const string ChatLogKey = "myChatLog";

    // Greatest length in characters of the saved record of the player's chat messages. The record is saved when he leaves the
    // room. Once he has sent more messages than the next value says, it is also saved after each new one.
    const int LongestLog = 850;
    const int LinesUnsaved = 5;

    /// <summary>Greatest length of the chat history in characters, as a room can be open for days.</summary>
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

    /// <summary>Loads the record of the player's messages from earlier rooms, to continue it.</summary>
    internal void Begin() => sentChatLog = Preferences.GetText(ChatLogKey);

    /// <summary>Clears the chat history, and saves the record of the player's own messages.</summary>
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
