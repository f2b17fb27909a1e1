using System.Runtime.CompilerServices;
using Vostrane.Backend;
using Vostrane.Rooms;
using Vostrane.Server;

namespace Vostrane.Tests;

/// <summary>A server of its own with a database that is empty at the beginning.</summary>
public sealed class ServerFixture : IAsyncLifetime
{
    readonly string folder = Directory.CreateTempSubdirectory("vostrane-server").FullName;
    PlayerServer? server;

    /// <summary>The same after a restart, so that players find the server again.</summary>
    int port;

    public string Address => $"localhost:{port}";

    public async Task InitializeAsync() => server = await Start();

    async Task<PlayerServer> Start()
    {
        PlayerServer started = await PlayerServer.Start(new() { Port = port, Data = folder });
        port = started.Port;
        return started;
    }

    /// <summary>Ends the server and starts it again on the same database.</summary>
    public async Task Restart()
    {
        await server!.DisposeAsync();
        server = await Start();
    }

    /// <summary>Tells the server something, as whoever runs it does with ./serve.</summary>
    public Task<int> Tell(params string[] words) =>
        Keeper.Tell(new() { Data = folder, Command = words });

    /// <summary>A player's machine: his key, and the servers that he knows.</summary>
    public sealed class Machine(ServerFixture server, string name)
    {
        readonly PlayerKey key = PlayerKey.Create();

        public string ServersFile => Path.Combine(server.folder, $"{name}.txt");

        public ServerLine Open() => new(server.Address, key, new KnownServers(ServersFile));

        public async Task<OpenAccount> LogIn() => await new RemoteService(Open()).LogIn("", "");
    }

    public Machine NewMachine([CallerMemberName] string name = "") => new(this, name);

    public async Task DisposeAsync()
    {
        await server!.DisposeAsync();
        Directory.Delete(folder, true);
    }
}
