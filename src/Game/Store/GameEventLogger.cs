namespace Vostrane.Game;

/// <summary>The diary of what happens to the player: missions, money, purchases. It goes to the game's log.</summary>
public static class GameEventLogger
{
    public enum eventType
    {
        MissStart = 2,
        MissEnd = 3,
        MoneyEarn = 4,
        MoneySpend = 5,
        VehBuy = 6,
        Error = 29,
        GetQdMod = 33,
        Ftue = 37,
        Data = 41,
        API = 42,
    }

    public static void LogEvent(eventType type, string details) => Log.Info($"{type}: {details}");
}
