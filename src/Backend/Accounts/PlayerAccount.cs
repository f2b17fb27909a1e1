namespace Vostrane.Backend;

/// <summary>
/// A player's account, which carries out his requests by the service's rules. The host (the game or a server) stores its
/// data.
/// </summary>
public sealed partial class PlayerAccount(AccountData data, IAccountHost host) : IAccount
{
    /// <summary>Whether the account has unsaved changes.</summary>
    public bool IsChanged { get; private set; }

    /// <summary>Counts all changes as saved. Whoever stores the account calls it.</summary>
    public void MarkStored() => IsChanged = false;

    ServiceRules Rules => host.Rules;

    DateTime Now => host.Clock.GetUtcNow().UtcDateTime;

    void Changed() => IsChanged = true;

    public async Task<bool> StartAnew()
    {
        await DeleteFiles();
        await host.Boards.Remove(data);
        AccountData fresh = AccountData.New(Rules, Now);
        (data.Balances, data.Items, data.Files) = (fresh.Balances, fresh.Items, fresh.Files);
        // Starting anew deletes the statistics, except for offences that count towards a ban. Today's earned gold isn't reset
        // either, so that the daily limit still holds.
        data.Statistics = data
            .Statistics.Where(figure => Rules.Offences.Values.Contains(figure.Key))
            .ToDictionary();
        data.Objects = fresh.Objects;
        data.ForgetDelivery();
        Changed();
        await host.Store();
        return true;
    }

    public Task<IReadOnlyDictionary<string, string>> TitleData(params string[] keys)
    {
        IReadOnlyDictionary<string, string> all = Rules.TitleDataOn(Now);
        return Task.FromResult(
            keys.Length == 0 ? all : all.Where(entry => keys.Contains(entry.Key)).ToDictionary()
        );
    }
}
