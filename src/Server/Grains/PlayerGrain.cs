using System.Text.Json;
using Vostrane.Backend;

namespace Vostrane.Server;

/// <summary>Runs a player's account by the same rules as the game does, and stores each change before it is answered.</summary>
sealed class PlayerGrain(
    [PersistentState("account", GrainStore.Name)] IPersistentState<AccountData> state,
    ServiceRules rules,
    TimeProvider clock,
    IFileStore files,
    IGrainFactory grains
) : Grain, IPlayerGrain, IAccountHost
{
    PlayerAccount account = null!;

    ServiceRules IAccountHost.Rules => rules;

    TimeProvider IAccountHost.Clock => clock;

    IFileStore IAccountHost.Files => files;

    IBoards IAccountHost.Boards => new ServerBoards(grains, rules, clock);

    int IAccountHost.Draw(int from, int to) => Random.Shared.Next(from, to);

    void IAccountHost.AllowCharge() { }

    public override Task OnActivateAsync(CancellationToken cancellationToken)
    {
        account = new(state.State, this);
        return Task.CompletedTask;
    }

    public async Task<string> LogIn(string country)
    {
        DateTime now = clock.GetUtcNow().UtcDateTime;
        if (!state.RecordExists)
        {
            state.State = AccountData.New(rules, now);
            state.State.Id = this.GetPrimaryKeyString();
            account = new(state.State, this);
        }
        LoginResult who = state.State.LogIn(country, now);
        await Store();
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

    public async Task<bool> Give(Dictionary<string, string> gifts)
    {
        if (!state.RecordExists)
            return false;
        foreach (var (name, value) in gifts)
            state.State.Queue[name] = value;
        await Store();
        return true;
    }

    public async Task Store()
    {
        account.IsChanged = false;
        try
        {
            await state.WriteStateAsync();
        }
        catch
        {
            // What isn't stored must not count: the account is read again for the next call.
            DeactivateOnIdle();
            throw;
        }
    }
}
