using System.Text.Json.Nodes;

namespace Vostrane.Backend;

/// <summary>The player's name among others, and what he may no longer do because of how he treats them.</summary>
public sealed partial class PlayerAccount
{
    public Task<string> SetDisplayName(string name)
    {
        uint number = 0;
        foreach (char letter in data.Id)
            number = 31 * number + letter;
        data.DisplayName = $"{name}{number % 1_000_000:000000}";
        Changed();
        return Task.FromResult(data.DisplayName);
    }

    /// <summary>Each ban counts from the day of the last offence.</summary>
    JsonObject CheckBans()
    {
        JsonObject bans = [];
        foreach (ServiceRules.Ban ban in Rules.Bans)
            if (
                data.Statistic(ban.Offence, Rules, Today) >= ban.Count
                && data.Statistics[ban.Offence].Day.AddDays(ban.Days) is var end
                && end > Today
            )
            {
                bans[ban.Name] = true;
                bans[ban.Name + "LiftDateTime"] =
                    end.ToDateTime(TimeOnly.MinValue).ToString("o") + "Z";
                bans["BanReason"] = ban.Reason;
            }
        return bans;
    }
}
