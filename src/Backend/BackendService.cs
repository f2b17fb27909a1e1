using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Vostrane.Backend;

/// <summary>The account service that runs inside the game. All accounts of a folder are stored in one file.</summary>
public sealed class BackendService : IAccountService, IAccountHost, IBoards
{
    const string AccountsFile = "accounts.json";
    const string AccountsCopy = "accounts.copy.json";
    const string ItemsFile = "items.json";

    /// <summary>Marks the start of the checksum in the last line of the account file and of its backup.</summary>
    const string SumMark = "\n// ";

    readonly List<AccountData> accounts;
    readonly ServiceFiles files;
    readonly TimeProvider clock;
    readonly Func<int, int, int> draw;
    readonly Action<string> complain;

    ItemShelf? items;

    /// <summary>The account now in use: the one that logged in last.</summary>
    PlayerAccount? open;

    /// <summary>
    /// Whether accounts have changed since they were last saved. The account that is logged in records its own changes; <see
    /// cref="SettleOpen"/> notes them here before saving.
    /// </summary>
    bool isChanged;

    bool isClosing;

    public ServiceRules Rules { get; }

    /// <summary>Makes every purchase fail, to test how the game handles it.</summary>
    public bool RefusesCharges { get; set; }

    /// <summary>
    /// Whether purchases for real money are accepted. True only if the game runs with a store that charges the player.
    /// </summary>
    public bool TrustsStore { get; set; }

    /// <summary>Levels, vehicles and the like that players share; loaded when first needed.</summary>
    public ItemShelf Items => items ??= new(ReadItems(), Rules, files, clock);

    /// <summary>Creates the service, and loads the stored accounts.</summary>
    /// <param name="folder">The folder in which accounts are stored; without one they last only until the game ends.</param>
    /// <param name="draw">Returns a random number, from the first argument up to but not including the second.</param>
    /// <param name="complain">Called with a message about each damaged or unwritable file.</param>
    public BackendService(
        ServiceRules rules,
        string? folder,
        TimeProvider clock,
        Func<int, int, int> draw,
        Action<string> complain
    )
    {
        (Rules, this.clock, this.draw, this.complain) = (rules, clock, draw, complain);
        files = new(folder, complain);
        accounts = Load();
    }

    TimeProvider IAccountHost.Clock => clock;

    IFileStore IAccountHost.Files => files;

    IBoards IAccountHost.Boards => this;

    IShowEntries IAccountHost.ShowEntries => Items.Entries;

    bool IAccountHost.ChecksPace => false;

    int IAccountHost.Draw(int from, int to) => draw(from, to);

    void IAccountHost.AllowCharge()
    {
        if (RefusesCharges)
            throw new BackendException("The charge failed");
        // While the game is closing it can't hand over goods any more, so nothing may be charged.
        if (isClosing)
            throw new BackendException("Nobody would hand over the goods");
    }

    Task IAccountHost.Store()
    {
        SaveNow();
        return Task.CompletedTask;
    }

    /// <summary>
    /// Loads the accounts, or their backup copy if the file's checksum is wrong. Waiting gifts are still taken from the file,
    /// because a gift added to it by hand also makes the checksum wrong.
    /// </summary>
    List<AccountData> Load()
    {
        List<AccountData>? read = Load(AccountsFile, out bool isWhole);
        if (isWhole || Load(AccountsCopy, out bool isCopyWhole) is not { } copy || !isCopyWhole)
            return read ?? [];
        foreach (AccountData account in copy)
            if (read?.Find(a => a.Id == account.Id) is { } edited)
                account.TakeGiftsOf(edited);
        return copy;
    }

    /// <summary>
    /// Reads the accounts from a file; null if it is missing or unreadable. Also returns whether the file's checksum is right
    /// (isWhole).
    /// </summary>
    List<AccountData>? Load(string name, out bool isWhole)
    {
        isWhole = false;
        if (files.Read(name) is not { } bytes)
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
            KeepDamaged(name, bytes, e);
            return null;
        }
    }

    void KeepDamaged(string name, byte[] bytes, JsonException error)
    {
        complain($"The service's file {name} can't be read: {error.Message}");
        files.Write(name + ".damaged", bytes);
    }

    List<ItemData> ReadItems()
    {
        if (files.Read(ItemsFile) is not { } bytes)
            return [];
        try
        {
            return JsonSerializer.Deserialize(bytes, ItemsJson.Default.ListItemData) ?? [];
        }
        catch (JsonException e)
        {
            KeepDamaged(ItemsFile, bytes, e);
            return [];
        }
    }

    /// <summary>Makes the last line of an account file, which holds the checksum of the text before it.</summary>
    static byte[] SumOf(ReadOnlySpan<byte> text) =>
        Encoding.UTF8.GetBytes(SumMark + Convert.ToHexStringLower(SHA256.HashData(text)) + "\n");

    public void Save()
    {
        if (items?.TakeChanged().Count > 0)
            files.Write(
                ItemsFile,
                JsonSerializer.SerializeToUtf8Bytes([.. items.All], ItemsJson.Default.ListItemData)
            );
        SettleOpen();
        if (!isChanged)
            return;
        isChanged = false;
        byte[] text = JsonSerializer.SerializeToUtf8Bytes(
            accounts,
            AccountsJson.Default.ListAccountData
        );
        byte[] whole = [.. text, .. SumOf(text)];
        files.Write(AccountsFile, whole);
        files.Write(AccountsCopy, whole);
    }

    /// <summary>
    /// If the account that is logged in has unsaved changes, notes this in <see cref="isChanged"/>. Called before saving, and
    /// before another account logs in.
    /// </summary>
    void SettleOpen()
    {
        if (open is not { IsChanged: true })
            return;
        open.MarkStored();
        isChanged = true;
    }

    /// <summary>Saves at once and waits until the file is on the disk, or has failed.</summary>
    void SaveNow()
    {
        Save();
        files.Finish();
    }

    public async Task<OpenAccount> LogIn(string device, string country)
    {
        SettleOpen();
        DateTime now = clock.GetUtcNow().UtcDateTime;
        AccountData? data = accounts.Find(account => account.Devices.Contains(device));
        if (data == null)
        {
            data = AccountData.New(Rules, now);
            data.Devices.Add(device);
            accounts.Add(data);
        }
        LoginResult who = data.LogIn(country, now);
        isChanged = true;
        open = new(data, this);
        await open.FinishEntry();
        return new(who, open, Items.For(data.Id));
    }

    /// <summary>Queues gifts or messages for a player's next visit, such as QueuedPoints or QueuedMessage.</summary>
    public void Give(string account, IReadOnlyDictionary<string, string> gifts)
    {
        AccountData data =
            accounts.Find(a => a.Id == account)
            ?? throw new BackendException($"There is no account {account}");
        data.Give(gifts);
        isChanged = true;
    }

    public Task<IReadOnlyList<LeaderboardEntry>> Top(string board, int start, int most) =>
        Task.FromResult<IReadOnlyList<LeaderboardEntry>>([
            .. Board(board).Skip(start).Take(most).Select(static entry => entry.Place),
        ]);

    public Task<LeaderboardEntry?> PlaceOf(string board, string account) =>
        Task.FromResult<LeaderboardEntry?>(
            Board(board).FirstOrDefault(entry => entry.Account == account).Place
        );

    /// <summary>Leaderboards are calculated from the accounts, so there is nothing to store.</summary>
    public Task Put(AccountData account, IReadOnlyCollection<string> boards) => Task.CompletedTask;

    public Task Remove(AccountData account) => Task.CompletedTask;

    IEnumerable<(string Account, LeaderboardEntry Place)> Board(string name)
    {
        DateOnly today = DateOnly.FromDateTime(clock.GetUtcNow().UtcDateTime);
        return accounts
            .Select(account => (account, Value: account.Statistic(name, Rules, today)))
            .Where(static entry => entry.Value != null)
            .OrderByDescending(static entry => entry.Value)
            .Select(
                static (entry, position) =>
                    (
                        entry.account.Id,
                        new LeaderboardEntry(
                            entry.account.DisplayName,
                            position,
                            entry.Value!.Value
                        )
                    )
            );
    }

    public void Close() => isClosing = true;

    public void Dispose() => SaveNow();
}
