using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>Account service that runs on a server for many players.</summary>
public sealed class RemoteService(ServerLine line) : IAccountService
{
    public async Task<OpenAccount> LogIn(string device, string country)
    {
        LoginResult who = await line.LogIn(country);
        return new(who, new RemoteAccount(line), new RemoteItems(line));
    }

    public float Transferred => line.Transferred;

    /// <summary>Does nothing, since the server saves by itself.</summary>
    public void Save() { }

    public void Close() { }

    public void Dispose() => line.Dispose();
}
