namespace Vostrane.Game;

/// <summary>Named events of what the player does. They are only written to the game's log, and not sent anywhere.</summary>
public static class Analytics
{
    /// <summary>Direction of money: to the player, or from him.</summary>
    public enum Flow
    {
        Source,
        Sink,
    }

    public static void DesignEvent(string id, float? value = null) =>
        Keep(value is { } v ? FormattableString.Invariant($"{id} {v}") : id);

    /// <summary>Records that currency was earned or spent, and for what.</summary>
    public static void ResourceEvent(
        Flow flow,
        string currency,
        int amount,
        string itemType = "",
        string itemId = ""
    ) => Keep($"{flow}:{currency}:{Math.Abs((long)amount)}:{itemType}:{itemId}");

    /// <summary>Records a mission's progress: "start", "complete" or "fail", with its level, kind and score.</summary>
    public static void ProgressionEvent(
        string status,
        string scene,
        string kind,
        string mission,
        int? score = null
    ) => Keep($"{status}:{scene}:{kind}:{mission}{(score is { } s ? $" {s}" : "")}");

    /// <summary>Records a purchase for real money; the amount is in cents.</summary>
    public static void BusinessEvent(string currency, int amount, string itemType, string itemId) =>
        Keep($"__iap__:{currency}:{amount}:{itemType}:{itemId}");

    /// <summary>Logs an error that should not have happened.</summary>
    public static void ErrorEvent(string text)
    {
        Log.Warning(text);
    }

    static void Keep(string text) => Log.Info("Event " + text);
}
