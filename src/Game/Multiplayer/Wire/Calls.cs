namespace Vostrane.Game;

/// <summary>
/// Names of the remote calls between the games in a room. They are sent over the network, so renaming one breaks play with
/// older versions.
/// </summary>
public static class Calls
{
    // Remote calls about a vehicle's build (its model, parts and colours). RequestPreset asks for the build; the other two
    // send it.
    public const string RequestPreset = "RequestPreset";
    public const string ReceivePreset = "ReceivePreset";
    public const string ReceivePresetRefresh = "ReceivePresetRefresh";

    // Remote calls about players. ReceiveChat sends a chat message. RelayMutePlayer and RequestMuteList tell who has muted
    // whom. GhostModeReceive names a player who is banned from touching others (a ghost).
    public const string ReceiveChat = Rooms.RoomServer.ChatCall;
    public const string RelayMutePlayer = "RelayMutePlayer";
    public const string RequestMuteList = "RequestMuteList";
    public const string GhostModeReceive = "GhostModeReceive";

    // Remote calls about damage to vehicles. ApplyRemoteHit reports a hit; ResetAttachments repairs all damage.
    public const string ApplyRemoteHit = "ApplyRemoteHit";
    public const string ResetAttachments = "ResetAttachments";

    // Remote calls for winches: they hook a winch's rope to a vehicle or object, and let go of it again.
    public const string RequestWinchSetup = "RequestWinchSetup";
    public const string FinishWinchSetup = "FinishWinchSetup";
    public const string GetWinched = "GetWinched";
    public const string GetUnWinched = "GetUnWinched";
    public const string Unwinch = "Unwinch";
    public const string DoGetWinched = "DoGetWinched";
    public const string DoGetUnwinched = "DoGetUnwinched";

    // Remote calls that attach a vehicle or object (the "slave") to the vehicle that carries it, update its position, and
    // release it.
    public const string CheckForSlave = "CheckForSlave";
    public const string UpdateSlavePosition = "UpdateSlavePosition";
    public const string ExecuteDisconnectJointAndReturnOwnership =
        "ExecuteDisconnectJointAndReturnOwnership";
    public const string MakeSureJointIsRemoved = "MakeSureJointIsRemoved";
    public const string ExecuteFindAllMineAndReturn = "ExecuteFindAllMineAndReturn";

    // Remote call that tells the other players which trees have fallen.
    public const string TreesFell = "TreesFell";

    // Call that bursts an opened crate in the games of all players.
    public const string OnlineExplode = "OnlineExplode";
}
