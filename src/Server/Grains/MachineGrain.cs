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

    /// <summary>Whether the key opens an account, or has opened one.</summary>
    public static Task<bool> Exists(Database database, string key) =>
        database.Ask(
            "select 1 from things where kind = 'machine' and id = @id",
            static row => row.Read(),
            ("id", key)
        );

    public Task<string?> Account() => Task.FromResult(state.State.Account);

    public Task Open(string? account)
    {
        state.State.Account = account;
        return state.WriteStateAsync();
    }
}
