namespace Vostrane.Game;

/// <summary>The diary of what happens to the player: missions, money, purchases. It goes to the game's log.</summary>
public static class GameEventLogger
{
    /// <summary>The kinds of entries. Those that nobody writes keep their places, so that every number keeps its name.</summary>
    public enum eventType
    {
        SessStart,
        SessEnd,
        MissStart,
        MissEnd,
        MoneyEarn,
        MoneySpend,
        VehBuy,
        VehSell,
        UpgBuy,
        UpgSell,
        MPJoin,
        MPLeave,
        RoomInfo,
        PlrJoin,
        PlrLeft,
        ChatSnd,
        ChatRcv,
        WnchByMe,
        WinchedPlayer,
        SlmmdByMe,
        Slammed,
        MutedByMe,
        MutedMe,
        UnMtdByMe,
        UnMtdMe,
        BuyInApp,
        InAppErr,
        StrtChekt,
        Rename,
        Error,
        Hello,
        Collision,
        DeviceInfo,
        GetQdMod,
        LoadedMap,
        GotBans,
        Banned,
        Ftue,
        Crate,
        Drag,
        Worth,
        Data,
        API,
    }

    public static void LogEvent(eventType type, string details) => Log.Info($"{type}: {details}");
}
