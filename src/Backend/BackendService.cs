using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Vostrane.Backend;

/// <summary>
/// The service that keeps accounts, their money and their things. It runs inside the game; all accounts of a folder
/// share one store.
/// </summary>
public sealed class BackendService : IDisposable
{
    const string AccountsFile = "accounts.json";
    const string AccountsCopy = "accounts.copy.json";
    const string ItemsFile = "items.json";

    /// <summary>Stands before the checksum in the last line of both.</summary>
    const string SumMark = "\n// ";

    readonly List<AccountData> accounts;

    public ServiceRules Rules { get; }

    internal ServiceFiles Files { get; }

    /// <summary>Levels, vehicles and the like that players share; read when somebody first asks for them.</summary>
    public ItemShelf Items => items ??= new(ReadItems(), Rules, Files, TimeProvider.System);

    ItemShelf? items;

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
        accounts = Load();
    }

    /// <summary>
    /// A file that is not as it was written is damaged, or somebody has put a gift into it: then the copy holds, and only
    /// the gifts are taken over.
    /// </summary>
    List<AccountData> Load()
    {
        List<AccountData>? read = Load(AccountsFile, out bool isWhole);
        if (isWhole || Load(AccountsCopy, out bool isCopyWhole) is not { } copy || !isCopyWhole)
            return read ?? [];
        foreach (AccountData account in copy)
            if (read?.Find(a => a.Id == account.Id) is { } edited)
                account.Queue = edited.Queue;
        return copy;
    }

    /// <summary>The accounts of a file; null if it is missing or makes no sense.</summary>
    List<AccountData>? Load(string name, out bool isWhole)
    {
        isWhole = false;
        if (Files.Read(name) is not { } bytes)
            return null;
        int end = bytes.AsSpan().LastIndexOf(Encoding.UTF8.GetBytes(SumMark));
        Span<byte> text = end < 0 ? bytes : bytes.AsSpan(0, end);
        isWhole = end >= 0 && bytes.AsSpan(end).SequenceEqual(SumOf(text));
        try
        {
            return JsonSerializer.Deserialize(text, AccountsJson.Default.ListAccountData);
        }
        catch (JsonException e)
        {
            Log.Error($"The accounts in {name} can't be read: {e.Message}");
            Files.Write(name + ".damaged", bytes);
            return null;
        }
    }

    List<ItemData> ReadItems()
    {
        if (Files.Read(ItemsFile) is not { } bytes)
            return [];
        try
        {
            return JsonSerializer.Deserialize(bytes, ItemsJson.Default.ListItemData) ?? [];
        }
        catch (JsonException e)
        {
            Log.Error($"The shared items in {ItemsFile} can't be read: {e.Message}");
            Files.Write(ItemsFile + ".damaged", bytes);
            return [];
        }
    }

    void SaveItems()
    {
        if (items?.TakeChanged().Count > 0)
            Files.Write(
                ItemsFile,
                JsonSerializer.SerializeToUtf8Bytes([.. items.All], ItemsJson.Default.ListItemData)
            );
    }

    /// <summary>The last line that belongs to a text.</summary>
    static byte[] SumOf(ReadOnlySpan<byte> text) =>
        Encoding.UTF8.GetBytes(SumMark + Convert.ToHexStringLower(SHA256.HashData(text)) + "\n");

    /// <summary>Has what changed written.</summary>
    public void Save()
    {
        SaveItems();
        if (!IsChanged)
            return;
        IsChanged = false;
        byte[] text = JsonSerializer.SerializeToUtf8Bytes(
            accounts,
            AccountsJson.Default.ListAccountData
        );
        byte[] whole = [.. text, .. SumOf(text)];
        Files.Write(AccountsFile, whole);
        Files.Write(AccountsCopy, whole);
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
