using System.Text.Json.Nodes;

namespace Vostrane.Game;

/// <summary>
/// Counts the player's behaviour towards others, for the service to judge. A server hears of most offences from the games of those who
/// suffer them.
/// </summary>
public sealed class Reputation(MultiplayerManager rooms, BackendLogin account)
{
    /// <summary>Seconds of game time in which several blows count as one, and several mutes.</summary>
    const float SlamPause = 1;
    const float MutePause = 1.5f;

    double lastSlamTime = -SlamPause;
    double lastSlammedTime = -SlamPause;
    double lastMuteTime = -MutePause;

    /// <summary>A mute has just been counted.</summary>
    bool mutedTimeoutWaiting => Clock.Time < lastMuteTime + MutePause;

    public void RequestBanState()
    {
        if (!account.LoggedIn)
        {
            rooms.Bans.FullBan = true;
            rooms.Bans.requestingBanStates = false;
            return;
        }
        account.Client.Run(
            "checkBans",
            new() { ["inputValue"] = "YOUR NAME" },
            OnReceivedBanState,
            error =>
            {
                rooms.Bans.ReceiveBanStates(false, false, false, "", "", "", "");
                BackendClient.OnErrorShared(error);
            }
        );
    }

    void OnReceivedBanState(JsonObject? result)
    {
        if (result == null)
        {
            rooms.Bans.requestingBanStates = false;
            return;
        }
        (bool full, bool chat, bool ghost) = (Is("FullBan"), Is("ChatBan"), Is("GhostMode"));
        Log.Detail($"API {full}{chat}{ghost}");
        rooms.Bans.ReceiveBanStates(
            chat,
            ghost,
            full,
            Text("ChatBanLiftDateTime"),
            Text("GhostModeLiftDateTime"),
            Text("FullBanLiftDateTime"),
            Text("BanReason")
        );

        bool Is(string name) => result[name] is JsonValue v && v.TryGetValue(out bool set) && set;

        string? Text(string name) =>
            result[name] is JsonValue v && v.TryGetValue(out string? text) ? text : null;
    }

    /// <summary>Notes that the player has rammed another. In derby zones and private rooms it doesn't count.</summary>
    public void LogSlammedIntoSomeone()
    {
        if (!CountsHere || Clock.Time <= lastSlamTime + SlamPause)
            return;
        lastSlamTime = Clock.Time;
        if (account.Server == null)
            CountBadAction("SlammedIntoSomeone");
    }

    /// <summary>Notes that another player has rammed this one.</summary>
    public void LogSlammedBySomeone(int player)
    {
        if (!CountsHere || Clock.Time <= lastSlammedTime + SlamPause)
            return;
        lastSlammedTime = Clock.Time;
        Accuse(player, "SlammedIntoSomeone");
    }

    /// <summary>Notes that the player wants to hear nothing more of another.</summary>
    public void LogMuted(int player) => Accuse(player, "TimesMuted");

    /// <summary>Reports what another player has said in chat, if it was foul.</summary>
    public void Judge(string message, int player)
    {
        if (RoomWords.CheckStringForBadWords(message))
            Accuse(player, "SaidBadWordsInChat");
        if (RoomWords.CheckStringForRacistWords(message))
            Accuse(player, "Racist");
    }

    static void Accuse(int player, string offence) =>
        MultiplayerManager.Client?.Accuse(player, offence);

    bool CountsHere => rooms is { inPublicRoom: true, inDerbyZone: false };

    public void LogSaidBadWordsInChat() => CountBadAction("SaidBadWordsInChat");

    public void LogSaidRacistWordsInChat() => account.PlayerFigures.IncrementPlayerStat("Racist");

    /// <summary>Notes that another player has muted this one.</summary>
    public void LogGotMuted()
    {
        if (mutedTimeoutWaiting || rooms.Bans.GhostMode)
            return;
        lastMuteTime = Clock.Time;
        if (account.Server == null)
            CountBadAction("TimesMuted");
    }

    void CountBadAction(string name)
    {
        account.PlayerFigures.IncrementPlayerStat(name);
        account.PlayerFigures.IncrementPlayerStat("BadActionsToday");
    }
}
