using System.Collections;
using System.Globalization;
using static Vostrane.Game.MultiplayerManager;

namespace Vostrane.Game;

/// <summary>
/// Temporary bans that the account service has set: from rooms, from chat, or from touching others (the player is then a
/// ghost).
/// </summary>
public sealed class Bans(MultiplayerManager rooms)
{
    /// <summary>Seconds between two requests for the player's bans while he is in a room.</summary>
    const float BanPause = 5;

    internal bool chatBan;
    bool ghostMode;
    internal bool fullBan;
    public DateTime chatLiftDateTime;
    public DateTime ghostLiftDateTime;
    public DateTime fullLiftDateTime;
    public string banReason = "";

    public bool requestingBanStates;
    public bool receivedBanStates;
    bool receivedFirstBans;
    internal Routine? banWatch;

    /// <summary>Fires when the service has sent the player's bans.</summary>
    public static event Action? BansReceived;

    public bool ChatBan => chatBan;
    public bool GhostMode => ghostMode;

    /// <summary>
    /// Whether the player is banned from all rooms. Setting this to false has no effect: only an answer from the account
    /// service lifts the ban.
    /// </summary>
    public bool FullBan
    {
        get => fullBan;
        set => fullBan |= value;
    }

    public void RequestBanStates()
    {
        requestingBanStates = true;
        rooms.Reputation.RequestBanState();
    }

    public void ReceiveBanStates(
        bool chat,
        bool ghost,
        bool full,
        string? chatLiftDate,
        string? ghostLiftDate,
        string? fullLiftDate,
        string? mBanReason
    )
    {
        Log.Detail($"API got bans {full}, {chat}, {ghost}");
        (ghostMode, chatBan, fullBan) = (ghost, chat, full);
        receivedBanStates = true;
        Read(chatLiftDate, ref chatLiftDateTime);
        Read(ghostLiftDate, ref ghostLiftDateTime);
        Read(fullLiftDate, ref fullLiftDateTime);
        banReason = mBanReason ?? banReason;
        BansReceived?.Invoke();
        requestingBanStates = false;
        if (receivedFirstBans)
            return;
        receivedFirstBans = true;
        Note($"Got First Bans full{full}, ghost{ghost}, chat{chat}");
        Note(
            $"Lift dates full {fullLiftDateTime}, ghost {ghostLiftDateTime}, chat {chatLiftDateTime}"
        );

        static void Note(string text) =>
            GameEventLogger.LogEvent(GameEventLogger.eventType.GotBans, text);

        static void Read(string? date, ref DateTime known)
        {
            if (
                !string.IsNullOrEmpty(date)
                && DateTime.TryParse(date, CultureInfo.InvariantCulture, out DateTime read)
            )
                known = read;
        }
    }

    /// <summary>Asks the service for bans again and again while in a room, and tells the player of changes.</summary>
    internal IEnumerator BanChecker()
    {
        (bool chat, bool ghost) = (chatBan, ghostMode);
        string? room = rooms.currentRoomName;
        while (Client?.Room is { } here && here.Name == room)
        {
            rooms.Places.mySlot = rooms.Places.GetSlotForActor(rooms.myActor);
            yield return Wait.RealSeconds(BanPause);
            RequestBanStates();
            while (requestingBanStates)
                yield return null;
            if (fullBan)
            {
                Note("Got Full Banned");
                Client?.Disconnect();
                yield break;
            }
            if (chatBan != chat)
            {
                rooms.Chat.Announce(Labels.T(chatBan ? "ChatBanned" : "ChatUnbanned"));
                if (chatBan)
                    Note("Got Chat Banned");
                chat = chatBan;
            }
            if (ghostMode != ghost)
            {
                rooms.Chat.Announce(Labels.T(ghostMode ? "GhostBegan" : "GhostEnded"));
                if (ghostMode)
                    Note("Got Ghosted");
                ghost = ghostMode;
            }
            rooms.GetRegisteredSender().Living()?.SendGhostMode();
        }

        static void Note(string text) =>
            GameEventLogger.LogEvent(GameEventLogger.eventType.Banned, text);
    }
}
