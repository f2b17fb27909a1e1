namespace Vostrane.Server;

/// <summary>Stores which account a machine's key opens.</summary>
sealed class MachineGrain(
    [PersistentState("machine", GrainStore.Name)] IPersistentState<MachineGrain.Data> state
) : Grain, IMachineGrain
{
    public sealed class Data
    {
        public string? Account { get; set; }
    }

    public Task<string?> Account() => Task.FromResult(state.State.Account);

    public Task Open(string? account)
    {
        state.State.Account = account;
        return state.WriteStateAsync();
    }
}
