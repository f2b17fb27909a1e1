using System.Text.Json.Nodes;

namespace Vostrane.Game;

/// <summary>
/// Counts how the player behaves towards others, for the account service to judge. If the account is on a server and not on
/// this machine, most offences are reported by the other players' games.
/// </summary>
public sealed class Reputation(MultiplayerManager rooms, BackendLogin account)
{
    /// <summary>
    /// Seconds of game time within which several collisions count as one. <see cref="MutePause"/> is the same for several
    /// players who mute this one.
    /// </summary>
    const float SlamPause = 1;
    const float MutePause = 1.5f;

    /// <summary>
    /// How many times it can count against the player that others mute him, until the game is closed, and the same for
    /// collisions. A ban takes more offences than both together, so others can't get an honest player banned by muting him,
    /// or by jumping in front of his vehicle, again and again.
    /// </summary>
    const int MostMutes = 8;
    const int MostSlams = 12;
    int mutes;
    int slams;

    double lastSlamTime = -SlamPause;
    double lastSlammedTime = -SlamPause;
    double lastMuteTime = -MutePause;

    /// <summary>Whether another player has muted this one so recently that a further mute isn't counted yet.</summary>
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

    /// <summary>
    /// Adds one to the number of times that the player has rammed others. Collisions in derby zones and private rooms don't
    /// count.
    /// </summary>
    public void LogSlammedIntoSomeone()
    {
        if (!CountsHere || Clock.Time <= lastSlamTime + SlamPause || ++slams > MostSlams)
            return;
        lastSlamTime = Clock.Time;
        if (account.Server == null)
            CountBadAction("SlammedIntoSomeone");
    }

    /// <summary>Reports another player for ramming this one.</summary>
    public void LogSlammedBySomeone(int player)
    {
        if (!CountsHere || Clock.Time <= lastSlammedTime + SlamPause)
            return;
        lastSlammedTime = Clock.Time;
        Accuse(player, "SlammedIntoSomeone");
    }

    /// <summary>Reports that the player has muted another one.</summary>
    public void LogMuted(int player) => Accuse(player, "TimesMuted");

    static void Accuse(int player, string offence) =>
        MultiplayerManager.Client?.Accuse(player, offence);

    bool CountsHere => rooms is { inPublicRoom: true, inDerbyZone: false };

    public void LogSaidBadWordsInChat() => CountBadAction("SaidBadWordsInChat");

    public void LogSaidRacistWordsInChat() => account.PlayerFigures.IncrementPlayerStat("Racist");

    /// <summary>
    /// Counts an offence of this player, because another one has muted him. Several mutes in quick succession count only
    /// once.
    /// </summary>
    public void LogGotMuted()
    {
        if (mutedTimeoutWaiting || rooms.Bans.GhostMode || ++mutes > MostMutes)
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
