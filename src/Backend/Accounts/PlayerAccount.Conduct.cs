using System.Text.Json.Nodes;

namespace Vostrane.Backend;

/// <summary>The player's public name, and bans for offences against other players.</summary>
public sealed partial class PlayerAccount
{
    const int LongestName = 40;

    public Task<string> SetDisplayName(string name)
    {
        if (name.Length > LongestName)
            throw new BackendException("The name is too long");
        uint number = 0;
        foreach (char letter in data.Id)
            number = 31 * number + letter;
        data.DisplayName = $"{name}{number % 1_000_000:000000}";
        Changed();
        return Task.FromResult(data.DisplayName);
    }

    /// <summary>
    /// Records another player's report that this player has committed an offence. Reports by the same player count only up to
    /// a daily limit.
    /// </summary>
    public void Blame(string accuser, string offence)
    {
        if (!Rules.Offences.TryGetValue(offence, out string? figure))
            return;
        data.Accusations.RemoveAll(old => old.Day != Today);
        AccountData.Accusation? his = data.Accusations.Find(known =>
            known.By == accuser && known.Figure == figure
        );
        if (his == null)
        {
            his = new()
            {
                By = accuser,
                Figure = figure,
                Day = Today,
            };
            data.Accusations.Add(his);
        }
        if (his.Count >= Rules.MostFromOne(figure))
            return;
        his.Count++;
        Join(offence, 1);
        if (figure != offence)
            Join(figure, 1);
        Changed();
    }

    /// <summary>Counts an offence that the server itself has noticed.</summary>
    public void CountOffence(string figure)
    {
        Join(figure, 1);
        Changed();
    }

    /// <summary>The names of all bans that hold now.</summary>
    public IEnumerable<string> Bans =>
        CheckBans()
            .Where(static entry => entry.Value is JsonValue value && value.TryGetValue(out bool _))
            .Select(static entry => entry.Key);

    /// <summary>Lists the player's bans in force. An automatic ban starts on the day of the last offence.</summary>
    JsonObject CheckBans()
    {
        JsonObject bans = [];
        foreach (AccountData.Ban ban in data.Bans)
            if (ban.Until > Now)
                Forbid(ban.Name, ban.Until, ban.Reason);
        foreach (ServiceRules.Ban ban in Rules.Bans)
            if (
                data.Statistic(ban.Offence, Rules, Today) >= ban.Count
                && data.Statistics[ban.Offence].Day.AddDays(ban.Days) is var end
                && end > Today
            )
                Forbid(ban.Name, end.ToDateTime(TimeOnly.MinValue, DateTimeKind.Utc), ban.Reason);
        return bans;

        void Forbid(string name, DateTime until, string reason)
        {
            bans[name] = true;
            bans[name + "LiftDateTime"] = until.ToString("o");
            bans["BanReason"] = reason;
        }
    }
}
