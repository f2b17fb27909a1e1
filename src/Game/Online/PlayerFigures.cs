using System.Collections;

namespace Vostrane.Game;

/// <summary>The player's statistics in the account service. Changes are collected, and sent together every five seconds.</summary>
public sealed class PlayerFigures(BackendLogin account)
{
    const float StatInterval = 5;

    /// <summary>Statistics that wait to be sent, by name, in the order in which they were first reported.</summary>
    public OrderedDictionary<string, int> statQueue = [];

    bool statUpdaterRunning;

    /// <summary>A value that counts for one day (UTC) and is 0 again on the next.</summary>
    struct OfToday
    {
        DateTime day;
        int value;

        public int Value
        {
            readonly get => day == DateTime.UtcNow.Date ? value : 0;
            set => (day, this.value) = (DateTime.UtcNow.Date, value);
        }
    }

    // Number of crates that the player has opened today, as last read from the account service. The field below counts
    // today's changes of his name in the same way.
    OfToday crates;
    OfToday renames;

    public int todayCrates
    {
        get => crates.Value;
        set => crates.Value = value;
    }

    public int todayRenames
    {
        get => renames.Value;
        set => renames.Value = value;
    }

    public void IncrementPlayerStat(string name) =>
        Queue(name, statQueue.GetValueOrDefault(name) + 1);

    public void UpdatePlayerStat(string name, int amount) => Queue(name, amount);

    void Queue(string name, int value)
    {
        if (account.LoggedIn)
            statQueue[name] = value;
        if (!statUpdaterRunning)
            account.StartRoutine(StatUpdater());
    }

    IEnumerator StatUpdater()
    {
        statUpdaterRunning = true;
        while (true)
        {
            yield return Wait.RealSeconds(StatInterval);
            Send();
        }
    }

    /// <summary>Sends the collected statistics at once, without waiting for the next regular report.</summary>
    internal void Send()
    {
        if (!account.LoggedIn || statQueue.Count == 0)
            return;
        OrderedDictionary<string, int> sent = statQueue;
        statQueue = [];
        account.Client.Ask(
            player => player.UpdateStatistics(sent),
            static _ => Log.Detail($"User statistics updated"),
            static error => Log.Warning(error.Report)
        );
    }

    /// <summary>
    /// Asks the account service for one of the player's statistics, and passes its value to <c>onComplete</c>. That isn't
    /// called if the player isn't logged in or the service has no value.
    /// </summary>
    void GetStat(string name, Action<int>? onComplete = null)
    {
        if (account.LoggedIn)
            account.Client.Ask(
                player => player.Statistic(name),
                value =>
                {
                    if (value is { } known)
                        StatResult(name, known, onComplete);
                },
                BackendClient.OnErrorShared
            );
    }

    void StatResult(string statName, int value, Action<int>? onComplete)
    {
        if (statName == "DailyCrates")
            todayCrates = value;
        else if (statName == "DailyRenames")
            todayRenames = value;
        onComplete?.Invoke(value);
    }

    public void RefreshCrateStat() => GetStat("DailyCrates");

    public void RefreshRenameStat() => GetStat("DailyRenames");

    internal void ReportRiches()
    {
        if (MoneyManager.Instance is { } wallet)
            UpdatePlayerStat("Richest", wallet.score);
    }
}
