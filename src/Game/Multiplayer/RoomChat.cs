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
        set
        {
            if (value.Length == 0)
                latest.Clear();
            field = value.Length <= LongestHistory ? value : Shorten(value, Speakers);
        }
    } = "";

    /// <summary>
    /// Halves a chat history. The oldest lines of those who write the most go first, so that nobody can push out what others
    /// have said. All who have left count as one: strangers may come and go under ever new names.
    /// </summary>
    /// <param name="speakers">How the lines of the players in the room begin.</param>
    internal static string Shorten(string history, IReadOnlyCollection<string> speakers)
    {
        List<string> lines = [.. history.Split(NewLine)];
        Dictionary<string, int> written = lines
            .GroupBy(SpeakerOf)
            .ToDictionary(static his => his.Key, static his => his.Sum(static line => line.Length));
        while (written.Values.Sum() > LongestHistory / 2)
        {
            string most = written.MaxBy(static his => his.Value).Key;
            int oldest = lines.FindIndex(line => SpeakerOf(line) == most);
            written[most] -= Math.Max(lines[oldest].Length, 1);
            lines.RemoveAt(oldest);
        }
        return string.Join(NewLine, lines);

        string SpeakerOf(string line) => speakers.FirstOrDefault(line.StartsWith, "");
    }

    IReadOnlyCollection<string> Speakers =>
        [
            .. rooms.Players.Select(player =>
                StartOf(
                    RoomNames.CheckPremiumNameAndAddColor(
                        player.Name,
                        player.Number == rooms.myActor
                    )
                )
            ),
        ];

    /// <summary>The beginning of all chat lines from the player with this name.</summary>
    static string StartOf(string name) => $"<b>{name}</b>: ";

    const string NewLine = "<br>";

    string sentChatLog = "";
    int chatLogCount;

    public void SendChat(string message)
    {
        if (rooms.Bans.chatBan)
        {
            Announce(Labels.T("ChatBanned"), "red");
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
        if (!isMuted)
            Write(StartOf(name) + message, actorId);
    }

    /// <summary>A line of the chat. Speaker is the player's number, or 0 for the game; Household stands for his address.</summary>
    internal sealed record Line(int Speaker, int Household, string Text, double At);

    /// <summary>Seconds for which a line should be legible beside the map, and the lines that are that new.</summary>
    const double Legible = 12;
    readonly List<Line> latest = [];

    void Write(string line, int speaker)
    {
        chatHistory += NewLine + line;
        latest.RemoveAll(static one => Clock.RealTime > one.At + Legible);
        int household = rooms.FindPlayer(speaker)?.Household ?? 0;
        latest.Add(new(speaker, household, line, Clock.RealTime));
    }

    /// <summary>The latest lines, for the driving screen.</summary>
    public string Latest(int count) =>
        string.Join(
            NewLine,
            latest.Count >= count
                ? Choose(latest, count).Select(static one => one.Text)
                : chatHistory.Split(NewLine, StringSplitOptions.RemoveEmptyEntries).TakeLast(count)
        );

    /// <summary>
    /// Chooses from the lines of the last seconds. If there are too many, those from the address and then from the player who
    /// write the most are left out first, so that a friend's line doesn't vanish at once among theirs. One person may come
    /// again and again under ever new names.
    /// </summary>
    internal static IReadOnlyList<Line> Choose(IReadOnlyList<Line> latest, int count)
    {
        List<Line> shown = [.. latest];
        while (shown.Count > count)
            shown.Remove(
                Most(Most(shown, static one => one.Household), static one => one.Speaker).First()
            );
        return shown;

        IEnumerable<Line> Most(IEnumerable<Line> lines, Func<Line, int> writer) =>
            lines
                .GroupBy(writer)
                .MaxBy(his => (his.Count(), latest.Count(one => writer(one) == his.Key)))!;
    }

    /// <summary>
    /// Writes a line of the game itself. It begins with a sign that no player can write, because angle brackets are removed
    /// from names and messages.
    /// </summary>
    /// <param name="colour">Colour of the sign; green for good news and red for bad.</param>
    public void Announce(string text, string colour = "yellow")
    {
        GameEventLogger.LogEvent(GameEventLogger.eventType.ChatRcv, text);
        Write($"<color={colour}>{GameSign}</color> {text}", 0);
    }

    internal const string GameSign = "<sprite name=\"info\">";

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
