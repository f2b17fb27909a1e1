namespace Vostrane.Game;

/// <summary>Names of the calls between the games of a room. They travel over the network: a changed one parts old games from new ones.</summary>
public static class Calls
{
    // Calls that ask for vehicles' builds and send them.
    public const string RequestPreset = "RequestPreset";
    public const string ReceivePreset = "ReceivePreset";
    public const string ReceivePresetRefresh = "ReceivePresetRefresh";

    // Calls for chat and muted players.
    public const string ReceiveChat = Rooms.RoomServer.ChatCall;
    public const string RelayMutePlayer = "RelayMutePlayer";
    public const string RequestMuteList = "RequestMuteList";
    public const string GhostModeReceive = "GhostModeReceive";

    // Calls that report damage.
    public const string ApplyRemoteHit = "ApplyRemoteHit";
    public const string ResetAttachments = "ResetAttachments";

    // Calls for hooking, pulling and letting go with winches.
    public const string RequestWinchSetup = "RequestWinchSetup";
    public const string FinishWinchSetup = "FinishWinchSetup";
    public const string GetWinched = "GetWinched";
    public const string GetUnWinched = "GetUnWinched";
    public const string Unwinch = "Unwinch";
    public const string DoGetWinched = "DoGetWinched";
    public const string DoGetUnwinched = "DoGetUnwinched";

    // Vehicles and things that another vehicle carries.
    public const string CheckForSlave = "CheckForSlave";
    public const string UpdateSlavePosition = "UpdateSlavePosition";
    public const string ExecuteDisconnectJointAndReturnOwnership =
        "ExecuteDisconnectJointAndReturnOwnership";
    public const string MakeSureJointIsRemoved = "MakeSureJointIsRemoved";
    public const string ExecuteFindAllMineAndReturn = "ExecuteFindAllMineAndReturn";

    // Calls that report fallen trees.
    public const string TreesFell = "TreesFell";

    // Calls for crates that players share.
    public const string OnlineExplode = "OnlineExplode";
}
