using System.Text.Json;

namespace Vostrane.Backend;

/// <summary>
/// The service that keeps accounts, their money and their things. It runs inside the game; all accounts of a folder
/// share one store.
/// </summary>
public sealed class BackendService : IDisposable
{
    const string AccountsFile = "accounts.json";
    const string LastGood = "accounts.old.json";

    readonly List<AccountData> accounts;

    public ServiceRules Rules { get; }

    internal ServiceFiles Files { get; }

    /// <summary>Where crates and the like get their luck from.</summary>
    internal Chance Luck { get; } = Chance.Game;

    internal bool RefusesCharges { get; set; }

    /// <summary>The game ends: what waits is still carried out, but nobody hears the answers.</summary>
    internal bool IsClosing { get; set; }

    /// <summary>An account differs from what was last written.</summary>
    internal bool IsChanged { get; set; }

    /// <param name="folder">Where the store lies; without one it lasts as long as the game.</param>
    public BackendService(ServiceRules rules, string? folder)
    {
        Rules = rules;
        Files = new(folder);
        accounts = Load(AccountsFile) ?? Load(LastGood) ?? [];
    }

    /// <summary>The accounts of a file; null if it is missing or damaged. A good one is kept for the day that the next is not.</summary>
    List<AccountData>? Load(string name)
    {
        if (Files.Read(name) is not { } bytes)
            return null;
        try
        {
            var read = JsonSerializer.Deserialize(bytes, AccountsJson.Default.ListAccountData);
            if (name == AccountsFile)
                Files.Write(LastGood, bytes);
            return read;
        }
        catch (JsonException e)
        {
            Log.Error($"The accounts in {name} can't be read: {e.Message}");
            Files.Write(name + ".damaged", bytes);
            return null;
        }
    }

    /// <summary>Has what changed written.</summary>
    public void Save()
    {
        if (!IsChanged)
            return;
        IsChanged = false;
        Files.Write(
            AccountsFile,
            JsonSerializer.SerializeToUtf8Bytes(accounts, AccountsJson.Default.ListAccountData)
        );
    }

    /// <summary>The same, and waits until the disk has it, or can't take it.</summary>
    internal void SaveNow()
    {
        Save();
        Files.Finish();
    }

    internal DateOnly Today => DateOnly.FromDateTime(DateTime.UtcNow);

    internal int? Statistic(AccountData account, string name) =>
        account.Statistics.TryGetValue(name, out AccountData.Figure? figure)
        && (figure.Day == Today || !Rules.RuleOf(name).IsDaily)
            ? figure.Value
            : null;

    internal IEnumerable<(AccountData Account, LeaderboardEntry Place)> Board(string name) =>
        accounts
            .Select(account => (Account: account, Value: Statistic(account, name)))
            .Where(static entry => entry.Value != null)
            .OrderByDescending(static entry => entry.Value)
            .Select(
                static (entry, position) =>
                    (
                        entry.Account,
                        new LeaderboardEntry(
                            entry.Account.DisplayName,
                            position,
                            entry.Value!.Value
                        )
                    )
            );

    internal PlayerAccount LogIn(string device, string country, out LoginResult result)
    {
        AccountData? data = accounts.Find(account => account.Devices.Contains(device));
        if (data == null)
        {
            data = new()
            {
                Id = NewId(),
                Created = DateTime.UtcNow,
                LastLogin = DateTime.UtcNow,
                Devices = [device],
                Balances = new(Rules.Welcome),
            };
            accounts.Add(data);
        }
        result = new(
            data.Id,
            "title_player_account",
            data.LastLogin,
            data.Created,
            data.DisplayName,
            country
        );
        data.LastLogin = DateTime.UtcNow;
        IsChanged = true;
        return new(this, data);
    }

    /// <summary>Sixteen hexadecimal digits that no other account has.</summary>
    static string NewId() => Guid.NewGuid().ToString("N")[..16].ToUpperInvariant();

    public void Dispose() => SaveNow();
}
