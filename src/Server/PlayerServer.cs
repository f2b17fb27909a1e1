using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Orleans.Configuration;
using Orleans.Connections.Security;
using Orleans.Storage;
using Vostrane.Backend;
using Vostrane.Rooms;

namespace Vostrane.Server;

/// <summary>The whole server: accounts, leaderboards and shared items as grains, and the rooms, all on one port.</summary>
public sealed class PlayerServer : IAsyncDisposable
{
    /// <summary>Size limit in bytes for requests of anybody. Players who have logged in may send more.</summary>
    const int LargestRequest = 64 << 10;

    readonly WebApplication app;

    PlayerServer(WebApplication app) => this.app = app;

    public static async Task<PlayerServer> Start(ServerOptions options)
    {
        Directory.CreateDirectory(options.Data);
        if (!OperatingSystem.IsWindows())
            // Only the owner may read the database, which holds the server's secret.
            File.SetUnixFileMode(
                options.Data,
                UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute
            );
        Database database = await Database.Open(options.Postgres, options.Data);
        Identity identity = await Identity.Open(database);
        ServiceRules rules = ServiceRules.Read(options.Content, options.Data);

        ConnectionLimit connections = new();
        WebApplicationBuilder builder = WebApplication.CreateSlimBuilder();
        builder
            .Logging.ClearProviders()
            .AddConsole()
            .SetMinimumLevel(LogLevel.Warning)
            // Hides the warning that garbage collection doesn't use all processor cores, which would take more memory.
            .AddFilter("Orleans.Runtime.Silo", LogLevel.Error)
            // Hides a false warning at the start: Orleans' watchdog measures its first interval from the start of the
            // machine, and reports a long pause that never happened.
            .AddFilter("Orleans.Runtime.Watchdog", LogLevel.Error);
        builder.WebHost.UseKestrelHttpsConfiguration();
        builder.WebHost.ConfigureKestrel(kestrel =>
        {
            kestrel.Limits.MaxRequestBodySize = LargestRequest;
            // Less waits for a player with a slow line, so that he hears his friends in time.
            kestrel.Limits.MaxResponseBufferSize = Rooms.Link.MostDelayed;
            kestrel.ListenAnyIP(
                options.Port,
                port =>
                {
                    port.Use(connections.Before);
                    port.UseHttps(identity.Certificate);
                }
            );
        });
        builder
            .Services.AddSingleton(database)
            .AddSingleton(identity)
            .AddSingleton(rules)
            .AddSingleton(connections)
            .AddSingleton(TimeProvider.System)
            .AddSingleton(new Tickets(identity.Secret, TimeProvider.System))
            .AddSingleton<IFileStore>(new FileTable(database))
            .AddSingleton(options)
            .AddSingleton(new RoomServer(null, identity.RoomKey))
            .AddSingleton<Cluster>()
            .AddSingleton<Limits>()
            .AddSingleton<Doorman>()
            .AddSingleton<SignIn>()
            .AddKeyedSingleton<IGrainStorage>(GrainStore.Name, new GrainStore(database));
        builder.Host.UseOrleans(silo => Join(silo, options, identity.Certificate));

        WebApplication app = builder.Build();
        foreach (string problem in rules.Problems)
            app.Logger.LogError("{Problem}", problem);
        app.Use(TellOfChanges);
        app.UseWebSockets();
        PlayerCalls.Map(app);
        Keeper.Map(app, options.Data);
        app.Map("/rooms", app.Services.GetRequiredService<Doorman>().Meet);
        await app.StartAsync();
        app.Services.GetRequiredService<Cluster>().Begin(PortOf(app));
        return new(app);
    }

    /// <summary>
    /// Adds the addresses of the cluster's machines to every answer, so that the player's game knows where else it can turn.
    /// If a call fails because a machine has just stopped, the answer tells the game to try again.
    /// </summary>
    static async Task TellOfChanges(HttpContext context, RequestDelegate next)
    {
        if (context.RequestServices.GetRequiredService<Cluster>().Machines is { Length: > 0 } all)
            context.Response.Headers[LoginAnswer.MachinesHeader] = all;
        try
        {
            await next(context);
        }
        catch (Exception e)
            when (e is OrleansException or TimeoutException && !context.Response.HasStarted)
        {
            context.Response.StatusCode = StatusCodes.Status503ServiceUnavailable;
        }
    }

    /// <summary>Connects this machine to its cluster, or sets it up to run alone.</summary>
    static void Join(ISiloBuilder silo, ServerOptions options, X509Certificate2 certificate)
    {
        silo.Configure<ClusterOptions>(static cluster =>
            (cluster.ClusterId, cluster.ServiceId) = ("vostrane", "vostrane")
        );
        (int siloPort, int gatewayPort) = (FreePort(), FreePort());
        if (options.Redis == "")
        {
            silo.UseLocalhostClustering(siloPort, gatewayPort);
            return;
        }
        silo.UseRedisClustering(options.Redis);
        silo.ConfigureEndpoints(
            options.Address,
            siloPort,
            gatewayPort: 0,
            listenOnAnyHostAddress: true
        );
        // Other programs can't call grains, and only machines with the cluster's own certificate can join it. Otherwise anybody
        // who reaches the port could give himself gold.
        silo.Configure<EndpointOptions>(static ends => ends.GatewayListeningEndpoint = null);
        silo.UseTls(
            certificate,
            tls =>
            {
                tls.RemoteCertificateMode = RemoteCertificateMode.RequireCertificate;
                tls.ClientCertificateMode = RemoteCertificateMode.RequireCertificate;
                tls.RemoteCertificateValidation = (shown, _, _) =>
                    shown.RawData.AsSpan().SequenceEqual(certificate.RawData);
                tls.OnAuthenticateAsClient = static (_, ssl) => ssl.TargetHost = "Vostrane";
            }
        );
        // The machines of a cluster test each other all the time. One that misses three tests of a second each counts as
        // gone.
        silo.Configure<ClusterMembershipOptions>(static members =>
            (
                members.ProbeTimeout,
                members.NumMissedProbesLimit,
                members.NumVotesForDeathDeclaration
            ) = (TimeSpan.FromSeconds(1), 3, 1)
        );
    }

    static int FreePort()
    {
        using TcpListener listener = new(IPAddress.Loopback, 0);
        listener.Start();
        return ((IPEndPoint)listener.LocalEndpoint).Port;
    }

    /// <summary>The port on which players connect.</summary>
    public int Port => PortOf(app);

    internal static int PortOf(WebApplication app) =>
        new Uri(
            app.Services.GetRequiredService<IServer>()
                .Features.Get<IServerAddressesFeature>()!
                .Addresses.First()
        ).Port;

    /// <summary>Waits until the server is told to end.</summary>
    public Task WaitForEnd() => app.WaitForShutdownAsync();

    public async ValueTask DisposeAsync()
    {
        await app.StopAsync();
        await app.DisposeAsync();
    }
}
