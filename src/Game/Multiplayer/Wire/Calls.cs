namespace Vostrane.Game;

/// <summary>
/// Names of the remote calls between the games in a room. They are sent over the network, so renaming one breaks play with
/// older versions.
/// </summary>
public static class Calls
{
    // Calls that request and send vehicle builds (model, parts and colours).
    public const string RequestPreset = "RequestPreset";
    public const string ReceivePreset = "ReceivePreset";
    public const string ReceivePresetRefresh = "ReceivePresetRefresh";

    // Calls for chat messages, for muting players, and for players who are banned from touching others (ghosts).
    public const string ReceiveChat = Rooms.RoomServer.ChatCall;
    public const string RelayMutePlayer = "RelayMutePlayer";
    public const string RequestMuteList = "RequestMuteList";
    public const string GhostModeReceive = "GhostModeReceive";

    // Calls about damage to vehicles: reporting a hit, and repairing all damage.
    public const string ApplyRemoteHit = "ApplyRemoteHit";
    public const string ResetAttachments = "ResetAttachments";

    // Calls for hooking on winches, pulling with them and letting go.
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

    // Calls that report fallen trees.
    public const string TreesFell = "TreesFell";

    // Call that bursts an opened crate in the games of all players.
    public const string OnlineExplode = "OnlineExplode";
}
