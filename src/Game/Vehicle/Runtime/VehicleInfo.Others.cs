using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Interaction with other players: chat, muting, players without collisions, and the state of this vehicle that others see.
/// </summary>
public partial class VehicleInfo : IObserved, IHeavy
{
    /// <summary>Greatest number of letters in a name or chat message; longer ones are ignored.</summary>
    const int LongestLine = 255;

    /// <summary>Who has muted whom, by player slots. Only the player's own vehicle keeps this table.</summary>
    bool[,]? muteArray;
    Routine? WaiterForLayer;

    Bounds IHeavy.BodyBounds => Size.BodyBounds;

    static MultiplayerManager Rooms => MultiplayerManager.instance;

    public void Serialize(RoomStream stream)
    {
        if (stream.IsWriting)
        {
            stream.Send(winchedOrWinching);
            stream.Send(RearSteeringMode);
            stream.Send(inDerbyZone);
            stream.Send(inNoWinchZone);
            stream.Send(hlc is { headlightsOn: true });
            stream.Send(hlc is { highBeamsOn: true });
            stream.Send(SettingsDataManager.mechanicalDamageInFreeRoam.Value);
            stream.Send(SettingsDataManager.realisticMechanicalDamageInFreeRoam.Value);
            stream.Send(SettingsDataManager.otherWinchAllowed.Value);
            return;
        }
        winchedOrWinching = stream.Receive(winchedOrWinching);
        int mode = stream.Receive(RearSteeringMode);
        if (mode != RearSteeringMode && mode is >= 0 and < 4)
            CycleRearSteeringMode(mode);
        inDerbyZone = stream.Receive(inDerbyZone);
        inNoWinchZone = stream.Receive(inNoWinchZone);
        bool lights = stream.Receive(false);
        bool beams = stream.Receive(false);
        if (
            hlc != null
            && (hlc!.headlightsOn, hlc.highBeamsOn) != (lights, beams)
            && networkView!.MayCause("lights", 6, 2)
        )
            hlc.ToggleLights(lights, beams);
        Health.mechanicalDamageAllowed = stream.Receive(Health.mechanicalDamageAllowed);
        Health.realisticMechanicalDamageAllowed = stream.Receive(
            Health.realisticMechanicalDamageAllowed
        );
        Health.otherWinchAllowed = stream.Receive(Health.otherWinchAllowed);
    }

    /// <summary>
    /// Writes a notice about this vehicle's driver to the chat of all players. It consists of his name and the text; the
    /// header, such as INFO, stands where a message names its sender.
    /// </summary>
    internal void TellRoom(string header, string text) =>
        networkView!.Call(
            Calls.ReceiveChat,
            NetworkView.Targets.All,
            header,
            RoomNames.Plain(myName) + text,
            -1
        );

    public void SendChat(string name, string message)
    {
        if (name.Length <= LongestLine && message.Length <= LongestLine)
            networkView!.Call(
                Calls.ReceiveChat,
                NetworkView.Targets.All,
                name,
                RoomWords.CleanForRoom(message),
                networkView.owner
            );
    }

    /// <summary>Shows a chat message from a player, or a notice about him that his game has sent.</summary>
    /// <param name="actorID">-1 for a notice, any other number for a chat message.</param>
    [RemoteCall(
        Calls.ReceiveChat,
        By = Callers.Creator,
        AtOnce = 12,
        PerSecond = 1.2f,
        IsCostly = true,
        NewcomersShare = 0.4f
    )]
    public void ReceiveChat(string name, string message, int actorID)
    {
        if (name.Length > LongestLine || message.Length > LongestLine)
            return;
        int sender = NetworkView.Caller;
        // The sender's name is looked up here, so that nobody can write in another player's name.
        string speaker = Rooms.FindPlayer(sender)?.Name ?? "";
        if (actorID != -1)
        {
            Rooms.Chat.ReceiveChat(
                RoomNames.CheckPremiumNameAndAddColor(speaker, sender == Rooms.myActor),
                RoomWords.CleanForRoom(message),
                sender
            );
            return;
        }
        string colour =
            name.StartsWith("<color=red>") ? "red"
            : name.StartsWith("<color=green>") ? "green"
            : "yellow";
        bool isMaster = sender == RoomConnection.Current.Living()?.Master;
        if (
            !Rooms.Blocks.isActorIdBlocked(sender)
            && RoomConnection.Current.Living()?.Conduct.Allows(sender, "notices", 8, 0.2) != false
            && RoomNotice.Read(
                message,
                RoomNames.Bold(speaker),
                isMaster,
                id => RoomNotice.IsSeen(id, this)
            )
                is { } notice
        )
            Rooms.Chat.Announce(notice, colour);
    }

    public void SendMutePlayer(int actorToMute, bool mute, bool save)
    {
        if (networkView!.viewId <= 0)
        {
            Log.Detail($"Not sending off RPC, ID is 0");
            return;
        }
        networkView.Call(
            Calls.RelayMutePlayer,
            NetworkView.Targets.All,
            networkView.owner,
            actorToMute,
            mute,
            save
        );
    }

    /// <summary>
    /// Called by another player's game when he has muted or unmuted somebody. Two players' vehicles don't collide while one
    /// of them has muted the other, so the collision layers are updated.
    /// </summary>
    [RemoteCall(Calls.RelayMutePlayer, By = Callers.Creator)]
    void RelayMutePlayer(int actorWhoMuted, int actorToMute, bool mute, bool save)
    {
        if (actorWhoMuted != NetworkView.Caller)
            return;
        Rooms.MyVehicleInfo().Living()?.ReceiveMutePlayer(actorWhoMuted, actorToMute, mute, save);
        foreach (VehicleInfo vehicle in GameObject.FindAll<VehicleInfo>())
            if (
                vehicle.networkView is { } view
                && (view.creator == actorWhoMuted || view.creator == actorToMute)
            )
                vehicle.RefreshWheelLayers();
    }

    /// <summary>
    /// Sends mutes and fallen trees to a player who has just joined: all games must agree on who collides with whom, and on
    /// what lies in the way.
    /// </summary>
    [RemoteCall(
        Calls.RequestMuteList,
        By = Callers.Creator,
        AtOnce = 3,
        PerSecond = 0.1f,
        IsCostly = true
    )]
    void RequestMuteList(int requesterActor)
    {
        if (requesterActor == NetworkView.Caller)
            SendLists(requesterActor);
    }

    /// <summary>
    /// Sends a player mutes and fallen trees, or does so later if this game has just sent too many. Who has left by then gets
    /// nothing, so that players who come and go delay no others.
    /// </summary>
    static void SendLists(int player)
    {
        if (!MayAnswer("lists", 8, 0.2))
        {
            RoomConnection
                .Current.Living()
                ?.Work.Ask((nameof(SendLists), player), Later, Membership.Me);
            return;
        }
        Rooms.Blocks.RepeatBlocks();
        Rooms.MyVehicleInfo().Living()?.Get<FelledTrees>().Living()?.TellAll(player);

        void Later()
        {
            if (Rooms.FindPlayer(player) is not null)
                SendLists(player);
        }
    }

    /// <summary>
    /// Whether this game may answer one more request of this kind, whoever asks. The server limits how much each player may
    /// say, and his chat messages must still fit.
    /// </summary>
    internal static bool MayAnswer(string what, double atOnce, double perSecond) =>
        RoomConnection
            .Current.Living()
            ?.Conduct.Grants(Membership.Me, $"answer {what}", atOnce, perSecond) != false;

    void ReceiveMutePlayer(int actorWhoMuted, int actorToMute, bool mute, bool save)
    {
        muteArray ??= new bool[RoomPlaces.Slots, RoomPlaces.Slots];
        int muter = Rooms.Places.GetSlotForActor(actorWhoMuted);
        int muted = Rooms.Places.GetSlotForActor(actorToMute);
        if (muter >= 0 && muted >= 0)
        {
            bool before = muteArray[muter, muted];
            muteArray[muter, muted] = mute;
            if (save && actorWhoMuted == Rooms.myActor)
                Remember(actorToMute, mute);
            if (muter != muted)
                Physics.SetLayerCollision(
                    Layers.FirstRoomSlot + muter,
                    Layers.FirstRoomSlot + muted,
                    !muteArray[muter, muted] && !muteArray[muted, muter]
                );
            if (before != mute && actorWhoMuted != actorToMute)
                Note(actorWhoMuted, actorToMute, mute);
        }
        RefreshWheelLayers();
    }

    /// <summary>Forgets all mutes from and of the player in this slot.</summary>
    internal void ForgetMutes(int slot)
    {
        for (int other = 0; muteArray != null && other < RoomPlaces.Slots; other++)
            muteArray[slot, other] = muteArray[other, slot] = false;
        RefreshWheelLayers();
    }

    static void Remember(int actorToMute, bool mute)
    {
        string id = Rooms.FindPlayer(actorToMute)?.UserId ?? "";
        Log.Detail(
            $"This player is the muter, trying to {(mute ? "mute" : "unmute")} player ID {id}\n"
        );
        if (id.Length == 0)
            return;
        if (mute)
        {
            Rooms.Reputation.LogMuted(actorToMute);
            Rooms.Blocks.AddMutedPlayerId(id);
        }
        else
            Rooms.Blocks.RemoveMutedPlayerId(id);
    }

    static void Note(int actorWhoMuted, int actorToMute, bool mute)
    {
        string word = mute ? "muted" : "unmuted";
        if (actorToMute == Rooms.myActor)
        {
            // Being muted counts as a complaint against a player; muting somebody doesn't.
            if (mute)
                MultiplayerManager.instance.Reputation.LogGotMuted();
            GameEventLogger.LogEvent(
                mute ? GameEventLogger.eventType.MutedMe : GameEventLogger.eventType.UnMtdMe,
                $"{NameOf(actorWhoMuted)} {word} me"
            );
        }
        else if (actorWhoMuted == Rooms.myActor)
            GameEventLogger.LogEvent(
                mute ? GameEventLogger.eventType.MutedByMe : GameEventLogger.eventType.UnMtdByMe,
                $"{NameOf(actorToMute)} {word} by me"
            );

        static string NameOf(int actor) => Rooms.FindPlayer(actor)?.Name ?? "";
    }

    public void SendGhostMode()
    {
        if (!Rooms.Bans.GhostMode)
            return;
        Log.Detail($"sending ghost");
        networkView!.Call(
            Calls.GhostModeReceive,
            NetworkView.Targets.OthersBuffered,
            networkView.owner
        );
    }

    /// <summary>Marks a player as a ghost, who can't be heard and doesn't collide with others.</summary>
    [RemoteCall(Calls.GhostModeReceive, By = Callers.Creator)]
    void GhostModeReceive(int ghostId)
    {
        if (ghostId == NetworkView.Caller && !Rooms.Blocks.isActorIdBlocked(ghostId))
            Rooms.Blocks.BlockUser(ghostId, false);
    }

    /// <summary>In multiplayer, puts all colliders on the layer that belongs to the vehicle's owner.</summary>
    public void SetLayer()
    {
        if (
            !Membership.InRoom
            || Rooms.Places.GetSlotForActor(networkView!.owner) is not (>= 0 and int slot)
        )
            return;
        Object.Layer = Layers.FirstRoomSlot + slot;
        foreach (Collider collider in Object.GetAllInChildren<Collider>(true))
            if (
                collider.Object.Layer == Layers.Vehicle
                || collider.Object.Layer >= Layers.FirstRoomSlot
            )
                collider.Object.Layer = Layers.FirstRoomSlot + slot;
        RefreshWheelLayers();
    }

    void RefreshWheelLayers()
    {
        foreach (Wheel wheel in axles!.allWheels)
            wheel.RefreshNewWheel(false);
    }

    /// <summary>
    /// Waits until both this player and the vehicle's owner have a slot in the room, and then sets the vehicle's collision
    /// layer, which depends on the slots.
    /// </summary>
    IEnumerator WaitForLayer()
    {
        while (Rooms.Places.mySlot == -1 || Rooms.Places.GetSlotForActor(networkView!.owner) == -1)
            yield return null;
        SetLayer();
        WaiterForLayer = null;
    }

    /// <summary>Writes a line in the player's own chat.</summary>
    internal static void TellPlayer(string text) => Rooms.Chat.Announce(text);

    /// <summary>
    /// Writes to the game's event log that a winch was attached to another player's vehicle, has failed to do so, or was
    /// released. <c>byMe</c> is true for this player's own winch.
    /// </summary>
    internal static void ReportWinch(bool byMe, string what) =>
        GameEventLogger.LogEvent(
            byMe ? GameEventLogger.eventType.WnchByMe : GameEventLogger.eventType.WinchedPlayer,
            what
        );
}
