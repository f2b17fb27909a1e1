using System.Security.Cryptography;
using System.Text.Json;
using Vostrane.Backend;

namespace Vostrane.Server;

/// <summary>
/// A player's account on the server. It follows the same rules as an account that the game keeps itself when it is played
/// without a server. Each change is saved before the player's game gets its answer.
/// </summary>
sealed class PlayerGrain(
    [PersistentState("account", GrainStore.Name)] IPersistentState<AccountData> state,
    ServiceRules rules,
    TimeProvider clock,
    IFileStore files,
    Tickets tickets,
    IGrainFactory grains
) : Grain, IPlayerGrain, IAccountHost, IMachines
{
    /// <summary>
    /// Characters in the codes with which a player opens his account on another machine. Characters that are easily confused
    /// are left out. The codes are so long that nobody can guess one, however often he tries.
    /// </summary>
    const string CodeLetters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
    const int CodeLength = 12;

    /// <summary>The most machines with access to an account; a new one replaces the one that was away for longest.</summary>
    const int MostMachines = 10;

    /// <summary>Time after creating an account in which a player can't report others.</summary>
    static readonly TimeSpan newcomersTime = TimeSpan.FromDays(1);

    PlayerAccount account = null!;

    ServiceRules IAccountHost.Rules => rules;

    TimeProvider IAccountHost.Clock => clock;

    IFileStore IAccountHost.Files => files;

    IBoards IAccountHost.Boards => new ServerBoards(grains, rules, clock);

    IShowEntries IAccountHost.ShowEntries => new ServerShow(grains);

    bool IAccountHost.ChecksPace => true;

    int IAccountHost.Draw(int from, int to) => Random.Shared.Next(from, to);

    void IAccountHost.AllowCharge() { }

    public override Task OnActivateAsync(CancellationToken cancellationToken)
    {
        account = new(state.State, this);
        return Task.CompletedTask;
    }

    public async Task<string> LogIn(string key, string machine, string country)
    {
        DateTime now = clock.GetUtcNow().UtcDateTime;
        if (!state.RecordExists)
        {
            state.State = AccountData.New(rules, now);
            state.State.Id = this.GetPrimaryKeyString();
            account = new(state.State, this);
        }
        LoginResult who = state.State.LogIn(country, now);
        List<Machine> machines = state.State.Machines;
        machines.RemoveAll(known => known.Key == key);
        machines.Add(new(key, machine.Length > 40 ? machine[..40] : machine, now));
        if (machines.Count > MostMachines)
            await Forget(machines[0].Key);
        await account.FinishEntry();
        await Store();
        await ((IAccountHost)this).Boards.Put(state.State, state.State.Statistics.Keys);
        return JsonSerializer.Serialize(who);
    }

    public async Task<CallAnswer> Call(string function, string arguments)
    {
        if (!state.RecordExists)
            return new(null, "There is no such account", 0);
        CallAnswer answer = await CallAnswer.Of(() =>
            Calls<IAccount>.Carry(account, function, arguments)
        );
        if (account.IsChanged)
            await Store();
        return answer;
    }

    public async Task<CallAnswer> CallMachines(string function, string arguments) =>
        state.RecordExists
            ? await CallAnswer.Of(() => Calls<IMachines>.Carry(this, function, arguments))
            : new(null, "There is no such account", 0);

    public Task<IReadOnlyList<Machine>> List() =>
        Task.FromResult<IReadOnlyList<Machine>>([.. state.State.Machines]);

    public async Task<string> NewCode()
    {
        string code = RandomNumberGenerator.GetString(CodeLetters, CodeLength);
        await grains.GetGrain<ICodeGrain>(0).Keep(code, state.State.Id);
        return code;
    }

    public async Task<bool> Forget(string key)
    {
        if (state.State.Machines.RemoveAll(machine => machine.Key == key) == 0)
            return false;
        await grains.GetGrain<IMachineGrain>(key).Open(null);
        await Store();
        return true;
    }

    public Task<bool> IsLinked() => Task.FromResult(state.State.Identity != "");

    public async Task<bool> Link(string proof)
    {
        if (tickets.IdentityOf(proof) is not { } identity)
            throw new BackendException("The sign-in is too old");
        IMachineGrain key = grains.GetGrain<IMachineGrain>(identity);
        if (await key.Account() is { } owner)
            return owner == state.State.Id;
        await Unlink();
        await key.Open(state.State.Id);
        state.State.Identity = identity;
        await Store();
        return true;
    }

    public async Task<bool> Unlink()
    {
        if (state.State.Identity == "")
            return false;
        await grains.GetGrain<IMachineGrain>(state.State.Identity).Open(null);
        state.State.Identity = "";
        await Store();
        return true;
    }

    public async Task<bool> DeleteAccount()
    {
        AccountData data = state.State;
        await Unlink();
        foreach (Machine machine in data.Machines)
            await grains.GetGrain<IMachineGrain>(machine.Key).Open(null);
        await ((IAccountHost)this).Boards.Remove(data);
        await grains.GetGrain<IShelfGrain>(0).RemoveAllOf(data.Id);
        await account.DeleteFiles();
        await state.ClearStateAsync();
        DeactivateOnIdle();
        return true;
    }

    public async Task<bool> Give(Dictionary<string, string> gifts)
    {
        if (!state.RecordExists)
            return false;
        foreach (var (name, value) in gifts)
            state.State.Queue[name] = value;
        await Store();
        return true;
    }

    public async Task<bool> Forbid(string name, int days, string reason)
    {
        if (!state.RecordExists)
            return false;
        state.State.Bans.RemoveAll(ban => ban.Name == name);
        if (days > 0)
            state.State.Bans.Add(
                new()
                {
                    Name = name,
                    Until = clock.GetUtcNow().UtcDateTime.AddDays(days),
                    Reason = reason,
                }
            );
        await Store();
        return true;
    }

    public Task<string[]> Bans() =>
        Task.FromResult<string[]>(state.RecordExists ? [.. account.Bans] : []);

    public Task<string[]> Keys() =>
        Task.FromResult<string[]>([.. state.State.Machines.Select(static machine => machine.Key)]);

    public Task<bool> IsOpenTo(string key) =>
        Task.FromResult(
            state.RecordExists && state.State.Machines.Exists(machine => machine.Key == key)
        );

    public async Task Accuse(string offender, string offence, string household)
    {
        // Accounts are quickly created, so reports from new ones don't count, and all of one household count as one player's.
        if (
            offender != state.State.Id
            && clock.GetUtcNow().UtcDateTime - state.State.Created > newcomersTime
        )
            await grains
                .GetGrain<IPlayerGrain>(offender)
                .Blame(household == "" ? state.State.Id : household, offence);
    }

    public async Task Blame(string accuser, string offence)
    {
        if (!state.RecordExists)
            return;
        account.Blame(accuser, offence);
        if (account.IsChanged)
            await Store();
    }

    public async Task CountOffence(string figure)
    {
        if (!state.RecordExists)
            return;
        account.CountOffence(figure);
        await Store();
    }

    public async Task Store()
    {
        account.MarkStored();
        try
        {
            await state.WriteStateAsync();
        }
        catch
        {
            // Discards changes that couldn't be stored: the grain is deactivated, so the next call reads the stored account
            // again.
            DeactivateOnIdle();
            throw;
        }
    }
}
