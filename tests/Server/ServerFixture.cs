using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Vostrane.Backend;
using Vostrane.Rooms;
using Vostrane.Server;

namespace Vostrane.Tests;

/// <summary>A server of its own with a database that is empty at the beginning.</summary>
public sealed partial class ServerFixture : IAsyncLifetime
{
    readonly string folder = Directory.CreateTempSubdirectory("vostrane-server").FullName;
    Process? server;

    /// <summary>The same after a restart, so that players find the server again.</summary>
    string port = "0";

    /// <summary>The price of a place in the truck show, in gold.</summary>
    public const int PriceOfPlace = 4;

    TestProvider? provider;

    public string Address => $"localhost:{port}";

    public Task InitializeAsync() => Task.Run(Prepare);

    /// <summary>Sets the server up with a cheap show that takes entries every day, and with a provider for sign-ins.</summary>
    void Prepare()
    {
        provider = new(FreePort());
        File.WriteAllText(
            Path.Combine(folder, "titledata.txt"),
            $"""
            [title data]
            carShowState = 0
            CarShowIteration = 1
            CarShowMaxParticipants = 200
            CarShowEntryPriceGold = {PriceOfPlace}
            signInProvider = {provider.Issuer}
            signInClient = vostrane
            """
        );
        Start();
    }

    static int FreePort()
    {
        using TcpListener listener = new(IPAddress.Loopback, 0);
        listener.Start();
        return ((IPEndPoint)listener.LocalEndpoint).Port;
    }

    /// <summary>The server is a process of its own, as it is for players.</summary>
    void Start()
    {
        string program = Path.Combine(AppContext.BaseDirectory, "Vostrane.Server.dll");
        ProcessStartInfo how = new("dotnet", [program, "--port", port, "--data", folder])
        {
            RedirectStandardOutput = true,
        };
        server = Process.Start(how)!;
        while (server.StandardOutput.ReadLine() is { } line)
            if (OpenPort().Match(line) is { Success: true, Groups: [_, var open] })
            {
                port = open.Value;
                // Nobody reads on, and a full pipe would stop the server.
                _ = server.StandardOutput.ReadToEndAsync();
                return;
            }
        throw new InvalidOperationException("The server has ended");
    }

    [GeneratedRegex(@"open on port (\d+)")]
    private static partial Regex OpenPort();

    void Kill()
    {
        server!.Kill(true);
        server.WaitForExit();
        server.Dispose();
    }

    /// <summary>Ends the server without a word, as a crash does, and starts it again on the same database.</summary>
    public Task Restart()
    {
        Kill();
        return Task.Run(Start);
    }

    /// <summary>Tells the server something, as whoever runs it does with ./serve.</summary>
    public Task<int> Tell(params string[] words) =>
        Keeper.Tell(new() { Data = folder, Command = words });

    /// <summary>A player's machine: his key, and the servers that he knows.</summary>
    public sealed class Machine(ServerFixture server, string name)
    {
        public PlayerKey Key { get; } = PlayerKey.Create();

        public string ServersFile => Path.Combine(server.folder, $"{name}.txt");

        public ServerLine Open() => new(server.Address, Key, new KnownServers(ServersFile));

        public async Task<OpenAccount> LogIn() => await new RemoteService(Open()).LogIn("", "");
    }

    public Machine NewMachine([CallerMemberName] string name = "") => new(this, name);

    public Task DisposeAsync()
    {
        Kill();
        provider!.Dispose();
        Directory.Delete(folder, true);
        return Task.CompletedTask;
    }
}
