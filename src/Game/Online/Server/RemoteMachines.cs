using System.Runtime.CompilerServices;
using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>Lists and manages the devices that can open the player's account, by calls to the account server.</summary>
public sealed class RemoteMachines(ServerLine line) : IMachines
{
    Task<T> Call<T>(object?[] arguments, [CallerMemberName] string name = "") =>
        line.Call<T>("machines", name, arguments, false);

    public Task<IReadOnlyList<Machine>> List() => Call<IReadOnlyList<Machine>>([]);

    public Task<string> NewCode() => Call<string>([]);

    public Task<bool> Forget(string key) => Call<bool>([key]);

    public Task<bool> IsLinked() => Call<bool>([]);

    public Task<bool> Link(string proof) => Call<bool>([proof]);

    public Task<bool> Unlink() => Call<bool>([]);

    public Task<bool> DeleteAccount() => Call<bool>([]);
}
